/*
 * Turns the login, registration and password recovery messages of the interface into server
 * requests, and the server's answers into message boxes and further events. Reaction is the entry
 * for both directions: RequestAccount sends the form, and the later DataResponse leads to
 * OnRegistered or OnLoggedIn. A successful login goes on in LoadAccount, which waits for the
 * game's data, saves the profile and then announces the user. The two flags carry state between
 * these separate messages.
 */
#include "game/social/accounts/EMail.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Json.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Error.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/ui/framework/items/ScreenLocker.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EMail)

namespace
{
using FormFields = OrderedMap<std::string, std::string>;

// Goes through Secrets::Hidden because the result is written to the log.
std::string AnswerText(const Params& answer) { return Secrets::Hidden(Value(answer).Text()); }

/// Returns the key of the text that says why a login has failed. None when the request's ServerDataTransfer says it.
const char* LoginFailureText(const Params& answer)
{
    // The answer may carry its JSON inside a JsonPrefs or directly; the document wins when there
    // is one.
    const Ref<JsonPrefs> document = PickByValue<JsonPrefs>(answer);
    const Json fields = document ? document->Data() : PickByValue<Json>(answer);
    if (!fields.IsObject())
        return "UI_MB_LoginNoAnswer";
    switch (Http::Error(fields["error"].Int()))
    {
    case Http::Error::INTERNAL_TOO_MANY_ATTEMPTS:
        return nullptr;
    case Http::Error::INTERNAL_PLAYER_NOT_REGISTERED:
        return "UI_MB_UnknownEmail";
    default:
        return "Email or password incorret!";
    }
}
}

void EMail::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_dataHandler->AddSubscriber(*this);
    // The links run both ways: above, this object starts to listen to the interface and the data
    // handler; from here on, the receivers of its own events are added.
    AddSubscriber(m_screenLocker.TheRef());
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_dataHandler.TheRef());
    AddSubscriber(m_profile.TheRef());
}

void EMail::StepDestroy()
{
    // Either object may be absent by now, hence the checks.
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_dataHandler)
        m_dataHandler->RemoveSubscriber(*this);
}

void EMail::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::PlatformLogin:
        return RequestAccount(DataKey::Login, parameters);
    case Message::PlatformRegister:
        return RequestAccount(DataKey::Register, parameters);
    case Message::RequestPassRecoveryFromEmail:
        return RecoverPassword(PickByValue<std::string>(parameters));
    case Message::DataResponse:
        // Responses to other requests can arrive here too, so the key picks out the two handled by
        // this class. The bool among the parameters is the success flag.
        if (PickByValue<DataKey>(parameters) == DataKey::Register)
            OnRegistered(PickByValue<bool>(parameters), parameters);
        else if (PickByValue<DataKey>(parameters) == DataKey::Login)
            OnLoggedIn(PickByValue<bool>(parameters), parameters);
        return;
    case Message::DataInited:
        // Never reset, so a login that succeeds after this moment does not wait in LoadAccount.
        m_dataInited = true;
        return;
    default:
        return;
    }
}

void EMail::RequestAccount(DataKey key, const Params& parameters)
{
    // The same messages serve other platforms, whose logins are not handled here.
    if (PickByValue<TypeExternalPlatform>(parameters) != TypeExternalPlatform::Mail)
        return;
    // Has to be read before the request, because a registration may change the profile.
    // OnRegistered uses it to tell a change of address from a first registration.
    m_hadAddress = m_profile->PlayerEmailConfirmed();
    // The names are looked up under PlatformLogin for a registration as well, so the sender of
    // PlatformRegister must use the same parameter names.
    const FormFields form{{"email", PickByName<Message::PlatformLogin, std::string>(parameters, "address")},
        {"password", PickByName<Message::PlatformLogin, std::string>(parameters, "password")}};
    Event(Message::DataRequest, {DataType::Server, key, form});
}

void EMail::RecoverPassword(const std::string& address)
{
    Event(Message::DataRequest, {DataType::Server, DataKey::RecoverPassForEmail, FormFields{{"email", address}}});
    // Shown at once, without waiting for the server: Reaction does not handle the answer to this
    // request.
    Notify("UI_PasswordRecovery", "UI_MB_ForgotPassword");
}

/// The request's ServerDataTransfer shows why a registration was refused.
void EMail::OnRegistered(bool success, const Params& answer)
{
    Log::Info(Format("{0}; {1}", m_profile->PlayerEmail(), m_profile->PlayerEmailConfirmed()));
    Log::Info(
        Format("HS: Message.DataResponse  Mail Register {0} {1}", success ? "TRUE" : "FALSE", AnswerText(answer)));
    // With a confirmed address beforehand, success means a change of address; otherwise the player
    // is told about the confirmation. A refusal shows no box here, but the event below goes out in
    // either case.
    if (success && m_hadAddress)
        Notify("UI_Email_Change", "UI_Email_Changed");
    else if (success)
        Notify("UI_Email_Registration",
            Http::Manager::IsServerOnThisComputer() ? "UI_RegConfirmation_LocalServer" : "UI_RegConfirmationSended");
    Event(success ? Message::SentConfirmationRequestByEmail : Message::RegistrationByEmailRejected);
}

void EMail::OnLoggedIn(bool success, const Params& answer)
{
    if (!success)
    {
        Log::Info("HS: Message.DataResponse  Mail LOGIN FALSE " + AnswerText(answer));
        // No text means that the failure is already shown elsewhere, so a second box is avoided.
        if (const char* text = LoginFailureText(answer))
            Notify("Warning", text);
        return;
    }
    // Set before the event, so that its listeners already find the flag raised.
    m_socialSettings->SetAfterWebPlatformDefinedSended(true);
    Dispatcher::SendLocalEvent(EventId::AfterWebPlatformDefined, EventInfo_SimpleEvent());
    RunRoutine(LoadAccount());
}

/// The answer to a save brings the profile of the account that the session now belongs to.
Routine EMail::LoadAccount()
{
    co_await Until([this] { return m_dataInited; });
    // The response and its flag are ignored: both events follow once the callback runs, whether or
    // not the save succeeded. This object may be gone by then, which the check on self covers. The
    // event before the login comes first, and its listeners can prepare for the second.
    m_profile->SaveToServer([self = Ref<EMail>(*this)](Http::Response&, bool) {
        if (!self)
            return;
        self->Event(Message::PlatformUserPreLoginned);
        self->Event(Message::PlatformUserLoginned);
    });
}

void EMail::Notify(const std::string& title, const std::string& text)
{
    Event(Message::MessageBox, {MessageBoxType::Notification, title, text, "UI_OK"});
}
}
