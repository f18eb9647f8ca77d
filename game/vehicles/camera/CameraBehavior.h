#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/physics/Physics.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/vehicles/camera/CameraSettings.h"
#include "game/vehicles/camera/TransformTweener.h"

namespace KV
{
class BattleDataContainer;
class EventInfo;
class IBattleController;
class IConsole;
class IGameManager;
class IInput;
class ILogger;
class IOptions;
class IPostProcessing;
class IPostProcessingZoom;
class ITimeDispatcher;
class ITriggerSystem;
class IUI;
enum class EventId : int;
enum class GameSettingsParameter : int;

/// The battle camera. It follows one vehicle from a fixed direction, shifts towards the aiming stick, zooms, shakes on
/// heavy hits, and casts the ray through the middle of the view that the aiming listens to.
class CameraBehavior : public NodeSenderBase, public virtual IMainCamera
{
public:
    engine::Ref<IUnitBehaviour> CurrentTarget() const override { return m_target; }
    bool Zoom() const override { return m_state == CameraState::Zoom; }
    engine::Camera& Camera() const override { return *m_camera; }
    engine::LayerMask Mask() const override { return m_mask; }
    void Quake() override { m_tweener.Play(*this, m_joint); }
    void SetTarget(engine::Ref<IUnitBehaviour> unit) override;
    void NextUnit(int direction) override;
    /// One step of scrolling: above 0 towards the zoom, below 0 out of it.
    void MakeZoom(float direction);

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepLate() override;
    void StepDestroy() override;

private:
    std::vector<engine::Ref<ISender>> HeardServices() const;
    void StopListeningToTarget();
    std::vector<engine::Ref<IUnitBehaviour>> WatchableUnits() const;
    void WatchAnother(int direction);
    void LeaveWreck();
    bool OwnUnitLives() const;
    void OnButton(const engine::Params& parameters);
    void OnAxis(const engine::Params& parameters);
    void OnHit(const engine::Params& parameters);
    void OnSettingChanged(const engine::Params& parameters);
    void OnUnitKilled(EventId id, const EventInfo& info);

    void Shift();
    void CastAimRay();
    void ShowDebugText() const;

    const CameraStateSettings& StateSettings() const;
    void SetState(CameraState state);
    engine::Routine ZoomRoutine(float fieldOfView, float weight);
    void SetPostProcessing(bool isOn);

    engine::Ref<engine::Camera> m_camera;
    engine::Ref<engine::SceneObject> m_joint;   // the shake moves it
    engine::Ref<engine::SceneObject> m_shiftPivot;   // the shift moves it
    float m_shiftBySpeed = 2.55f;   // the pull backwards at top speed
    float m_shiftByShoot = 15;   // the shift towards the aiming stick
    float m_shiftTime = 1.25f;   // seconds
    std::vector<CameraStateSettings> m_stateSettings;
    engine::LayerMask m_mask;
    TransformTweener m_tweener;
    ZoomSettings m_zoomSettings;
    engine::Ref<IPostProcessing> m_postProcessingBase;
    engine::Ref<IPostProcessing> m_postProcessingMap;
    engine::Ref<IPostProcessingZoom> m_postProcessingZoom;

    engine::Ref<IUnitBehaviour> m_target;
    float m_timeOnWreck = 0;
    CameraState m_state = CameraState::Default;
    float m_lastPositionZ = 0;   // the accumulator before the zoom
    float m_zoomProgress = 0;
    engine::Run m_zoomRoutine;
    engine::Vec2 m_stick;
    engine::Vec2 m_offsets;   // pitch and yaw; only the debug text shows them
    engine::Vec3 m_shiftVelocity;
    bool m_blockAfterFire = true;   // no pinch zoom
    int m_ignoredLayer = -1;
    std::array<engine::Hit, 20> m_hits;

    engine::Injected<BattleDataContainer> m_battleData;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IConsole> m_console{engine::Optional};
    engine::Injected<IGameManager> m_gameManager;
    engine::Injected<IInput> m_input;
    engine::Injected<IOptions> m_options;
    engine::Injected<IPostProcessing> m_lookOfMap{"Map", engine::Optional};
    engine::Injected<ITimeDispatcher> m_timeDispatcher;
    engine::Injected<ITriggerSystem> m_triggerSystem;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"camera"};
};
}
