/*
 * Sends a method of VK's API as a form at construction. The token is read from the bridge at that
 * moment, so a login that follows doesn't change the request. Answer parses the body anew at each
 * call.
 */
#include "game/social/vk/VkRequest.h"

#include "game/social/hub/NetworkAnswers.h"
#include "game/social/hub/SocialSites.h"
#include "game/social/vk/VKSdk.h"

using namespace engine;

namespace KV::Vkontakte
{
VkRequest::VkRequest(const std::string& methodName, WebFields parameters)
{
    constexpr const char* apiVersion = "5.21";
    parameters.emplace_back("v", apiVersion);
    parameters.emplace_back("access_token", VKSdk::Instance().GetAccessToken());
    m_call = Send({.Method = "POST",
        .Url = SocialSites::Instance().vkApi + "/method/" + methodName,
        .Body = EncodeForm(parameters)});
}

Json VkRequest::Answer() const { return ParseAnswer(m_call.Body()); }
}
