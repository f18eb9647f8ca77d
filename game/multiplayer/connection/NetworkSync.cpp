/*
 * Carries a vehicle's state between clients. WriteState collects it from the unit and serializes
 * it; ReadState applies hit points, settings and the destroyed flag at once, but leaves the angles
 * and the wheel turn in m_currentHistoryItem, from where StepFrame applies them every frame. Init
 * connects the unit. Before that a respawn is cached, and triggers and contacts are ignored.
 */
#include "game/interfaces/multiplayer/NetworkSync.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NetworkSync)

namespace
{
/// The vehicle's parameters that its copies take over as they come.
constexpr std::pair<Setting, float HistoryItem::*> streamedSettings[] = {
    {Setting::RPM, &HistoryItem::RoF},
    {Setting::DefaultDamageAbsorption, &HistoryItem::DefDmgAbsorp},
    {Setting::DamageAbsorption, &HistoryItem::DmgAbsorp},
    {Setting::DamageAbsorptionProbability, &HistoryItem::DmgAbsorpProb},
};

// A missing part counts as not turned.
Vec3 LocalAnglesOf(const Ref<SceneObject>& part) { return part ? part->LocalTurn().Angles() : Vec3(); }
}

void NetworkSync::Init(Ref<ITurretController> turretController, IUnitBehaviour& unit, SharedView& view)
{
    m_turretController = turretController;
    m_unit = unit;
    m_sharedView = view;
    // The exchange empties the cache before the unit respawns, so a second Init does not repeat an
    // old respawn.
    if (std::optional<CachedRespawn> cached = std::exchange(m_cachedRespawn, std::nullopt))
        unit.Respawn(cached->position, cached->rotation, cached->restoreLife, cached->firstTime);
}

void NetworkSync::Respawn(Vec3 position, Rotation rotation, bool restoreLife, bool firstTime)
{
    // A respawn can come before Init has set the unit. Only the latest one is kept, and Init
    // replays it.
    if (m_unit)
        m_unit->Respawn(position, rotation, restoreLife, firstTime);
    else
        m_cachedRespawn = {position, rotation, restoreLife, firstTime};
}

void NetworkSync::WriteState(ValueList& out)
{
    // Without a unit a default item is written, so the stream still gets a record of the usual
    // length.
    m_currentHistoryItem = m_unit ? CollectState() : HistoryItem();
    m_lastReceiveDataMoment = Time().Time();
    out.push_back(m_currentHistoryItem.Serialize());
}

HistoryItem NetworkSync::CollectState() const
{
    HistoryItem item;
    if (m_turretController)
    {
        // The turret turns about its vertical axis and the cannon about its sideways one, so one
        // angle of each is enough.
        item.Turret = LocalAnglesOf(m_turretController->Turret()).y;
        item.Cannon = LocalAnglesOf(m_turretController->Cannon()).x;
    }
    item.WheelTurn = m_unit->CurrentTurn();
    item.HP = m_unit->Settings()[Setting::HP]->Whole();
    for (auto [setting, field] : streamedSettings)
        item.*field = m_unit->Settings()[setting]->Current();
    item.IsDestroyed = m_unit->IsDestroyed();
    return item;
}

void NetworkSync::ReadState(const ValueList& in)
{
    std::optional<HistoryItem> item = HistoryItem::Deserialize(PickByValue<std::vector<uint8_t>>(in));
    if (!item)
        return Log::Warning("dropped: a malformed state of a vehicle", this);
    // Stored even without a unit, so that StepFrame has angles to follow once Init has run.
    m_currentHistoryItem = *item;
    m_lastReceiveDataMoment = Time().Time();
    if (!m_unit)
        return;
    // Hit points are not among the streamed settings, because a change in them must also be
    // announced by an event.
    ApplyHitPoints(item->HP);
    for (auto [setting, field] : streamedSettings)
        m_unit->Settings()[setting]->SetCurrent(*item.*field);
    m_unit->SetIsDestroyed(item->IsDestroyed);
}

void NetworkSync::ApplyHitPoints(int hitPoints)
{
    constexpr int noAttacker = -1;
    Ref<IHPSystem> system = m_unit->HPSystem();
    // The subtraction is done in 64 bits, as a received value near the limits of int could
    // overflow it. With an armor of 80, a received 50 gives a change of -30.
    int change = int(int64_t(hitPoints) - system->Armor());
    // A state that repeats the same hit points must not raise another health event.
    if (change == 0)
        return;
    system->SetArmor(hitPoints, noAttacker, change, false);
    Vec3 range = m_unit->Settings()[Setting::HP]->Vector3();
    // Sent to local handlers only, since the change itself came in with the received state.
    Dispatcher::Send(EventId::UnitHealthChanged, EventInfo_U({m_unit->OwnerID(), noAttacker, change, range, false}),
        EventTargetType::Local);
}

void NetworkSync::StepFrame()
{
    // Only a copy of another client's vehicle follows the stored state. For an own vehicle
    // WriteState fills that state from the unit itself.
    if (!m_unit || m_sharedView->IsMine())
        return;
    if (m_turretController)
    {
        m_turretController->SetTurretAngle(Time().RealFrameTime(), m_currentHistoryItem.Turret);
        m_turretController->SetCannonAngle(Time().RealFrameTime(), m_currentHistoryItem.Cannon);
    }
    m_unit->Turn(m_currentHistoryItem.WheelTurn);
}

void NetworkSync::TriggerEntered(Collider& other)
{
    if (m_unit)
        m_unit->TriggerEnter(other);
}

void NetworkSync::TriggerLeft(Collider& other)
{
    if (m_unit)
        m_unit->TriggerExit(other);
}

void NetworkSync::ContactBegan(const Contact& contact)
{
    if (m_unit)
        m_unit->CollisionEnter(contact);
}

void NetworkSync::ContactEnded(const Contact& contact)
{
    if (m_unit)
        m_unit->CollisionExit(contact);
}
}
