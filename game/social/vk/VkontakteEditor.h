#pragma once

#include "game/social/vk/VkontakteBase.h"

namespace KV::Vkontakte
{
/// Takes the place of the Android plugin where there is none. It has no user and no token.
class VkontakteEditor final : public VkontakteBase
{
public:
    std::string GetAccessToken() override { return ""; }
    std::string GetUid() override { return ""; }
    void Login() override
    {
        m_isLoggedIn = true;
        LoginSucceed();
    }
    void Logout() override { m_isLoggedIn = false; }
    void Initialize(const std::string& appId) override { m_isInitialized = true; }
    bool IsInitialized() override { return m_isInitialized; }
    bool IsLoggedIn() override { return m_isLoggedIn; }
    void ShowShareDialog(const VkShare& share) override {}

private:
    bool m_isInitialized = false;
    bool m_isLoggedIn = false;
};
}
