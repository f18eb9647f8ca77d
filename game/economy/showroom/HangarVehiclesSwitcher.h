/*
 * Ties the loading of a vehicle's geometry to the life of its component: activation looks up the
 * neighbouring components and loads, deactivation unloads. The shared instance is set at creation
 * and cleared at destruction.
 */
#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class BodykitController;
class HangarVehicle;

/// Holds the geometry of a hangar vehicle only while its object is active.
class HangarVehiclesSwitcher final : public engine::Component
{
public:
    static constexpr const char* COMING_SOON_NAME = "Tank_ComingSoon";
    // The object's name is appended directly, so the trailing slash is required.
    static constexpr const char* VEHICLES_PATH = "HangarVehicles/";

    static engine::Ref<HangarVehiclesSwitcher> Instance() { return *m_instance; }   // the one that was made last
    // KV:: is needed because this method's name hides the class inside this scope.
    engine::Ref<KV::HangarVehicle> HangarVehicle() const { return m_hangarVehicle; }

    engine::Ref<BodykitController> Bodykit() const { return m_bodykitController; }
    void LoadGeometry();
    void UnloadGeometry();

    void StepCreate() override { m_instance = engine::Ref<HangarVehiclesSwitcher>(this); }
    void StepActivate() override;
    void StepDeactivate() override { UnloadGeometry(); }
    void StepDestroy() override { m_instance = engine::Ref<HangarVehiclesSwitcher>(); }

private:
    static inline engine::Global<engine::Ref<HangarVehiclesSwitcher>> m_instance;
    // Null until the first activation, as is the controller below.
    engine::Ref<KV::HangarVehicle> m_hangarVehicle;
    engine::Ref<BodykitController> m_bodykitController;

    engine::Injected<engine::Services> m_container;
};
}
