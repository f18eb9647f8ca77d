/*
 * Connects the game to the push service. ServerDataReceived leads to Init, which configures the
 * service and registers if the option is on. A token then passes through OnRegistered to SetTags,
 * which waits for the profile before it sends the player's tags. After Init, SettingsChanged
 * registers or unregisters when the option differs from m_isWanted. m_isInitialized holds from a
 * token until the next failure or unregistration.
 */
#include "game/chat/push/PushWoosh.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/chat/push/IPushService.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELGUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PushWoosh)

void PushWoosh::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("applicationCode", m_applicationCode)("gcmProjectNumber", m_gcmProjectNumber);
}

void PushWoosh::StepCreate()
{
    m_logger->Log("HS: PushWoosh created");
    Dispatcher::Subscribe(EventId::ServerDataReceived, Bind<&PushWoosh::Init>(this));
}

void PushWoosh::StepStart() { m_logger->Log("HS: PushWoosh started"); }

void PushWoosh::StepDestroy() { Dispatcher::Unsubscribe(EventId::ServerDataReceived, Bind<&PushWoosh::Init>(this)); }

IPushService& PushWoosh::Service() const { return *Here().Get<IPushService>(); }

void PushWoosh::Init(EventId, const EventInfo&)
{
    m_logger->Log("HS: PushWoosh.Init()");
    KELGUI::Debug("PushWoosh151", "Init");
    IPushService& service = Service();
    // The codes and callbacks go in before Register, whose outcome comes back through those
    // callbacks.
    service.SetApplicationCode(m_applicationCode);
    service.SetSenderId(m_gcmProjectNumber);
    service.SetCallbacks({.registered = [this](const std::string& token) { OnRegistered(token); },
        .failed = [this](const std::string& error) { OnFailed(error); },
        .received = [this](const std::string& payload) { OnReceived(payload); }});
    m_isWanted = m_options->Notifications();
    if (m_isWanted)
        service.Register();
    // If ServerDataReceived comes again, removing first keeps this object from being subscribed
    // twice.
    m_options->RemoveSubscriber(*this);
    m_options->AddSubscriber(*this);
}

void PushWoosh::Reaction(Message message, Params&)
{
    // The exchange stores the new option and yields the old one. With m_isWanted true and the
    // option now off, true differs from false, so the code goes on and unregisters. Other messages
    // stop at the first test and leave m_isWanted alone.
    if (message != Message::SettingsChanged ||
        std::exchange(m_isWanted, m_options->Notifications()) == m_options->Notifications())
        return;
    if (m_isWanted)
        Service().Register();
    else
        UnregisterForPushNotifications();
}

void PushWoosh::OnRegistered(const std::string& token)
{
    KELGUI::Debug("PushWoosh187", "OnRegisteredForPushNotifications");
    m_tokenString = token;
    m_isInitialized = true;
    Service().GetTags([this](const Json& tags, const std::string&) { m_logger->Log("HS: Tags: " + tags.Write()); });
    RunRoutine(SetTags());
}

Routine PushWoosh::SetTags()
{
    co_await Until([this] { return m_profile->Inited(); });   // the token may come before the player is known
    m_logger->Log("HS: PushWoosh.SetTag()");
    KELGUI::Debug("PushWoosh211", "SetTag");
    // The registration may have failed or been withdrawn during the wait, so the flag is tested
    // after it.
    if (!m_isInitialized)
    {
        m_logger->Log("HS: PushWoosh.SetTag() ERROR; NO INITIALIZED");
        co_return;
    }
    IPushService& service = Service();
    const std::string playerId = std::to_string(m_profile->ID());
    service.SetStringTag("playerId", playerId);
    service.SetIntTag("playerLevel", m_profile->LevelCalculator().Level());
    service.SetStringTag("region", m_profile->Region());
    service.SetUserId(playerId);
}

void PushWoosh::OnFailed(const std::string& error)
{
    // The error takes the token's place, so the string is a token only while m_isInitialized is
    // true.
    m_tokenString = "HS: PushWoosh.OnFailedToRegisteredForPushNotifications: "
                    "Error ocurred while registering to push notifications: \n" +
        error;
    m_isInitialized = false;
    m_logger->Log(m_tokenString);
}

void PushWoosh::OnReceived(const std::string& payload)
{
    m_notificationString = payload;
    m_logger->Log("HS: PushWoosh.OnPushNotificationsReceived: " + payload);
}

void PushWoosh::UnregisterForPushNotifications()
{
    // Leaves m_isWanted as it is. After a direct call with the option on, only switching it off
    // and on again registers anew.
    m_isInitialized = false;
    m_tokenString.clear();
    Service().Unregister();
}
}
