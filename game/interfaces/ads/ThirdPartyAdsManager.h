#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class Json;
}

namespace KV
{
class ILogger;
class IProfile;
class IRoutineManager;
class ThirdPartyAdsService;
enum class AdsShowingMode : int;

/// Shows advertisements between two screens, where a service for that place is set up.
class ThirdPartyAdsManager final : public engine::Component
{
public:
    /// The callback runs once, when the last advertisement was closed; at once when there is none.
    static void Show(AdsShowingMode targetPlace, std::function<void()> closingCallback);
    static bool IsShowing() { return *m_instance && (*m_instance)->m_closing; }
    static void SetupService(const std::string& serviceName, const engine::Json& settings);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepDestroy() override;

private:
    void ShowNext();

    static inline engine::Global<engine::Ref<ThirdPartyAdsManager>> m_instance;

    std::function<void()> m_closing;
    std::vector<engine::Ref<ThirdPartyAdsService>> m_services;
    std::vector<engine::Ref<ThirdPartyAdsService>> m_showingServices;   // still to be tried

    engine::Injected<IProfile> m_profile;
    engine::Injected<IRoutineManager> m_routineManager;
    engine::Injected<ILogger> m_logger{"adsServices"};
};
}
