#pragma once

#include "engine/scene/Component.h"
#include "game/social/vk/VkUser.h"

namespace engine
{
class Template;
}

namespace KV
{
class FriendToInvite;

/// The rows of the invitation list, one below the other. Its rectangle becomes as high as they are.
class FriendToInviteList final : public engine::Component
{
public:
    FriendToInvite& CreateItem();
    void Add(const Vkontakte::VkUser& user);
    void Clear();
    void Reposition();

    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::Template> m_itemTemplate;
    float m_gap = 8;

    std::vector<engine::Ref<FriendToInvite>> m_list;
};
}
