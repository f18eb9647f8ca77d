/*
 * Extends the common event record with the shell and debuffs of a hit. Both come from Init; before
 * it they are 0 and empty.
 */
#pragma once

#include "game/interfaces/battle/events/BattleEvent.h"

namespace KV
{
enum class Setting : int;

class HitBattleEvent final : public BattleEvent
{
public:
    int ConsumableID() const { return m_consumableId; }   // the shell
    const std::vector<Setting>& Debuffs() const { return m_debuffs; }
    void Init(const engine::ValueList& parameters) override;

private:
    int m_consumableId = 0;
    std::vector<Setting> m_debuffs;
};
}
