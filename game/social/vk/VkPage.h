/*
 * Forwards to functions of the page's script through WebTools::Call, which does nothing when no
 * page is bound. Only Api passes a callback id, under which the page can answer;
 * WebTools::CallbackFor makes such ids.
 */
#pragma once

#include "game/social/web/WebTools.h"

/// The functions of VK's application page.
namespace KV::SocialNetworks::VKAPI
{
inline void BuyMoney(const std::string& itemId) { WebTools::Call("VK.BuyMoney", {itemId}); }
inline void ShowInvite() { WebTools::Call("VK.ShowInvite"); }
inline void UpdateSocialActivity(const std::string& json) { WebTools::Call("VK.UpdateSocialActivity", {json}); }
inline void PostToWall(int level, const std::string& photoId) { WebTools::Call("VK.PostToWall", {level, photoId}); }

inline void PostAchievementToWall(const std::string& photoId, const std::string& text)
{
    WebTools::Call("VK.PostAchievementToWall", {photoId, text});
}

inline void Api(const std::string& method, const std::string& json, int64_t callbackId)
{
    WebTools::Call("VK.Api", {method, json, callbackId});
}
}
