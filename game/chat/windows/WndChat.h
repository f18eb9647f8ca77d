#pragma once

#include "game/core/bus/ISubscriber.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class TextField;
}

namespace KV
{
class ChatPanel;
class ChatPopup;
class ChatStickers;
class ClanOffers;
class IChatControllerCommon;
class StickerButton;
enum class ChatPopupButton : int;
enum class ChatTab : int;

/// The hangar's chat: a panel for each tab, and the input. The stickers, the pop-up of a row and the requests to join
/// the clan are controllers of their own.
class WndChat final : public VNController, public virtual ISubscriber
{
public:
    using PopupButton = ChatPopupButton;

    // The template binds these two to the input.
    void OnEndEditMessage(std::string text) { OutgoingMessage(text); }
    /// Clears an input that begins with an emoji, and cuts one that is longer than the server takes.
    void BlockAndroidSmile(std::string text);

    std::string Description() const override { return "[WndChat]"; }
    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnWindowClosed(KELWindow window) override;

private:
    enum class Button;

    // Rooms
    void CreatePanels();
    void ShowPanel(const engine::Ref<ChatPanel>& panel);
    void PlacePanel();
    void ShowInput(bool isUsable);
    void ShowStickers(bool shown);
    void PlaceShade();
    void ShowNews(int count);

    // Writing
    void OutgoingMessage(const std::string& text);
    void TakeBackLine();
    void SendSticker(VNController& sticker);
    std::string AccessError() const;
    bool CheckRoomAccess();

    void OnButton(Button button);
    void JoinClan();

    // From the template
    int m_stickerSize = 280;
    int m_maximumLength = 200;   // characters of a line
    engine::Ref<engine::TextField> m_field;
    engine::Ref<VNController> m_inputCont;
    engine::Ref<VNController> m_groupChat;
    engine::Ref<engine::Template> m_chatPanelTemplate;
    engine::Ref<ChatStickers> m_stickers;
    engine::Ref<StickerButton> m_stickerButton;
    engine::Ref<ChatPopup> m_popup;
    engine::Ref<ClanOffers> m_offers;
    engine::Ref<VNController> m_itemNotificationNewMessagesClanChat;

    std::vector<engine::Ref<ChatPanel>> m_panels;   // a tab button's view index is a position here
    engine::Ref<ChatPanel> m_currentPanel;
    std::map<ChatTab, std::deque<std::string>> m_unsent;   // lines that couldn't be sent and wait for the field
    std::string m_takenBack;   // the last one that came back to the field

    engine::Injected<IChatControllerCommon> m_chatControllerCommon;
};
}
