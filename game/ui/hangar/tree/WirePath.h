#pragma once

#include "engine/base/maths/Math.h"

namespace KV
{
/// The course of a wire between two cards of the research tree. Times are in units of one level's growth time.
struct WirePath
{
    /// Where a card stands: the middle of its left edge, its column and its row.
    struct End
    {
        engine::Vec2 pos;
        int level;
        float row;
    };

    /// A straight piece. It begins to grow when the one before it is complete.
    struct Leg
    {
        engine::Vec2 from, to;
        float duration;
    };

    /// No legs for cards that no shape joins. `gap` stays free between a wire's end and its card.
    static WirePath Between(const End& source, const End& target, engine::Vec2 cardSize, float gap);

    std::vector<Leg> legs;
    float arrowStart = 0;
    std::optional<float> arrowDuration;   // none: a moment
};
}
