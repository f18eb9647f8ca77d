#pragma once

#include "engine/base/objects/Action.h"

namespace KV::Vkontakte
{
/// What the share dialog offers to post. It has an image or the id of a photo at VK.
struct VkShare
{
    std::string text;
    std::string png = "";
    std::string photoId = "";
    std::string attachmentText = "";
    std::string attachmentLink = "";
};

/// Login and share dialog of VK. Its events are raised on the main thread.
class VkontakteBase : public engine::Object
{
public:
    engine::Action<> InitializationFinished;
    engine::Action<> LoginSucceed;
    engine::Action<> LoginFail;
    engine::Action<> LogoutSucceed;

    virtual std::string GetAccessToken() = 0;
    virtual std::string GetUid() = 0;
    virtual void Login() = 0;
    virtual void Logout() = 0;
    virtual void Initialize(const std::string& appId) = 0;
    virtual bool IsInitialized() = 0;
    virtual bool IsLoggedIn() = 0;
    virtual void ShowShareDialog(const VkShare& share) = 0;
};
}
