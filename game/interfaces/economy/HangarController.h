#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class RoomClient;
}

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

    static engine::WallTime UnixTimeStampToDateTime(double unixTimeStamp);
    static double DateTimeToUnixTimeStamp(engine::WallTime dateTime);   // rounded down

    bool IsInitialized = false;
    bool ForceShadowPlaneShow() const { return m_forceShadowPlaneShow; }   // whatever the quality level
    void SetActiveDoubleExpText(int currentVehicleId);   // the badge of vehicles that earn double experience

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    void SaveProfile();

    static inline engine::Global<engine::Ref<HangarController>> m_instance;
    static inline engine::Global<bool> m_wasLeft;
    bool m_demoVersion = false;
    bool m_forceShadowPlaneShow = false;
    engine::Ref<engine::SceneObject> m_doubleExpWrapper;

    engine::Injected<IProfile> m_profile;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
