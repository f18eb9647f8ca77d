/*
 * Keeps the player's friends in step with the game server and carries his actions on other players
 * over the message bus. A timer, a login to the social network, Facebook's loaded friends and a
 * change of account all lead to GetFriendsRequest, whose answer replaces the rows and both id sets
 * together. Actions travel separately: SendAction locks the interface and sends a DataRequest, and
 * OnActionAnswered unlocks it when the DataResponse with the same key comes back. Apply then
 * changes the local copy, announces the action and, for friends, asks for the list again.
 */
#include "game/social/friends/FriendsManager.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FriendsManager)

namespace
{
using IntFields = OrderedMap<std::string, int>;

// One row serves both directions: SendAction looks up the key by the action, OnActionAnswered the
// action by the key. Both take the first match, so an action or a key must not appear twice.
struct ActionRoute
{
    PlayerActionRequest action;
    DataKey key;
};

constexpr ActionRoute actionRoutes[] = {
    {PlayerActionRequest::AddFriend, DataKey::AddFriend},
    {PlayerActionRequest::RemoveFriend, DataKey::RemoveFriend},
    {PlayerActionRequest::Ban, DataKey::ChatBan},
    {PlayerActionRequest::BlackList, DataKey::AddToBlackList},
};

// Except for Mail, the name sent to the server is the enumerator's own in lower case, so renaming
// an enumerator changes the request.
std::string ServerNameOf(SocialPlatform platform)
{
    return platform == SocialPlatform::Mail ? "mailru" : Lower(NameOf(platform));
}

// An error in the document outweighs the flag, and a missing document reads as error 0. A false
// flag without an error would look like success, so it becomes INTERNAL_SERVER_ERROR.
Http::Error ErrorOfBan(const Params& answer)
{
    Ref<JsonPrefs> document = PickByValue<JsonPrefs>(answer);
    const auto error = Http::Error(document ? document->Value("error", 0) : 0);
    const bool failedWithoutReason = !PickByValue<bool>(answer) && error == Http::Error::NO_ERROR;
    return failedWithoutReason ? Http::Error::INTERNAL_SERVER_ERROR : error;
}

void ShowBanResult(Http::Error error)
{
    // INTERNAL_SERVER_ERROR is also what ErrorOfBan gives for a refusal without a reason, so there
    // is no detail to show and a plain notification is enough. Other errors get the box below,
    // with their localized name.
    if (error == Http::Error::NO_ERROR || error == Http::Error::INTERNAL_SERVER_ERROR)
    {
        const char* text = error == Http::Error::NO_ERROR ? "UI_MB_Chat_Ban" : "UI_MB_ApplicationErrorTitle";
        return KELGUI::Event(
            KELEvent::MessageBox, {MessageBoxType::Notification, "UI_MB_Chat_Title", KELGUI::Localize(text), "UI_OK"});
    }
    const std::string reason = "(" + NameOf(DataKey::ChatBan) + ") " + KELGUI::Localize(NameOf(error));
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", KELGUI::Localize("UI_MB_InternalError", reason),
            "UI_Ok"});
}
}

// Life

void FriendsManager::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("friendsUpdateInterval", m_friendsUpdateInterval);
}

void FriendsManager::StepCreate()
{
    Dispatcher::Subscribe(EventId::AfterFacebookMainInfoLoaded, Bind<&FriendsManager::OnNetworkFriendsLoaded>(this));
}

void FriendsManager::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_dataHandler->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
    // The subscriptions above let this object hear the others. These two work the other way, so
    // that the handler and the interface hear its DataRequest and LockUI.
    AddSubscriber(m_dataHandler.TheRef());
    AddSubscriber(m_ui.TheRef());
    m_socialSettings->LoginSucceed().Add(Bind<&FriendsManager::GetSocialFriends>(this));
    RunRoutine(UpdatePeriodically());
    // The login may have succeeded before the handler was added above, so the friends are also
    // fetched here.
    if (m_socialSettings->IsLoggedIn())
        GetSocialFriends();
}

void FriendsManager::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::AfterFacebookMainInfoLoaded, Bind<&FriendsManager::OnNetworkFriendsLoaded>(this));
    if (m_socialSettings)
        m_socialSettings->LoginSucceed().Remove(Bind<&FriendsManager::GetSocialFriends>(this));
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_dataHandler)
        m_dataHandler->RemoveSubscriber(*this);
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
}

// Parameters are picked by type, not by position. The owner starts as 0, so the first server data
// also starts a request if the player's id is not 0 and none was made yet; later data for the same
// player does not.
void FriendsManager::Reaction(Message message, Params& parameters)
{
    if (message == Message::PlayerActionRequest)
        SendAction(PickByValue<PlayerActionRequest>(parameters), PickByValue<int>(parameters));
    else if (message == Message::DataResponse)
        OnActionAnswered(parameters);
    else if (message == Message::ServerDataReceived && m_profile->ID() != m_owner)
        GetFriendsRequest();   // the player has signed in to another account
}

// The list

Routine FriendsManager::UpdatePeriodically()
{
    // GetFriendsRequest records the profile's id as the owner, so the profile must be ready first.
    // A pass made before the server data has arrived sends nothing, yet still waits the whole
    // interval.
    co_await Until([this] { return m_profile->Inited(); });
    while (true)
    {
        GetFriendsRequest();
        co_await Seconds(m_friendsUpdateInterval);
    }
}

void FriendsManager::GetSocialFriends()
{
    // With no friends found, the old network name stays, but it is not sent, because
    // GetFriendsRequest adds it only along with ids. The request goes out in either case.
    m_socialFriendsUids = m_socialSettings->GetSocialService().GetFriendsAppUsersIds();
    if (!m_socialFriendsUids.empty())
        m_social = ServerNameOf(m_socialSettings->Platform());
    GetFriendsRequest();
}

void FriendsManager::GetFriendsRequest()
{
    if (!GameData::ServerDataReceived())
        return;
    // Recorded on sending, not on the answer, so server data that arrives meanwhile for the same
    // player starts no second request.
    m_owner = m_profile->ID();
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest("/statistics/friends");
    if (!m_socialFriendsUids.empty())
    {
        // The ids travel as the text of a JSON list in one form field: friends 12 and 34 become
        // ["12","34"].
        const Json uids = Json::List({m_socialFriendsUids.begin(), m_socialFriendsUids.end()});
        request->Form = {{"friends", uids.Write()}, {"social", m_social}};
    }
    // The answer may come after this node is gone, hence the test of self. A failure is only
    // logged, and the previous list stays in force.
    Http::Manager::StartAsyncRequest(
        request,
        [self = Ref<FriendsManager>(*this)](Http::Response& response) {
            if (self)
                self->UpdateFriendList(response.Data());
        },
        [](Http::Response&) { Log::Warning("Friends update failed"); });
}

void FriendsManager::UpdateFriendList(const Json& answer)
{
    m_friendsIds.clear();
    m_friendsOnlineIds.clear();
    m_rows = answer["stats"];
    // Rows that are not objects are removed before the loop reads their fields, and so never reach
    // the users of m_rows.
    if (m_rows.IsList() && std::erase_if(m_rows.Items(), [](const Json& row) { return !row.IsObject(); }) > 0)
        m_logger->Warning("a row of the friends list is not an object");
    const int64_t now = std::llround(GameData::CorrectedCurrentTimeStamp());
    for (const Json& row : std::as_const(m_rows).Items())
    {
        const int id = row["id"].Int();
        const int64_t lastActiveTime = row["lastActiveTime"].Int();
        m_logger->Log("{0} {1}", now - lastActiveTime, id);
        m_friendsIds.insert(id);
        // With a threshold of 60 and the time at 1000, a friend last active at 950 is online (50 <
        // 60) and one at 940 is not. A time of 0 or less counts as offline.
        if (lastActiveTime > 0 && now - lastActiveTime < m_socialSettings->GetIdleThreshold())
            m_friendsOnlineIds.insert(id);
    }
}

// Actions on another player

void FriendsManager::SendAction(PlayerActionRequest action, int playerID)
{
    const auto route = std::ranges::find(actionRoutes, action, &ActionRoute::action);
    // Leaves before the lock, since an action without a key would get no answer to release it.
    if (route == std::end(actionRoutes))
        return;
    Event(Message::LockUI, {true});
    Event(Message::DataRequest, {DataType::Server, route->key, IntFields{{"playerId", playerID}}});
}

void FriendsManager::OnActionAnswered(const Params& answer)
{
    // Responses to other parts of the game come here too; those whose key is not in the table must
    // not unlock the interface.
    const auto route = std::ranges::find(actionRoutes, PickByValue<DataKey>(answer), &ActionRoute::key);
    if (route == std::end(actionRoutes))
        return;
    Event(Message::LockUI, {false});
    // A ban ends with its message box and does not reach Apply. Any other action that failed only
    // unlocks the interface.
    if (route->action == PlayerActionRequest::Ban)
        ShowBanResult(ErrorOfBan(answer));
    else if (PickByValue<bool>(answer))
        Apply(route->action, PickByValue<IntFields>(answer).Get("playerId"));
}

void FriendsManager::Apply(PlayerActionRequest action, int playerID)
{
    // The test itself inserts the id. If the player was already a friend, nothing is announced and
    // no list is requested.
    if (action == PlayerActionRequest::AddFriend && !m_friendsIds.insert(playerID).second)
        return Log::Error(Format("Allready: {0}", playerID));
    if (action == PlayerActionRequest::RemoveFriend)
    {
        // The ids and the row go before the announcement, so listeners that read the list already
        // find the friend gone.
        m_friendsIds.erase(playerID);
        m_friendsOnlineIds.erase(playerID);
        std::erase_if(m_rows.Items(), [&](const Json& row) { return row["id"].Int() == playerID; });
    }
    Event(Message::PlayerResponse, {action, playerID});
    if (action != PlayerActionRequest::BlackList)
        GetFriendsRequest();   // the rows of the friends' leaderboard come only with the whole list
}
}
