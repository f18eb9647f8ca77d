/*
 * Maintains wraps around the outer outlines of living vehicles and searches them for the obstacle
 * nearest to a bot. Each tick matches the wraps to the vehicles, lets joints release wraps by
 * distance, and then joins wraps that stand close together. A joined wrap leaves m_wraps and is
 * held by the wrap that took it, so a vehicle with a wrap need not have an entry of its own in the
 * list. Queries between ticks see the list as the last tick left it.
 */
#include "game/bots/obstacles/BotCheckerObstaclesAvoidance.h"

#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace Navigation
{
float BotCheckerObstaclesAvoidance::SqrDistanceIgnorObstacle() const { return m_settings->SqrDistanceIgnoreObstacle(); }

bool BotCheckerObstaclesAvoidance::CheckDirection(const IBotMovable& unit, Vec3 direction)
{
    return !PotentialCollisionsDirection(unit, direction).empty();
}

// Both the obstacle test and the reported point come from the unit itself, not from the direction.
// At most one collision is returned.
std::vector<PotentialCollision> BotCheckerObstaclesAvoidance::PotentialCollisionsDirection(
    const IBotMovable& unit, Vec3 direction)
{
    Ref<IObstacle> nearest;
    float nearestDistance = 0;
    for (const Ref<ObstacleWrap>& wrap : m_wraps)
        for (const Ref<IObstacle>& obstacle : wrap->ObstaclesIgnoreUnit(unit))
        {
            if (!obstacle->Check(unit))
                continue;
            // Squared distances sort like plain ones, so no root is needed. The first hit is taken
            // at whatever distance, and on a tie the earlier one stays.
            if (float distance = obstacle->SqrDistance(unit); !nearest || distance < nearestDistance)
            {
                nearest = obstacle;
                nearestDistance = distance;
            }
        }
    if (!nearest)
        return {};
    return {{unit.SeeAhead(), nearest}};
}

void BotCheckerObstaclesAvoidance::Tick()
{
    if (m_settings->DisableLocalNavigation())
        return;
    // Separation runs before joining, so that wraps released in this tick can be grouped afresh in
    // the same tick.
    UpdateUnits();
    SeparateWraps();
    JoinWraps();
}

/// Adds a wrap for each new vehicle, and drops the wraps of vehicles that were destroyed or have left.
void BotCheckerObstaclesAvoidance::UpdateUnits()
{
    std::vector<int64_t> living;
    for (const auto& [playerId, vehicle] : m_battleController->Units())
    {
        Ref<IMovable> unit = vehicle.As<IMovable>();
        if (!unit || vehicle->IsDestroyed() || !unit->ObstacleOuter())
            continue;
        living.push_back(unit->ID());
        // The erase returns 0 for a vehicle that had no wrap yet. It also strikes the living from
        // the old list, so what is left after the loop are the vehicles that are gone: with 1, 2,
        // 3 before and 2, 3, 4 now, 4 gets a wrap and 1 is left over.
        if (std::erase(m_idUnits, unit->ID()) == 0)
        {
            m_wraps.push_back(New<ObstacleWrap>(m_settings->SqrDistanceUnionObstacles(), m_lastIdWrap++));
            m_wraps.back()->SetAsDynamic(unit);
        }
    }

    std::vector<int64_t> gone = std::exchange(m_idUnits, std::move(living));
    if (gone.empty())
        return;
    // The wrap of a vehicle that is gone may sit inside a joint, where the erase below would not
    // reach it, so the joints are taken apart first; JoinWraps groups the rest again. The loop
    // runs over a copy because appending to m_wraps may invalidate its iterators.
    for (const Ref<ObstacleWrap>& wrap : ObstacleWrap::Wraps(m_wraps))
        std::ranges::copy(wrap->ToSeparate(), std::back_inserter(m_wraps));
    std::erase_if(m_wraps, [&](const Ref<ObstacleWrap>& wrap) { return std::ranges::count(gone, wrap->UnitID()) > 0; });
}

void BotCheckerObstaclesAvoidance::SeparateWraps()
{
    // An index survives the growth of the list, and the appended wraps get their turn as well.
    for (size_t i = 0; i < m_wraps.size(); ++i)
        std::ranges::copy(m_wraps[i]->ToSeparateWrapsByDistance(), std::back_inserter(m_wraps));
}

void BotCheckerObstaclesAvoidance::JoinWraps()
{
    for (size_t i = 0; i < m_wraps.size(); ++i)
    {
        // Only wraps behind i are removed, so i stays valid while the list shrinks.
        if (ObstacleWrap::Wraps group = TakeGroupOf(i); !group.empty())
            m_wraps[i]->SetAsJoint(group);
        m_wraps[i]->UpdateJoint();
    }
}

/// Takes every later wrap out of play that a chain of close pairs links to this one. Returns them by ascending id.
ObstacleWrap::Wraps BotCheckerObstaclesAvoidance::TakeGroupOf(size_t index)
{
    float unionDistance = m_settings->SqrDistanceUnionObstacles();
    ObstacleWrap::Wraps group{m_wraps[index]};
    // The group grows while it is walked, which follows the chain: if A is close to B and B to C,
    // then C joins even when it is far from A.
    for (size_t member = 0; member < group.size(); ++member)
    {
        Ref<IObstacle> obstacle = group[member]->Obstacle();
        // Moves the close wraps to the end and keeps the rest in order of entry. With a limit of
        // 25, a squared distance of 16 joins and one of exactly 25 does not.
        auto close = std::stable_partition(m_wraps.begin() + index + 1, m_wraps.end(),
            [&](const Ref<ObstacleWrap>& wrap) { return obstacle->SqrDistance(*wrap->Obstacle()) >= unionDistance; });
        group.insert(group.end(), close, m_wraps.end());
        m_wraps.erase(close, m_wraps.end());
    }
    // The first member was only the seed; the caller joins the others to it.
    group.erase(group.begin());
    std::ranges::sort(group, {}, [](const Ref<ObstacleWrap>& wrap) { return wrap->ID(); });
    return group;
}
}
