/*
 * Carries the figures of a finished battle to the end window through IUIEndBattle. GameController
 * builds it from the outcome, the place and the player's statistics, and sets the reason before it
 * sends the record off with the layout request.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/EndReason.h"
#include "game/interfaces/battle/IUIEndBattle.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

namespace KV
{
class EndBattle final : public engine::Object, public virtual IUIEndBattle
{
public:
    EndBattle(KV::BattleResult battleResult, int place, int exp, int kills)
        : m_battleResult(battleResult),
          m_place(place),
          m_exp(exp),
          m_kills(kills)
    {
    }
    /// With the damage and kills of the player's row in the result. A battle that failed early has none.
    EndBattle(KV::BattleResult battleResult, int place, const engine::Ref<IUIPlayer>& me)
        : EndBattle(battleResult, place, me ? me->GetStatisticItem(StatisticParameter::Damage, 0) : 0,
              me ? me->GetStatisticItem(StatisticParameter::Kills, 0) : 0)
    {
    }

    // Within this class the plain name means this method, so the type is written as
    // KV::BattleResult.
    KV::BattleResult BattleResult() const override { return m_battleResult; }
    int Place() const override { return m_place; }
    // Holds the damage if the record was built from a player's row, since that constructor passes
    // it on as exp.
    int Exp() const override { return m_exp; }
    int Kills() const override { return m_kills; }
    EndReason Reason() const override { return m_reason; }
    DamageScore DecidingDamage() const override { return m_decidingDamage; }
    void SetBattleResult(KV::BattleResult result) { m_battleResult = result; }
    void SetPlace(int place) { m_place = place; }
    void SetExp(int exp) { m_exp = exp; }
    void SetKills(int kills) { m_kills = kills; }
    // Sets both together: a reason given without damage also clears the damage of an earlier one.
    void SetReason(EndReason reason, DamageScore damage = {})
    {
        m_reason = reason;
        m_decidingDamage = damage;
    }

private:
    KV::BattleResult m_battleResult;
    int m_place;
    int m_exp;
    int m_kills;
    EndReason m_reason = EndReason::None;
    DamageScore m_decidingDamage;
};
}
