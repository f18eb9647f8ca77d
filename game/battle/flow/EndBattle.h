#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/IUIEndBattle.h"
#include "game/interfaces/battle/statistics/IStatisticItem.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"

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
    /// With the player's damage and kills of this battle.
    EndBattle(KV::BattleResult battleResult, int place, const IStatistics& statistics)
        : EndBattle(battleResult, place,
              engine::Cut(statistics.GetStatByParameter(StatisticParameter::Damage)->Value()),
              engine::Cut(statistics.GetStatByParameter(StatisticParameter::Kills)->Value()))
    {
    }

    KV::BattleResult BattleResult() const override { return m_battleResult; }
    int Place() const override { return m_place; }
    int Exp() const override { return m_exp; }
    int Kills() const override { return m_kills; }
    std::optional<DamageScore> DecidingDamage() const override { return m_decidingDamage; }
    void SetBattleResult(KV::BattleResult result) { m_battleResult = result; }
    void SetPlace(int place) { m_place = place; }
    void SetExp(int exp) { m_exp = exp; }
    void SetKills(int kills) { m_kills = kills; }
    void SetDecidingDamage(DamageScore damage) { m_decidingDamage = damage; }

private:
    KV::BattleResult m_battleResult;
    int m_place;
    int m_exp;
    int m_kills;
    std::optional<DamageScore> m_decidingDamage;
};
}
