/*
 * Puts a social network behind one interface: login, the player's identity, prices, posts and
 * groups. Calls such as Login, Logout and JoinGroup return nothing; their results come back
 * through the Action members, so attach handlers before the call or an early result can be missed.
 * GetAuthParams then supplies the identity for the game server.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Action.h"
#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace Tavro::Models
{
class Player;
}

namespace KV
{
class SocialNetworkGroup;
class SocialNetworkInfo;
class SocialPrice;
enum class AchievementId : int;
enum class SocialInitializationState : int;

/// A network that the player can log in through.
class ISocialService : public virtual ISender, public virtual ISubscriber
{
public:
    // Passes the service itself, so one handler can serve several networks; the state tells
    // Success from Error.
    virtual engine::Action<ISocialService&, SocialInitializationState>& InitializationFinished() = 0;
    virtual engine::Action<ISocialService&>& LoginSucceed() = 0;
    virtual engine::Action<std::string>& GroupJoined() = 0;   // the group's id
    // Carries neither a reason nor the service, unlike LoginSucceed.
    virtual engine::Action<>& LoginFail() = 0;
    virtual engine::Action<>& LogoutSucceed() = 0;
    virtual engine::Action<>& GroupJoinErrorOccured() = 0;

    virtual bool IsLoggedIn() const = 0;
    virtual bool IsInitialized() const = 0;
    virtual engine::Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const = 0;   // none while nobody is logged in
    virtual engine::Ref<Tavro::Models::Player> Player() const = 0;
    // Returned by reference, so the list belongs to the service; copy it if it must outlive the
    // service or a change to its groups.
    virtual const std::vector<engine::Ref<SocialNetworkGroup>>& AllSocialGroups() const = 0;

    virtual void Login() = 0;
    virtual void Logout() = 0;
    virtual std::string Uid() const = 0;
    virtual std::string AvatarUrl() const = 0;
    virtual void InviteFriend() = 0;
    virtual void ShowPayment(const std::string& itemID) = 0;
    /// Form fields that tell the game server who the player is.
    virtual engine::OrderedMap<std::string, std::string> GetAuthParams() const = 0;
    virtual engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const = 0;
    virtual std::string GetPriceStringById(const std::string& itemID) const = 0;
    virtual void PostNewLevelToWall() = 0;
    virtual void Post(const std::string& text, const std::string& png) = 0;
    virtual void PostAchievement(AchievementId achievement, const std::string& text) = 0;
    virtual std::vector<std::string> GetFriendsAppUsersIds() const = 0;
    /// Looks for actions that were not reported yet, such as joining the game's group.
    virtual void UpdateSocialActivity() = 0;
    // On success GroupJoined carries the group's id; GroupJoinErrorOccured carries nothing, so a
    // handler must remember which group was asked for.
    virtual void JoinGroup(const std::string& id) = 0;
    virtual void SendAnalitic(const engine::ValueList& parameters) = 0;
};
}
