#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class SocialNetworkGroup;

/// A settings line for one group of a network. It offers to join the group, and to visit it once the player has joined.
class SettingsSocialGroupItemView final : public VNController
{
public:
    void Initialize(const engine::Ref<SocialNetworkGroup>& group);
    void JoinGroupButtonClick();
    void LinkButtonClick();

    void Fields(engine::FieldList& fields) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Join = 0,
        Link = 1,
    };

    void OnJoined(std::string groupId);
    void ShowMembership(bool isMember);

    engine::Ref<engine::SceneObject> m_joinGroupRoot;
    engine::Ref<engine::SceneObject> m_linkGroupRoot;
    engine::Ref<SocialNetworkGroup> m_group;
};
}
