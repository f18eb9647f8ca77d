/*
 * Fills a scrolling list with the lines of one chat room and keeps it up to date while the room
 * sends new ones. SetChat() decides between the rows and the room's error; the rows come first
 * from the room's stored items and then, through the subscription, from Reaction(). Both ways lead
 * through AddMessages(), which inserts date rows, to AddMessage(), which stacks one row. m_items
 * and m_size describe the stack and must change together, as each new row is placed by the height
 * of those before it.
 */
#include "game/chat/windows/ChatPanel.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/chat/rooms/ChatItem.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/UIPlayerInfo.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChatPanel)

namespace
{
bool IsEarlierDay(const std::tm& a, const std::tm& b)
{
    // The year is compared first, as the day of the year starts again at 0: 31 December 2023 is
    // (123, 364) and comes before 1 January 2024, which is (124, 0).
    return std::pair(a.tm_year, a.tm_yday) < std::pair(b.tm_year, b.tm_yday);
}

Ref<IUIChatItem> DateRow(const std::tm& date)
{
    // tm_mon counts from 0, so January's text has the key "UI_ChatDate_0".
    const std::string monthAndDay = KELGUI::Localize("UI_ChatDate_" + std::to_string(date.tm_mon), date.tm_mday);
    // The type TimeSeparator is what makes AddMessage() choose the date template for this row.
    Ref<UIPlayerInfo> nobody =
        New<UIPlayerInfo>(nullptr, -1, "", ChatUserType::TimeSeparator, -1, "", false, "", "Empty", -1);
    return New<ChatItem>(nobody, -1, monthAndDay, 0, nullptr);
}
}

void ChatPanel::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("maximumItems", m_maximumItems)("interval", m_interval)("content", m_content)("scrollBar", m_scrollBar);
    fields("itemTemplate", m_itemTemplate)("itemTemplateDateSeparator", m_itemTemplateDateSeparator);
    fields("button", m_button);
}

void ChatPanel::OnAwake()
{
    VNController::OnAwake();
    m_scroll = Here().Get<ScrollView>();
}

void ChatPanel::Init()
{
    // Without a gamepad the frame is scaled to nothing.
    if (!NIMBOManager::IsGamepad())
        m_scrollBar->View().GetWidget("JoyFrame")->SetScale({0, 0});
}

void ChatPanel::StepDestroy()
{
    VNController::StepDestroy();
    if (m_chat)
        m_chat->RemoveSubscriber(*this);
}

// The room

void ChatPanel::SetChat(const Ref<IUIChat>& chat, ChatTab tab, bool lockr)
{
    // Remake() passes in the room that is already bound, and ShowRows() subscribes again, so the
    // old subscription has to go first. Rows that already exist are not removed here; Remake()
    // does that before it calls.
    if (m_chat)
        m_chat->RemoveSubscriber(*this);
    else
        EnableEvents(true);
    m_chat = chat;
    m_tab = tab;
    m_showsError = IsLockedOut();
    if (m_showsError)
        ShowError();
    else
        ShowRows();
    ScrollToTop();
}

// The tab is tested first: a panel that has no room yet has the tab Unspecified and so never
// reaches the null m_chat.
bool ChatPanel::IsLockedOut() const { return m_tab == ChatTab::Clan && !m_chat->ErrorMessage().empty(); }

bool ChatPanel::FollowAccess()
{
    // m_showsError holds what was decided when the panel was last filled, so a difference means
    // that access has changed since.
    if (m_showsError == IsLockedOut())
        return false;
    Remake();
    return true;
}

void ChatPanel::ShowError()
{
    KELDebug::Log(KELDebug::Source::Temp, "chat.ErrorMessage {0}", m_chat->ErrorMessage());
    View().EnableWidget("Nobody", false);
    KELView& button = m_button->View();
    button.EnableWidget("Text", true);
    button.SetWidget("Text", m_chat->ErrorMessage());
    // No reward, or one with the whole amount -1, leaves the error text without the second line.
    if (Ref<CurrencyValue> reward = m_maindata->RewardJoinToClan(); reward && reward->AmountWhole() != -1)
    {
        constexpr float roomForReward = 26;
        // Has to run before Text2 is enabled below, since its active state is what tells the first
        // build from a later one.
        if (!button.GetWidget("Text2")->Widget().Here().IsActive())   // not again when the panel is rebuilt
            button.GetWidget("Text1")->SetPosY(roomForReward, true);
        button.EnableWidget("Text2", true);
        button.SetWidget("Text2", KELGUI::Localize("UI_Clan2") + " " + KELTools::CurrencyFormat(reward->Amount()));
        button.SetWidget("Icon", NIMBOTools::GetPriceIcon(reward->Type()));
    }
    button.Enable();
}

void ChatPanel::ShowRows()
{
    // While the history is still loading, an empty list doesn't yet mean that nobody has written.
    View().EnableWidget("Nobody", !m_loadingHistory);
    m_button->View().Disable();
    AddMessages(m_chat->Items());
    m_chat->AddSubscriber(*this);
}

void ChatPanel::Remake()
{
    // m_items is emptied along with the views, so the first new row is again compared with today
    // when date rows are chosen.
    for (const Ref<ItemChat>& row : std::exchange(m_items, {}))
        row->View().Kill();
    // The new rows would otherwise be stacked above the height of the removed ones.
    m_size = 0;
    m_content->Rect().SetSizeAlong(1, 0);
    m_content->Rect().SetAnchoredPosition({});
    SetChat(m_chat, m_tab);
}

void ChatPanel::Reaction(Message message, Params& parameters)
{
    if (message != Message::IncomingChatMessage)
        return;
    const auto messages = PickByValue<std::vector<Ref<IUIChatItem>>>(parameters);
    KELDebug::Log(
        KELDebug::Source::Temp, "IncomingChatMessage {0} {1}", PickByValue<ChatTab>(parameters), int(messages.size()));
    // The flag is cleared only after the rows are added, so that the whole first batch scrolls to
    // the top. An empty first batch then brings up "Nobody".
    AddMessages(messages);
    m_loadingHistory = false;
    View().EnableWidget("Nobody", m_items.empty());
}

void ChatPanel::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::PlayerResponse)
        return;
    const PlayerActionRequest action = param.Get<PlayerActionRequest>();
    if (action == PlayerActionRequest::AddFriend || action == PlayerActionRequest::RemoveFriend)
    {
        for (const Ref<ItemChat>& row : m_items)
            if (row->Content().Player()->ID() == param.Int())
                row->ShowFriendship(action == PlayerActionRequest::AddFriend);
    }
    else if (action == PlayerActionRequest::BlackList && m_tab != ChatTab::Unspecified)
    {
        // The lines must leave the room first, because Remake() builds its rows from the room's
        // items.
        m_chat->RemoveItemsOf(param.Int());
        Remake();
    }
}

// Rows

/// A date row stands below the lines of its day. Today's have none as long as no earlier ones are shown.
void ChatPanel::AddMessages(const std::vector<Ref<IUIChatItem>>& messages)
{
    const std::tm now = Time().Local({std::llround(GameData::CorrectedCurrentTimeStamp())});
    // Skips the oldest lines of a large batch: of 70 lines with a maximum of 50, the loop starts
    // at 20. The limit holds for each batch, not for the list as a whole.
    for (int i = std::max(0, int(messages.size()) - m_maximumItems); i < int(messages.size()); ++i)
    {
        const std::tm time = messages[size_t(i)]->Time();
        // Lines come oldest first and each new row goes on top, so a date added before its day's
        // first line ends up below that day. If today is 4 May, lines of 3, 3 and 4 May give:
        // date, line, line, date, line. The date is followed at once by its line, so back() is a
        // line here and not a date row.
        if (m_items.empty() ? IsEarlierDay(time, now) : IsEarlierDay(m_items.back()->Content().Time(), time))
            AddMessage(DateRow(time));
        AddMessage(messages[size_t(i)]);
    }
}

/// Rows hang at the content's lower edge, and the content at the panel's upper edge.
void ChatPanel::AddMessage(const Ref<IUIChatItem>& message)
{
    // Asked before m_size grows, because the answer depends on whether the rows so far fit the
    // panel.
    const bool follows = FollowsNewRows();
    const bool isDate = message->Player()->Type() == ChatUserType::TimeSeparator;
    Ref<ItemChat> row =
        AddChild(isDate ? m_itemTemplateDateSeparator : m_itemTemplate, m_content->Here()).As<ItemChat>();
    const int height =
        isDate ? row->ShowDate(message, m_interval) : row->ShowMessage(message, m_interval, m_stickerSize);
    // The view index is the row's position in m_items, so it must be set before the row is
    // appended.
    row->View().SetIndex(int(m_items.size()));
    row->Here().MoveToIndex(0);
    // Half the row's height above the stack: with m_size 240 and a height of 120 the row is placed
    // at 300, and m_size becomes 360.
    row->Rect().SetAnchoredPosition({0, float(m_size + height / 2)});
    m_items.push_back(row);
    m_size += height;
    View().EnableWidget("Nobody", false);

    LayoutRect& content = m_content->Rect();
    content.SetSizeAlong(1, float(m_size));
    if (follows)
        ScrollToTop();
    else   // the rows that the player reads stay where they are
        content.SetAnchoredPosition(content.AnchoredPosition() + Vec2{0, float(height)});
}

bool ChatPanel::FollowsNewRows() const
{
    constexpr float nearTop = 0.95f;
    const bool allRowsFit = float(m_size) <= Rect().Height();
    // New rows scroll into view unless the player has moved away from the top of a list that is
    // longer than the panel.
    return m_loadingHistory || allRowsFit || m_scroll->Position().y > nearTop;
}

void ChatPanel::ScrollToTop() { m_content->Rect().SetAnchoredPosition({}); }

void ChatPanel::SetScrollable(bool scrollable) { m_scroll->SetVertical(scrollable); }
}
