#pragma once

#include "engine/base/Object.h"

namespace KV
{
class Clamper;

/// Turns the player's experience into a level and back.
class ILevelCalculator
{
public:
    virtual ~ILevelCalculator() = default;
    virtual int Level() const = 0;
    /// Experience for the current level, the experience, experience for the next level; none before the first
    /// SetExperience.
    virtual engine::Ref<KV::Clamper> Clamper() const = 0;
    virtual int Expa() const = 0;
    virtual void SetExperience(int expa) = 0;
    virtual int GetLevelFromExpa(int expa) const = 0;
    /// A level's progress: 0, what is gained of it, what it takes.
    virtual engine::Ref<KV::Clamper> GetExpFromLevel(int level) const = 0;
};
}
