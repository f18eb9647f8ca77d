#pragma once

#include "engine/program/Program.h"
#include "game/ui/battle/map/ItemIndicatorMap.h"
#include "game/ui/battle/map/StateUnitIndicator.h"

namespace KV
{
/// A player's rhomb in the row of his team. It is hidden while he has no vehicle.
class ItemBattleIndicatorCommand final : public ItemIndicatorMap
{
public:
    bool Destroyed() const { return m_stateUnitIndicator == StateUnitIndicator::UnitDestroy; }
    bool EnableIndicator() const { return Indicator() && !Destroyed(); }

    using ItemIndicatorMap::Setup;
    /// Takes effect at once, also before the item has started: a vehicle may come and go within one frame.
    void Setup(KELParams& param) override;
    void UpdateItemPosition() override {}

private:
    StateUnitIndicator m_stateUnitIndicator = StateUnitIndicator::None;
};
}
