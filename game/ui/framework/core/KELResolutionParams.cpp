/*
 * Works out once, in the constructor, how far a screen departs from the design's aspect ratio, and
 * sets a given canvas to match. The later queries build on those flags and factors, but DifWidth
 * and DifHeight also ask the canvas for its present match, and the active sizes ask KELGUI at each
 * call.
 */
#include "game/ui/framework/core/KELResolutionParams.h"

#include "engine/base/Format.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"

using namespace engine;

namespace KV
{
KELResolutionParams::KELResolutionParams(Vec2 current, Vec2 previous, Ref<Canvas> canvas, bool log)
    : current(current),
      previous(previous),
      dif(current - previous),
      canvasScaler(canvas)
{
    // For 1366x768 against a design of 1920x1080 this gives 1365, so that screen counts as wider
    // by one pixel. If the widths are equal, neither flag is set and the canvas matches the width.
    proportionalWidth = Cut(current.y / previous.y * previous.x);
    clampedX = current.x < proportionalWidth;
    clampedY = current.x > proportionalWidth;
    difference = Cut(current.x - proportionalWidth);
    widthPercent = current.x / proportionalWidth;
    differencePercent = float(difference) / proportionalWidth;
    correctionX = differencePercent * previous.x;
    // At 1440x1080 against 1920x1080, differencePercent is -0.25, so the height shrinks to 810.
    fitInHeight = Cut(clampedX ? (differencePercent + 1) * current.y : current.y);
    fitInHeightPercent = fitInHeight / current.y;

    if (canvasScaler)
    {
        canvasScaler->SetMatch(clampedY ? 1 : 0);
        KELDebug::Log(KELDebug::Source::Temp, "cs.matchWidthOrHeight {0}", canvasScaler->Match());
        if (clampedY)
            matchHeightDifWidth = previous.y / current.y;
        else
            matchWidthDifHeight = previous.x / current.x;
    }
    if (log)
        KELDebug::Log(KELDebug::Source::Core,
            "<color=brown> Resolution {0}, expectedWidth: {1}({2}%), clampedX: {3}, height to fit: {4} </color>",
            current, proportionalWidth, differencePercent, clampedX, fitInHeight);
}

float KELResolutionParams::DifWidth() const
{
    // Call this only on an object that was given a canvas.
    return canvasScaler->Match() == 0 ? previous.x / current.x : matchHeightDifWidth;
}

float KELResolutionParams::DifHeight() const
{
    return canvasScaler->Match() == 1 ? previous.y / current.y : matchWidthDifHeight;
}

int KELResolutionParams::ActiveWidth() const
{
    float width = clampedY ? current.x / current.y * previous.y : KELGUI::ReferencedResolution().x;
    return Cut(width * KELGUI::ResolutionScale());
}

int KELResolutionParams::ActiveHeight() const
{
    Vec2 referenced = KELGUI::ReferencedResolution();
    // With a referenced width of 1920, a screen of 1440x1080 gets a height of 1440 before scaling.
    float height = clampedX ? referenced.x / current.x * current.y : referenced.y;
    return Cut(height * KELGUI::ResolutionScale());
}

std::string KELResolutionParams::ToString() const
{
    return Format("<color=brown> Resolution {0}, expectedWidth: {1}({2}%), clampedX {3}, height to fit: {4} </color>",
        current, proportionalWidth, differencePercent, clampedX, fitInHeight);
}
}
