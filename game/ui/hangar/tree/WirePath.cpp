/*
 * Chooses the shape of a wire by the distance of its cards in levels and rows: a vertical line, a
 * horizontal line or one of two corners.
 */
#include "game/ui/hangar/tree/WirePath.h"

using namespace engine;

namespace KV
{
WirePath WirePath::Between(const End& source, const End& target, Vec2 cardSize, float gap)
{
    constexpr float behindSource = 75;   // a straight wire begins so far behind its card
    constexpr float intoTarget = 7;
    const int levels = target.level - source.level;
    const float span = float(std::max(levels, 0));
    const float rise = source.row - target.row;
    const float towards = rise > 0 ? 1.f : -1.f;   // on the screen, y upwards
    const float edge = towards * (cardSize.y / 2);
    const Vec2 exitUpOrDown = source.pos + Vec2{cardSize.x / 2, edge};
    const Vec2 entryUpOrDown = target.pos + Vec2{cardSize.x / 2, -edge - towards * gap};
    const Vec2 entryLeft = target.pos + Vec2{intoTarget - gap, 0};

    if (levels == 0)
        return {{{exitUpOrDown, entryUpOrDown, 1}}, 0, 0.5f};
    if (rise == 0)
        return {{{source.pos + Vec2{cardSize.x - behindSource + gap, 0}, entryLeft, span}}, 0, span / 2};
    // Too small a row distance, or a step back in level to another row, has no shape.
    if (levels < 0 || std::abs(rise) < 0.5f)
        return {};
    if (std::abs(rise) == 0.5f)
    {
        const Vec2 corner{entryUpOrDown.x, source.pos.y};
        const Vec2 exit = source.pos + Vec2{cardSize.x, 0};
        // With a span of 2 the legs take 1.5 and 0.5. The arrow starts at the corner's moment,
        // 1.5, and takes 0.75.
        return {{{exit, corner, 0.75f * span}, {corner, entryUpOrDown, 0.25f * span}}, 0.75f * span, 0.375f * span};
    }
    const Vec2 corner{exitUpOrDown.x, target.pos.y};
    // With a span of 2 the legs take 0.5 and 1.5, and the arrow waits for the end at 2.
    return {{{exitUpOrDown, corner, 0.25f * span}, {corner, entryLeft, 0.75f * span}}, span, std::nullopt};
}
}
