/*
 * Runs the battle camera: it follows one vehicle, shifts and zooms the view, and casts the ray
 * that the aiming reads from the battle data. Input, options, battle events and the vehicle's own
 * messages all arrive in Reaction, which stores stick values or changes the target and the state.
 * StepLate then uses these once per frame. SetTarget is the way to change the vehicle, because it
 * moves the subscriptions along; SetState does the same for the zoom, the layer mask and the blur.
 * Spectating, the view of a wreck and the switch to the killer all end in SetTarget.
 */
#include "game/vehicles/camera/CameraBehavior.h"

#include "engine/base/objects/Creatable.h"
#include "engine/input/Pointer.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Pointers.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/devtools/IConsole.h"
#include "game/interfaces/fx/IPostProcessing.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/ISight.h"
#include "game/interfaces/vehicles/ITimeDispatcher.h"
#include "game/interfaces/vehicles/ITriggerSystem.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/vehicles/camera/SlomoState.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CameraBehavior)

namespace
{
// A locked cursor points at nothing, so its position is not asked for.
bool IsMouseOnWidget() { return !Cursor::IsLocked() && Pointers::HitAt(Pointer::Position()); }
}

// Life cycle

void CameraBehavior::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("camera", m_camera)("joint", m_joint)("shiftPivot", m_shiftPivot);
    fields("shiftBySpeed", m_shiftBySpeed)("ShiftByShoot", m_shiftByShoot)("ShiftTime", m_shiftTime);
    fields("stateSettings", m_stateSettings)("mask", m_mask)("tweener", m_tweener)("zoomSettings", m_zoomSettings);
    fields("postProcessingQualitySettingsBase", m_postProcessingBase);
    fields("postProcessingQualitySettingsMap", m_postProcessingMap)("postProcessingZoom", m_postProcessingZoom);
}

void CameraBehavior::StepCreate() { m_ignoredLayer = Layers::Number("IgnoreCameraCollision"); }

// Absent services are dropped here, so that StepStart and StepDestroy can walk the same list
// without null tests.
std::vector<Ref<ISender>> CameraBehavior::HeardServices() const
{
    std::vector<Ref<ISender>> services{m_gameManager.TheRef(), m_input.TheRef(), m_triggerSystem.TheRef(),
        m_console.TheRef(), m_options.TheRef(), m_ui.TheRef()};
    std::erase(services, nullptr);
    return services;
}

void CameraBehavior::StepStart()
{
    m_logger->Log(this, "Start, altCtrl {0}, camLock {1}", m_options->AlternativeControls(),
        m_options->GetParameter(GameSettingsParameter::CameraLock));
    AddSubscriber(m_ui.TheRef());
    for (const Ref<ISender>& service : HeardServices())
        service->AddSubscriber(*this);
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&CameraBehavior::OnUnitKilled>(this));

    m_ui->EnableListener(false);
    m_camera->Far = float(m_options->RenderDistance());
    // The map's volumes are a fallback for an empty field. They have to be known before
    // SetPostProcessing, which switches both sets.
    if (!m_postProcessingMap)
        m_postProcessingMap = m_lookOfMap.TheRef();
    // A negative option value means off; 0 and above mean on.
    SetPostProcessing(m_options->PostProc() >= 0);
    if (m_postProcessingZoom)
        m_postProcessingZoom->SetDofEnabled(false);
    Here().SetTurn({});
}

// Takes back what StepStart set up and gives the listener back to the interface. The target's
// subscriptions are separate, since they change with each SetTarget.
void CameraBehavior::StepDestroy()
{
    for (const Ref<ISender>& service : HeardServices())
        service->RemoveSubscriber(*this);
    Dispatcher::Unsubscribe(EventId::UnitKilled, Bind<&CameraBehavior::OnUnitKilled>(this));
    if (m_ui)
        m_ui->EnableListener(true);
    StopListeningToTarget();
}

void CameraBehavior::SetPostProcessing(bool isOn)
{
    Camera().PostProcessed = isOn;
    for (const Ref<IPostProcessing>& volumes : {m_postProcessingBase, m_postProcessingMap})
        if (volumes)
            volumes->SetEnabled(isOn);
}

// The target

void CameraBehavior::SetTarget(Ref<IUnitBehaviour> unit)
{
    // Without this test, a repeated call would reset the offsets and announce the aimer again.
    if (unit == m_target)
        return;
    m_logger->Log(this, "Set pinned player {0}", unit && unit->Indicator() ? unit->Indicator()->Nick() : "null");
    // Has to run while m_target is still the old vehicle, as it reads the member to know whom to
    // leave.
    StopListeningToTarget();
    m_target = unit;
    // The target is stored even so. Null is how the camera is told to follow nobody, and StepLate
    // then stops before it moves anything.
    if (!unit || !unit->Transform())
        return;

    m_offsets = {};
    Event(Message::SetAimer, {unit->Aimer()});
    if (m_battleController->SpectatorMode())
        Event(Message::OnSpectate, {unit});
    // The link goes both ways: the camera hears the vehicle, and the vehicle hears the camera's
    // events. StopListeningToTarget has to mirror each subscription made here.
    unit->AddSubscriber(*this);
    AddSubscriber(unit);
    if (unit->HPSystem())
        unit->HPSystem()->AddSubscriber(*this);
    if (unit->AimingBehaviour())
        AddSubscriber(unit->AimingBehaviour());

    // What follows concerns the player's own vehicle: a watched one leaves the zoom position and a
    // slow motion as they are.
    if (!unit->IsMine())
        return;
    // The zoom accumulator starts at the camera point's depth in the vehicle's frame, so a point 6
    // behind the vehicle's origin gives -6.
    if (Ref<SceneObject> point = unit->CameraPoint())
        m_zoomSettings.Constraints.SetCurrent(unit->Transform()->ToLocal(point->Position()).z);
    m_timeDispatcher->StopSlomo();
}

// Leaves m_target itself alone; the caller replaces it.
void CameraBehavior::StopListeningToTarget()
{
    if (!m_target)
        return;
    m_target->RemoveSubscriber(*this);
    RemoveSubscriber(m_target);
    if (m_target->HPSystem())
        m_target->HPSystem()->RemoveSubscriber(*this);
    if (m_target->AimingBehaviour())
        RemoveSubscriber(m_target->AimingBehaviour());
}

// The players' way to switch, open to spectators only. LeaveWreck calls WatchAnother directly,
// since it has to work outside that mode too.
void CameraBehavior::NextUnit(int direction)
{
    if (m_battleController->SpectatorMode())
        WatchAnother(direction);
}

void CameraBehavior::WatchAnother(int direction)
{
    const std::vector<Ref<IUnitBehaviour>> units = WatchableUnits();
    if (units.empty())
        return;
    const int count = int(units.size());
    const int current = int(std::ranges::find(units, m_target) - units.begin());
    // A target that is not in the list leads to the first unit, whatever the direction. Adding
    // count keeps the remainder from going negative: with 4 units, going back from 0 gives (0 - 1
    // + 4) % 4 = 3, and going on from 3 gives 8 % 4 = 0.
    SetTarget(units[current == count ? 0 : (current + direction + count) % count]);
}

/// The living vehicles of the own team, or all of them in a Deathmatch, where teams mean nothing.
std::vector<Ref<IUnitBehaviour>> CameraBehavior::WatchableUnits() const
{
    if (GameData::IsTeamMode())
        return m_battleController->GetUnitsByTeam(-1);
    std::vector<Ref<IUnitBehaviour>> units;
    for (const auto& [id, unit] : m_battleController->Units())
        if (unit && !unit->IsDestroyed())
            units.push_back(unit);
    return units;
}

/// A player without a car watches somebody who lives. He sees his own wreck until its object goes.
void CameraBehavior::LeaveWreck()
{
    constexpr float secondsOnWreck = 1.2f;
    const bool watchesNobody = !m_target || (m_target->IsDestroyed() && !m_target->IsMine());
    // The time starts again from 0 as soon as there is somebody to watch or the own vehicle lives.
    // If WatchAnother finds no unit, the sum stays above the limit and the search is repeated each
    // frame.
    m_timeOnWreck = watchesNobody && !OwnUnitLives() ? m_timeOnWreck + Time().FrameTime() : 0;
    if (m_timeOnWreck >= secondsOnWreck)
        WatchAnother(+1);
}

bool CameraBehavior::OwnUnitLives() const
{
    Ref<IUnitBehaviour> own = m_battleController->CurrentUnit();
    return own && !own->IsDestroyed();
}

/// A second after the own vehicle's death the camera follows the killer.
void CameraBehavior::OnUnitKilled(EventId, const EventInfo& info)
{
    constexpr double killerDelay = 1;
    const auto& kill = info.As<EventInfo_II>();
    Ref<IUnitBehaviour> own = m_battleController->CurrentUnit();
    // int1 is the owner id of the vehicle that was killed, int2 that of its killer. Deaths of
    // others are ignored.
    if (!own || own->OwnerID() != kill.int1)
        return;
    // Leaves the zoom while the wreck is still the target, because SetState does nothing without
    // one.
    SetState(CameraState::Default);
    if (Ref<IUnitBehaviour> killer = m_battleController->Units().Get(kill.int2))
        CallAfter(killerDelay, [this, killer] {
            // Tested after the delay, for the killer may have died or gone within that second.
            // Then the target stays, and LeaveWreck takes over once the wreck's object is gone.
            if (killer && !killer->IsDestroyed())
                SetTarget(killer);
        });
}

// The frame

void CameraBehavior::StepLate()
{
    // Comes before the null test, since it may supply the missing target. The ray comes after both
    // moves, so that it is cast from the camera's place in this frame.
    LeaveWreck();
    if (!m_target || !m_target->Transform())
        return;
    Shift();
    Here().SetPosition(m_target->Position());
    CastAimRay();
    if (m_logger->IsVerboseEnabled())
        ShowDebugText();
}

void CameraBehavior::Shift()
{
    constexpr float topSpeedMargin = 2.25f;
    // Normalising drops the stick's strength: (0.2, 0) shifts the camera as far as (1, 0) does.
    Vec3 goal = Normalised(Vec3{m_stick.x, 0, m_stick.y}) * m_shiftByShoot;
    // Near top speed the camera is pulled back against its view. With a maximum of 15, this begins
    // at 12.75.
    if (Length(m_target->Velocity()) >= m_target->Settings()[Setting::MovingSpeed]->Max() - topSpeedMargin)
        goal -= m_camera->Here().Forward() * m_shiftBySpeed;
    // m_shiftVelocity carries over from frame to frame, which keeps the motion smooth when the
    // goal jumps.
    m_shiftPivot->SetLocalPosition(
        Approach(m_shiftPivot->LocalPosition(), goal, m_shiftVelocity, m_shiftTime, Time().FrameTime()));
}

/// The ray starts at the depth of the followed vehicle, so that nothing between it and the camera is hit.
void CameraBehavior::CastAimRay()
{
    constexpr float rayLength = 500;
    const Vec3 eye = m_camera->Here().Position();
    const Vec3 forward = m_camera->Here().Forward();
    const float depth = Distance(eye, m_target->Position());

    // The hits go into a reused buffer, and the returned count limits the span, so entries left
    // from an earlier frame are not read.
    const auto hits =
        std::span(m_hits).first(Physics::RayAll(eye + forward * depth, forward, rayLength, m_mask, m_hits));
    // Hit distances count from the ray's start, so the depth is added to get the distance from the
    // camera: 8 + 42 = 50.
    if (!hits.empty() && m_postProcessingZoom)
        m_postProcessingZoom->SetDistance(depth + hits.front().Distance);
    // Passes over the ignored layer and publishes the first hit that remains.
    for (const Hit& hit : hits)
        if (hit.What->Here().Layer != m_ignoredLayer)
            return m_battleData->SetCameraRaycastHit(hit, hit.Point);
    // With nothing hit, the aiming still gets a point, 500 ahead of the camera, together with an
    // empty hit.
    m_battleData->SetCameraRaycastHit({}, eye + forward * rayLength);
}

void CameraBehavior::ShowDebugText() const
{
    KELGUI::Debug("Cam", Format("x:{0},y:{1}", m_offsets.x, m_offsets.y));
    KELGUI::Debug("Cam Cntrl", Format("x:{0},y:{1}", m_stick.x, m_stick.y));
    KELGUI::Debug("Cam State", Format("{0}, defRoll:{1}", m_state, StateSettings().DefaultRoll));
    KELGUI::Debug("MouseEnabled", Format("{0}", !m_input->IsMobile() && !Cursor::IsVisible()));
}

// Zoom

const CameraStateSettings& CameraBehavior::StateSettings() const
{
    // Each state that is entered needs an entry in the field stateSettings, otherwise this throws.
    auto found = std::ranges::find(m_stateSettings, m_state, &CameraStateSettings::State);
    if (found == m_stateSettings.end())
        throw std::out_of_range("the battle camera has no settings for the state " + NameOf(m_state));
    return *found;
}

void CameraBehavior::MakeZoom(float direction)
{
    Clamper& accumulator = m_zoomSettings.Constraints;
    // The frame time makes the zoom's pace independent of the frame rate.
    accumulator += m_zoomSettings.Power * direction * Time().FrameTime();
    // Zooming in first moves the accumulator up to its end, and only there does the state change.
    // In Zoom it is parked at the maximum, so the first step back takes it off the peak and
    // returns to Default.
    if (accumulator.Peaked() && direction > 0)
        SetState(CameraState::Zoom);
    else if (!accumulator.Peaked() && direction < 0)
        SetState(CameraState::Default);
}

void CameraBehavior::SetState(CameraState state)
{
    // Without a target that has a turret controller, the state stays what it was.
    if (state == m_state || !m_target || !m_target->TurretController())
        return;
    // Stored before the rest, because StateSettings looks up its entry by this member.
    m_state = state;
    Clamper& accumulator = m_zoomSettings.Constraints;
    // Remembers the position on the way in, so that leaving Zoom can restore it. If it was reached
    // by scrolling, that is the end of the range; with the zoom key, it is wherever the camera
    // stood.
    if (Zoom())
        m_lastPositionZ = accumulator.Current();
    accumulator.SetCurrent(Zoom() ? accumulator.Max() : m_lastPositionZ);
    if (m_postProcessingZoom)
        m_postProcessingZoom->SetDofEnabled(Zoom());

    m_camera->Mask = StateSettings().Mask;
    // Two routines at once would pull the field of view towards different goals. The new one goes
    // on from the current angle and weight, so a reversal midway does not jump.
    StopRoutine(m_zoomRoutine);
    m_zoomRoutine = RunRoutine(ZoomRoutine(StateSettings().FOV, Zoom() ? 1 : 0));
    if (!Camera().PostProcessed)
        Event(Message::CameraStateSwitched, {Zoom()});
}

Routine CameraBehavior::ZoomRoutine(float fieldOfView, float weight)
{
    // The exact comparison ends because StepTowards stops on the goal itself. If the angle is
    // already right, the loop is skipped and the event below is still sent.
    while (m_camera->FieldOfView != fieldOfView)
    {
        co_await AfterDrawing();
        // Angle and weight share this step, though their ranges differ. With a speed of 60 and
        // frames of 0.02 s it is 1.2: an angle going from 60 to 20 takes 34 frames, while the
        // weight arrives in the first.
        const float step = m_zoomSettings.FOVChangeSpeed * Time().FrameTime();
        m_camera->FieldOfView = StepTowards(m_camera->FieldOfView, fieldOfView, step);
        m_zoomProgress = StepTowards(m_zoomProgress, weight, step);
        if (m_postProcessingZoom)
            m_postProcessingZoom->SetWeight(m_zoomProgress);
    }
    // Sent when the change is complete; a routine that was stopped on the way sends nothing.
    Dispatcher::Send(EventId::ZoomStateChanged, EventInfo_B(Zoom()), EventTargetType::Local);
}

// Messages

void CameraBehavior::Reaction(Message message, Params& parameters)
{
    constexpr float slowMotionShift = 0.5f;
    switch (message)
    {
    case Message::Button:
        return OnButton(parameters);
    case Message::Axis:
        return OnAxis(parameters);
    case Message::Hit:
        return OnHit(parameters);
    case Message::SettingsChanged:
        return OnSettingChanged(parameters);
    case Message::Death:
        return SetState(CameraState::Default);
    case Message::UnitBattleDestroyed:
        // The loss of another vehicle does not concern the camera. Null lets LeaveWreck start
        // looking for somebody to watch.
        if (PickByValue<IUnitBehaviour>(parameters) == m_target)
            SetTarget(nullptr);
        return;
    case Message::UnitBattleCreated:
        // The player's new vehicle takes the camera back, whomever it was watching.
        if (Ref<IUnitBehaviour> unit = PickByValue<IUnitBehaviour>(parameters); unit && unit->IsMine())
            SetTarget(unit);
        return;
    case Message::SlomoStateChanged:
        // Acts like a sideways stick, which Shift turns into an offset. It lasts until the next
        // Cam_X value overwrites it.
        if (PickByValue<SlomoState>(parameters) == SlomoState::Full)
            m_stick.x = slowMotionShift;
        return;
    case Message::Pinch:
        // A pinch does not zoom while fire is held.
        if (!m_blockAfterFire)
            MakeZoom(PickByValue<float>(parameters));
        return;
    default:
        return;
    }
}

void CameraBehavior::OnButton(const Params& parameters)
{
    const ButtonKey key = PickByValue<ButtonKey>(parameters);
    const ButtonMode mode = PickByValue<ButtonMode>(parameters);
    // Press is left out, so the block lasts from Down until the button's next other mode.
    if (key == ButtonKey::Fire1 && mode != ButtonMode::Press)
        m_blockAfterFire = mode == ButtonMode::Down;
    if (mode != ButtonMode::Down)
        return;
    const bool isClick = key == ButtonKey::Fire1 || key == ButtonKey::Zoom;
    // In spectator mode a click on a widget belongs to the interface and must not switch the
    // vehicle as well.
    if (isClick && m_battleController->SpectatorMode() && IsMouseOnWidget())
        return;
    // Fire1 comes here in battle too, but NextUnit ignores it outside spectator mode.
    if (key == ButtonKey::Fire1 || key == ButtonKey::Spectator)
        NextUnit(+1);
    else if (key == ButtonKey::Zoom && !OwnUnitLives())
        NextUnit(-1);
    else if (key == ButtonKey::Zoom)
        SetState(Zoom() ? CameraState::Default : CameraState::Zoom);
    else if (key == ButtonKey::CameraAlign)
        m_offsets = {StateSettings().DefaultRoll, 0};
}

// Stick values are kept, not added up, and Shift reads them in the next late step. The wheel acts
// at once, but needs a living vehicle of the player's own.
void CameraBehavior::OnAxis(const Params& parameters)
{
    const Axis axis = PickByValue<Axis>(parameters);
    const float value = PickByValue<float>(parameters);
    if (axis == Axis::Cam_X)
        m_stick.x = value;
    else if (axis == Axis::Cam_Y)
        m_stick.y = value;
    else if (axis == Axis::Mouse_Scroll && !m_battleController->SpectatorMode() && OwnUnitLives())
        MakeZoom(value);
}

void CameraBehavior::OnHit(const Params& parameters)
{
    constexpr float heavyHitsPerLife = 10;
    Ref<Clamper> hitPoints = PickByValue<Clamper>(parameters);
    // The damage has to exceed a tenth of the full hit points: with a maximum of 1000, 100 does
    // nothing and 101 shakes the camera. Multiplying avoids a division by the maximum.
    if (!hitPoints || float(PickByValue<int>(parameters)) * heavyHitsPerLife <= hitPoints->Max())
        return;
    m_logger->Verbose(this, "Raction on hit message. Do quake.");
    Quake();
}

void CameraBehavior::OnSettingChanged(const Params& parameters)
{
    const auto setting = PickByValue<GameSettingsParameter>(parameters);
    if (setting == GameSettingsParameter::ClippingPlanes)
        m_camera->Far = float(m_options->RenderDistance());
    else if (setting == GameSettingsParameter::PostProc)
    {
        SetPostProcessing(m_options->PostProc() >= 0);
        if (Zoom())   // the corner marks stand in for the blur
            Event(Message::CameraStateSwitched, {!Camera().PostProcessed});
    }
    else if (setting == GameSettingsParameter::AlternativeCamera && m_options->AlternativeControls() && m_target)
    {
        m_logger->Log(this, "Reset camera transform rotation");
        Here().SetTurn({});
    }
    // Offsets made under the old control scheme are dropped, whichever way either option was
    // switched.
    if (m_target &&
        (setting == GameSettingsParameter::AlternativeCamera || setting == GameSettingsParameter::CameraLock))
        m_offsets = {};
}
}
