/*
 * Gives screens a read-only view of a buff or consumable and its upgrade levels, which carry the
 * costs. IUIClan hands these out for its bonuses and consumables.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IUIClanBonusLevel;
// The underlying type must match the enum's definition, or the two declarations conflict.
enum class ConsumableSlotType : int;

/// A buff or a consumable that a clan has researched.
class IUIClanItem
{
public:
    virtual ~IUIClanItem() = default;

    virtual int ID() const = 0;
    virtual bool IsBuff() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string Description() const = 0;
    virtual int Level() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual bool ComingSoon() const = 0;
    virtual ConsumableSlotType SlotType() const = 0;
    // Returned by value, so reordering the list leaves the item unchanged.
    virtual std::vector<engine::Ref<IUIClanBonusLevel>> Levels() const = 0;
    virtual engine::Ref<IUIClanBonusLevel> CurrentLevel() const = 0;
    virtual engine::Ref<IUIClanBonusLevel> NextLevel() const = 0;   // none after the last
    virtual bool IsFake() const = 0;
};
}
