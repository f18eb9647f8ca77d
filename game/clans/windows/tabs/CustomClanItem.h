/*
 * Lets a consumable stand in a list of clan items by wrapping it in the IUIClanItem interface.
 */
#pragma once

#include "game/interfaces/clans/IUIClanItem.h"

namespace KV
{
class IUIConsumable;

/// A clan consumable that the clan has not researched yet. Researching it buys its first level.
class CustomClanItem final : public engine::Object, public virtual IUIClanItem
{
public:
    // The consumable must not be null, because the getters follow it without a check.
    explicit CustomClanItem(engine::Ref<IUIConsumable> consumable) : m_consumable(std::move(consumable)) {}

    int ID() const override;
    bool IsBuff() const override { return false; }
    std::string Name() const override;
    std::string Description() const override;
    int Level() const override;
    engine::Ref<engine::Sprite> Sprite() const override;
    bool ComingSoon() const override;
    ConsumableSlotType SlotType() const override;
    std::vector<engine::Ref<IUIClanBonusLevel>> Levels() const override;
    engine::Ref<IUIClanBonusLevel> CurrentLevel() const override;
    // With nothing researched, the level to buy next is the first, which CurrentLevel() already
    // gives.
    engine::Ref<IUIClanBonusLevel> NextLevel() const override { return CurrentLevel(); }
    bool IsFake() const override { return true; }

private:
    engine::Ref<IUIConsumable> m_consumable;
};
}
