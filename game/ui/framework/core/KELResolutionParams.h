#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Canvas;
}

namespace KV
{
/// Compares the screen size with the design resolution.
class KELResolutionParams final : public engine::Object
{
public:
    /// A given canvas is set to match the height on a screen wider than the design, otherwise the width.
    KELResolutionParams(
        engine::Vec2 current, engine::Vec2 previous, engine::Ref<engine::Canvas> canvas = {}, bool log = false);

    engine::Vec2 current;   // the screen size in pixels
    engine::Vec2 previous;   // the design resolution
    engine::Vec2 dif;
    int proportionalWidth;   // the width of the design's aspect ratio at the screen's height
    int difference;   // the screen's width minus proportionalWidth
    float widthPercent;   // the "percent" values are fractions: 1 is 100 %
    float differencePercent;
    float correctionX;
    bool clampedX;   // the screen is narrower than the design's aspect ratio
    bool clampedY;   // the screen is wider than the design's aspect ratio
    int fitInHeight;
    float fitInHeightPercent;
    float matchHeightDifHeight = 1;
    float matchWidthDifWidth = 1;
    float matchHeightDifWidth = 0;   // 0 unless the canvas matches the height
    float matchWidthDifHeight = 0;   // 0 unless the canvas matches the width
    engine::Ref<engine::Canvas> canvasScaler;

    float DifWidth() const;
    float DifHeight() const;
    int ActiveWidth() const;   // the usable width, in canvas units
    int ActiveHeight() const;
    std::string ToString() const;
};
}
