/*
 * A battle event for one hit, with victim, player, shell, damage and debuffs. Init takes its
 * values from a list, and Data gives access to the event as JSON.
 */
#pragma once

#include "game/interfaces/battle/BattleEvent.h"

namespace KV
{
enum class Setting : int;

class HitBattleEvent final : public BattleEvent
{
public:
    int ConsumableID() const { return m_consumableId; }   // the shell
    // The reference is valid only as long as the event exists.
    const std::vector<Setting>& Debuffs() const { return m_debuffs; }
    engine::Json& Data() override;
    void Init(const engine::ValueList& parameters) override;

private:
    int m_victimId = 0;
    int m_playerServerId = 0;
    int m_consumableId = 0;
    int m_damage = 0;
    std::vector<Setting> m_debuffs;
};
}
