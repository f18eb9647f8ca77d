#pragma once

#include "game/ui/battle/map/ItemIndicatorMap.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class IBaseIndicator;

/// What the capture bar and the minimap's base marker share. Progress is 1 for an untouched base, so "Bar1" fills with
/// its opposite, in the colour of the side that captures.
class ItemBaseIndicator : public ItemIndicatorMap
{
public:
    int Team() const { return m_team; }

    void Fields(engine::FieldList& fields) override;

protected:
    void SetBase(const engine::Ref<IBaseIndicator>& base);
    void FillBar();

    engine::Colour m_allyColor = engine::Colour::Green;
    engine::Colour m_enemyColor = engine::Colour::Red;

private:
    int m_team = -1;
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
