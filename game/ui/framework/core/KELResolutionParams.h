#pragma once

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine
{
class Canvas;
}

namespace KV
{
/// The screen, compared with the size that windows are drawn for.
class KELResolutionParams final : public engine::Object
{
public:
    /// A canvas is scaled so that everything fits: by the height on a wider screen, else by the width.
    KELResolutionParams(
        engine::Vec2 current, engine::Vec2 previous, engine::Ref<engine::Canvas> canvas = {}, bool log = false);

    engine::Vec2 current;   // pixels of the screen
    engine::Vec2 previous;   // the size that windows are drawn for
    engine::Vec2 dif;
    int proportionalWidth;   // of a screen as high as this one, with the proportions of the other size
    int difference;   // of the width from that
    float widthPercent;   // these are shares, 1 for all
    float differencePercent;
    float correctionX;
    bool clampedX;   // the screen is narrower
    bool clampedY;   // the screen is wider
    int fitInHeight;
    float fitInHeightPercent;
    float matchHeightDifHeight = 1;
    float matchWidthDifWidth = 1;
    float matchHeightDifWidth = 0;   // 0 unless the canvas follows the height
    float matchWidthDifHeight = 0;   // 0 unless it follows the width
    engine::Ref<engine::Canvas> canvasScaler;

    float DifWidth() const;
    float DifHeight() const;
    int ActiveWidth() const;   // the room that windows have, in canvas units
    int ActiveHeight() const;
    std::string ToString() const;
};
}
