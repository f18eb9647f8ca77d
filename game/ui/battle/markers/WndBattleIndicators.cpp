/*
 * Keeps one marker item per vehicle in m_items and drives it from battle events; it also shows the
 * hits on the player's own vehicle and his locked target. Events arrive in KELEventHandler, which
 * adds, removes or refreshes markers, and a new marker is filled only once a coroutine has seen
 * armor on its vehicle. The indicator list held by m_ui decides which vehicles are entitled to a
 * marker: AddIndicators adds from it, and SyncIndicators removes what it no longer holds. OnBlast
 * and OnHit share m_attackerPosition, so a blast can set the point to which the following hit
 * turns the arrow.
 */
#include "game/ui/battle/markers/WndBattleIndicators.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/PickByName.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/markers/ItemBattleTankIndicator.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleIndicators)

namespace
{
// The custom events mean something different on each view: Custom2 flashes a hit on the window
// itself but ends the lock on aimingPanel, so the two groups must not be mixed.
constexpr auto hitFlashes = KELAnimationEvent::Custom2;
constexpr auto lowHealthWarns = KELAnimationEvent::Custom3;
constexpr auto lowHealthEnds = KELAnimationEvent::Custom4;
constexpr auto lockBegins = KELAnimationEvent::Custom1;   // of aimingPanel
constexpr auto lockEnds = KELAnimationEvent::Custom2;

// Compared with Clamper::Percent(). Exactly 0.2 still counts as low: OnHit warns up to and
// including it, and UpdateEventHandler ends the warning only above it.
constexpr float lowHealth = 0.2f;
}

void WndBattleIndicators::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelTankIndicators", m_panelTankIndicators)("aimingPanel", m_aimingPanel);
    fields("rectTransformAttackDirection", m_rectTransformAttackDirection)("showDistances", m_showDistances);
}

void WndBattleIndicators::Init()
{
    // Vehicles that were listed before this window existed get their markers here, without waiting
    // for another event.
    AddIndicators();
    EnableUpdate(true);
    Dispatcher::Subscribe(EventId::RamAddForce, Bind<&WndBattleIndicators::OnBlast>(this));
}

void WndBattleIndicators::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::RamAddForce, Bind<&WndBattleIndicators::OnBlast>(this));
    VNController::StepDestroy();
}

void WndBattleIndicators::KELEventHandler(KELEvent event, KELParams& param)
{
    switch (event)
    {
    case KELEvent::WindowClosed:
        // The marker options may have been changed in the settings. Empty options make each marker
        // read the player's own again.
        if (param.Get<KELWindow>() == KELWindow::Settings)
            for (const Marker& marker : m_items)
                if (marker.item)
                    marker.item->ApplyOptions({});
        return;
    case KELEvent::Hit:
        return OnHit(param);
    // These events only trigger a pass over the whole list, so their parameters are not read.
    // Vehicles that have a marker already are updated, not added twice.
    case KELEvent::UnitBattleGot:
    case KELEvent::AddIndicator:
    case KELEvent::UnitBattleCreated:
        return AddIndicators();
    case KELEvent::RemoveUnitIndicator:
        if (!IsListedFor(param, KELWindow::BattleIndicators))
            return;
        // The vehicle named by the event loses its marker even if the list still holds it;
        // SyncIndicators then drops the others that are no longer listed.
        RemoveMarkers([&](const Ref<IUnitIndicator>& unit) { return unit == param.Get<IUnitIndicator>(); });
        return SyncIndicators();
    case KELEvent::ChatMessage:
        return AddMessageToItem(param);
    case KELEvent::OnSpectate:
        return RefreshMarkers();
    default:
        return;
    }
}

// Markers

Ref<ItemBattleTankIndicator> WndBattleIndicators::MarkerOf(const Ref<IUnitIndicator>& unit) const
{
    // An empty `unit` is refused separately, because it would match an entry whose own unit is
    // empty. The result is also empty if the entry exists but has no item, which
    // UpdateOrAddIndicator tells apart.
    const auto marker = std::ranges::find(m_items, unit, &Marker::unit);
    return !unit || marker == m_items.end() ? nullptr : marker->item;
}

/// The player's own car has no marker: it would cover his target, and his health stands below anyway.
void WndBattleIndicators::AddIndicators()
{
    for (const Ref<IIndicator>& listed : IndicatorsOf(*m_ui, KELWindow::BattleIndicators))
        if (Ref<IUnitIndicator> unit = listed.As<IUnitIndicator>(); unit && !unit->IsDestroyed() && !unit->IsMine())
            UpdateOrAddIndicator(unit);
}

void WndBattleIndicators::UpdateOrAddIndicator(const Ref<IUnitIndicator>& unit)
{
    if (Ref<ItemBattleTankIndicator> item = MarkerOf(unit))
        return UpdateIndicator({unit, item});
    // Here the vehicle has an entry whose item is empty. A second entry would never be found,
    // since MarkerOf stops at the first match.
    if (std::ranges::count(m_items, unit, &Marker::unit) > 0)
        return KELDebug::Log(KELDebug::Source::Temp, "ItemIndicator is NULL: {0}", unit->Nick());
    m_items.push_back(
        {unit, m_panelTankIndicators->AddChild(KELItem::BattleTankIndicator).As<ItemBattleTankIndicator>()});
    KELDebug::Log(KELDebug::Source::Temp, "New Indicator for {0}", unit->Nick());
    // A routine of the window itself would end when the settings switch the window off.
    m_routineManager->StartStaticRoutine(*this, WaitForVehicleSpawn(m_items.back()));
}

// Takes the marker by value, because the coroutine lives on over several frames while m_items may
// move or erase its entries. It ends without an update once the unit or the item is empty.
Routine WndBattleIndicators::WaitForVehicleSpawn(Marker marker)
{
    while (marker.unit && marker.item)
    {
        // A vehicle can be listed before it has a health system or any armor, so the marker is set
        // up only when both are there.
        if (Ref<IHPSystem> health = marker.unit.As<IUnitBehaviour>()->HPSystem(); health && health->Armor() > 0)
            co_return UpdateIndicator(marker);
        co_await NextFrame();
    }
}

void WndBattleIndicators::UpdateIndicator(const Marker& marker)
{
    KELDebug::Log(KELDebug::Source::Temp, "Update Indicator for {0}", marker.unit->Nick());
    marker.item->Setup({true, m_showDistances, marker.unit, Ref<SceneObject>(m_mainCamera->Camera().Here())});
    // Must follow Setup, which hands over the vehicle to be marked.
    marker.item->Refresh(/*byUpdate*/ false);
}

/// Also removes the markers of vehicles whose objects are gone.
void WndBattleIndicators::RemoveMarkers(const std::function<bool(const Ref<IUnitIndicator>&)>& goes)
{
    std::erase_if(m_items, [&](const Marker& marker) {
        // `goes` is asked only about entries with both a unit and an item, so the callers'
        // conditions may dereference the unit without a check.
        if (marker.unit && marker.item && !goes(marker.unit))
            return false;
        if (marker.item)
            marker.item->View().Kill();
        else if (marker.unit)
            KELDebug::Error(KELDebug::Source::Temp, "Indicator is NULL {0}", marker.unit->Nick());
        return true;
    });
}

void WndBattleIndicators::SyncIndicators()
{
    const std::vector<Ref<IIndicator>> listed = IndicatorsOf(*m_ui, KELWindow::BattleIndicators);
    // Only removes: with markers for A, B and C and a list of A and C, B's marker goes. A listed
    // vehicle without a marker has to wait for AddIndicators.
    RemoveMarkers([&](const Ref<IIndicator>& unit) { return std::ranges::count(listed, unit) == 0; });
}

void WndBattleIndicators::ClearEnemyIndicators()
{
    // Enemies go even while they are listed, so a later AddIndicators can give them new markers.
    RemoveMarkers([](const Ref<IUnitIndicator>& unit) { return !unit->IsAlly(); });
    SyncIndicators();
}

void WndBattleIndicators::RefreshMarkers()
{
    for (const Marker& marker : m_items)
        if (marker.item)
            marker.item->Refresh(/*byUpdate*/ false);
}

void WndBattleIndicators::AddMessageToItem(const KELParams& param)
{
    const auto kind = param.Get<ChatMessage>();
    if ((kind != ChatMessage::MiniMap && kind != ChatMessage::TextMessage) ||
        param.Int() != m_maindata->PlayerListInfo().MyTeam())
        return;
    // Icon and text are both strings, so the type alone could not tell them apart; they are picked
    // by name.
    if (Ref<ItemBattleTankIndicator> marker = MarkerOf(param.Get<IUnitIndicator>()))
        marker->SetDataMessageChat(PickByName<KELEvent::ChatMessage, std::string>(param, "icon"),
            PickByName<KELEvent::ChatMessage, std::string>(param, "text"));
}

// Hits

/// The parameters: the vehicle, the damage (negative for a heal), the attacker's id, the hit points that are left.
void WndBattleIndicators::OnHit(const KELParams& param)
{
    Ref<IUnitIndicator> victim = param.Get<IUnitIndicator>();
    if (Ref<ItemBattleTankIndicator> marker = MarkerOf(victim))
        marker->OnHit(param);
    // Comes after the marker has taken the hit, as the entry is gone afterwards. It also ends the
    // handling for the player's own vehicle, so its last hit plays no flash.
    if (victim->IsDestroyed())
        return RemoveMarkers([&](const Ref<IUnitIndicator>& unit) { return unit == victim; });
    // Heals arrive as negative damage and stop here together with hits of 0: neither plays a flash
    // nor turns the arrow.
    if (!victim->IsMine() || param.Int() < 1)
        return;

    m_hp = param.Get<Clamper>();
    // With 0.15 left the warning plays; with 0.5, or with exactly 0, the plain flash does.
    View().PlayAnimation(m_hp->Percent() > 0 && m_hp->Percent() <= lowHealth ? lowHealthWarns : hitFlashes);
    // If the attacker is unknown or is the player himself, m_attackerPosition keeps its value.
    // After a barrel's blast that is the point stored by OnBlast.
    if (Ref<IUnitBehaviour> attacker =
            m_battleController->Units().Get(PickByName<KELEvent::Hit, int>(param, "attackerId"));
        attacker && !attacker->IsMine() && attacker->Transform())
        m_attackerPosition = attacker->Transform()->Position();
    m_attackPositionUpdateTime = Time().Time();
    UpdatePositionAttackDirection();
}

/// A barrel's blast pushes a car before it hurts it. The damage then names the car itself as the attacker.
void WndBattleIndicators::OnBlast(EventId, const EventInfo& info)
{
    const auto& push = info.As<EventInfo_U>();   // playerId, point
    // Only stores the point; the arrow turns when the damage reaches OnHit.
    if (Ref<IUnitBehaviour> own = m_battleController->CurrentUnit(); own && own->OwnerID() == push.Item(0).As<int>())
        m_attackerPosition = push.Item(1).As<Vec3>();
}

// Both directions are flattened onto the ground, so the camera's pitch has no influence. An
// attacker straight ahead makes `fromAttacker` opposite to `forward`: the angle is 180 and the
// arrow's z becomes 0, pointing up. One straight behind gives an angle of 0 and z = 180, pointing
// down.
void WndBattleIndicators::UpdatePositionAttackDirection()
{
    const Vec3 forward = OnPlane(m_mainCamera->Camera().Here().Forward(), Vec3::Up);
    const Vec3 fromAttacker = OnPlane(m_mainCamera->CurrentTarget()->Position() - m_attackerPosition, Vec3::Up);
    const Vec3 angles = m_rectTransformAttackDirection->LocalAngles();
    m_rectTransformAttackDirection->SetLocalAngles(
        {angles.x, angles.y, 180 - SignedAngle(forward, fromAttacker, Vec3::Up)});
}

void WndBattleIndicators::UpdateEventHandler(KELUpdateType type)
{
    // Heals never get as far as the animation in OnHit, so the recovery is looked for here. m_hp
    // is empty until the first damaging hit.
    if (type == KELUpdateType::Sec1 && m_hp && m_hp->Percent() > lowHealth)
        View().PlayAnimation(lowHealthEnds);
}

/// The markers move with the camera, which announces nothing while it has no vehicle to follow.
void WndBattleIndicators::StepLate()
{
    if (m_mainCamera && !m_mainCamera->CurrentTarget())
        RefreshMarkers();
    UpdateAimingMarker();
}

// The locked target

void WndBattleIndicators::UpdateAimingMarker()
{
    if (!m_battleController || m_battleController->SpectatorMode() || !m_battleController->PlayerInBattle())
        return ResetAnimation();
    Ref<IUnitBehaviour> unit = m_battleController->CurrentUnit();
    if (!unit || !unit->IsMine())
        return;
    Ref<IUnitBehaviour> target = unit->AimPoint().Target();
    if (!target)
        return ResetAnimation();
    // One mark serves as long as there is a target. A switch straight from one target to another
    // moves it without playing lockBegins again.
    if (!m_aimingMarker)
    {
        m_aimingMarker = m_aimingPanel->AddChild(KELItem::AimingMarker);
        m_aimingPanel->View().PlayAnimation(lockBegins);
    }
    constexpr Vec2 lift{0, 1};
    m_aimingMarker->Rect().SetAnchoredPosition(
        m_ui->WorldToCanvasPoint(target->Indicator()->IndicatorPointPosition(), *m_mainCamera) + lift);
}

void WndBattleIndicators::ResetAnimation()
{
    // StepLate can lead here again and again without a lock, so only the first call after one
    // plays the animation.
    if (!m_aimingMarker)
        return;
    m_aimingPanel->View().PlayAnimation(lockEnds);
    // The member is emptied in the same step, so that the next lock creates a new mark.
    std::exchange(m_aimingMarker, {})->View().Kill();
}
}
