#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/social/IFriendsManager.h"

namespace KV
{
class EventInfo;
class IDataHandler;
class ILogger;
class IProfile;
class ISocialSettings;
class IUI;
enum class EventId : int;
enum class PlayerActionRequest : int;

/// Keeps the player's friends while the hangar is loaded. Sends the requests that add or remove a friend, ban a player
/// from the chat or put him on the black list, and announces their success with PlayerResponse.
class FriendsManager final : public NodeSenderBase, public virtual IFriendsManager
{
public:
    const engine::Json& FriendListFromServer() const override { return m_rows; }
    void SetFriendListFromServer(engine::Json rows) override { m_rows = std::move(rows); }
    void GetFriendsRequest() override;
    bool CheckOnFriendShip(int playerID) const override { return m_friendsIds.contains(playerID); }
    bool CheckOnOnline(int playerID) const override { return m_friendsOnlineIds.contains(playerID); }

    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Routine UpdatePeriodically();
    void OnNetworkFriendsLoaded(EventId, const EventInfo&) { GetSocialFriends(); }
    void GetSocialFriends();
    void UpdateFriendList(const engine::Json& answer);

    void SendAction(PlayerActionRequest action, int playerID);
    void OnActionAnswered(const engine::Params& answer);
    void Apply(PlayerActionRequest action, int playerID);

    float m_friendsUpdateInterval = 300;   // seconds

    std::vector<std::string> m_socialFriendsUids;   // friends at the social network who also play
    std::string m_social;   // that network's name for the game server
    int m_owner = 0;   // the player whose friends were asked for last
    std::set<int> m_friendsIds;
    std::set<int> m_friendsOnlineIds;
    engine::Json m_rows;

    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
