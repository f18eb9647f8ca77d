/*
 * Runs the cycle of a bonus at one place by means of network events. The master draws a buff and
 * sends SpawnBonus; each client notes the time and creates its own bonus object in StepFrame once
 * the place is free. CollectBonus then makes the clients release the object, while the master
 * gives the buffs and schedules the next spawn. Until Activate has set m_spawnPointId, the point
 * ignores both events.
 */
#include "game/battle/bonuses/BonusSpawnPoint.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "game/battle/bonuses/MapBonusBase.h"
#include "game/battle/bonuses/MapBonusesPool.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/MapBonusPointSettings.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::Dustline
{
ENGINE_CLASS(BonusSpawnPoint)

namespace
{
constexpr int firstSpawnStagger = 50;   // milliseconds from one point's first bonus to the next point's
constexpr float vehicleCheckRadius = 1.85f;
constexpr double estimatedTravelTime = 0.04;   // seconds that an event takes from the master
constexpr int mostBumpers = 32;
}

void BonusSpawnPoint::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("bonusPoint", m_bonusPoint)("blockForBots", m_blockForBots);
}

void BonusSpawnPoint::CopyFields(const BonusSpawnPoint& other)
{
    m_bonusPoint = other.m_bonusPoint;
    m_blockForBots = other.m_blockForBots;
}

void BonusSpawnPoint::StepCreate()
{
    Dispatcher::Subscribe(EventId::SpawnBonus, Bind<&BonusSpawnPoint::OnSpawnBonus>(this));
    Dispatcher::Subscribe(EventId::CollectBonus, Bind<&BonusSpawnPoint::OnCollectBonus>(this));
}

void BonusSpawnPoint::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::SpawnBonus, Bind<&BonusSpawnPoint::OnSpawnBonus>(this));
    Dispatcher::Unsubscribe(EventId::CollectBonus, Bind<&BonusSpawnPoint::OnCollectBonus>(this));
}

Vec3 BonusSpawnPoint::DestinationPoint() const { return Here().Position(); }

MapBonusType BonusSpawnPoint::CurrentMapBonusType() const
{
    // Without a current buff this switches on Setting::None and ends in Default.
    switch (m_currentBuff ? m_currentBuff->Type() : Setting::None)
    {
    case Setting::HP:
        return MapBonusType::Heal;
    case Setting::Damage:
        return MapBonusType::DamagePercent;
    case Setting::DamageAbsorption:
        return MapBonusType::Shield;
    case Setting::DamageBarrel:
        return MapBonusType::Barrel;
    default:
        return MapBonusType::Default;
    }
}

std::vector<Ref<Collider>> BonusSpawnPoint::BumpersWithin(float radius) const
{
    // The query writes into the vector, so it needs its full size beforehand. The returned count
    // then cuts off the unused rest; at most 32 colliders come back.
    std::vector<Ref<Collider>> found(mostBumpers);
    found.resize(Physics::FindInSphere(Here().Position(), radius, Layers::Mask({"Bumper"}), found, Triggers::Ignore));
    return found;
}

// Spawning

void BonusSpawnPoint::Activate(Ref<MapBonusPointSettings> settings, int spawnPointId)
{
    m_settings = settings;
    m_spawnPointId = spawnPointId;
    // Cleared before the master schedules, so that this cannot erase the time which the new event
    // sets.
    m_nextSpawnTime.reset();
    // Point 0 gets its first bonus after 50 ms, point 3 after 200 ms, so the bonuses do not all
    // appear in one frame.
    if (m_rooms->IsMaster())
        ScheduleSpawn(firstSpawnStagger * (spawnPointId + 1));
}

void BonusSpawnPoint::ScheduleSpawn(int delayMilliseconds)
{
    // When no buff can be drawn, no event goes out and the point waits for nothing.
    if (std::optional<int> buffId = m_settings ? m_settings->DrawBuff() : std::nullopt)
        Dispatcher::Send(
            EventId::SpawnBonus, EventInfo_III(m_spawnPointId, delayMilliseconds, *buffId), EventTargetType::ToAll);
}

void BonusSpawnPoint::OnSpawnBonus(EventId, const EventInfo& info)
{
    const auto& spawn = info.As<EventInfo_III>();   // point, delay, buff
    if (m_spawnPointId < 0 || spawn.int1 != m_spawnPointId)
        return;
    // With a delay of 2500 the master waits 2.5 s and the other clients 2.46 s, because the event
    // has already spent time on its way to them.
    m_nextSpawnTime = Time().Time() + spawn.int2 / 1000.0 - (m_rooms->IsMaster() ? 0 : estimatedTravelTime);
    m_needBuffId = spawn.int3;
}

void BonusSpawnPoint::StepFrame()
{
    // The time stays set until all conditions hold. A vehicle standing on the place or a template
    // still loading therefore delays the bonus but does not cancel it.
    if (m_nextSpawnTime && Time().Time() > *m_nextSpawnTime && !m_currentBonus &&
        MapBonusesPool::Instance()->IsReady() && BumpersWithin(vehicleCheckRadius).empty())
        CreateBonus();
}

void BonusSpawnPoint::CreateBonus()
{
    // Cleared even if the buff turns out to be unknown; otherwise StepFrame would try again in
    // every frame.
    m_nextSpawnTime.reset();
    m_currentBuff = FindBuff(*m_dataContainer, m_needBuffId);
    if (!m_currentBuff)
        return;
    m_currentBonus = MapBonusesPool::Instance()->GetBonus(CurrentMapBonusType(), m_bonusPoint);
    m_currentBonus->Activate(m_spawnPointId);
}

// Collecting

BonusSpawnPoint::Units BonusSpawnPoint::GetTargets(int playerId) const
{
    // The player's vehicle may be gone by now; then there is no target, but the bonus is still
    // used up.
    Ref<IUnitBehaviour> collector = m_battleController->GetUnitByPlayerID(playerId);
    return collector ? Units{collector} : Units();
}

/// Several clients may report the same bonus: on each client the first report counts.
void BonusSpawnPoint::OnCollectBonus(EventId, const EventInfo& info)
{
    const auto& collect = info.As<EventInfo_II>();   // point, player
    if (collect.int1 != m_spawnPointId || !m_currentBonus)
        return;
    m_targetDestroyed();
    // The member is emptied here, and this is what makes later reports of the same bonus fail the
    // check above.
    std::exchange(m_currentBonus, nullptr)->Collect();

    for (const Ref<IUnitBehaviour>& target : GetTargets(collect.int2))
    {
        // The effect runs on the client that drives the target, whereas the buff below comes from
        // the master alone, so that it is given once.
        if (target->IsMineForEvents())
            ApplyLocalSpecialEffects(*target);
        if (m_rooms->IsMaster() && !target->IsDestroyed())
            GiveBuff(*target);
    }
    // Cleared only after the loop, because GiveBuff reads it for each target.
    m_currentBuff = nullptr;
    // A Cd of 2.5 seconds becomes 2500 milliseconds; fractions of a millisecond are rounded up.
    if (m_rooms->IsMaster() && m_settings)
        ScheduleSpawn(Cut(std::ceil(m_settings->Cd * 1000)));
}

/// A change of hit points needs a performer, so a vehicle heals and hurts itself.
void BonusSpawnPoint::GiveBuff(IUnitBehaviour& target) const
{
    bool changesHitPoints = m_currentBuff->Type() == Setting::HP || m_currentBuff->Type() == Setting::DamageBarrel;
    int performer = changesHitPoints ? target.OwnerID() : -1;
    int buffId = m_currentBuff->Id();
    // The master adds the buff directly and tells only the others, so it does not add it twice.
    target.BuffController()->BuffDispatcher().AddBuff(target.BuffController(), performer, buffId, 0, false, false);
    Dispatcher::Send(
        EventId::StartBuff, EventInfo_U({target.OwnerID(), performer, buffId, 0}), EventTargetType::ToOthers);
}
}
