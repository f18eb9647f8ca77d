/*
 * Each frame compares the turret's direction with the body's, turns the needle and, when m_hide is
 * set, runs a small state machine that fades the dial. The states go from Idle to Rise, Wait, Fall
 * and back to Idle, and a turn of the turret during Fall leads straight back to Rise. The visible
 * fading is done by the panel's animations, while m_curAlpha only runs alongside them to time the
 * states. Battle events keep the cached vehicle current, and StepFrame asks the battle controller
 * when there is none.
 */
#include "game/ui/battle/hud/WndBattleTurretRotationIndicator.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ITurretController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleTurretRotationIndicator)

namespace
{
constexpr auto dialAppears = KELAnimationEvent::Custom1;
constexpr auto dialVanishes = KELAnimationEvent::Custom2;
constexpr auto dialMovesForTouch = KELAnimationEvent::Custom3;
}

void WndBattleTurretRotationIndicator::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("body", m_body)("panel", m_panel)("hide", m_hide)("waitingTime", m_waitingTime);
    fields("speedOfRisingAlfa", m_speedOfRisingAlfa)("speedOfFallingAlfa", m_speedOfFallingAlfa);
    fields("permissibleDeviation", m_permissibleDeviation);
}

void WndBattleTurretRotationIndicator::OnStart()
{
    if (m_input->IsMobile())
        m_panel->PlayAnimation(dialMovesForTouch);
}

Ref<IUnitBehaviour> WndBattleTurretRotationIndicator::CurrentUnit()
{
    // The controller is asked only while nothing is cached, so after a destroy event the next
    // frame looks again.
    if (!m_currentUnit && m_battleController)
        m_currentUnit = m_battleController->CurrentUnit();
    return m_currentUnit;
}

void WndBattleTurretRotationIndicator::StepFrame()
{
    Ref<IUnitBehaviour> unit = CurrentUnit();
    if (!unit)
        return;
    // A destroyed vehicle no longer updates the angle, but Fade below still runs with the last
    // one.
    if (!unit->IsDestroyed())
    {
        const SceneObject& turret = *unit->TurretController()->Turret();
        m_angle = Angle(turret.Forward(), unit->Transform()->Forward());
        // The turret's yaw becomes a turn in the plane of the screen. At alpha 0 the needle is
        // left as it is.
        if (m_curAlpha > 0)
            m_body->SetLocalAngles({0, 0, turret.LocalAngles().y});
    }
    if (m_hide)
        Fade(m_angle, Time().FrameTime());
}

void WndBattleTurretRotationIndicator::SetAlphaState(AlphaState state)
{
    // Without m_hide the exchange is not reached and the state stays. Setting the current state
    // again keeps the counter running.
    if (m_hide && std::exchange(m_state, state) != state)
        m_counter = 0;
}

void WndBattleTurretRotationIndicator::Fade(float turretAngle, float seconds)
{
    // The comparison is strict, so with the default an angle of exactly 4 still counts as
    // straight.
    const bool isTurned = turretAngle > m_permissibleDeviation;
    if (isTurned && (m_state == AlphaState::Idle || m_state == AlphaState::Fall))
    {
        SetAlphaState(AlphaState::Rise);
        m_panel->PlayAnimation(dialAppears);
    }
    else if (m_state == AlphaState::Rise && m_curAlpha >= 1)
        SetAlphaState(AlphaState::Wait);
    else if (m_state == AlphaState::Wait && m_counter >= m_waitingTime)
    {
        // A turned frame in Wait sets the counter back to 0, so this needs an unbroken straight
        // spell, 2 seconds by default.
        SetAlphaState(AlphaState::Fall);
        m_panel->PlayAnimation(dialVanishes);
    }
    else if (m_state == AlphaState::Fall && m_curAlpha <= 0)
        SetAlphaState(AlphaState::Idle);

    // This follows the transitions, so the alpha moves in the same frame in which Rise or Fall
    // begins. A turn at alpha 0.4 rises on from there and is full after 0.6 seconds at speed 1.
    if (m_state == AlphaState::Rise)
        m_curAlpha = Limit01(m_curAlpha + seconds * m_speedOfRisingAlfa);
    else if (m_state == AlphaState::Fall)
        m_curAlpha = Limit01(m_curAlpha - seconds * m_speedOfFallingAlfa);
    else
        m_counter = isTurned ? 0 : m_counter + seconds;
}

void WndBattleTurretRotationIndicator::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitBattleDestroyed && m_currentUnit && m_currentUnit->OwnerID() == param.Int())
        m_currentUnit = nullptr;
    else if (event == KELEvent::UnitBattleCreated && param.Get<IUnitBehaviour>()->IsMine())
        m_currentUnit = param.Get<IUnitBehaviour>();
}

void WndBattleTurretRotationIndicator::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button && e.Index() == 0)
        KELGUI::Event(KELEvent::Button, {ButtonKey::CameraAlign, ButtonMode::Down});
}
}
