#pragma once

#include "game/interfaces/clans/IUIClanItem.h"

namespace KV
{
class IConsumableEntity;

/// A consumable that a clan has researched.
class ClanConsumable final : public engine::Object, public virtual IUIClanItem
{
public:
    ClanConsumable(engine::Ref<IConsumableEntity> consumable, int level) : m_consumable(consumable), m_level(level) {}

    engine::Ref<IConsumableEntity> Consumable() const { return m_consumable; }
    int ID() const override;
    bool IsBuff() const override { return false; }
    std::string Name() const override;
    std::string Description() const override;
    int Level() const override { return m_level; }
    engine::Ref<engine::Sprite> Sprite() const override;
    bool ComingSoon() const override;
    ConsumableSlotType SlotType() const override;
    std::vector<engine::Ref<IUIClanBonusLevel>> Levels() const override;
    engine::Ref<IUIClanBonusLevel> CurrentLevel() const override;
    engine::Ref<IUIClanBonusLevel> NextLevel() const override;
    bool IsFake() const override { return false; }

private:
    engine::Ref<IConsumableEntity> m_consumable;
    int m_level;
};
}
