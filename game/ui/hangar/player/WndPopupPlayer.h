#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IUIPlayerInfo;

/// The buttons that open beside the pointer when another player's row is clicked.
class WndPopupPlayer final : public VNController
{
public:
    struct ChatButton
    {
        std::string key;   // of the caption
        std::string sprite;

        void Fields(engine::FieldList& fields);
    };

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;

    void PlaceBesidePointer();

    engine::Ref<engine::Template> m_popupButtonTemplate;
    engine::Ref<engine::Sprite> m_redButton;   // for removing a friend
    std::vector<ChatButton> m_popupButtons;   // from the top
    engine::Ref<IUIPlayerInfo> m_info;
};
}
