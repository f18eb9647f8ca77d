#pragma once

#include "engine/base/objects/Action.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class ISocialService;
enum class SocialAction : int;
enum class SocialPlatform : int;

/// Knows through which network the player is logged in.
class ISocialSettings : public virtual ISender, public virtual ISubscriber
{
public:
    virtual bool IsWebPlatform() const = 0;
    virtual SocialPlatform Platform() const = 0;
    virtual bool PlatformMoimirOrGCMail() const = 0;
    virtual bool PlatformOdnoklassniki() const = 0;
    virtual bool PlatformVkontakte() const = 0;
    virtual bool PlatformFacebook() const = 0;
    virtual bool PlatformUndefined() const = 0;
    virtual bool IsHangarReloadRequired() const = 0;   // after a logout
    virtual void SetIsHangarReloadRequired(bool required) = 0;
    virtual std::function<void()> OnLastInviteChanged() const = 0;
    virtual void SetOnLastInviteChanged(std::function<void()> callback) = 0;
    virtual bool AfterWebPlatformDefinedSended() const = 0;
    virtual void SetAfterWebPlatformDefinedSended(bool sent) = 0;
    virtual SocialPlatform CurrentRegionSocial() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual bool SocialJoined() const = 0;
    virtual bool SocialAwarded() const = 0;
    /// Returns whether the player can log in through this network from inside the game.
    virtual bool IsAvailable(SocialPlatform platform) const = 0;
    /// Returns whether the reward for joining a group is still open and this build has a way to earn it.
    virtual bool IsRewardOffered() const = 0;

    virtual void ReportSocialActivity(SocialAction action) = 0;
    virtual engine::Action<>& LoginSucceed() = 0;
    /// Returns the network that the player is logged in through, or else a stand-in with empty values.
    virtual ISocialService& GetSocialService() const = 0;
    virtual int GetIdleThreshold() const = 0;   // s after which a friend counts as offline
};
}
