#pragma once

#include "game/social/windows/LinkingWindow.h"

namespace KV
{
/// Links the account to the available networks and to an e-mail address, leads to the game's groups, and hands out the
/// reward for joining one.
class WndSocial final : public LinkingWindow
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;

private:
    void UpdateUI() override;
    void ShowReward();
    bool Offers(SocialPlatform platform) const;
    /// Adds a line over the given part of the row's width, from 0 to 1.
    ItemSocial& AddLine(int row, float left = 0, float right = 1);

    engine::Ref<engine::Template> m_lineTemplate;
    engine::Ref<engine::LayoutRect> m_lines;   // stands on the foot of the window and grows upwards
    engine::Ref<engine::SceneObject> m_cars;   // of the backdrop; more than one row would cover them
    float m_widthBesideReward = 0;
    float m_widthAlone = 0;

    std::vector<engine::Ref<ItemSocial>> m_items;
};
}
