#pragma once

#include "game/social/vk/IJavaBridge.h"
#include "game/social/vk/VkontakteBase.h"

namespace KV::Vkontakte
{
/// Reaches VK through the Android plugin, which keeps the access token. It never raises InitializationFinished.
class VkontakteAndroid final : public VkontakteBase
{
public:
    explicit VkontakteAndroid(engine::Ref<IJavaBridge> java) : m_java(std::move(java)) {}

    std::string GetAccessToken() override;
    std::string GetUid() override;
    void Login() override;
    void Logout() override;
    void Initialize(const std::string& appId) override;
    bool IsInitialized() override;
    bool IsLoggedIn() override;
    void ShowShareDialog(const VkShare& share) override;

private:
    engine::Ref<IJavaBridge> m_java;
};
}
