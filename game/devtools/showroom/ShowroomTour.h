#pragma once

#include "engine/inject/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IModelsDispatcher;
class IUI;
class Model;

/// A way through the hangar without its windows. Keys 1 to 6 choose the car; C, D, W and V try on camouflages,
/// decals, wheels and visual modules; M leads the camera from module to module, H back.
class ShowroomTour final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override { RunRoutine(Open()); }
    void StepFrame() override;

private:
    engine::Routine Open();
    void TryOn(Model& model);
    template<class Kit> engine::Ref<Kit> Next(int& place) const;   // none behind the last one
    void LookAtNextModule();
    void GoBack();

    int m_car = 2;
    int m_camouflage = 0, m_decal = 0, m_wheels = 0, m_visualModule = 0;   // how many were tried on
    int m_module = 0;

    engine::Injected<IUI> m_ui;
    engine::Injected<IModelsDispatcher> m_showroom;
};
}
