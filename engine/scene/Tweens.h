#pragma once

namespace engine
{
/// Every tween and sequence that plays.
class Tweens
{
public:
    void Frame() {}
};
} // namespace engine
