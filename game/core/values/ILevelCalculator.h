#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Clamper;

/// Turns the player's experience into a level and back.
class ILevelCalculator
{
public:
    virtual ~ILevelCalculator() = default;
    virtual int Level() const = 0;
    /// The experience, between the thresholds of the current and the next level. Null before SetExperience.
    virtual engine::Ref<KV::Clamper> Clamper() const = 0;
    virtual int Expa() const = 0;
    virtual void SetExperience(int expa) = 0;
    virtual int GetLevelFromExpa(int expa) const = 0;
    /// The progress within a level: the experience gained in it, out of the experience that it takes.
    virtual engine::Ref<KV::Clamper> GetExpFromLevel(int level) const = 0;
};
}
