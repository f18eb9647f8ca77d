/*
 * Finds places for bots to go: bonuses, enemies and bases. Bonuses and enemies are searched afresh
 * on each call. Base targets are copies of the prototypes that RegisterBase stores, made at a
 * bot's first request and then kept by its player id, separately for assault and defence.
 * SetTargetBaseUnavailable clears the flag and fires the destroyed event of each copy.
 */
#include "game/bots/targets/TargetManager.h"

#include "game/bots/ai/BotAI.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IBonusPointsContainer.h"
#include "game/interfaces/battle/IBonusSpawnPoint.h"
#include "game/interfaces/battle/MapBonusType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
using Dustline::IBonusSpawnPoint;
using Dustline::MapBonusType;

namespace
{
/// Keeps the first of the nearest targets that are strictly closer than the limit.
struct ClosestTarget
{
    Vec3 origin;
    float limit;
    Ref<ITarget> found;

    void Consider(const Ref<ITarget>& target)
    {
        // The limit starts as the search radius and shrinks with each find. From 50, targets at
        // 40, 30 and 30 bring it to 40 and then 30, and the second 30 is refused. A target exactly
        // at the radius is not found.
        if (float distance = Distance(origin, target->DestinationPoint()); distance < limit)
        {
            limit = distance;
            found = target;
        }
    }
};
}

Ref<ITarget> TargetManager::GetClosestBonus(Vec3 vehiclePosition, float distance, MapBonusType type)
{
    if (!m_bonusPointsContainer)
        return {};
    ClosestTarget closest{vehiclePosition, distance};
    for (const Ref<IBonusSpawnPoint>& point : m_bonusPointsContainer->GetAllPointsForBots())
    {
        MapBonusType bonus = point->CurrentMapBonusType();
        // Default accepts each type except Barrel, which is left out even when it is asked for by
        // name.
        if (point->HaveActiveBonusForBots() && bonus != MapBonusType::Barrel &&
            (type == MapBonusType::Default || type == bonus))
            closest.Consider(point.As<ITarget>());
    }
    return closest.found;
}

Ref<ITarget> TargetManager::GetAnyBonusPoint(Vec3 vehiclePosition)
{
    if (!m_bonusPointsContainer)
        return {};
    std::vector<Ref<IBonusSpawnPoint>> points = m_bonusPointsContainer->GetAllPointsForBots();
    // Erases from a local vector, so the container keeps its points. Unlike the closest search,
    // this one does not ask for an active bonus, so an empty point may be drawn.
    std::erase_if(points, [](const auto& point) { return point->CurrentMapBonusType() == MapBonusType::Barrel; });
    return points.empty() ? nullptr : MiscTools::GetRandomItem(points).As<ITarget>();
}

Ref<ITarget> TargetManager::GetClosestEnemy(IUnitBehaviour& unit, float distance, Ref<ITarget> ignoreTarget)
{
    ClosestTarget closest{unit.Position(), distance};
    const bool hasNoTeams = GameData::Mode() == GameMode::Deathmatch;   // they are dealt, but mean nothing
    // Destroyed units must be dropped before Consider, because they report the zero vector and
    // would be measured as if they stood at the map's origin. In Deathmatch a unit of the same
    // team number is an enemy too.
    for (const auto& [playerId, other] : m_battleController->Units())
        if (other && &*other != &unit && (hasNoTeams || other->Team() != unit.Team()) && !other->IsDestroyed() &&
            other != ignoreTarget)
            closest.Consider(other.As<ITarget>());
    return closest.found;
}

void TargetManager::RegisterBase(
    IBaseIndicator& teamBase, Ref<ITarget> forAssaulting, Ref<ITarget> forDefending, int team)
{
    m_targetBaseAvailable = true;
    // The key is the team that owns the base: defenders look up their own number, attackers the
    // other one.
    m_registeredBases.Add(
        team, {forAssaulting.As<Navigation::TargetBase>(), forDefending.As<Navigation::TargetBase>()});
}

void TargetManager::SetTargetBaseUnavailable()
{
    // Cleared before the events go out, so a bot that reacts to one already sees the bases as
    // unavailable.
    m_targetBaseAvailable = false;
    std::vector<Action<>> endings;   // collected first, since a bot that hears one may ask for another copy
    for (Copies* copies : {&m_forAssaultBases, &m_forDefendBases})
        for (const auto& [botId, copy] : *copies)
            endings.push_back(copy->TargetDestroyed());
    for (const Action<>& ending : endings)
        ending();
}

Ref<ITarget> TargetManager::GetCapturingPoint(BotAI& botAi)
{
    // Team 1 attacks base 0, and any other team number attacks base 1.
    int enemyTeam = botAi.Unit()->Team() == 1 ? 0 : 1;
    return CopyFor(botAi, m_forAssaultBases, m_registeredBases.Get(enemyTeam).ForAssaulting, false);
}

Ref<ITarget> TargetManager::GetDefendingPoint(BotAI& botAi)
{
    return CopyFor(botAi, m_forDefendBases, m_registeredBases.Get(botAi.Unit()->Team()).ForDefending, true);
}

TargetManager::BaseTarget TargetManager::CopyFor(BotAI& botAi, Copies& copies, BaseTarget prototype, bool isDefendable)
{
    int botId = botAi.VehicleData().PlayerID();
    BaseTarget copy = copies.Get(botId);
    // A known bot only has its link renewed. Calling Init again would add a second progress
    // subscription to a defence copy.
    if (copy)
        copy->SetBot(botAi);
    else if (prototype)
    {
        // The step is taken on the prototype before copying, so it carries over from one bot to
        // the next and each new copy starts from the advanced shift.
        prototype->SetNextShiftStep();
        copy = copies[botId] = New<Navigation::TargetBase>(*prototype);
        copy->Init(botAi, isDefendable);
    }
    // Still empty when the bot has no copy and no prototype was registered.
    return copy;
}
}
