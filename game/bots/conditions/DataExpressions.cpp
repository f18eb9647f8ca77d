/*
 * Takes a snapshot of all units and answers the expressions' questions from it. Update measures
 * each unit and records whom it aims at; the getters then read those stored values until the next
 * Update. Exists combines the snapshot with the live unit list, which keeps callers from asking
 * about players that were not measured or whose vehicle is destroyed.
 */
#include "game/bots/conditions/DataExpressions.h"

#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/bots/IBotAI.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::TacticalExpressions
{
namespace
{
/// A bot's aiming component locks nobody: its AI knows at whom the gun points.
Ref<IUnitBehaviour> VictimOf(const IUnitBehaviour& vehicle)
{
    Ref<IBotAI> ai = vehicle.BotAI();
    return ai ? ai->AimTarget().As<IUnitBehaviour>() : vehicle.AimPoint().CurrentTarget();
}
}

// Percent is a share, so 0.25 is stored as 25, on the same 0 to 100 scale as the thresholds of
// percent expressions.
void DataExpressions::UnitData::SetHP(const Clamper& hitPoints)
{
    hp = hitPoints.Whole();
    hpPercent = Cut(hitPoints.Percent() * 100);
}

// Goes through the targets of all recorded players, so the asking bot is counted too if it aims at
// this player.
int DataExpressions::DataAttack::NumberOfAttackers(int player) const
{
    return int(std::ranges::count(m_playerAttacks.Values(), player));
}

void DataExpressions::Update()
{
    for (const auto& [key, vehicle] : m_battleController->Units())
    {
        if (!vehicle)
            continue;
        int player = vehicle->Data().PlayerID();
        m_data.Set(player, Measure(*vehicle));
        Ref<IUnitBehaviour> victim = VictimOf(*vehicle);
        // A destroyed victim is recorded like no victim, so a gun still pointing at a wreck does
        // not count as an attack.
        m_dataAttack.NewTargetAttack(player, victim && !victim->IsDestroyed() ? victim->Data().PlayerID() : -1);
    }
}

DataExpressions::UnitData DataExpressions::Measure(const IUnitBehaviour& vehicle) const
{
    UnitData data{.detected = vehicle.IsDetected(), .position = vehicle.Position()};
    data.SetHP(*vehicle.Settings()[Setting::HP]);
    // Without a battle model the class keeps its zero value.
    if (Ref<IUnitBattle> model = vehicle.UnitBattle())
        data.unitClass = model->UnitClass();
    for (const Ref<BattleBuff>& buff : vehicle.ActiveBuffs())
        if (const IUIBuff& shown = *buff; shown.IsNegative())
            (shown.Type() == Setting::BurningDamage ? data.fire : data.debuffNotFire) = true;

    // In a deathmatch everybody else is an enemy, whatever the team says.
    const bool hasNoTeams = GameData::Mode() == GameMode::Deathmatch;
    float nearest = std::numeric_limits<float>::max();
    // Positions come from the live units and not from m_data, so the result does not depend on
    // which units this Update has already measured.
    for (const auto& [key, other] : m_battleController->Units())
        if (other && &*other != &vehicle && (hasNoTeams || other->Team() != vehicle.Team()))
            nearest = std::min(nearest, SqrLength(other->Position() - data.position));
    data.sqrDistanceToNearestEnemy = Cut(nearest);
    return data;
}

bool DataExpressions::Exists(int player) const
{
    Ref<IUnitBehaviour> vehicle = m_battleController->Units().Get(player);
    // The getters read m_data with At, so a living vehicle is not enough: it must have been
    // measured as well.
    return m_data.Has(player) && vehicle && !vehicle->IsDestroyed();
}

// The player is part of the count: if players 1 and 2 both aim at 3, the answer for player 1 is 2.
std::optional<int> DataExpressions::NumberOfAttackersTarget(int player) const
{
    return m_dataAttack.Knows(player) ? std::optional(NumberOfAttackers(GetTarget(player))) : std::nullopt;
}
}
