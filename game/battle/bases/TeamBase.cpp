/*
 * Shows a team's base during a battle: its side colours, markers, capture progress and final
 * state. Messages drive it: the own vehicle's creation sets up the colours, progress messages
 * switch between Idle and Capturing, and the first capture shuts the base down. State changes pass
 * through Enter, which refuses to leave a final state and swaps the scene objects. While
 * capturing, FollowProgress moves the turnstile smoothly towards the last reported progress.
 */
#include "game/battle/bases/TeamBase.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/battle/bases/TeamBaseStateCapturing.h"
#include "game/battle/bases/TeamBaseStateTransition.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/SceneTools.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/bots/ITargetManager.h"
#include "game/interfaces/bots/TargetBase.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/TypeMapIndicator.h"
#include "game/interfaces/vehicles/MinimapItem.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TeamBase)

namespace
{
// Smoothing time for the turnstile, so that it glides between progress reports instead of jumping.
constexpr float progressSmoothTime = 0.16f;   // seconds
}

void StateTransition::Fields(FieldList& fields) { fields("state", state)("trans", trans); }
void StateObject::Fields(FieldList& fields) { fields("state", state)("go", go)("transitions", transitions); }

TeamBase::TeamBase()
{
    // Every state gets the same entry handler, so the rules in Enter hold for all transitions. The
    // state is captured by value because the handler outlives the loop.
    for (CaptureState state : Members<CaptureState>())
        Handle(state, {}, [this, state](CaptureState from) { return Enter(from, state); });
    // Only Capturing has work to do while it lasts; the other states are set up once on entry.
    Handle(CaptureState::Capturing, [this] { FollowProgress(); });
}

void TeamBase::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("team", m_team)("clockwisePushPoint", m_clockwisePushPoint);
    fields("clockwiseCollider", m_clockwiseCollider)("counterclockwiseCollider", m_counterclockwiseCollider);
    fields("greenObjects", m_greenObjects)("redObjects", m_redObjects);
    fields("capturingIdleEffect", m_capturingIdleEffect)("capturingProgressEffect", m_capturingProgressEffect);
    fields("capturingColorEffect", m_capturingColorEffect)("arrowCapturing", m_arrowCapturing);
    fields("capturingState", m_capturingState)("statesObjects", m_statesObjects);
    fields("baseCircleRenderer", m_baseCircleRenderer)("zone", m_zone);
    fields("greenColorCapturing", m_greenColorCapturing)("redColorCapturing", m_redColorCapturing);
}

bool TeamBase::IsMine() const { return m_team == m_mainData->PlayerListInfo().MyTeam(); }
Vec3 TeamBase::Position() const { return Here().Position(); }
TypeMapIndicator TeamBase::CurrentTypeMapIndicator() const { return TypeMapIndicator::Base; }
std::string TeamBase::Description() const { return "[TeamBase] " + Here().Name; }
void TeamBase::SetDescription(const std::string& name) { Here().Name = name; }

void TeamBase::StepStart()
{
    m_gameManager->AddSubscriber(*this);
    // Bots get two targets at the same push point, one for each direction of turning.
    m_targetManager->RegisterBase(*this, New<Navigation::TargetBase>(*this, m_clockwisePushPoint, true),
        New<Navigation::TargetBase>(*this, m_clockwisePushPoint, false), m_team);
    // The effects are hung on the parent of the clockwise collider, so that they move along with
    // that arm.
    Ref<SceneObject> arm = m_clockwiseCollider->Here().Parent();
    m_capturingProgressEffect->SetParent(arm);
    m_capturingIdleEffect->SetParent(arm);
}

void TeamBase::Reaction(Message message, Params& parameters)
{
    // The marker is created in ShowSide and so also serves as the sign that this has been done;
    // later vehicles don't repeat it. Progress messages are meant for one base and are compared
    // with the team, while a capture concerns both bases. Once capturing is off, the first two
    // messages are ignored.
    if (message == Message::UnitBattleCreated && !m_markerRadar && !m_baseCapturingOff)
        ShowSide();
    else if (message == Message::CaptureBase && !m_baseCapturingOff && PickByValue<int>(parameters) == m_team)
        ShowProgress(PickByValue<float>(parameters), PickByValue<bool>(parameters));
    else if (message == Message::CapturedBase)
        ShutDown(PickByValue<int>(parameters));
}

/// The player's team is final once the own vehicle is there.
void TeamBase::ShowSide()
{
    Tell(*m_ui, Message::AddIndicator, {this, std::vector{KELWindow::BattleMiniMap, KELWindow::BattleCaptureBases}});
    MakeRadarMarker();

    // The side is seen from the player: the own base shows green objects, the other one red.
    SetObjectsActivity(m_greenObjects, IsMine());
    SetObjectsActivity(m_redObjects, !IsMine());
    // The idle effect is shown on the other team's base only, the one the player can capture.
    m_capturingIdleEffect->SetActive(!IsMine());
    m_capturingProgressEffect->SetActive(false);
    // The capturing colours are the reverse of the side colours: on the own base it is the enemy
    // who pushes, hence red.
    m_arrowCapturing->Get<Particles>()->SetStartColour(IsMine() ? Colour::Red : Colour::Green);

    // A renderer assigned in the scene is kept; otherwise it is looked up on the colour effect.
    if (!m_baseCircleRenderer)
        m_baseCircleRenderer = m_capturingColorEffect->Get<DrawnMesh>();
    // The circle is set up last, so without a renderer the rest of the base is already complete.
    if (!m_baseCircleRenderer)
        return m_logger->Error("Base Circle Renderer is null");
    m_baseCircleRenderer->OwnMaterial().SetColour("_GradColor", IsMine() ? m_redColorCapturing : m_greenColorCapturing);
    m_baseCircleRenderer->OwnMaterial().SetFloat("_Percent", 0);
}

void TeamBase::MakeRadarMarker()
{
    // A child of the base at its origin, so the marker sits at the base's position.
    SceneObject& marker = MakeObject("markerRadar", Here());
    marker.SetLocalPosition({});
    m_markerRadar = marker.Add<MinimapItem>();
    m_markerRadar->mDisplaySprite = m_ui->GetSprite("Battle", "IconBanner_White");
    m_markerRadar->mColor = IsMine() ? Colour::Green : Colour::Red;
    m_markerRadar->mStayOnMapBorder = true;
}

// Progress runs backwards: 1 is an untouched base, and anything below that counts as capturing. A
// report of 1 therefore returns the base to Idle.
void TeamBase::ShowProgress(float progress, bool clockwise)
{
    m_progress = progress;
    m_rotateClockwise = clockwise;
    bool isCapturing = progress < 1;
    Transition(isCapturing ? CaptureState::Capturing : CaptureState::Idle);
    m_capturingProgressEffect->SetActive(isCapturing);
    m_capturingIdleEffect->SetActive(!isCapturing && !IsMine());
    if (isCapturing)
    {
        // Turns the effect by half a circle for the clockwise direction and keeps the other two
        // angles.
        Vec3 angles = m_capturingProgressEffect->LocalAngles();
        m_capturingProgressEffect->SetLocalAngles({angles.x, clockwise ? 180.f : 0, angles.z});
    }
    else if (m_baseCircleRenderer)
        m_baseCircleRenderer->OwnMaterial().SetFloat("_Percent", 0);
}

/// The first capture ends the capturing of both bases.
void TeamBase::ShutDown(int capturingTeam)
{
    // Set first, so that later progress or creation messages can't bring the effects back.
    m_baseCapturingOff = true;
    // The base of the team that captured becomes Blocked, the other one Captured. If team 0
    // captures, base 0 is Blocked and base 1 is Captured.
    Transition(capturingTeam == m_team ? CaptureState::Blocked : CaptureState::Captured);
    Tell(*m_ui, Message::RemoveIndicator, {this, std::vector{KELWindow::BattleMiniMap}});
    // There is no marker if the capture comes before ShowSide has run.
    if (m_markerRadar)
        m_markerRadar->Here().SetActive(false);
    m_targetManager->SetTargetBaseUnavailable();
    m_capturingIdleEffect->SetActive(false);
    m_capturingProgressEffect->SetActive(false);
    m_zone->SetActive(false);
}

// The states

bool TeamBase::Enter(CaptureState from, CaptureState to)
{
    // Returning false refuses the transition. A captured or blocked base may still change to the
    // other final state, but not back to Idle or Capturing.
    auto isFinal = [](CaptureState state) { return state == CaptureState::Captured || state == CaptureState::Blocked; };
    if (isFinal(from) && !isFinal(to))
        return false;
    m_logger->Log("Transition from {0} to {1}", from, to);
    SwitchStateObjects(from, to);
    // The turnstile starts from zero on entry, whatever the last capture attempt had reached.
    m_fill = 0;
    // FollowProgress doesn't run in a final state, so the end position is set here directly: a
    // full turn if captured, none if blocked.
    if (isFinal(to))
        m_capturingState->SetProgress(to == CaptureState::Captured ? 1 : 0, m_rotateClockwise);
    return true;
}

void TeamBase::SwitchStateObjects(CaptureState from, CaptureState to)
{
    auto none = m_statesObjects.end();
    auto old = std::ranges::find(m_statesObjects, from, &StateObject::state);
    auto next = std::ranges::find(m_statesObjects, to, &StateObject::state);
    // Two states may share one object. It must stay as it is then, since switching it off and on
    // would interrupt what it shows.
    if (old != none && next != none && old->go == next->go)
        return;
    // States without an entry or an object are allowed, so both are checked before use.
    if (old != none && old->go)
        old->go->SetActive(false);
    if (next == none || !next->go)
        return;

    // Transitions are stored with the new state and looked up by the one being left. Without a
    // match the object appears at once.
    auto transition = std::ranges::find(next->transitions, from, &StateTransition::state);
    if (transition == next->transitions.end() || !transition->trans)
        return next->go->SetActive(true);
    // The state may have changed again before the transition ends. The object is shown only if its
    // state is still the current one; otherwise two states would be visible together. The object
    // is captured by itself, not through the iterator.
    transition->trans->Play([this, to, shown = next->go] { shown->SetActive(State() == to); });
}

void TeamBase::FollowProgress()
{
    // The fill is the reverse of the progress: a progress of 0.25 gives a target of 0.75.
    // m_fillSpeed carries the speed from frame to frame, which the smoothing needs.
    m_fill = Approach(m_fill, 1 - Progress(), m_fillSpeed, progressSmoothTime, Time().FrameTime());
    m_capturingState->SetProgress(m_fill, m_rotateClockwise);
}

void TeamBase::DrawGizmos()
{
    // Used for this drawing alone; changing it doesn't change where a base can be captured.
    constexpr float captureRadius = 20;
    const Colour colour = m_team == 1 ? Colour{0, 1, 1} : Colour::Red;
    DebugDraw::Box(Bounds::Around(Position() + Vec3::Up * 2, {0.5f, 4, 0.5f}), colour);
    DebugDraw::Sphere(Position(), captureRadius, colour);
}
}
