/*
 * Carries the shell id of a shot, 0 until Init, the one possible writer.
 */
#pragma once

#include "game/interfaces/battle/events/BattleEvent.h"

namespace KV
{
class ShotBattleEvent final : public BattleEvent
{
public:
    int ConsumableID() const { return m_consumableId; }   // the shell
    void Init(const engine::ValueList& parameters) override;

private:
    int m_consumableId = 0;
};
}
