/*
 * Turns battle happenings and player input into chat lines for the room, and lines from the room
 * into events for the UI. Phrases and map clicks go straight to the room, while typed text waits
 * in a queue, is sent to the server, and reaches the room in the wording that the server returns.
 * Lines about joining, leaving, kills and accidents are sent by the master alone. Receivers drop
 * text and map clicks of the other team in team mode. Phrases, typed lines and map clicks share
 * one cooldown, counted from m_lastSended.
 */
#include "game/multiplayer/players/ChatController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"

using namespace engine;

namespace KV::NET
{
ENGINE_CLASS(ChatController)

namespace
{
// Requests and answers carry the same key, so the DataType tells them apart: UI for a line just
// typed, Server for an answer. Parameters that hold no DataType are turned away before anything is
// picked from them.
bool IsChatTransfer(const Params& parameters, DataType type)
{
    return Holds<DataType>(parameters) && PickByValue<DataType>(parameters) == type &&
        PickByValue<DataKey>(parameters) == DataKey::SendBattleChatMessage;
}
}

void BattleChatIcon::Fields(FieldList& fields) { fields("messageType", messageType)("iconName", iconName); }

void ChatController::Fields(FieldList& fields)
{
    RtmSenderBase::Fields(fields);
    fields("icons", m_icons)("cooldown", m_cooldown);
}

void ChatController::StepCreate()
{
    RtmSenderBase::StepCreate();
    m_view = Here().Get<SharedView>();
    // SenderRights compares these names literally and refuses calls by any other, so a handler
    // renamed here must be renamed there and at its Call as well.
    m_view->Handle("ChatMessageRPC", *this, &ChatController::ChatMessageRPC);
    m_view->Handle("MiniMapRPC", *this, &ChatController::MiniMapRPC);
}

/// Player objects announce their end through the battle controller.
std::vector<Ref<ISender>> ChatController::HeardSenders() const
{
    // StepStart and StepDestroy both walk this list, so whatever is subscribed to is also
    // unsubscribed from.
    return {m_ui.TheRef(), m_dataHandler.TheRef(), m_input.TheRef(), m_gameController.TheRef(),
        m_battleController.TheRef(), m_playerListController.TheRef()};
}

void ChatController::StepStart()
{
    // The link to these two runs both ways: they receive what this object raises through Event,
    // and are themselves among the heard senders.
    AddSubscriber(*m_ui);
    AddSubscriber(*m_dataHandler);
    for (const Ref<ISender>& sender : HeardSenders())
        sender->AddSubscriber(*this);
}

void ChatController::StepDestroy()
{
    // At teardown a sender may be gone already, hence the check that StepStart does without.
    for (const Ref<ISender>& sender : HeardSenders())
        if (sender)
            sender->RemoveSubscriber(*this);
    RtmSenderBase::StepDestroy();
}

void ChatController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::Button:
        return OnButton(parameters);
    case Message::Connected:
        return AnnouncePlayer(ChatMessage::Connected, parameters);
    case Message::Disconnected:
        return AnnouncePlayer(ChatMessage::Disconnected, parameters);
    case Message::Destroy:
        return AnnounceKill(parameters);
    case Message::Drown:
        return AnnounceAccident(parameters);
    case Message::DataRequest:
        // The line is just queued, and StepFrame decides when it leaves. The request that
        // AskServer raises has the same message and key but DataType::Server, so it can't be
        // queued again.
        if (IsChatTransfer(parameters, DataType::UI))
            m_typed.push_back(PickByValue<std::string>(parameters));
        return;
    case Message::DataResponse:
        if (IsChatTransfer(parameters, DataType::Server))
            TakeServerAnswer(PickByValue<Json>(parameters));
        return;
    default:
        return;
    }
}

void ChatController::OnButton(const Params& parameters)
{
    auto button = PickByValue<ButtonKey>(parameters);
    if (button == ButtonKey::Chat && !PickByValue<std::string>(parameters).empty())
        SendPhrase(PickByValue<std::string>(parameters));
    if (button != ButtonKey::MiniMap)
        return;
    auto position = PickByValue<Vec2>(parameters);
    m_logger->Log("<color=yellow>Minimap Click: {0}</color>", position);
    // The cooldown starts only with a click that is really sent. The values follow the parameters
    // of MiniMapRPC, and SenderRights checks the first two against the sender and its team.
    if (TryStartCooldown())
        m_view->Call("MiniMapRPC", Receivers::All,
            {m_rooms->Me().actor, MyTeam(), m_rooms->Me().name, GetIcon(ChatMessage::MiniMap),
                PickByName<Message::Button, std::string>(parameters, "text"),
                PickByName<Message::Button, std::string>(parameters, "cellName"), position});
}

// The master's lines

void ChatController::AnnouncePlayer(ChatMessage kind, const Params& parameters)
{
    int playerId = PickByName<Message::Connected, int>(parameters, "playerId");
    bool hasLeft = kind == ChatMessage::Disconnected;
    // Every client hears of the change, but one line is enough for the room, and SenderRights
    // accepts this kind from the master only. The master doesn't report its own leaving.
    if (!m_rooms->IsMaster() || (hasLeft && playerId == m_playerListController->MyPlayerID()))
        return;
    auto nick = PickByValue<std::string>(parameters);
    m_logger->Log("Connect: {0} {1}, icon: {2}", nick, playerId, GetIcon(kind));
    // Whoever left is sent as player -1. The number picked by value fills the team's place.
    SendRPC({kind, nick, GetIcon(kind), "", PickByValue<int>(parameters), hasLeft ? -1 : playerId});
}

void ChatController::AnnounceKill(const Params& parameters)
{
    Ref<IUnitBehaviour> victim = parameters.at(1).HeldObject().As<IUnitBehaviour>();
    Ref<IUIPlayer> attacker =
        m_mainData->PlayerListInfo().GetPlayer(PickByName<Message::Destroy, int>(parameters, "attackerId"));
    if (!m_rooms->IsMaster() || !attacker || !victim || !victim->Indicator())
        return;
    const bool hasLeft = attacker->ID() == victim->OwnerID();   // the line about that is enough
    if (hasLeft)
        return;
    // The victim's nick travels in the place of the text.
    Line line{ChatMessage::Destroy, attacker->Name(), GetIcon(ChatMessage::Destroy), victim->Indicator()->Nick(),
        PickByValue<int>(parameters)};
    m_logger->Log("Destroy: {0} -> {1}, icon: {2}", line.nick, line.text, line.icon);
    SendRPC(line);
}

/// A barrel, or a fall from the map. The icon stands for the text.
void ChatController::AnnounceAccident(const Params& parameters)
{
    Ref<IUnitBehaviour> victim = parameters.at(1).HeldObject().As<IUnitBehaviour>();
    if (m_rooms->IsMaster() && victim && victim->Indicator())
        SendRPC({ChatMessage::Drown, victim->Indicator()->Nick(), GetIcon(ChatMessage::Drown), "",
            PickByValue<int>(parameters)});
}

// Free text

void ChatController::StepFrame()
{
    // The cooldown is checked before asking because SendText, which runs once the answer is there,
    // no longer checks it.
    if (!m_typed.empty() && !m_isAsking && Time().Time() >= m_nextAsk && !IsCoolingDown())
        AskServer();
}

void ChatController::AskServer()
{
    constexpr double pause = 3;   // seconds between two typed lines
    m_isAsking = true;
    // The pause counts from the request, not from the answer: a line asked at 10 s and answered at
    // 11 s lets the next one go at 13 s at the earliest.
    m_nextAsk = Time().Time() + pause;
    OrderedMap<std::string, int> numbers{{"team", MyTeam()}, {"battleId", m_battleServer->BattleID()}};
    // Zero means that no line of this player has come back yet, and the time is then left out.
    if (m_lastTimeMess != 0)
        numbers.Set("createTime", m_lastTimeMess);
    // The line stays at the front until it is answered, so that it can be asked again.
    OrderedMap<std::string, std::string> texts{{"message", m_typed.front()}};
    Event(Message::DataRequest, {DataType::Server, DataKey::SendBattleChatMessage, numbers, texts});
}

/// A line that gets no answer is tried again after the pause. A ban ends those that wait: each would only be refused.
void ChatController::TakeServerAnswer(const Json& answer)
{
    // The flag is cleared by null answers too, which leave the line queued. An answer that nobody
    // waits for removes nothing. While the flag is set the queue has a front, since the clearing
    // below comes after the reset.
    if (std::exchange(m_isAsking, false) && !answer.IsNull())
        m_typed.pop_front();
    // The ban is given as the time when it ends: 1000 at a current time of 940 leaves 60 seconds.
    // Without a ban the default 0 gives a negative rest.
    int64_t banLeft = ExtractOrDefault<int64_t>(answer, "ban", 0) - CutLong(GameData::CorrectedCurrentTimeStamp());
    if (banLeft > 0)
    {
        m_typed.clear();
        Event(Message::LayoutRequest,
            {KELWindow::MessageBox, "UI_MB_BannedMsg",
                KELGUI::Localize("UI_MB_Ban_Text") + " " + KELTools::GetTimeString(Cut(double(banLeft))), "UI_OK"});
    }
    if (ExtractOrDefault(answer, "status", 0) != 1)
        return;

    const std::vector<Json>& messages = answer["messages"].Items();
    // The search runs from the back, to find this player's last message in the list. The ids here
    // are those of profiles, not the actor numbers of the room.
    auto mine = std::find_if(messages.rbegin(), messages.rend(),
        [&](const Json& message) { return ExtractOrDefault(message, "playerId", -1) == m_profile->ID(); });
    if (mine == messages.rend())
        return;
    m_lastTimeMess = ExtractOrDefault(*mine, "createTime", 0);
    SendText(ExtractOrDefault(*mine, "message", ""), ChatMessage::ChatMessage, ExtractOrDefault(*mine, "team", -1));
}

// The room

void ChatController::SendPhrase(const std::string& key)
{
    // A phrase that comes too early is dropped, whereas a typed line would wait in the queue.
    if (IsCoolingDown())
        return m_logger->Warning("Too more messages in {0} seconds!", m_cooldown);
    SendText(key, ChatMessage::TextMessage, MyTeam());
}

// The kind given here chooses the icon only. Phrases and typed lines both travel as TextMessage,
// so receivers filter them by team alike. Callers check the cooldown, and this starts it anew.
void ChatController::SendText(const std::string& text, ChatMessage iconKind, int team)
{
    m_lastSended = Time().Time();
    SendRPC({ChatMessage::TextMessage, m_rooms->Me().name, GetIcon(iconKind), text, team, m_rooms->Me().actor});
}

bool ChatController::IsCoolingDown() const { return Time().Time() - m_lastSended < m_cooldown; }

bool ChatController::TryStartCooldown()
{
    if (IsCoolingDown())
        return false;
    m_lastSended = Time().Time();
    return true;
}

void ChatController::SendRPC(const Line& line)
{
    m_logger->Verbose("Send ChatMessage {0}, player {1}({2}), action {3}, victim {4}, team {5}, msg {6}",
        Message::ChatMessage, line.nick, line.playerId, line.icon, line.text, line.team, line.kind);
    // The order and types must match both ChatMessageRPC and the list in
    // SenderRights::AcceptsChatLine, which also demands Message::ChatMessage in front. The sender
    // is among the receivers and shows its own line by the same path.
    m_view->Call("ChatMessageRPC", Receivers::All,
        {Message::ChatMessage, line.nick, line.icon, line.text, line.team, line.playerId, line.kind});
}

void ChatController::ChatMessageRPC(Message message, const std::string& nick, const std::string& icon,
    const std::string& text, int team, int playerId, ChatMessage kind)
{
    if (!GameData::IsTeamMode())   // everybody reads along
        team = MyTeam();
    bool isMyTeam = team == MyTeam();
    // Text is for the own team, but news of the master passes from either side: a kill line of
    // team 2 still reaches a player of team 1, with isMyTeam false.
    if (kind == ChatMessage::TextMessage && !isMyTeam)
        return;
    m_logger->Verbose("Got ChatMessage {0}, player {1}({2}), action {3}, victim {4}, team {5}, msg {6}", message, nick,
        playerId, icon, text, team, kind);
    // Text is shown under the name and vehicle found by the player's id. The master's lines keep
    // the nick they were sent with and have no vehicle.
    if (kind == ChatMessage::TextMessage)
        Event(Message::ChatMessage, {ListedName(playerId), team, VehicleOf(playerId), icon, text, kind, isMyTeam});
    else
        Event(Message::ChatMessage, {nick, icon, text, team, nullptr, kind, isMyTeam});
}

void ChatController::MiniMapRPC(int playerId, int team, const std::string&, const std::string& icon,
    const std::string& messageText, const std::string& additionalText, Vec2 position)
{
    if (GameData::IsTeamMode() && team != MyTeam())
        return;
    // The key is translated by the receiver, so readers see it in their own language, while the
    // cell name is appended as sent.
    std::string text = KELGUI::Localize(messageText) + " " + additionalText;
    Event(Message::ChatMessage,
        {ListedName(playerId), MyTeam(), VehicleOf(playerId), icon, text, position, ChatMessage::MiniMap, true});
}

std::string ChatController::GetIcon(ChatMessage messageType) const
{
    // A kind without an entry gives an empty name, and the line is sent all the same.
    auto icon = std::ranges::find(m_icons, messageType, &BattleChatIcon::messageType);
    return icon == m_icons.end() ? "" : icon->iconName;
}

/// The name in a call is ignored, so that nobody can write under another's.
std::string ChatController::ListedName(int playerId) const
{
    Ref<PlayerController> player = m_playerListController->GetPlayerController(playerId);
    return player ? player->Name() : "";
}

/// Players also write before their first vehicle and between two of them.
Ref<IUnitBehaviour> ChatController::VehicleOf(int playerId) const
{
    Ref<IUnitBehaviour> unit = m_battleController->Units().Get(playerId);
    // A missing vehicle is logged and returned as null, and the line is still shown.
    if (!unit)
        m_logger->Log("PlayerId '{0}' was not found! Check it!", playerId);
    return unit;
}

int ChatController::MyTeam() const { return m_mainData->PlayerListInfo().MyTeam(); }
}
