/*
 * Runs the chat window: one panel for each room, a shared input, the stickers and the clan's
 * requests to join. Init builds the panels and shows the first; from then on ShowPanel sets
 * m_currentPanel, on which access, sending and layout depend. A typed line goes through
 * OutgoingMessage to a data request. If that fails, KELEventHandler queues the line for its room,
 * and TakeBackLine returns it to the field when there is space. Reaction drops queued lines that
 * turn out to have arrived.
 */
#include "game/chat/windows/WndChat.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/controls/TextField.h"
#include "game/chat/windows/ChatPanel.h"
#include "game/chat/windows/ChatPopup.h"
#include "game/chat/windows/ChatStickers.h"
#include "game/chat/windows/ClanOffers.h"
#include "game/chat/windows/StickerButton.h"
#include "game/core/bus/Message.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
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
    Stickers = 22,
    JoinClan = 33,
};

void WndChat::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("stickerSize", m_stickerSize)("maximumLength", m_maximumLength)("input", m_field)("inputCont", m_inputCont);
    fields("groupChat", m_groupChat)("chatPanelTemplate", m_chatPanelTemplate);
    fields("stickers", m_stickers)("stickerButton", m_stickerButton)("popup", m_popup)("offers", m_offers);
    fields("itemNotificationNewMessagesClanChat", m_itemNotificationNewMessagesClanChat);
    fields.Operation("OnEndEditMessage", this, &WndChat::OnEndEditMessage);
    fields.Operation("BlockAndroidSmile", this, &WndChat::BlockAndroidSmile);
}

void WndChat::Init()
{
    // The panels come first, since nearly everything after this needs a current one.
    CreatePanels();
    ShowPanel(m_panels.at(0));
    m_stickers->AddKits();
    ShowNews(m_chatControllerCommon->CountNewClanMessages());
    // In another room the strip stays hidden, and ShowPanel places it anyway when the clan's room
    // is opened.
    m_offers->OnToggled().Add(this, [this] {
        if (m_currentPanel->Tab() == ChatTab::Clan)
            PlacePanel();
    });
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
    case KELEvent::DataResponse:
        if (param.Get<DataKey>() != DataKey::SetChatMessage)   // which windows hear of only when it has failed
            return;
        // The line is queued under the room it was meant for, which may no longer be the shown
        // one.
        m_unsent[param.Get<ChatTab>()].push_back(param.String());
        return TakeBackLine();
    case KELEvent::SmileKitBought:
        return m_stickers->ShowOwned();
    case KELEvent::ClanMemberOffer:
        return m_offers->Follow(param.Get<ClanOffers::Offers>());
    case KELEvent::ClanRefresh:
        m_chatControllerCommon->Chat();   // looks anew whether the player may read the clan's room
        // Showing the same panel again renews the hint, the input and the place of the requests
        // after a change of access.
        if (m_currentPanel->FollowAccess())
            ShowPanel(m_currentPanel);
        return;
    case KELEvent::NotificationNewEventInHangar:
        return ShowNews(param.Int());
    default:
        return;
    }
}

// Undoes what the Stat page did to the panel and the input in KELEventHandler.
void WndChat::OnWindowClosed(KELWindow window)
{
    if (window != KELWindow::StatPlayer)
        return;
    m_currentPanel->View().Enable();
    m_inputCont->View().PlayAnimation(KELAnimationEvent::Actuate);
}

// Clicks

void WndChat::OnViewClick(const KELViewEventArgs& e) { m_popup->Hide(); }

void WndChat::OnChildClick(const KELViewEventArgs& e)
{
    // Has to be read before the pop-up is hidden, since the cases below depend on it.
    const bool hadPopup = m_popup->View().IsEnabled();
    m_popup->Hide();
    switch (e.Item())
    {
    case KELItem::Button:
        if (hadPopup && e.IndexAs<Button>() == Button::Back)
            return;   // Esc and a gamepad's B click it, too, and close what is on top
        return OnButton(e.IndexAs<Button>());
    case KELItem::Tab:
        // The tab's view index is the position in m_panels, so the panels must keep the order of
        // the tabs.
        return ShowPanel(m_panels.at(size_t(e.Index())));
    case KELItem::Chat:
        // With a pop-up open, a click on a row only closes it; the next click opens one for that
        // row.
        if (!hadPopup)
            m_popup->ShowFor(Ref(e.controller).As<ItemChat>(), *m_currentPanel);
        return;
    case KELItem::Smile:
        return SendSticker(*Ref(e.controller).As<VNController>());
    default:
        return;
    }
}

void WndChat::OnButton(Button button)
{
    const bool showsStickers = m_stickers->View().IsEnabled();
    switch (button)
    {
    case Button::Back:
        // Back works in steps: an open pop-up takes the first click, the stickers the next, and
        // only then is the window left.
        return showsStickers ? ShowStickers(false) : NIMBOManager::NavigateBack();
    case Button::Send:
        return OutgoingMessage(m_field->Content());
    case Button::Stickers:
        return ShowStickers(!showsStickers);
    case Button::JoinClan:
        return JoinClan();
    }
}

void WndChat::JoinClan()
{
    const int lowest = GameData::options->clanSettings->MinLevelRequest;
    // The lowest level itself is enough: if it is 5, a player of level 5 goes on and one of level
    // 4 gets the box.
    if (m_profile->LevelCalculator().Level() >= lowest)
        return KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::JoinClan});
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::ClanLevel, "UI_MB_Clan_Title", KELGUI::Localize("UI_MB_ClanLevelTooLow_Text", lowest),
            "UI_OK"});
}

// Rooms

void WndChat::CreatePanels()
{
    for (ChatTab tab : m_chatControllerCommon->Tabs())
    {
        Ref<IUIChat> room = m_chatControllerCommon->Chat().At(tab);
        KELDebug::Log(KELDebug::Source::Temp, "INIT CHAT {0}: {1} messages", tab, int(room->Items().size()));
        Ref<ChatPanel> panel = AddChild(m_chatPanelTemplate, m_groupChat->Here(), NameOf(tab)).As<ChatPanel>();
        panel->SetStickerSize(m_stickerSize);
        panel->SetChat(room, tab);
        // Panels start inactive, and ShowPanel enables the one that is needed.
        panel->Here().SetActive(false);
        m_panels.push_back(panel);
        // The subscription brings the room's new messages to Reaction.
        room->AddSubscriber(*this);
    }
    m_offers->Here().MoveToIndex(-1);
}

void WndChat::ShowPanel(const Ref<ChatPanel>& panel)
{
    // KELEventHandler may pass the panel that is already shown, which must not be disabled then.
    if (m_currentPanel && m_currentPanel != panel)
        m_currentPanel->View().Disable();
    // Set before the calls below, because AccessError, PlacePanel and TakeBackLine all work on the
    // current panel.
    m_currentPanel = panel;
    const ChatTab tab = panel->Tab();
    KELGUI::Event(KELEvent::ChatTab, {tab});
    panel->View().Enable();
    const std::string error = AccessError();
    // The result isn't needed here, as the hint, the input and the layout are renewed in any case.
    panel->FollowAccess();

    // Below the level the hint says why a line will be refused.
    const bool isClan = tab == ChatTab::Clan;
    m_field->Here().Get<KELView>()->SetWidget("Hint", error.empty() || isClan ? "UI_ChatHint_" + NameOf(tab) : error);
    // Only the clan's room locks the input. Elsewhere a player without access can still type, and
    // CheckRoomAccess refuses the line with a box.
    ShowInput(error.empty() || !isClan);
    PlacePanel();
    TakeBackLine();
}

/// The clan's room leaves the top to the requests to join, if there are any.
void WndChat::PlacePanel()
{
    constexpr float offersHeight = 200;
    const bool hasOffers = m_currentPanel->Tab() == ChatTab::Clan && !m_offers->IsEmpty();
    m_offers->View().Perform(hasOffers ? KELViewEvent::Enable : KELViewEvent::Disable);
    LayoutRect& panel = m_currentPanel->Rect();
    // A negative offset lowers the panel's top edge by the height of the strip; 0 gives the space
    // back.
    panel.SetOffsetMax({panel.OffsetMax().x, hasOffers ? -offersHeight : 0});
    m_currentPanel->ScrollToTop();
    // Comes after the strip was enabled or disabled, since PlaceShade asks for its state.
    PlaceShade();
}

void WndChat::ShowInput(bool isUsable)
{
    constexpr float dimmed = 0.2f;
    KELView& area = m_inputCont->View();
    // The animations would otherwise bring a locked input back to full strength, for instance when
    // the player's card is closed and Actuate is played.
    for (KELAnimationEvent event : {KELAnimationEvent::Open, KELAnimationEvent::Actuate})
        area.SetAnimationValue(event, 0, {isUsable ? 1 : dimmed, 0, 0, 0});
    // This covers an area that hasn't been opened yet, and the check below one that has.
    area.SetDisableOnStart(!isUsable);
    if (area.IsOpened())
        area.Perform(isUsable ? KELViewEvent::Enable : KELViewEvent::Disable);

    m_stickerButton->SetTakesPointer(isUsable);
    m_field->SetInteractable(isUsable);
    if (isUsable)
        m_field->Focus();
    else
        ShowStickers(false);
}

void WndChat::ShowStickers(bool shown)
{
    m_stickers->View().Perform(shown ? KELViewEvent::Enable : KELViewEvent::Disable);
    m_stickerButton->View().Perform(shown ? KELViewEvent::Select : KELViewEvent::Deselect, false, true);
    // The shade's place depends on whether the stickers are enabled, so it follows the switch
    // above.
    PlaceShade();
}

/// The shade over the panel's top lies below the requests to join, unless the stickers are shown.
void WndChat::PlaceShade()
{
    constexpr float belowOffers = -220;
    const bool isLow = m_offers->View().IsEnabled() && !m_stickers->View().IsEnabled();
    m_inputCont->View().GetWidget("GradT")->SetPos({0, isLow ? belowOffers : 0, 0});
}

void WndChat::ShowNews(int count)
{
    KELView& badge = m_itemNotificationNewMessagesClanChat->View();
    // No news closes the badge, so it doesn't show a 0.
    if (count <= 0)
        return badge.Close();
    badge.SetWidget("Value", count);
    badge.Open();
}

// Writing

void WndChat::OutgoingMessage(const std::string& text)
{
    const ChatTab tab = m_currentPanel->Tab();
    // A line is new if it differs from the last one sent in this room and holds more than blanks.
    const bool isNew = text != m_chatControllerCommon->LastSent(tab) && !Trimmed(text).empty();
    // Leaves before the field is cleared, so a refused line isn't lost. Empty or repeated lines
    // skip the check and bring up no box.
    if (isNew && !CheckRoomAccess())
        return;
    m_field->SetContent("");
    m_field->Focus();
    if (!isNew)
    {
        KELDebug::Log(KELDebug::Source::Temp, "EMPTY MESSAGE OR DUPLICATE IGNORED");
        // The field has just been emptied, so a waiting line can take the place of the ignored
        // one.
        return TakeBackLine();
    }
    NIMBOTools::PlaySound(Sound());
    if (m_chatControllerCommon->IsSticker(text))   // those are not typed
        return;
    NIMBOTools::DataRequest({DataType::UI, DataKey::SetChatMessage, tab, text});
    KELGUI::Event(KELEvent::OutgoingChatMessage, {text});
    TakeBackLine();
}

/// A line that couldn't be sent stands in the field again, once nothing else does and its room is shown.
void WndChat::TakeBackLine()
{
    // The index operator makes an empty queue for a room that has none yet.
    std::deque<std::string>& lines = m_unsent[m_currentPanel->Tab()];
    if (lines.empty() || !m_field->Content().empty())
        return;
    // Copied before pop_front ends the life of the queue's string. Reaction compares the copy with
    // the field later.
    m_takenBack = lines.front();
    m_field->SetContent(m_takenBack);
    lines.pop_front();
}

/// A line whose answer was lost may have arrived all the same. Then it needn't be sent again.
void WndChat::Reaction(Message message, Params& parameters)
{
    if (message != Message::IncomingChatMessage)
        return;
    const ChatTab tab = PickByValue<ChatTab>(parameters);
    for (const Ref<IUIChatItem>& line : PickByValue<std::vector<Ref<IUIChatItem>>>(parameters))
    {
        // Only the player's own lines count, since another player may have written the same words.
        if (!line->Player()->IsMe())
            continue;
        // Removes every equal copy from the queue: if "hi" waits twice, one arrived "hi" clears
        // both.
        std::erase(m_unsent[tab], line->Message());
        // The field is emptied only while it still holds the returned line unchanged, so that
        // nothing the player has typed since is deleted.
        if (tab == m_currentPanel->Tab() && line->Message() == m_takenBack && m_field->Content() == m_takenBack)
            m_field->SetContent("");
    }
}

void WndChat::SendSticker(VNController& sticker)
{
    // Ownership is checked first, so a click in a kit that isn't owned ends without a box about
    // the room.
    if (!m_stickers->OwnsShownKit() || !CheckRoomAccess())
        return;
    ShowStickers(false);
    // The sticker's tag and its view index together tell the request which one was chosen.
    const int id = sticker.View().Index();
    NIMBOTools::DataRequest({DataType::UI, DataKey::SetChatMessage, m_currentPanel->Tab(), sticker.Tag(), id});
    KELGUI::Event(KELEvent::OutgoingChatMessage, {sticker.Tag(), id});
    // The rest begins as soon as the request is made, without waiting for an answer.
    m_stickerButton->Rest();
}

/// Why the player can't use the shown room; empty when he can.
std::string WndChat::AccessError() const
{
    return m_chatControllerCommon->Chat().At(m_currentPanel->Tab())->ErrorMessage();
}

/// Returns whether the player may write in the shown room. If not, a box tells him why.
bool WndChat::CheckRoomAccess()
{
    const std::string error = AccessError();
    if (!error.empty())
        KELGUI::Event(KELEvent::MessageBox, {MessageBoxType::Notification, "UI_MB_Chat_Title", error, "UI_OK"});
    return error.empty();
}

void WndChat::BlockAndroidSmile(std::string text)
{
    // The limit is the template's value, or 200 if it sets none.
    m_field->SetContent(AllowedChatLine(text, size_t(m_maximumLength)));
}
}
