/*
 * Carries the id of a used consumable, 0 until Init, the one possible writer.
 */
#pragma once

#include "game/interfaces/battle/events/BattleEvent.h"

namespace KV
{
class UseConsumableBattleEvent final : public BattleEvent
{
public:
    int ConsumableID() const { return m_consumableId; }
    void Init(const engine::ValueList& parameters) override;

private:
    int m_consumableId = 0;
};
}
