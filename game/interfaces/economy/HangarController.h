#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class Camera;
class RoomClient;
class Services;
class SoundClip;
class Template;
}

namespace KV
{
class EventInfo;
class IProfile;
enum class EventId : int;
enum class ShopItemType : int;

/// Holds the hangar's flags for the whole run, saves the profile when the window regains the focus, and records the
/// time of the last visit.
class HangarController final : public engine::Component
{
public:
    static engine::Ref<HangarController> Instance();   // none outside the hangar
    static bool FirstEnter();   // whether the next hangar entry counts as the first of the run
    static void HangarReenter();   // sets FirstEnter again
    static inline engine::Global<bool> ExitingGame;
    static bool DemoVersion();

    static engine::WallTime UnixTimeStampToDateTime(double unixTimeStamp);
    static double DateTimeToUnixTimeStamp(engine::WallTime dateTime);   // rounded down

    bool IsInitialized = false;
    /// The largest values by vehicle id, for a shop that fills them.
    std::map<int, float> ArmorMax, DamageMax, RocketDamageMax, SpeedMax, ROFMax, IRCMROFMax;
    engine::Ref<engine::Camera> GuiCamera;

    /// Creates the consumables panel. A control of the scene can name this operation.
    void GUIConsumable();
    /// A handler for the dispatcher: repairs the ready times of modules.
    void ProfileLoadedFromServer(EventId id, const EventInfo& info);

    // Hooks for the controls of other editions' hangars. They have no effect in this one.
    static void CheckForNewDay(double timeStamp) {}
    void RecalcMaxStats(ShopItemType itemType) {}
    void PlaySound(const engine::Ref<engine::SoundClip>& clip) {}
    void OnBankClick(const std::string& buttonName) {}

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
    engine::Ref<engine::Template> m_templateGUIConsumable;

    engine::Injected<engine::Services> m_container;
    engine::Injected<IProfile> m_profile;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
