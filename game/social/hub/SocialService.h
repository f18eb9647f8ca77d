/*
 * Supplies the shared body of the social services, so that a network overrides just what it
 * supports. The event getters hand out references to protected actions: the hub and the groups
 * subscribe through them, and a derived service fires the same members. The template parameter
 * decides whether the service is a component on a scene object or a plain object. The bare service
 * at the end takes its state from setters and stands in when no network is active.
 */
#pragma once

#include "game/core/bus/SenderBase.h"
#include "game/interfaces/social/ISocialService.h"

namespace KV
{
/// The events and records of a social service, and defaults that do nothing, on a plain or a component sender.
template<class Sender> class SocialServiceOf : public Sender, public virtual ISocialService
{
public:
    // The listener receives the service itself along with its state, so one handler can serve
    // several networks.
    engine::Action<ISocialService&, SocialInitializationState>& InitializationFinished() override
    {
        return m_initializationFinished;
    }
    engine::Action<ISocialService&>& LoginSucceed() override { return m_loginSucceed; }
    engine::Action<std::string>& GroupJoined() override { return m_groupJoined; }
    engine::Action<>& LoginFail() override { return m_loginFail; }
    engine::Action<>& LogoutSucceed() override { return m_logoutSucceed; }
    engine::Action<>& GroupJoinErrorOccured() override { return m_groupJoinErrorOccured; }

    bool IsLoggedIn() const override { return false; }
    bool IsInitialized() const override { return false; }
    // A null result means that no network stands behind the service. Callers use this to tell a
    // bare service from a real one, so a network has to override it.
    engine::Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const override { return {}; }
    // Null until a derived class fills m_player.
    engine::Ref<Tavro::Models::Player> Player() const override { return m_player; }
    const std::vector<engine::Ref<SocialNetworkGroup>>& AllSocialGroups() const override { return m_groups; }

    void Login() override {}
    void Logout() override {}
    std::string Uid() const override { return {}; }
    std::string AvatarUrl() const override { return {}; }
    void InviteFriend() override {}
    void ShowPayment(const std::string& itemID) override {}
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override { return {}; }
    // The default is a null price, so a caller has to test the result before reading it.
    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override { return {}; }
    std::string GetPriceStringById(const std::string& itemID) const override { return {}; }
    void PostNewLevelToWall() override {}
    void Post(const std::string& text, const std::string& png) override {}
    void PostAchievement(AchievementId achievement, const std::string& text) override {}
    std::vector<std::string> GetFriendsAppUsersIds() const override { return {}; }
    void UpdateSocialActivity() override {}
    void JoinGroup(const std::string& id) override {}
    void SendAnalitic(const engine::ValueList& parameters) override {}

    // An empty body lets a service without interest in messages be created as it is; an override
    // sees the messages instead.
    void Reaction(Message message, engine::Params& parameters) override {}

protected:
    engine::Action<ISocialService&, SocialInitializationState> m_initializationFinished;
    engine::Action<ISocialService&> m_loginSucceed;
    engine::Action<std::string> m_groupJoined;
    engine::Action<> m_loginFail;
    engine::Action<> m_logoutSucceed;
    engine::Action<> m_groupJoinErrorOccured;
    // Handed out by reference through AllSocialGroups, so a change here shows at once to a caller
    // that kept the reference, and replacing the vector invalidates iterators into it.
    std::vector<engine::Ref<SocialNetworkGroup>> m_groups;
    engine::Ref<Tavro::Models::Player> m_player;
};

/// The hub's current service while nobody is logged in through a network.
class SocialService final : public SocialServiceOf<SenderBase>
{
public:
    // Reports what SetIsLoggedIn stored. Setting it fires no event, so listeners of LoginSucceed
    // hear nothing.
    bool IsLoggedIn() const override { return m_isLoggedIn; }
    void SetIsLoggedIn(bool isLoggedIn) { m_isLoggedIn = isLoggedIn; }
    bool IsInitialized() const override { return m_isInitialized; }
    void SetIsInitialized(bool isInitialized) { m_isInitialized = isInitialized; }
    engine::Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const override { return m_networkInfo; }
    void SetSocialNetworkInfo(engine::Ref<KV::SocialNetworkInfo> info) { m_networkInfo = std::move(info); }
    void SetPlayer(engine::Ref<Tavro::Models::Player> player) { m_player = std::move(player); }
    void SetAllSocialGroups(std::vector<engine::Ref<SocialNetworkGroup>> groups) { m_groups = std::move(groups); }

    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override;

private:
    bool m_isLoggedIn = false;
    bool m_isInitialized = false;
    engine::Ref<KV::SocialNetworkInfo> m_networkInfo;
};
}
