#include "game/chat/windows/WndChat.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/text/ChatLine.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndChat)

/// View indices in the template.
enum class WndChat::Button
{
    Back = 3,
    Send = 11,
    AcceptOffer = 18,
    RefuseOffer = 19,
    Stickers = 22,
    JoinClan = 33,
    BuyKit = 55,
    PreviousOffer = 71,
    NextOffer = 72,
};

void WndChat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("stickerSize", m_stickerSize)("maximumLength", m_maximumLength)("input", m_field)("inputCont", m_inputCont);
    fields("groupChat", m_groupChat)("chatPanelTemplate", m_chatPanelTemplate);
    fields("groupSmile", m_groupSmile)("kitPanelTemplate", m_kitPanelTemplate)("smileTemplate", m_smileTemplate);
    fields("kitIconTemplate", m_kitIconTemplate)("kitIconsParent", m_kitIconsParent)("kitButton", m_kitButton);
    fields("buttonSmile", m_buttonSmile)("buttonSmileSprite", m_buttonSmileSprite);
    fields("popup", m_popup)("popupButtons", m_popupButtons)("popupButtonTemplate", m_popupButtonTemplate);
    fields("copyColorMess", m_copyColorMess)("invite", m_invite)("inviteL", m_inviteL)("inviteR", m_inviteR);
    fields("itemNotificationNewMessagesClanChat", m_itemNotificationNewMessagesClanChat);
    fields.Operation("OnEndEditMessage", this, &WndChat::OnEndEditMessage);
    fields.Operation("BlockAndroidSmile", this, &WndChat::BlockAndroidSmile);
}

void WndChat::Init()
{
    CreatePanels();
    TabClicked(0);
    CreateSmiles();
    InitPopup();
    m_buttonSmile->View().Open();
    RunRoutine(StickerCoolDown());
    NotificationNevMessagesClanChat(m_chatControllerCommon->CountNewClanMessages());
}

void WndChat::KELEventHandler(KELEvent event, KELParams& param)
{
    VNController::KELEventHandler(event, param);
    switch (event)
    {
    case KELEvent::Page:
        if (param.Get<VNPage>() != VNPage::Stat)
            return;
        m_currentPanel->View().Disable();   // another player's card covers the chat
        Selection::Select(nullptr);
        return m_inputCont->View().PlayAnimation(KELAnimationEvent::Cease);
    case KELEvent::SmileKitBought:
        return ShowBoughtKits();
    case KELEvent::ClanMemberOffer:
        // The list of one answer comes once for each entry, and grows.
        m_openOffers = param.Get<std::vector<Ref<IUIClanMember>>>();
        return DelayedFunction(0, [this] { UpdateOffers(); });
    case KELEvent::ClanRefresh:
        m_chatControllerCommon->Chat();   // looks anew whether the player may read the clan's room
        if (m_currentPanel->FollowAccess())
            TabClicked(int(std::ranges::find(m_tabs, m_currentTab) - m_tabs.begin()));
        return;
    case KELEvent::MessageBoxResult:
        if (param.Get<MessageBoxType>() == MessageBoxType::BlockPlayer && param.Bool())
            KELGUI::Event(KELEvent::PlayerRequest, {m_playerToBlock, PlayerActionRequest::BlackList});
        return;
    case KELEvent::NotificationNewEventInHangar:
        return NotificationNevMessagesClanChat(param.Int());
    default:
        return;
    }
}

void WndChat::OnWindowClosed(KELWindow window)
{
    if (window != KELWindow::StatPlayer)
        return;
    m_currentPanel->View().Enable();
    m_inputCont->View().PlayAnimation(KELAnimationEvent::Actuate);
}

// Clicks

void WndChat::OnChildClick(const KELViewEventArgs& e)
{
    const bool hadPopup = m_popup->View().IsEnabled();
    HidePopup();
    switch (e.Item())
    {
    case KELItem::Button:
        if (hadPopup && NIMBOManager::IsGamepad() && e.IndexAs<Button>() == Button::Back)
            return;   // a gamepad has no other way to dismiss the pop-up
        return OnButton(e.Index());
    case KELItem::Tab:
        return TabClicked(e.Index());
    case KELItem::Chat:
        if (!hadPopup)
            ShowPopup(Ref(e.controller).As<ItemChat>());
        return;
    case KELItem::Smile:
        return SendSticker(*Ref(e.controller).As<VNController>());
    case KELItem::SmileKit:
        return EnableKit(e.Index());
    default:
        return;
    }
}

void WndChat::OnButton(int index)
{
    if (const int place = index - firstPopupIndex; place >= 0 && place < int(m_popupButtons.size()))
        return PopupButtonReaction(m_popupButtons[size_t(place)]);
    const bool showsStickers = m_groupSmile->View().IsEnabled();
    switch (Button(index))
    {
    case Button::Back:
        return showsStickers ? ShowStickerArea(false) : NIMBOManager::NavigateBack();
    case Button::Send:
        return OutgoingMessage(m_field->Content());
    case Button::AcceptOffer:
        return AnswerOffer(true);
    case Button::RefuseOffer:
        return AnswerOffer(false);
    case Button::Stickers:
        return ShowStickerArea(!showsStickers);
    case Button::JoinClan:
        return JoinClan();
    case Button::BuyKit:
        return KELGUI::Event(KELEvent::BuyStickerKit, {m_currentKitPanel});
    case Button::PreviousOffer:
        return InviteShow(m_inviteCurrent - 1);
    case Button::NextOffer:
        return InviteShow(m_inviteCurrent + 1);
    }
}

// Tabs

void WndChat::CreatePanels()
{
    m_tabs = m_chatControllerCommon->Tabs();
    for (const auto& [tab, room] : m_chatControllerCommon->Chat())
    {
        KELDebug::Log(KELDebug::Source::Temp, "INIT CHAT {0}: {1} messages", tab, int(room->Items().size()));
        Ref<ChatPanel> panel = AddChild(m_chatPanelTemplate, m_groupChat->Here(), NameOf(tab)).As<ChatPanel>();
        panel->SetStickerSize(m_stickerSize);
        panel->SetChat(room, tab);
        panel->Here().SetActive(false);
        m_panels.Set(tab, panel);
    }
}

void WndChat::TabClicked(int index)
{
    const ChatTab tab = m_tabs.at(size_t(index));
    if (m_currentPanel && tab != m_currentTab)
        m_currentPanel->View().Disable();
    m_currentTab = tab;
    KELGUI::Event(KELEvent::ChatTab, {tab});
    m_currentPanel = m_panels.At(tab);
    m_currentPanel->View().Enable();
    const std::string error = m_chatControllerCommon->Chat().At(tab)->ErrorMessage();
    m_currentPanel->FollowAccess();

    // Below the level the hint says why a line will be refused.
    const bool isClan = tab == ChatTab::Clan;
    m_inputCont->View().SetWidget("Hint", error.empty() || isClan ? "UI_ChatHint_" + NameOf(tab) : error);
    ShowInput(error.empty() || !isClan);
    ShowOffersStrip(isClan && !m_offers.empty());
}

void WndChat::ShowInput(bool isUsable)
{
    constexpr float dimmed = 0.2f;
    KELView& area = m_inputCont->View();
    for (KELAnimationEvent event : {KELAnimationEvent::Open, KELAnimationEvent::Actuate})
        area.SetAnimationValue(event, 0, {isUsable ? 1 : dimmed, 0, 0, 0});
    area.SetDisableOnStart(!isUsable);
    if (area.IsOpened())
        area.Perform(isUsable ? KELViewEvent::Enable : KELViewEvent::Disable);

    for (const char* name : {"Icon", "Dark"})
        m_buttonSmile->View().GetWidget(name)->Widget().SetTakesPointer(isUsable);
    m_field->SetInteractable(isUsable);
    if (isUsable)
        m_field->Focus();
    else
        ShowStickerArea(false);
}

void WndChat::NotificationNevMessagesClanChat(int count)
{
    KELView& badge = m_itemNotificationNewMessagesClanChat->View();
    if (count <= 0)
        return badge.Close();
    badge.SetWidget("Value", count);
    badge.Open();
}

// Writing

void WndChat::OutgoingMessage(const std::string& text)
{
    if (text == m_chatControllerCommon->LastSent(m_currentTab) || Trimmed(text).empty())
    {
        KELDebug::Log(KELDebug::Source::Temp, "EMPTY MESSAGE OR DUPLICATE IGNORED");
        return m_field->Focus();
    }
    if (!CheckRoomAccess())
        return;
    NIMBOTools::PlaySound(Sound());
    m_field->SetContent("");
    m_field->Focus();
    if (m_chatControllerCommon->IsSticker(text))   // those are not typed
        return;
    NIMBOTools::DataRequest({DataType::UI, DataKey::SetChatMessage, m_currentTab, text});
    KELGUI::Event(KELEvent::OutgoingChatMessage, {text});
}

/// Returns whether the player may write in the shown room. If not, a box tells him why.
bool WndChat::CheckRoomAccess()
{
    const std::string error = m_chatControllerCommon->Chat().At(m_currentTab)->ErrorMessage();
    if (!error.empty())
        KELGUI::Event(KELEvent::MessageBox, {MessageBoxType::Notification, "UI_MB_Chat_Title", error, "UI_OK"});
    return error.empty();
}

void WndChat::BlockAndroidSmile(std::string text)
{
    m_field->SetContent(AllowedChatLine(text, size_t(m_maximumLength)));
}

// The player's clan

bool WndChat::LeadsClan() const
{
    Ref<Clan> clan = m_profile->Clan();
    return clan && clan->IsLedBy(m_profile->ID());
}

bool WndChat::IsBelowClanLevel() const
{
    return m_profile->LevelCalculator().Level() < GameData::options->clanSettings->MinLevelRequest;
}

void WndChat::JoinClan()
{
    if (!IsBelowClanLevel())
        return KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::JoinClan});
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::ClanLevel, "UI_MB_Clan_Title",
            KELGUI::Localize("UI_MB_ClanLevelTooLow_Text", GameData::options->clanSettings->MinLevelRequest), "UI_OK"});
}
}
