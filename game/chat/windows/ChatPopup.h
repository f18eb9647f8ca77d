#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class TextField;
}

namespace KV
{
class ChatPanel;
class IUIPlayerInfo;
class ItemChat;

/// What the player can do with another player's row. The texts are "UI_ChatPopup_" and the name.
ENGINE_ENUM(ChatPopupButton, Write = 0, Copy = 1, Info = 2, Friend = 3, Clan = 4, BlackList = 5, Ban = 6)

/// The pop-up beside the row of another player: what can be done with him and with what he wrote.
class ChatPopup final : public VNController
{
public:
    /// The panel doesn't scroll until the pop-up is hidden again.
    void ShowFor(const engine::Ref<ItemChat>& row, ChatPanel& panel);
    void Hide();

    void Fields(engine::FieldList& fields) override;
    void OnStart() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    using Button = ChatPopupButton;

    std::vector<Button> Offered() const;
    void MakeButtons(const std::vector<Button>& offered);
    void ShowButton(Button button, KELView& view) const;
    void MoveBesideRow();

    void OnButton(Button button);
    void Reply(const std::string& name);
    void OfferBlock(const IUIPlayerInfo& player);
    void AskAboutClan(const IUIPlayerInfo& player);

    // From the template
    std::vector<Button> m_popupButtons;   // from the top; the player sees only those that he may use
    engine::Ref<engine::Template> m_popupButtonTemplate;
    engine::Ref<engine::TextField> m_input;   // for a reply
    engine::Colour m_copyColorMess;

    engine::OrderedMap<Button, engine::Ref<KELController>> m_buttons;
    engine::Ref<ItemChat> m_row;
    engine::Ref<ChatPanel> m_panel;
    int m_playerToBlock = 0;   // about whom the message box asks
};
}
