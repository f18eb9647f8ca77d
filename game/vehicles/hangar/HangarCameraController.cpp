/*
 * Steers the hangar's camera by two means: the rig's position and rotation, and the camera's local
 * z within it. Messages about pages, windows, shop tabs and modules arrive in Reaction, which
 * decides whether touches turn the rig and which flight starts. Flights are coroutines that take
 * one small step a frame; their handles are kept in m_closeUp, m_corrections and m_return, so that
 * a new flight can stop the old ones. A close-up needs an order: OnShopTab fills m_camParams,
 * FindCamLookPoints collects the points, and only then can FlyTo use them.
 */
#include "game/vehicles/hangar/HangarCameraController.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/economy/IModelsDispatcher.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IModel.h"
#include "game/vehicles/hangar/HangarVehicleCamParams.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarCameraController)

namespace
{
/// Returns whether fewer than `seconds` of real time have passed since `start`.
bool IsWithin(float seconds, double start) { return Time().RealTime() - start < seconds; }
}

bool HangarCameraController::CanMoveOnTouch() { return *m_instance && (*m_instance)->m_canMoveOnTouch; }

void HangarCameraController::SetCanMoveOnTouch(bool can)
{
    // Without a controller the call is dropped; one created later starts with its own value.
    if (*m_instance)
        (*m_instance)->m_canMoveOnTouch = can;
}

void HangarCameraController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    // The orbit's settings go into this component's own list, so their names must differ from
    // those below.
    m_orbit.Fields(fields);
    fields("cam", m_cam)("minCameraZoomZ", m_minCameraZoomZ)("maxCameraZoomZ", m_maxCameraZoomZ);
    fields("maxDegreesDelta", m_maxDegreesDelta)("maxDistanceDelta", m_maxDistanceDelta);
    fields("minCamApproachTime", m_minCamApproachTime)("maxCamApproachTime", m_maxCamApproachTime);
    fields("fromToOrbitApproachTime", m_fromToOrbitApproachTime);
    fields("camMoveToMaxZoomSpeed", m_camMoveToMaxZoomSpeed)("camMoveToMaxZoomDelay", m_camMoveToMaxZoomDelay);
    fields("autoMaxZoom", m_autoMaxZoom)("canMoveOnTouch", m_canMoveOnTouch);
}

void HangarCameraController::StepCreate()
{
    Dispatcher::Subscribe(EventId::AfterHangarInit, Bind<&HangarCameraController::OnVehicleSelected>(this));
    // Set before StepStart, which already asks CanMoveOnTouch() through it.
    m_instance = Ref<HangarCameraController>(this);
    m_cam->Here().LookAt(Here().Position());
}

void HangarCameraController::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_ui->EnableListener(false);
    // The orbit keeps angles of its own, and its first Turn would otherwise overwrite the rotation
    // that the scene gave the rig.
    m_orbit.GoOnFrom(Here().Angles());
    // MoveBackToOrbit flies to this place, so it has to be taken before a flight moves the rig.
    m_defPosition = Here().Position();
    KELDebug::Log(KELDebug::Source::Temp, "START {0}", CanMoveOnTouch());
}

void HangarCameraController::StepDestroy()
{
    m_ui->EnableListener(true);
    m_ui->RemoveSubscriber(*this);
    Dispatcher::Unsubscribe(EventId::AfterHangarInit, Bind<&HangarCameraController::OnVehicleSelected>(this));
    m_instance = Ref<HangarCameraController>();
}

void HangarCameraController::StepFrame()
{
    // Until look points are found, the orbit turns by itself even with touch off, and the flag
    // passed on makes it ignore fingers. Once they are found, touch off leaves the rig to the
    // flights.
    if ((m_canMoveOnTouch || !m_isCamLookPointsFound) && !m_ui->IsCameraLocked())
        m_orbit.Turn(Here(), m_canMoveOnTouch);
}

// Flights

void HangarCameraController::FindCamLookPoints()
{
    if (!m_camParams)
        return;
    Ref<CameraLookPoints> points = m_camParams->CameraLookPoints();
    const SceneObject& model = m_modelsDispatcher->SelectedModel()->Transform();
    m_isCamLookPointsFound = true;
    for (const char* name : {"Cannon", "Tracks", "Armor", "Engine", "Reloader", "Decal"})
    {
        std::string path = std::string("CamLookPoints/") + name;
        // A CameraLookPoints component goes before the model's own children. Without one, the
        // cannon's LookPoint is the child "CamLookPoints/Cannon" and its Pivot is
        // "CamLookPoints/Cannon/pivot".
        CamLookPoint point = points ? points->For(name) : CamLookPoint{model.Find(path), model.Find(path + "/pivot")};
        m_camLookPoints[name] = point;
        // One missing module point clears the flag, and FlyTo then does nothing; a missing "Decal"
        // is accepted. The string_view makes this compare characters instead of pointers.
        m_isCamLookPointsFound &= point.LookPoint || name == std::string_view("Decal");
    }
}

void HangarCameraController::FlyTo(ModuleType module)
{
    if (!m_isCamLookPointsFound)
        return;
    // Drops the speed left by the last swipe, which would otherwise go on when the orbit next
    // turns.
    m_orbit.Stop();
    CamLookPoint point = m_camLookPoints[std::string(NameOf(module))];

    float degrees = Angle(Here().Turn(), point.LookPoint->Turn());
    float way = Distance(Here().Position(), point.Pivot->Position());
    // The slower of the two movements sets the time for both. With the default limits, 12 metres
    // need 12 / 5 = 2.4 seconds and 60 degrees need 60 / 40 = 1.5, so the flight takes 2.4 seconds
    // at 5 metres and 25 degrees a second. The lower limit must stay above 0, as the speeds are
    // divided by this time.
    float seconds = Limit(
        std::max(way / m_maxDistanceDelta, degrees / m_maxDegreesDelta), m_minCamApproachTime, m_maxCamApproachTime);
    // Older flights would go on writing the same position, rotation and distance, against the new
    // ones.
    StopFlights();
    m_closeUp.push_back(RunRoutine(Turn(point, degrees / seconds, seconds)));
    m_closeUp.push_back(RunRoutine(Travel(point, way / seconds, seconds)));
    m_closeUp.push_back(RunRoutine(ChangeDistance(point, seconds)));
}

// The point is taken by value because the routine outlives the call in FlyTo; a reference to the
// local there would dangle after the first co_await.
Routine HangarCameraController::Turn(CamLookPoint point, float degreesPerSecond, float seconds)
{
    for (double start = Time().RealTime(); IsWithin(seconds, start); co_await NextFrame())
        Here().SetTurn(TurnTowards(
            Here().Turn(), Rotation::Facing(point.LookPoint->Forward()), degreesPerSecond * Time().FrameTime()));
}

Routine HangarCameraController::Travel(CamLookPoint point, float speed, float seconds)
{
    for (double start = Time().RealTime(); IsWithin(seconds, start); co_await NextFrame())
        Here().SetPosition(StepTowards(Here().Position(), point.Pivot->Position(), speed * Time().FrameTime()));
}

Routine HangarCameraController::ChangeDistance(CamLookPoint point, float seconds)
{
    // A pivot with local z 3 gives the goal -3. From -8 that is 5 metres, so a flight of 2.5
    // seconds moves the camera at 2 metres a second.
    float goal = -point.Pivot->LocalPosition().z;
    float speed = std::abs(CameraDistance() - goal) / seconds;
    for (double start = Time().RealTime(); IsWithin(seconds, start); co_await NextFrame())
        MoveCamera(goal, speed * Time().FrameTime());
}

Routine HangarCameraController::MoveBackToOrbit()
{
    // Both speeds come from the distances at the start, so rig and camera arrive together: 10
    // metres in the default 2 seconds make 5 metres a second. The rig's position alone ends the
    // loop, so a rig already in place leaves the camera's distance as it is.
    float speed = Distance(Here().Position(), m_defPosition) / m_fromToOrbitApproachTime;
    float cameraSpeed = std::abs(m_minCameraZoomZ - CameraDistance()) / m_fromToOrbitApproachTime;
    for (; !SameAs(Here().Position(), m_defPosition); co_await NextFrame())
    {
        // SetDefaultUpDirection may be turning the rig meanwhile. Taking over its angles each
        // frame lets the orbit go on from there without a jump.
        m_orbit.GoOnFrom(Here().Angles());
        Here().SetPosition(StepTowards(Here().Position(), m_defPosition, speed * Time().FrameTime()));
        MoveCamera(m_minCameraZoomZ, cameraSpeed * Time().FrameTime());
    }
}

Routine HangarCameraController::SetDefaultUpDirection()
{
    // Half the time of the way back, so the rig is level before it arrives. With the default 2
    // seconds, a tilt of 30 degrees is undone at 30 degrees a second.
    float seconds = m_fromToOrbitApproachTime / 2;
    Rotation level = Rotation::Facing(Here().Forward());
    float speed = Angle(Vec3::Up, Here().Up()) / seconds;
    for (double start = Time().RealTime(); IsWithin(seconds, start); co_await NextFrame())
        Here().SetTurn(TurnTowards(Here().Turn(), level, speed * Time().FrameTime()));
}

Routine HangarCameraController::CamToMaxZoom()
{
    if (!m_autoMaxZoom)
        co_return;
    co_await Seconds(m_camMoveToMaxZoomDelay);
    for (; std::abs(CameraDistance() - m_maxCameraZoomZ) > 1e-4f; co_await NextFrame())
        MoveCamera((m_minCameraZoomZ + m_maxCameraZoomZ) / 2, m_camMoveToMaxZoomSpeed * Time().FrameTime());
}

void HangarCameraController::Stop(std::vector<Run>& flights)
{
    // The list is emptied here and nowhere else, so finished flights stay in it too. ReturnToOrbit
    // relies on this: a filled m_closeUp means that the camera has not left the module.
    for (Run& flight : std::exchange(flights, {}))
        StopRoutine(flight);
}

void HangarCameraController::StopFlights()
{
    Stop(m_closeUp);
    Stop(m_corrections);
    StopRoutine(m_return);
}

/// A close-up that is still on its way would pull the camera to the module, and leaves it tilted.
void HangarCameraController::ReturnToOrbit()
{
    if (!m_closeUp.empty())
    {
        StopFlights();
        m_corrections.push_back(RunRoutine(SetDefaultUpDirection()));
    }
    StopRoutine(m_return);   // two flights at once would be twice as fast
    m_return = RunRoutine(MoveBackToOrbit());
}

float HangarCameraController::CameraDistance() const { return m_cam->Here().LocalPosition().z; }

void HangarCameraController::MoveCamera(float distance, float most)
{
    // Only z changes; the camera keeps its sideways and vertical offset in the rig.
    Vec3 place = m_cam->Here().LocalPosition();
    place.z = StepTowards(place.z, distance, most);
    m_cam->Here().SetLocalPosition(place);
}

// What happens in the hangar

void HangarCameraController::OnVehicleSelected(EventId, const EventInfo&)
{
    // The setting is a positive distance, while the camera stands at negative z: 9 becomes -9.
    if (m_camParams)
        m_maxCameraZoomZ = -m_camParams->MinDistanceToVehicle;
    m_corrections.push_back(RunRoutine(CamToMaxZoom()));
}

void HangarCameraController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Page:
        return OnPage(PickByName<Message::Page, VNPage>(parameters, "page"),
            PickByName<Message::Page, VNPage>(parameters, "previous"));
    case Message::ModuleTypeSelected:
        return FlyTo(PickByValue<ModuleType>(parameters));
    case Message::ShopTab:
        return OnShopTab(PickByValue<ConsumableSlotType>(parameters));
    case Message::WindowAppeared:
    case Message::WindowInited:
        // Both messages carry a window, and the flag tells OnWindow which of them came.
        return OnWindow(PickByValue<KELWindow>(parameters), message == Message::WindowInited);
    case Message::TankTreePreview:
        m_canMoveOnTouch = PickByValue<bool>(parameters);
        return ReturnToOrbit();
    default:
        return;
    }
}

void HangarCameraController::OnWindow(KELWindow window, bool isInited)
{
    // The hangar window counts when it is inited, the other two when they appear. Other windows
    // leave the flag alone.
    if (isInited ? window == KELWindow::Hangar : window == KELWindow::Equipment)
        m_canMoveOnTouch = true;
    else if (!isInited && window == KELWindow::DailyBonus)
        m_canMoveOnTouch = false;
}

void HangarCameraController::OnPage(VNPage to, VNPage from)
{
    KELDebug::Log(KELDebug::Source::Temp, "Received Page {0}", to);
    m_page = to;
    // Leaving the shop forgets its tab, so that an old one cannot allow touches on the next visit.
    if (to != VNPage::Shop)
        m_slotType = ConsumableSlotType::None;
    m_canMoveOnTouch = to == VNPage::Shop
        ? m_slotType == ConsumableSlotType::BodyKits || m_slotType == ConsumableSlotType::Camouflages
        : to == VNPage::Hangar;
    OnPageChange(from, to);
    // After OnPageChange has started a return, this one replaces it. m_closeUp is empty by then,
    // so the levelling flight started there goes on.
    if (to == VNPage::Hangar)
        ReturnToOrbit();
}

void HangarCameraController::OnPageChange(VNPage from, VNPage to)
{
    if (!m_isCamLookPointsFound)
        return;
    if (from == VNPage::Upgrades || to == VNPage::Shop)
    {
        // This empties m_closeUp, so ReturnToOrbit below neither stops the levelling flight nor
        // starts a second one.
        StopFlights();
        m_corrections.push_back(RunRoutine(SetDefaultUpDirection()));
        ReturnToOrbit();
        m_orbit.GoOnFrom(Here().Angles());
    }
    if (from == VNPage::Tree && m_camParams)
        m_corrections.push_back(RunRoutine(CamToMaxZoom()));
}

void HangarCameraController::OnShopTab(ConsumableSlotType slotType)
{
    m_slotType = slotType;
    // Upgrade is not among these tabs: in the shop it turns touch off, so that the orbit does not
    // turn the rig during the close-up.
    m_canMoveOnTouch = m_page == VNPage::Hangar || slotType == ConsumableSlotType::BodyKits ||
        slotType == ConsumableSlotType::Camouflages || slotType == ConsumableSlotType::Wheels ||
        slotType == ConsumableSlotType::VisualModules;
    if (m_page != VNPage::Shop)
        return;
    if (slotType != ConsumableSlotType::Upgrade)
        return ReturnToOrbit();
    // The order matters: FindCamLookPoints returns at once without m_camParams, and FlyTo reads
    // the points that it stores.
    m_camParams = m_modelsDispatcher->SelectedModel()->Transform().Get<HangarVehicleCamParams>();
    FindCamLookPoints();
    FlyTo(ModuleType::Cannon);
}
}
