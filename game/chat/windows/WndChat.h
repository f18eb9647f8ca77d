#pragma once

#include "engine/base/Enum.h"
#include "game/chat/windows/ChatPanel.h"

namespace engine
{
class Image;
class TextField;
}

namespace KV
{
class IChatControllerCommon;
class IUIClanMember;
class IUIPlayerInfo;
class IUISmileKit;

/// What the player can do with another player's row. The texts are "UI_ChatPopup_" and the name.
ENGINE_ENUM(ChatPopupButton, Write = 0, Copy = 1, Info = 2, Friend = 3, Clan = 4, BlackList = 5, Ban = 6)

/// The hangar's chat: a panel for each tab, the input, the stickers, the pop-up of a row, and the requests to join the
/// clan. Each of the last three has a source file of its own.
class WndChat final : public VNController
{
public:
    using PopupButton = ChatPopupButton;

    // The template binds these two to the input.
    void OnEndEditMessage(std::string text) { OutgoingMessage(text); }
    /// Clears an input that begins with an emoji, and cuts one that is longer than the server takes.
    void BlockAndroidSmile(std::string text);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewClick(const KELViewEventArgs& e) override { HidePopup(); }
    void OnWindowClosed(KELWindow window) override;

private:
    enum class Button;
    static constexpr int firstPopupIndex = 100;   // the view index of the topmost pop-up button

    // Tabs and input
    void CreatePanels();
    void TabClicked(int index);
    void ShowInput(bool isUsable);
    void OnButton(int index);
    void OutgoingMessage(const std::string& text);
    bool CheckRoomAccess();
    void JoinClan();
    void NotificationNevMessagesClanChat(int count);
    bool LeadsClan() const;
    bool IsBelowClanLevel() const;

    // Stickers
    void CreateSmiles();
    void CreateKit(const IUISmileKit& kit);
    void EnableKit(int id);
    void ShowBoughtKits();
    bool OwnsKit(int id) const;
    void SendSticker(VNController& sticker);
    engine::Routine StickerCoolDown();
    void ShowStickerArea(bool shown);

    // The pop-up of a row
    void InitPopup();
    void CreatePopup();
    void ShowPopup(const engine::Ref<ItemChat>& row);
    void HidePopup();
    void FocusSelectedRow();
    void OfferBan(bool offered);
    void UpdateButtons();
    void PopupButtonReaction(PopupButton button);
    void Reply(const std::string& name);
    void OfferBlock(const IUIPlayerInfo& player);
    void AskAboutClan(const IUIPlayerInfo& player);

    // Requests to join the clan
    void UpdateOffers();
    void AddNewOffers();
    void DropAnsweredOffers();
    void OnOffersDropped();
    void InviteShow(int at);
    void ShowOffersStrip(bool shown);
    void AnswerOffer(bool accepted);
    void MoveShade(bool belowStrip);

    engine::Injected<IChatControllerCommon> m_chatControllerCommon;

    // From the template
    int m_stickerSize = 280;
    int m_maximumLength = 200;   // characters of a line
    engine::Ref<engine::TextField> m_field;
    engine::Ref<VNController> m_inputCont;
    engine::Ref<VNController> m_groupSmile;
    engine::Ref<VNController> m_groupChat;
    engine::Ref<VNController> m_kitButton;
    engine::Ref<VNController> m_popup;
    engine::Ref<VNController> m_buttonSmile;
    engine::Ref<VNController> m_invite;
    engine::Ref<VNController> m_inviteL;
    engine::Ref<VNController> m_inviteR;
    engine::Ref<VNController> m_itemNotificationNewMessagesClanChat;
    engine::Ref<engine::SceneObject> m_kitIconsParent;
    engine::Ref<engine::Image> m_buttonSmileSprite;
    engine::Ref<engine::Template> m_chatPanelTemplate;
    engine::Ref<engine::Template> m_kitPanelTemplate;
    engine::Ref<engine::Template> m_smileTemplate;
    engine::Ref<engine::Template> m_kitIconTemplate;
    engine::Ref<engine::Template> m_popupButtonTemplate;
    std::vector<PopupButton> m_popupButtons;   // from the top
    engine::Colour m_copyColorMess;

    std::vector<ChatTab> m_tabs;   // a tab button's view index is a position here
    engine::OrderedMap<ChatTab, engine::Ref<ChatPanel>> m_panels;
    ChatTab m_currentTab = ChatTab::Unspecified;
    engine::Ref<ChatPanel> m_currentPanel;

    std::vector<engine::Ref<IUISmileKit>> m_smileKits;   // by id
    engine::OrderedMap<int, engine::Ref<KELController>> m_kitIcons;
    engine::OrderedMap<int, engine::Ref<KELController>> m_kitPanels;
    int m_currentKitPanel = 0;

    std::vector<engine::Ref<KELController>> m_popupButtonsList;
    engine::Ref<ItemChat> m_lastSelectedItem;
    int m_playerToBlock = 0;   // about whom the message box asks

    std::vector<engine::Ref<IUIClanMember>> m_openOffers;   // as the server has last told them
    std::vector<engine::Ref<IUIClanMember>> m_offers;   // in the strip
    int m_inviteCurrent = 0;

    static inline engine::Global<std::optional<double>> m_lastSmileTime;   // real time; outlives the window
};
}
