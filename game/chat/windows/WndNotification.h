#pragma once

#include "game/interfaces/chat/IUINotification.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A notification from the game server: title, picture, message, and one or two buttons.
class WndNotification final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void ShowTitle();
    void ShowButtons();

    engine::Ref<VNController> m_main;
    engine::Ref<VNController> m_buttonAccept;   // a view index is a position among the notification's buttons
    engine::Ref<VNController> m_buttonCancel;
    engine::Ref<engine::LayoutRect> m_contentRect;
    engine::Vec2 m_loneButtonPosition{-30, 80};
    engine::Ref<IUINotification> m_content;
};
}
