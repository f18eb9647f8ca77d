#pragma once

#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"

namespace KV
{
class IProfile;
class ISocialService;
class ISocialSettings;

/// A group of a network as the player sees it.
struct SocialNetworkGroupInfo
{
    std::string Id;
    std::string Name;
    std::string PictureName;
    std::string Url;

    std::string ToString() const;
};

/// A group that the player can join. The hub is told when he has joined one of the game's own.
class SocialNetworkGroup final : public engine::Object
{
public:
    SocialNetworkGroup(SocialNetworkGroupInfo info, bool isMember, engine::Ref<ISocialService> service);

    const SocialNetworkGroupInfo& Info() const { return m_info; }
    const engine::Ref<ISocialService>& SocialService() const { return m_service; }
    bool IsMember() const { return m_isMember; }

    engine::Action<std::string> Joined;   // the group's id
    engine::Action<> JoinFailed;

    /// Has no effect: the networks let the player join on their own web page.
    void Join() {}
    /// Listens for the end of one join: the service's GroupJoined or GroupJoinErrorOccured.
    void AddEventHandlers();
    void RemoveEventHandlers();

private:
    void GroupJoined(std::string groupId);
    void ErrorOccurred();

    SocialNetworkGroupInfo m_info;
    bool m_isMember;
    engine::Ref<ISocialService> m_service;

    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IProfile> m_profile;
};
}
