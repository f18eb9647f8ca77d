#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/vehicles/hangar/CameraLookPoints.h"
#include "game/vehicles/hangar/TouchOrbit.h"

namespace engine
{
class Camera;
}

namespace KV
{
class EventInfo;
class HangarVehicleCamParams;
class IModelsDispatcher;
class IUI;
enum class EventId : int;
enum class KELWindow : int;
enum class ModuleType : int;

/// Moves the hangar's camera: it orbits the vehicle, by itself or following a finger, and flies to a module and back.
/// The component's object is the orbit's centre, and the camera is its child.
class HangarCameraController final : public SubscriberComponent<>
{
public:
    static engine::Ref<HangarCameraController> Instance() { return *m_instance; }
    /// Whether touches turn the orbit.
    static bool CanMoveOnTouch();
    static void SetCanMoveOnTouch(bool can);

    void OnModuleClicked(ModuleType module) { FlyTo(module); }
    void OnVehicleSelected(EventId id, const EventInfo& info);

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void OnPage(VNPage to, VNPage from);
    void OnPageChange(VNPage from, VNPage to);
    void OnShopTab(ConsumableSlotType slotType);
    void OnWindow(KELWindow window, bool isInited);

    void FindCamLookPoints();
    void FlyTo(ModuleType module);

    // The flights; each moves the rig or the camera a little every frame.
    engine::Routine Turn(CamLookPoint point, float degreesPerSecond, float seconds);
    engine::Routine Travel(CamLookPoint point, float speed, float seconds);
    engine::Routine ChangeDistance(CamLookPoint point, float seconds);
    engine::Routine MoveBackToOrbit();
    engine::Routine SetDefaultUpDirection();
    engine::Routine CamToMaxZoom();
    void Stop(std::vector<engine::Run>& flights);
    void StopFlights();
    void ReturnToOrbit();

    float CameraDistance() const;   // the camera's local z: below 0, behind the middle of the orbit
    void MoveCamera(float distance, float most);

    static inline engine::Global<engine::Ref<HangarCameraController>> m_instance;

    // Set by the scene. Angles in degrees, distances in metres, times in seconds.
    engine::Ref<engine::Camera> m_cam;
    TouchOrbit m_orbit;
    float m_minCameraZoomZ = -5;
    float m_maxCameraZoomZ = -8;
    float m_maxDegreesDelta = 40;
    float m_maxDistanceDelta = 5;
    float m_minCamApproachTime = 1;
    float m_maxCamApproachTime = 3;
    float m_fromToOrbitApproachTime = 2;
    float m_camMoveToMaxZoomSpeed = 3;
    float m_camMoveToMaxZoomDelay = 0.2f;
    bool m_autoMaxZoom = true;
    bool m_canMoveOnTouch = true;

    engine::Ref<HangarVehicleCamParams> m_camParams;   // of the selected model, once its modules were asked for
    engine::OrderedMap<std::string, CamLookPoint> m_camLookPoints;   // by the name of the module, and "Decal"
    bool m_isCamLookPointsFound = false;
    VNPage m_page = VNPage::Hangar;
    ConsumableSlotType m_slotType = ConsumableSlotType::None;

    engine::Vec3 m_defPosition;   // the middle of the orbit
    std::vector<engine::Run> m_closeUp;   // the flight to a module; not empty until the camera leaves it
    std::vector<engine::Run> m_corrections;   // of the camera's tilt and distance
    engine::Run m_return;   // the flight back to the orbit

    engine::Injected<IUI> m_ui;
    engine::Injected<IModelsDispatcher> m_modelsDispatcher;
};
}
