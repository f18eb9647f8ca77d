/*
 * Puts a store behind one set of calls for login, payment, posts, leaderboards and achievements.
 * Unlike ISocialService it declares no events and is no bus sender, so through this interface a
 * caller learns how Init or Login went by asking IsInitialized and IsLoggedIn.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace Tavro::Models
{
class Player;
}

namespace KV
{
class SocialNetworkInfo;
class SocialPrice;
// The fixed underlying type lets TypePlatform return the enum by value without its header; the
// full definition must keep int as well.
enum class TypeExternalPlatform : int;

/// A store's platform.
class IPlatform
{
public:
    virtual ~IPlatform() = default;

    virtual TypeExternalPlatform TypePlatform() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual bool IsInitialized() const = 0;
    // The KV:: prefix is needed because the method's own name hides the class inside IPlatform.
    virtual engine::Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const = 0;
    virtual engine::Ref<Tavro::Models::Player> Player() const = 0;
    virtual std::string UserId() const = 0;

    virtual void Init() = 0;
    virtual void Login() = 0;
    virtual void Logout() = 0;
    virtual void ReportLeaderboardScore(const std::string& leaderboardID, int64_t score) = 0;
    virtual std::string AvatarUrl() const = 0;
    virtual void InviteFriend() = 0;
    virtual void ShowPayment(const std::string& itemID) = 0;
    virtual engine::OrderedMap<std::string, std::string> GetAuthParams() const = 0;
    virtual engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const = 0;
    virtual std::string GetPriceStringById(const std::string& itemID) const = 0;
    virtual void PostNewLevelToWall() = 0;
    virtual void Post(const std::string& text, const std::string& png) = 0;
    virtual std::vector<std::string> GetFriendsAppUsersIds() const = 0;
    virtual void UpdateSocialActivity() = 0;
    virtual void ShowMyLeaderboard() = 0;
    virtual void ShowMyAchievments() = 0;
    virtual void ReportAchievement(const std::string& achievementID, double progress) = 0;
    virtual void JoinGroup(const std::string& id) = 0;
};
}
