#pragma once

#include "game/core/bus/RtmSenderBase.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/IChatControllerBattle.h"

namespace engine
{
class Json;
class SharedView;
}

namespace KV
{
class IBattleController;
class IBattleServer;
class IDataHandler;
class IGameController;
class IInput;
class ILogger;
class IMainData;
class IPlayerListController;
class IProfile;
class IUI;
class IUnitBehaviour;
}

namespace KV::NET
{
struct BattleChatIcon
{
    ChatMessage messageType = ChatMessage::None;
    std::string iconName;

    void Fields(engine::FieldList& fields);
};

/// The chat of a battle: texts and minimap marks for the own team, and the master's lines about who came, left or was
/// destroyed. Free text goes to the game server first, which checks it. Lines that follow too soon wait here, since the
/// window may close meanwhile.
class ChatController final : public RtmSenderBase, public virtual IChatControllerBattle
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    struct Line
    {
        ChatMessage kind;
        std::string nick;
        std::string icon;
        std::string text;
        int team;
        int playerId = -1;
    };

    std::vector<engine::Ref<ISender>> HeardSenders() const;
    void OnButton(const engine::Params& parameters);
    void AnnouncePlayer(ChatMessage kind, const engine::Params& parameters);
    void AnnounceKill(const engine::Params& parameters);
    void AnnounceAccident(const engine::Params& parameters);
    void AskServer();
    void TakeServerAnswer(const engine::Json& answer);

    void SendPhrase(const std::string& key);
    void SendText(const std::string& text, ChatMessage iconKind, int team);
    void SendRPC(const Line& line);
    bool IsCoolingDown() const;
    bool TryStartCooldown();
    void ChatMessageRPC(Message message, const std::string& nick, const std::string& icon, const std::string& text,
        int team, int playerId, ChatMessage kind);
    void MiniMapRPC(int playerId, int team, const std::string& performer, const std::string& icon,
        const std::string& messageText, const std::string& additionalText, engine::Vec2 position);

    std::string GetIcon(ChatMessage messageType) const;
    std::string ListedName(int playerId) const;
    engine::Ref<IUnitBehaviour> VehicleOf(int playerId) const;
    int MyTeam() const;

    std::vector<BattleChatIcon> m_icons;
    float m_cooldown = 2;   // seconds between two texts or marks of this client
    double m_lastSended = 0;
    std::deque<std::string> m_typed;   // lines that aren't sent yet
    bool m_isAsking = false;   // the first of them is at the game server
    double m_nextAsk = 0;
    int m_lastTimeMess = 0;   // the "createTime" of the last text that the server returned
    engine::Ref<engine::SharedView> m_view;

    engine::Injected<IInput> m_input;
    engine::Injected<IGameController> m_gameController;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IBattleServer> m_battleServer;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IProfile> m_profile;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
