/*
 * Follows one attempt to join a group and passes its outcome on to whoever holds the group.
 * AddEventHandlers subscribes to the service, and the first success for this group, or an error,
 * unsubscribes again before it is announced. A success may also be reported to the hub as a social
 * action.
 */
#include "game/social/hub/SocialNetworkGroup.h"

#include "engine/base/Format.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/social/hub/NetworkAnswers.h"

using namespace engine;

namespace KV
{
std::string SocialNetworkGroupInfo::ToString() const
{
    return Format("SocialNetworkGroupInfo:{{id:{0};name:{1};pictureName:{2};url:{3}}}", Id, Name, PictureName, Url);
}

SocialNetworkGroup::SocialNetworkGroup(SocialNetworkGroupInfo info, bool isMember, Ref<ISocialService> service)
    : m_info(std::move(info)),
      m_isMember(isMember),
      m_service(std::move(service))
{
}

void SocialNetworkGroup::AddEventHandlers()
{
    m_service->GroupJoined().Add(Bind<&SocialNetworkGroup::GroupJoined>(this));
    m_service->GroupJoinErrorOccured().Add(Bind<&SocialNetworkGroup::ErrorOccurred>(this));
}

void SocialNetworkGroup::RemoveEventHandlers()
{
    m_service->GroupJoined().Remove(Bind<&SocialNetworkGroup::GroupJoined>(this));
    m_service->GroupJoinErrorOccured().Remove(Bind<&SocialNetworkGroup::ErrorOccurred>(this));
}

void SocialNetworkGroup::ErrorOccurred()
{
    // The error names no group, so a failed join of another group on the same service ends this
    // wait too.
    RemoveEventHandlers();
    JoinFailed();
}

void SocialNetworkGroup::GroupJoined(std::string groupId)
{
    // Another group's success leaves the handlers in place, so the wait goes on.
    if (groupId != m_info.Id)
        return;
    m_isMember = true;
    // Unsubscribing comes before Joined, so a listener that calls AddEventHandlers from there
    // keeps its new subscription.
    RemoveEventHandlers();
    Joined(groupId);

    const Json& groups = GameData::options->socialGroups;
    bool isReported = std::ranges::count(m_profile->SocialActivity(), SocialAction::joined);
    if (groupId == TextIn(groups["fb"]) || (groupId == TextIn(groups["vk"]) && !isReported))
        m_socialSettings->ReportSocialActivity(SocialAction::joined);
}
}
