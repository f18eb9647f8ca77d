#pragma once

#include "game/ui/battle/map/ItemIndicatorMap.h"
#include "game/ui/battle/map/TypeBattle.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBaseIndicator;

/// What the capture bar and the minimap's base marker share. Progress is 1 for an untouched base, so "Bar1" is filled
/// to 1 - progress, in the colour of the capturing side.
class ItemBaseIndicator : public ItemIndicatorMap
{
public:
    int Team() const { return m_team; }
    void SetTeam(int team) { m_team = team; }
    void SetTypeBattleItem(TypeBattle type) { m_typeBattleItem = type; }

    void Fields(engine::FieldList& fields) override;

protected:
    void SetBase(const engine::Ref<IBaseIndicator>& base);
    void FillBar();

    engine::Colour m_allyColor = engine::Colour::Green;
    engine::Colour m_enemyColor = engine::Colour::Red;

private:
    int m_team = -1;
    TypeBattle m_typeBattleItem = TypeBattle::None;
};

/// The capture bar of one base. It raises an alarm when the player's own base is nearly lost.
class ItemBattleBaseIndicator final : public ItemBaseIndicator
{
public:
    bool IsAlarmed() const { return m_isAlarmed; }

    void Set(KELParams& param) override;
    void SetProgressBar(float progress) override;

private:
    bool m_isAlarmed = false;
    engine::Injected<engine::RoomClient> m_rooms;
};

/// A base on the minimap.
class ItemBattleBaseIndicatorForMiniMap final : public ItemBaseIndicator
{
public:
    void OnSetup(KELParams& param) override;
    void SetProgressBar(float progress) override;
};
}
