#include "game/chat/rooms/ChatControllerCommon.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "game/chat/rooms/Chat.h"
#include "game/chat/rooms/ChatItem.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/UIPlayerInfo.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanMember.h"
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
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChatControllerCommon)

namespace
{
constexpr const char* lastIdField = "lastMessageId";
constexpr const char* lastClanLinePref = "IdLastChatClanMessage";

bool IsPoll(DataKey key) { return key == DataKey::GetChatMessages || key == DataKey::GetClanChatMessages; }
bool IsSend(DataKey key) { return key == DataKey::SetChatMessage || key == DataKey::SetClanChatMessage; }

/// The field in which a request names the last line that the client has of a room.
std::string LastIdField(DataKey key, ChatTab tab)
{
    return IsPoll(key) && tab != ChatTab::Clan ? Lower(NameOf(tab)) : lastIdField;
}

bool IsAboutClanRoom(DataKey key) { return key == DataKey::GetClanChatMessages || key == DataKey::SetClanChatMessage; }
}

void ChatControllerCommon::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("tabs", m_tabs)("timer", m_timer)("checkPeriod", m_checkPeriod)("smileKits", m_smileKits);
}

void ChatControllerCommon::StepCreate()
{
    for (const SmileKit& kit : m_smileKits)
        m_kits.push_back(New<SmileKit>(kit));
}

void ChatControllerCommon::StepStart()
{
    AddSubscriber(*m_ui);
    AddSubscriber(*m_dataHandler);
    m_ui->AddSubscriber(*this);
    m_dataHandler->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
    m_pollRoutine = RunRoutine(Poll());
    CallEvery(m_checkPeriod, m_checkPeriod, [this] { CheckClanNews(); });
    RefreshSmileKits();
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
        return RefreshSmileKits();
    case Message::LoadMapComplete:
        if (!PickByValue<IMapEntity>(parameters)->IsHangar())
            for (const Ref<SmileKit>& kit : m_kits)
                kit->Clear();
        return;
    case Message::DataRequest:
        return OnRequest(parameters);
    case Message::DataResponse:
        return OnResponse(parameters);
    case Message::WindowClosed:
        if (PickByValue<KELWindow>(parameters) != KELWindow::Chat)
            return;
        m_currentChatTab = ChatTab::Country;
        m_lastSent.Clear();
        return m_chat.Clear();
    case Message::BuyStickerKit:
        return BuySmileKit(PickByValue<int>(parameters));
    case Message::ChatTab:
        return SwitchTab(PickByValue<ChatTab>(parameters));
    default:
        return;
    }
}

// Rooms

const OrderedMap<ChatTab, Ref<IUIChat>>& ChatControllerCommon::Chat()
{
    if (m_chat.IsEmpty())
        for (ChatTab tab : m_tabs)
            m_chat.Set(tab, New<KV::Chat>(tab, ""));
    for (const auto& [tab, room] : m_chat)
        room->SetErrorMessage(AccessError(tab));
    return m_chat;
}

std::string ChatControllerCommon::AccessError(ChatTab tab) const
{
    if (tab == ChatTab::Clan && !m_profile->Clan())
        return m_localization->Localize("UI_NeedClanToAccess");
    const int lowest = m_gameData->ChatMinAccessLevel();
    return m_profile->LevelCalculator().Level() < lowest ? m_localization->Localize("UI_NeedLevelToAccess", lowest)
                                                         : "";
}

void ChatControllerCommon::SwitchTab(ChatTab tab)
{
    m_currentChatTab = tab;
    if (tab == ChatTab::Clan)
        AnnounceClanNews(0);
    StopRoutine(m_pollRoutine);
    m_pollRoutine = RunRoutine(Poll());
}

// Requests

Routine ChatControllerCommon::Poll()
{
    for (float wait = 0;;)   // until the first poll it looks in every frame
    {
        co_await Seconds(wait);
        if (m_sceneManager->InBattle() || m_inProcess || m_chat.IsEmpty())
            continue;
        const DataKey key = m_currentChatTab == ChatTab::Clan ? DataKey::GetClanChatMessages : DataKey::GetChatMessages;
        Numbers lastIDs;
        for (const auto& [tab, room] : m_chat)
            if (room->FirstReseived())
            {
                lastIDs.Set(LastIdField(key, tab), room->LastID());
                m_logger->Log("{0} Get LastID - {1}:{2}", Here().Name, tab, room->LastID());
            }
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
    if (PickByValue<DataType>(parameters) == DataType::UI && key == DataKey::SetChatMessage)
        Send(PickByValue<ChatTab>(parameters), PickByValue<std::string>(parameters));
}

/// The line is shown when it comes back in the answer.
void ChatControllerCommon::Send(ChatTab tab, const std::string& text)
{
    Numbers lastID;
    if (Ref<IUIChat> room = m_chat.Get(tab); room && room->FirstReseived())
        lastID.Set(lastIdField, room->LastID());
    m_inProcess = true;
    m_lastSent.Set(tab, text);
    Event(Message::DataRequest,
        {DataType::Server, tab == ChatTab::Clan ? DataKey::SetClanChatMessage : DataKey::SetChatMessage,
            Texts{{"room", Lower(NameOf(tab))}, {"message", text}}, lastID});
}

// Answers

void ChatControllerCommon::OnResponse(const Params& parameters)
{
    if (PickByValue<DataType>(parameters) != DataType::Server)
        return;
    const DataKey key = PickByValue<DataKey>(parameters);
    const bool success = PickByValue<bool>(parameters);
    if (key == DataKey::CheckForNewMessagesChat && success)
        return TakeClanNews(PickByValue<Json>(parameters));
    if (!IsPoll(key) && !IsSend(key))
        return;

    if (key == DataKey::GetChatMessages)
        m_friendsManager->GetFriendsRequest();
    m_inProcess = false;
    const Json answer = success ? PickByValue<Json>(parameters) : Json();
    const int64_t banLeft = std::max<int64_t>(ExtractOrDefault<int64_t>(answer, "ban", 0), 0) -
        int64_t(GameData::CorrectedCurrentTimeStamp());
    if (IsSend(key) && (!success || banLeft > 0))
        m_lastSent.Clear();
    if (!success)
        return;
    ShowBan(banLeft);
    if (m_chat.IsEmpty())
        return;
    if (IsAboutClanRoom(key))
        TakeClanRoom(key, answer, PickByValue<Numbers>(parameters));
    else
        TakeRooms(key, answer, PickByValue<Numbers>(parameters));
}

void ChatControllerCommon::ShowBan(int64_t secondsLeft)
{
    if (secondsLeft <= 0 || KELGUI::WindowExists(KELWindow::MessageBox))   // else each poll would queue one more box
        return;
    const std::string rest = KELTools::GetTimeString(int(std::min<int64_t>(secondsLeft, INT_MAX)));
    Event(Message::LayoutRequest,
        {KELWindow::MessageBox, "UI_MB_BannedMsg", m_localization->Localize("UI_MB_Ban_Text") + " " + rest, "UI_OK"});
}

void ChatControllerCommon::TakeRooms(DataKey key, const Json& answer, const Numbers& asked)
{
    if (!answer["messages"].IsObject())
        return KELDebug::Log(KELDebug::Source::Logic, "allMessages is null");
    for (const auto& [name, room] : answer["messages"].Members())
    {
        const std::optional<ChatTab> tab = Parse<ChatTab>(name, ParseRules::AnyCase);
        if (tab && m_chat.Has(*tab))
            TakeLines(key, *tab, room["messages"], asked);
        else
            m_logger->Warning(this, "skipped the unknown chat room '{0}'", name);
    }
}

void ChatControllerCommon::TakeClanRoom(DataKey key, const Json& answer, const Numbers& asked)
{
    std::vector<Ref<IUIClanMember>> applicants;
    for (const Json& request : answer["requests"].Items())
    {
        m_logger->Log("requestsClan: {0}", request.Write());
        if (ExtractOrDefault(request, "id", 0) <= 0)
        {
            m_logger->Warning(this, "skipped a malformed request to join the clan");
            continue;
        }
        applicants.push_back(New<ClanMember>(request));
        Event(Message::ClanMemberOffer, {applicants});
    }
    if (std::exchange(m_hadApplicants, !applicants.empty()) && applicants.empty())
        Event(Message::ClanMemberOffer, {applicants});   // all have been answered
    if (!m_chat.Has(ChatTab::Clan))
        return;
    TakeLines(key, ChatTab::Clan, answer["messages"], asked);
    // The room's last id also covers the clan lines that came with a poll of another tab.
    SetIdLastChatClanMessage(m_chat.At(ChatTab::Clan)->LastID());
}

void ChatControllerCommon::TakeLines(DataKey key, ChatTab tab, const Json& lines, const Numbers& asked)
{
    Ref<IUIChat> room = m_chat.At(tab);
    // The answer to a request from before the window was reopened lacks the history that the new room needs.
    if (!lines.IsList() || asked.Get(LastIdField(key, tab)) > room->LastID())
        return;
    std::vector<Ref<IUIChatItem>> items;
    for (const Json& line : lines.Items())
        if (Ref<IUIChatItem> item = ReadLine(line))
            items.push_back(item);
        else
            m_logger->Warning(this, "skipped a malformed chat line");
    room->AddItems(items);
}

/// Returns none for a line without id or text.
Ref<IUIChatItem> ChatControllerCommon::ReadLine(const Json& line) const
{
    const int id = ExtractOrDefault(line, "messageId", 0);
    const std::string text = ExtractOrDefault(line, "message", "");
    if (id <= 0 || text.empty())
        return {};

    const int sender = ExtractOrDefault(line, "id", 0);
    const bool isMe = sender == m_profile->ID();
    ChatUserType type = ExtractOrDefault(line, "isModerator", false) ? ChatUserType::Moderator : ChatUserType::Simple;
    if (isMe)
        type = ChatUserType::Me;
    const int level = m_profile->LevelCalculator().GetLevelFromExpa(ExtractOrDefault(line, "experience", 0));
    const std::string nickName = ExtractOrDefault(line, "nickName", "");
    const std::string name = App::IsDevelopment() ? Format("{0} #{1}", nickName, sender) : nickName;
    Ref<UIPlayerInfo> player = New<UIPlayerInfo>(*m_friendsManager, sender, name, type, level, "", isMe,
        ExtractOrDefault(line, "clanName", ""), ExtractOrDefault(line, "clanImage", "Empty"),
        ExtractOrDefault(line, "clanId", -1));
    return New<ChatItem>(player, id, text, ExtractOrDefault(line, "createTime", 0),
        IsSticker(text) ? NIMBOTools::FindSprite(text) : nullptr);
}

// Unread clan lines

void ChatControllerCommon::CheckClanNews()
{
    if (m_sceneManager->InBattle())
        return;
    if (!m_profile->Clan())
    {
        if (m_countNewClanMessages > 0)
            AnnounceClanNews(0);
    }
    else if (m_chat.IsEmpty() || m_currentChatTab != ChatTab::Clan)
        Event(Message::DataRequest,
            {DataType::Server, DataKey::CheckForNewMessagesChat, Numbers{{lastIdField, IdLastChatClanMessage()}}});
}

void ChatControllerCommon::TakeClanNews(const Json& answer)
{
    if (m_currentChatTab == ChatTab::Clan || (!answer.Find("count") && !answer.Find("countRequests")))
        return;
    const int lines = ExtractOrDefault(answer, "count", 0);
    AnnounceClanNews(lines != 0 ? lines : ExtractOrDefault(answer, "countRequests", 0));
}

void ChatControllerCommon::AnnounceClanNews(int count)
{
    m_countNewClanMessages = count;
    Event(Message::NotificationNewEventInHangar, {count, KELWindow::Chat});
}

int ChatControllerCommon::IdLastChatClanMessage()
{
    if (m_idLastChatClanMessage == 0)
        m_idLastChatClanMessage = Prefs::Int(lastClanLinePref);
    return m_idLastChatClanMessage;
}

void ChatControllerCommon::SetIdLastChatClanMessage(int id)
{
    if (id <= m_idLastChatClanMessage)
        return;
    m_idLastChatClanMessage = id;
    Prefs::Set(lastClanLinePref, id);
    Prefs::Save();
}
}
