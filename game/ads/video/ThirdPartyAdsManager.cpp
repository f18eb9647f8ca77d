/*
 * Keeps one manager alive across scenes and runs its advertising services in turn until one of
 * them has shown something. Show collects the services set for the requested place, and ShowNext
 * takes them one by one, each service's closing callback starting the next turn. The caller's
 * callback runs once the turns are over, including when there was nothing to show. The static
 * entry points work on m_instance, so services must be set up after it exists.
 */
#include "game/interfaces/ads/ThirdPartyAdsManager.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/ads/video/ThirdPartyAdsService.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/IProfile.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ThirdPartyAdsManager)

void ThirdPartyAdsManager::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("services", m_services);
}

void ThirdPartyAdsManager::StepCreate()
{
    // A second manager, as from a newly loaded scene, removes itself before it initializes its
    // services.
    if (*m_instance)
        return Destroy(Here());
    m_instance = Ref<ThirdPartyAdsManager>(*this);
    Here().StayAcrossScenes();
    // Services that decline are dropped here, so later code deals only with initialized ones.
    std::erase_if(m_services,
        [this](const auto& service) { return !service->Initialize(*m_profile, *m_routineManager, *m_logger); });
}

void ThirdPartyAdsManager::StepDestroy()
{
    // A duplicate never initialized its services, so it must not terminate them.
    if (*m_instance != Ref<ThirdPartyAdsManager>(*this))
        return;
    for (const Ref<ThirdPartyAdsService>& service : m_services)
        service->Terminate();
}

void ThirdPartyAdsManager::SetupService(const std::string& serviceName, const Json& settings)
{
    if (!*m_instance)
        return;
    ThirdPartyAdsManager& manager = **m_instance;
    for (const Ref<ThirdPartyAdsService>& service : manager.m_services)
        if (service->ParsingKey() == serviceName)
            return service->Setup(ThirdPartyAdsService::AdsSettings::Parse(settings));
    manager.m_logger->Warning(
        "[ThirdPartyAdsManager] All referenced ThirdPartyAdsService doesn't match received settings "
        "key \"{0}\"! Try to assign proper parsing key for suitable ThirdPartyAdsService in "
        "ThirdPartyAdsManager or check incoming data.",
        serviceName);
}

void ThirdPartyAdsManager::Show(AdsShowingMode targetPlace, std::function<void()> closingCallback)
{
    // Without a manager the caller still has to go on, so its callback runs at once.
    if (!*m_instance)
        return closingCallback();
    ThirdPartyAdsManager& manager = **m_instance;
    manager.m_closing = std::move(closingCallback);
    manager.m_showingServices.clear();
    if (manager.m_profile->BattleTutorialCompleted())   // no advertisement before it
        for (const Ref<ThirdPartyAdsService>& service : manager.m_services)
            if (int(service->Settings().ShowingMode) & int(targetPlace))
                manager.m_showingServices.push_back(service);
    manager.ShowNext();
}

/// A service that shows nothing passes the turn on.
void ThirdPartyAdsManager::ShowNext()
{
    if (m_showingServices.empty())
    {
        // The callback is moved out before it is called, so it runs once and may itself begin a
        // new Show.
        if (auto closing = std::exchange(m_closing, {}))
            closing();
        return;
    }
    Ref<ThirdPartyAdsService> service = m_showingServices.front();
    // Removed before it shows, because the callback may come from within Show and must find only
    // the remaining services.
    m_showingServices.erase(m_showingServices.begin());
    service->SetClosingCallback([this](bool hasShown) {
        // With A, B and C listed, if A shows nothing and B does, C is dropped and the next call
        // runs the closing callback.
        if (hasShown)
            m_showingServices.clear();
        ShowNext();
    });
    service->Show();
}
}
