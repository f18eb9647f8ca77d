/*
 * Declares a team's base as a state machine over CaptureState together with the scene objects it
 * switches. Messages set the progress and direction, the state handlers turn them into visible
 * changes, and the interface getters let the UI and bots read the same values. Two flags of
 * progress through the battle guard the setup and the end: m_markerRadar, which is null until the
 * side is shown, and m_baseCapturingOff, which stays set after a capture.
 */
#pragma once

#include "engine/base/Watched.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/NodeFSM.h"
#include "game/interfaces/battle/CaptureState.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/devtools/IGizmos.h"

namespace engine
{
class DrawnMesh;
}

namespace KV
{
class IGameManager;
class ILogger;
class IMainData;
class ITargetManager;
class IUI;
class MinimapItem;
class TeamBaseStateCapturing;
class TeamBaseStateTransition;

struct StateTransition
{
    CaptureState state = CaptureState::Idle;   // the previous state
    // May be null; the new state's object is then shown without a transition.
    engine::Ref<TeamBaseStateTransition> trans;

    void Fields(engine::FieldList& fields);
};

/// What a base shows in one state.
struct StateObject
{
    CaptureState state = CaptureState::Idle;
    // May be null for a state that shows nothing, and two states may share the same object.
    engine::Ref<engine::SceneObject> go;
    // One entry per previous state that needs an animation; for the others the object is switched
    // on directly.
    std::vector<StateTransition> transitions;

    void Fields(engine::FieldList& fields);
};

/// A turnstile that the other team's cars push round. It only shows what the base dispatcher tells it.
class TeamBase final : public NodeFSM<CaptureState>, public virtual IBaseIndicator, public virtual IGizmos
{
public:
    TeamBase();

    // A team has one base, so the team number also identifies the base.
    int BaseID() const override { return m_team; }
    int Team() const override { return m_team; }
    std::string NameBase() const override { return m_team == 0 ? "A" : "B"; }
    bool IsMine() const override;
    // 1 while the base is untouched, falling towards 0 as it is captured.
    float Progress() const override { return m_progress; }
    engine::Watched<float>& ReactiveProgress() override { return m_progress; }
    bool RotateClockwise() const override { return m_rotateClockwise; }
    engine::Ref<engine::Collider> PositiveProgressCollider() const override { return m_clockwiseCollider; }
    engine::Ref<engine::Collider> NegativeProgressCollider() const override { return m_counterclockwiseCollider; }
    float BalanceCapturing() const { return 0; }
    bool IsHidden() const override { return false; }
    engine::Vec3 Position() const override;
    TypeMapIndicator CurrentTypeMapIndicator() const override;
    // Null until the own vehicle has been created.
    engine::Ref<MinimapItem> MarkerRadar() const { return m_markerRadar; }
    std::string Description() const override;
    void SetDescription(const std::string& name);   // renames the scene object

    void Reaction(Message message, engine::Params& parameters) override;
    void DrawGizmos() override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    // Needs the player's team, because colours and effects depend on IsMine.
    void ShowSide();
    void MakeRadarMarker();
    void ShowProgress(float progress, bool clockwise);
    // Takes the team that made the capture, not the one that owns the captured base.
    void ShutDown(int capturingTeam);

    // Returns false to refuse a change, which keeps the final states final.
    bool Enter(CaptureState from, CaptureState to);
    void SwitchStateObjects(CaptureState from, CaptureState to);
    void FollowProgress();

    // 0 or 1 as the names A and B suggest; compared with the team in the messages.
    int m_team = 0;
    engine::Ref<engine::SceneObject> m_clockwisePushPoint;   // where bots drive to
    engine::Ref<engine::Collider> m_clockwiseCollider;
    engine::Ref<engine::Collider> m_counterclockwiseCollider;
    std::vector<engine::Ref<engine::SceneObject>> m_greenObjects;   // shown on the own base
    std::vector<engine::Ref<engine::SceneObject>> m_redObjects;
    // Marks an enemy base that nobody is capturing.
    engine::Ref<engine::SceneObject> m_capturingIdleEffect;
    // Active only while the base is being captured.
    engine::Ref<engine::SceneObject> m_capturingProgressEffect;
    engine::Ref<engine::SceneObject> m_capturingColorEffect;
    engine::Ref<engine::SceneObject> m_arrowCapturing;
    engine::Ref<engine::SceneObject> m_zone;   // glows while there is something to capture
    // Turns the barrier and fills the circle; it gets the smoothed fill, not the raw progress.
    engine::Ref<TeamBaseStateCapturing> m_capturingState;
    std::vector<StateObject> m_statesObjects;
    // May be left empty in the scene; ShowSide then takes the renderer from
    // m_capturingColorEffect.
    engine::Ref<engine::DrawnMesh> m_baseCircleRenderer;
    engine::Colour m_greenColorCapturing{0, 123 / 255.f, 52 / 255.f};
    engine::Colour m_redColorCapturing{139 / 255.f, 33 / 255.f, 33 / 255.f};

    // Starts at 1, so the base counts as untouched before the first report.
    engine::Watched<float> m_progress = 1.f;
    bool m_rotateClockwise = true;
    // Set by the first capture of either base and not reset in this class.
    bool m_baseCapturingOff = false;
    float m_fill = 0;   // follows the progress smoothly
    // Working value of the smoothing, kept between frames.
    float m_fillSpeed = 0;
    engine::Ref<MinimapItem> m_markerRadar;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<ITargetManager> m_targetManager;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
