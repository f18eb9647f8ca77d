/*
 * Posts one kind of request as form fields and turns its outcome into a DataResponse event. Send
 * builds the form and starts the request; both of its callbacks go through Answer, which publishes
 * the data key, the result, the answer's data and the caller's own parameters. After a failure
 * Explain follows, which logs the error and picks a message box by error code, or none where
 * another class shows it. Send itself returns nothing, so callers learn the result from the event.
 */
#include "game/data/link/ServerDataTransfer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/json/PricesAsJson.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/ChangesProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/PriceTag.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ServerDataTransfer)

void ServerDataTransfer::Fields(FieldList& fields)
{
    ScriptableSenderBase::Fields(fields);
    fields("dataKey", m_dataKey)("critical", m_critical)("path", m_path)("sendFullData", m_sendFullData);
}

void ServerDataTransfer::Send(const OrderedMap<std::string, int>& intParameters,
    const OrderedMap<std::string, std::string>& stringParameters,
    const OrderedMap<std::string, Value>& objectParameters)
{
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest(m_path);
    for (const auto& [name, value] : intParameters)
        request->Form.emplace_back(name, std::to_string(value));
    for (const auto& [name, value] : stringParameters)
        request->Form.emplace_back(name, value);
    // A "prices" string passed by the caller takes precedence over the prices of the pressed tag,
    // so the two are not posted side by side.
    if (const auto& pressed = PriceTag::Pressed(); pressed && !stringParameters.Has("prices"))
        request->Form.emplace_back("prices", PricesAsJson(*pressed));

    // The response repeats the fields to all listeners, and some of them log it, so the password is left out.
    OrderedMap<std::string, std::string> harmlessStrings = stringParameters;
    harmlessStrings.Remove("password");
    Params own{intParameters, harmlessStrings, objectParameters};
    // The callbacks can run after Send has returned, so they hold their own copy of the
    // parameters. They hold this as a plain pointer, which means that the object has to outlive
    // the request.
    Http::Manager::StartAsyncRequest(
        request, [this, own](Http::Response& response) { Answer(response, true, own); },
        [this, own](Http::Response& response) {
            // Listeners are sent the failed result before a message box is requested.
            Answer(response, false, own);
            Explain(response);
        });
}

void ServerDataTransfer::Answer(const Http::Response& response, bool result, const Params& own)
{
    // The fourth element is a placeholder that stays empty when the response has no Prefs. The
    // caller's parameters therefore start at index 4 whether or not data came back, and listeners
    // can rely on that order.
    Params parameters{DataType::Server, m_dataKey, result, Value()};
    if (response.Prefs)
        parameters.back() = m_sendFullData ? Value(response.Data()) : Value(response.Prefs);
    parameters.insert(parameters.end(), own.begin(), own.end());
    Event(Message::DataResponse, std::move(parameters));
}

/// Shows the player why a request failed, unless that was already done.
void ServerDataTransfer::Explain(const Http::Response& response)
{
    m_log->Error("Error on response: '{0}', IsNetwork '{1}', Code '{2}', Route {3}", response.error,
        response.IsNetworkError(), response.HttpStatusCode, m_path);

    // Both conditions count: the same error on a request that doesn't change the profile goes on
    // to the switch and ends in its default case.
    if (response.ServerError == Http::Error::INTERNAL_INVALID_PARAMETERS && ChangesProfile(m_dataKey))
        return;   // StoreRecovery shows the box once it has fetched the profile
    switch (response.ServerError)
    {
    case Http::Error::INTERNAL_INVALID_NICKNAME:
        return ShowBox(MessageBoxType::Notification, "UI_MB_IncorrectNickTitle", "UI_MB_IncorrectNickText");
    case Http::Error::INTERNAL_UNKNOWN_LETTERS:
        return ShowBox(MessageBoxType::Notification, "UI_MB_IncorrectNickTitle", NameOf(response.ServerError));
    case Http::Error::INTERNAL_FRIENDS_LIST_IS_FULL:
        return ShowBox(MessageBoxType::Notification, "UI_RatingArea_Friends", NameOf(response.ServerError));
    // The text contains the number of minutes from the answer, so it is localized here. The cases
    // above have nothing to fill in and pass plain keys.
    case Http::Error::INTERNAL_TOO_MANY_ATTEMPTS:
        return ShowBox(MessageBoxType::Notification, "UI_MB_TooManyAttempts_Title",
            m_localization->Localize(NameOf(response.ServerError), response.Data()["minutes"].Int()));
    case Http::Error::CLAN_LOW_LEVEL_FOR_JOIN_CLAN:
    {
        // Without clan settings the text names level 0.
        int level = GameData::options->clanSettings ? GameData::options->clanSettings->MinLevelRequest : 0;
        return ShowBox(MessageBoxType::Notification, "UI_MB_Clan_Title",
            m_localization->Localize("UI_MB_ClanLevelTooLow_Text", level));
    }
    case Http::Error::INTERNAL_SERVERMAINTENANCE:
        return m_log->Error(
            "2. Receive Error: " + m_localization->Localize("lblMaintenanceMsg"));   // Response has shown the box
    case Http::Error::ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET:
    case Http::Error::ADVERTISIGN_NEED_TANK:
    case Http::Error::ADVERTISIGN_DATA_DONT_ACCESS:
    case Http::Error::ADVERTISIGN_MIN_TIME_SCAN:
        return;   // AdvertisingController has shown the box
    default:
        // A failure of a request that isn't critical leaves only the log entry above; the cases
        // before this one show their boxes regardless of m_critical.
        if (!m_critical)
            return;
        // Without Prefs there is no server error to name, so the text says that no answer came.
        // The data key is put in front of the reason to tell which request failed.
        const std::string reason = response.Prefs ? NameOf(response.ServerError) : "UI_MB_NoAnswer";
        const std::string text = m_localization->Localize(
            "UI_MB_InternalError", "(" + NameOf(m_dataKey) + ") " + m_localization->Localize(reason));
        // A battle ends with the answer to a Disconnect box, and it can go on without this request.
        const bool inBattle = m_sceneManager->InBattle();
        ShowBox(
            inBattle ? MessageBoxType::Notification : MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", text);
    }
}

void ServerDataTransfer::ShowBox(MessageBoxType type, const std::string& title, const std::string& text)
{
    // The message goes straight to the UI and not to the listeners of this transfer.
    Tell(*m_ui, Message::MessageBox, {type, title, text, "UI_Ok"});
}
}
