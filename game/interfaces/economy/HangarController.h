#pragma once

#include "engine/base/Global.h"
#include "engine/inject/Injected.h"
#include "engine/scene/Component.h"

namespace KV
{
class IProfile;

/// What the hangar remembers for the whole run.
class HangarController final : public engine::Component
{
public:
    static engine::Ref<HangarController> Instance();   // none outside the hangar
    static bool FirstEnter();   // the next hangar entry counts as the first of the run
    static void HangarReenter();   // makes it so again
    static inline engine::Global<bool> ExitingGame;
    static bool DemoVersion();

    bool IsInitialized = false;
    bool ForceShadowPlaneShow() const { return m_forceShadowPlaneShow; }   // whatever the quality level
    void SetActiveDoubleExpText(int currentVehicleId);   // the badge of vehicles that earn double experience

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    bool m_demoVersion = false;
    bool m_forceShadowPlaneShow = false;
    engine::Ref<engine::SceneObject> m_doubleExpWrapper;

    engine::Injected<IProfile> m_profile;
};
}
