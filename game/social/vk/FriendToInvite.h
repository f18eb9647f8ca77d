#pragma once

#include "game/social/vk/VkUser.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A row of the invitation list: a friend at VK and the button that invites him.
class FriendToInvite final : public VNController
{
public:
    void Init(Vkontakte::VkUser user) { m_friend = std::move(user); }
    const Vkontakte::VkUser& Friend() const { return m_friend; }
    float ItemHeight() const;
    engine::Routine Invite();
    /// An invitation earns nothing.
    void GetFuelForInvite() {}

    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override { RunRoutine(Invite()); }

private:
    Vkontakte::VkUser m_friend;
};
}
