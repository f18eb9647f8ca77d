#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/chat/IPushWoosh.h"

namespace KV
{
class EventInfo;
class ILogger;
class IOptions;
class IProfile;
class IPushService;
enum class EventId : int;

/// Registers the device for push messages once the options are there, and tags the registration with the player.
/// The option Notifications switches the registration off and on.
/// The platform's IPushService is a component of the same object.
class PushWoosh final : public engine::Component, public virtual IPushWoosh, public virtual ISubscriber
{
public:
    bool IsInitialized() const { return m_isInitialized; }
    const std::string& TokenString() const { return m_tokenString; }   // after a failed registration the error
    const std::string& NotificationString() const { return m_notificationString; }   // the last message's payload
    void UnregisterForPushNotifications();
    bool HasService() const override { return !m_applicationCode.empty(); }

    std::string Description() const override { return "PushWoosh"; }
    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    IPushService& Service() const;
    void Init(EventId id, const EventInfo& info);
    void OnRegistered(const std::string& token);
    void OnFailed(const std::string& error);
    void OnReceived(const std::string& payload);
    engine::Routine SetTags();

    std::string m_applicationCode;
    std::string m_gcmProjectNumber;   // the sender id of the platform's push channel
    std::string m_tokenString;
    std::string m_notificationString = "{}";
    bool m_isInitialized = false;
    bool m_isWanted = false;   // the option, as last passed on to the service

    engine::Injected<IOptions> m_options;
    engine::Injected<IProfile> m_profile;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
