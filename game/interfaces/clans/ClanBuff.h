/*
 * Presents a researched buff as a clan item, built from a JSON entry with the help of the data
 * container. It holds just the buff's definition and the level reached; the remaining answers are
 * derived from these or are constant.
 */
#pragma once

#include "game/interfaces/clans/IUIClanItem.h"

namespace engine
{
class Json;
}

namespace KV
{
namespace UnitsDB
{
class IBuff;
}
class IDataContainer;

/// A buff that a clan has researched.
class ClanBuff final : public engine::Object, public virtual IUIClanItem
{
public:
    // The container is used by reference and has no member here, so later calls have to manage
    // with the buff and level.
    ClanBuff(const engine::Json& entry, IDataContainer& dataContainer);

    int ID() const override;
    bool IsBuff() const override { return true; }
    std::string Name() const override;
    std::string Description() const override;
    int Level() const override { return m_level; }
    engine::Ref<engine::Sprite> Sprite() const override;
    bool ComingSoon() const override { return false; }
    // Gives the enum's zero value, since a buff has no slot of its own to report.
    ConsumableSlotType SlotType() const override { return {}; }
    std::vector<engine::Ref<IUIClanBonusLevel>> Levels() const override;
    engine::Ref<IUIClanBonusLevel> CurrentLevel() const override;
    engine::Ref<IUIClanBonusLevel> NextLevel() const override;
    bool IsFake() const override { return false; }

private:
    engine::Ref<UnitsDB::IBuff> m_buff;
    int m_level = 0;
};
}
