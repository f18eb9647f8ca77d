/*
 * Carries chat between the window, the game server and the rooms. Messages enter at Reaction: a
 * line typed in the window goes through OnRequest to Send, and server answers go through
 * OnResponse to OnLines, which unpacks them into the rooms. Poll runs beside this as a routine and
 * asks for new lines while the rooms are open. m_inProcess links the two, as it holds polling back
 * until an answer arrives. Requests carry the last known IDs, and the answer must bring them back
 * for the rooms to judge it.
 */
#include "game/chat/rooms/ChatControllerCommon.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChatControllerCommon)

namespace
{
constexpr const char* lastIdField = "lastMessageId";

bool IsPoll(DataKey key) { return key == DataKey::GetChatMessages || key == DataKey::GetClanChatMessages; }
bool IsSend(DataKey key) { return key == DataKey::SetChatMessage || key == DataKey::SetClanChatMessage; }
bool IsAboutClanRoom(DataKey key) { return key == DataKey::GetClanChatMessages || key == DataKey::SetClanChatMessage; }

/// The field in which a request names the last line that the client has of a room.
std::string LastIdField(DataKey key, ChatTab tab)
{
    // A poll covers several rooms, so each needs a field of its own, while a sent line concerns
    // one room. With last IDs 40 for Country and 12 for Clan, a poll sends country 40 and
    // lastMessageId 12; a line sent to Country carries lastMessageId 40.
    return IsPoll(key) && tab != ChatTab::Clan ? Lower(NameOf(tab)) : lastIdField;
}
}

void ChatControllerCommon::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("tabs", m_tabs)("timer", m_timer)("checkPeriod", m_checkPeriod);
    m_stickers.Fields(fields);
}

void ChatControllerCommon::StepStart()
{
    // Subscribes both ways: the window and the data handler hear this object's events, and it
    // hears theirs.
    AddSubscriber(*m_ui);
    AddSubscriber(*m_dataHandler);
    m_ui->AddSubscriber(*this);
    m_dataHandler->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
    PollAnew();
    CallEvery(m_checkPeriod, m_checkPeriod, [this] { CheckClanNews(); });
    RefreshStickers();
}

void ChatControllerCommon::StepDestroy()
{
    m_ui->RemoveSubscriber(*this);
    m_dataHandler->RemoveSubscriber(*this);
    m_profile->RemoveSubscriber(*this);
}

void ChatControllerCommon::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::ProfileUpdated:
        return RefreshStickers();
    case Message::LoadMapComplete:
        if (!PickByValue<IMapEntity>(parameters)->IsHangar())
            m_stickers.Clear();
        return;
    case Message::DataRequest:
        return OnRequest(parameters);
    case Message::DataResponse:
        return OnResponse(parameters);
    case Message::WindowClosed:
        if (PickByValue<KELWindow>(parameters) == KELWindow::Chat)
            OnWindowClosed();
        return;
    case Message::BuyStickerKit:
        return m_stickers.Buy(PickByValue<int>(parameters));
    case Message::ChatTab:
        return SwitchTab(PickByValue<ChatTab>(parameters));
    default:
        return;
    }
}

void ChatControllerCommon::RefreshStickers()
{
    if (m_stickers.Refresh())
        Event(Message::BuySmileKitChanged);
}

void ChatControllerCommon::OnWindowClosed()
{
    // m_inProcess stays as it is, so with a request still under way the restarted poll waits for
    // its answer.
    m_currentChatTab = ChatTab::Country;
    m_lastSent.Clear();
    m_hasAnswer = false;
    m_rooms.Close();
    PollAnew();   // so that the next opening needn't wait for its turn
}

void ChatControllerCommon::SwitchTab(ChatTab tab)
{
    m_currentChatTab = tab;
    // Opening the clan tab counts as reading it, so the count drops to 0 without waiting for an
    // answer.
    if (tab == ChatTab::Clan)
        m_clanNews.Announce(0);
    PollAnew();
}

void ChatControllerCommon::PollAnew()
{
    // Stopping the old routine first keeps a single poll loop alive. The new one starts with a
    // wait of 0.
    StopRoutine(m_pollRoutine);
    m_pollRoutine = RunRoutine(Poll());
}

void ChatControllerCommon::CheckClanNews()
{
    // The tab alone isn't enough, as it says nothing about whether the window is open.
    const bool readsClanRoom = m_rooms.AreOpen() && m_currentChatTab == ChatTab::Clan;
    if (!m_sceneManager->InBattle() && !readsClanRoom)
        m_clanNews.Ask();
}

// Requests

Routine ChatControllerCommon::Poll()
{
    for (float wait = 0;;)   // until the first poll it looks in every frame
    {
        // The wait stands before the checks, so that continue still gives up the frame and can't
        // spin.
        co_await Seconds(wait);
        // A skipped turn keeps the current wait: every frame before the first poll, m_timer
        // seconds after it.
        if (m_sceneManager->InBattle() || m_inProcess || !m_rooms.AreOpen())
            continue;
        const DataKey key = m_currentChatTab == ChatTab::Clan ? DataKey::GetClanChatMessages : DataKey::GetChatMessages;
        Numbers lastIDs;
        // Both kinds of poll name the last lines of all tabs, not just the current one. A room
        // without lines is left out.
        for (ChatTab tab : m_tabs)
            if (const int lastID = m_rooms.LastID(tab))
            {
                lastIDs.Set(LastIdField(key, tab), lastID);
                m_logger->Log("{0} Get LastID - {1}:{2}", Here().Name, tab, lastID);
            }
        // Set before the event, so that an answer given during the call isn't overwritten
        // afterwards.
        m_inProcess = true;
        Event(Message::DataRequest, {DataType::Server, key, lastIDs});
        wait = m_timer;
    }
}

void ChatControllerCommon::OnRequest(const Params& parameters)
{
    const DataKey key = PickByValue<DataKey>(parameters);
    // Requests of other services are heard too, and their other parameters may hold a password.
    m_logger->Log("{0} reaction on {1}; Parameters: {2}", Here().Name, Message::DataRequest, key);
    // The UI type marks a line from the window. Send issues its own request as Server, which fails
    // this test and so can't loop.
    if (PickByValue<DataType>(parameters) == DataType::UI && key == DataKey::SetChatMessage)
        Send(PickByValue<ChatTab>(parameters), PickByValue<std::string>(parameters));
}

/// The line is shown when it comes back in the answer.
void ChatControllerCommon::Send(ChatTab tab, const std::string& text)
{
    const DataKey key = tab == ChatTab::Clan ? DataKey::SetClanChatMessage : DataKey::SetChatMessage;
    Numbers lastIDs;
    if (const int lastID = m_rooms.LastID(tab))
        lastIDs.Set(LastIdField(key, tab), lastID);
    // Sending doesn't wait for a poll under way, but it holds back the next one.
    m_inProcess = true;
    // Stored before the event, because a failed answer clears it in ReturnLine.
    m_lastSent.Set(tab, text);
    // Parameters are picked by type, so the texts and the last IDs travel in two maps of different
    // types.
    Event(Message::DataRequest,
        {DataType::Server, key, OrderedMap<std::string, std::string>{{"room", Lower(NameOf(tab))}, {"message", text}},
            lastIDs});
}

// Answers

void ChatControllerCommon::OnResponse(const Params& parameters)
{
    if (PickByValue<DataType>(parameters) != DataType::Server)
        return;
    const DataKey key = PickByValue<DataKey>(parameters);
    const bool success = PickByValue<bool>(parameters);
    if (IsPoll(key) || IsSend(key))
        return OnLines(key, success, parameters);
    // While the clan tab is current, a late answer is dropped, or it could bring back the count
    // that SwitchTab has just set to 0.
    if (key == DataKey::CheckForNewMessagesChat && success && m_currentChatTab != ChatTab::Clan)
        m_clanNews.OnAnswer(PickByValue<Json>(parameters));
}

/// A sent line brings back new ones, as a poll does.
void ChatControllerCommon::OnLines(DataKey key, bool success, const Params& parameters)
{
    if (key == DataKey::GetChatMessages)
        m_friendsManager->GetFriendsRequest();
    // Cleared on failure too, or one failed request would stop polling for good.
    m_inProcess = false;
    const Json answer = success ? PickByValue<Json>(parameters) : Json();
    // The ban is an end time in the same seconds as the clock. With an end of 1000600 and the time
    // 1000000, 600 are left. Without a ban the result is negative, and so it is after a failure,
    // where the answer is empty.
    const int64_t banLeft = std::max<int64_t>(ExtractOrDefault<int64_t>(answer, "ban", 0), 0) -
        int64_t(GameData::CorrectedCurrentTimeStamp());
    // A banned player's line is returned even though the request itself succeeded.
    if (IsSend(key) && (!success || banLeft > 0))
        ReturnLine(parameters);
    if (!success)
        return;
    // Whoever may not write can still read. So he is told when he opens the chat, and after each line.
    const bool hasJustOpened = m_rooms.AreOpen() && !std::exchange(m_hasAnswer, true);
    if (banLeft > 0 && (IsSend(key) || hasJustOpened))
        ShowBan(banLeft);
    // The window may have closed while the request was under way, and then there is no room to
    // fill.
    if (!m_rooms.AreOpen())
        return;
    const Numbers asked = PickByValue<Numbers>(parameters);
    if (IsAboutClanRoom(key))
        TakeClanRoom(answer, asked);
    else
        TakeRooms(key, answer["messages"], asked);
}

/// Gives a line that couldn't be sent back to the window.
void ChatControllerCommon::ReturnLine(const Params& parameters)
{
    m_lastSent.Clear();
    const auto fields = PickByValue<OrderedMap<std::string, std::string>>(parameters);
    const std::string text = fields.Get("message");
    // Send wrote the room in lower case, hence the parsing in any case.
    const std::optional<ChatTab> tab = Parse<ChatTab>(fields.Get("room"), ParseRules::AnyCase);
    // A sticker's text isn't handed back, since the player picked it and didn't type it.
    if (tab && !m_stickers.Sells(text))
        Event(Message::DataResponse, {DataType::UI, DataKey::SetChatMessage, false, *tab, text});
}

void ChatControllerCommon::ShowBan(int64_t secondsLeft)
{
    // Capped before the cast: 3000000000 seconds become INT_MAX and not a negative number.
    const std::string rest = KELTools::GetTimeString(int(std::min<int64_t>(secondsLeft, INT_MAX)));
    Event(Message::LayoutRequest,
        {KELWindow::MessageBox, "UI_MB_BannedMsg", m_localization->Localize("UI_MB_Ban_Text") + " " + rest, "UI_OK"});
}

void ChatControllerCommon::TakeRooms(DataKey key, const Json& rooms, const Numbers& asked)
{
    if (!rooms.IsObject())
        return KELDebug::Log(KELDebug::Source::Logic, "allMessages is null");
    // Each member is a room's name with an object that holds its own list of messages. An unknown
    // name costs only that room.
    for (const auto& [name, room] : rooms.Members())
    {
        const std::optional<ChatTab> tab = Parse<ChatTab>(name, ParseRules::AnyCase);
        if (tab && m_rooms.Has(*tab))
            m_rooms.Take(*tab, room["messages"], asked.Get(LastIdField(key, *tab)));
        else
            m_logger->Warning(this, "skipped the unknown chat room '{0}'", name);
    }
}

void ChatControllerCommon::TakeClanRoom(const Json& answer, const Numbers& asked)
{
    // Comes before the room check, so requests are passed on even when there is no clan room.
    m_clanNews.OnRequests(answer["requests"]);
    if (!m_rooms.Has(ChatTab::Clan))
        return;
    m_rooms.Take(ChatTab::Clan, answer["messages"], asked.Get(lastIdField));
    // Must follow Take, which may raise the last ID.
    m_clanNews.MarkRead(m_rooms.LastID(ChatTab::Clan));   // also the lines that came with a poll of another tab
}
}
