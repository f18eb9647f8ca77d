#pragma once

#include "engine/base/objects/Injected.h"
#include "game/chat/rooms/SmileKit.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/chat/ChatTab.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/chat/IUIChat.h"

namespace KV
{
class IDataHandler;
class IFriendsManager;
class IGameData;
class ILocalization;
class ILogger;
class IProfile;
class ISceneManager;
class IStore;
class IUI;
enum class DataKey : int;

/// The hangar's chat service. It polls the game server while the chat window is open, sends the player's lines, counts
/// unread clan lines, and sells the sticker kits.
class ChatControllerCommon final : public NodeSenderBase, public virtual IChatControllerCommon
{
public:
    const std::vector<ChatTab>& Tabs() const override { return m_tabs; }
    std::vector<engine::Ref<IUISmileKit>> SmileKits() const override { return {m_kits.begin(), m_kits.end()}; }
    const engine::OrderedMap<ChatTab, engine::Ref<IUIChat>>& Chat() override;
    int CountNewClanMessages() const override { return m_countNewClanMessages; }
    std::string LastSent(ChatTab tab) const override { return m_lastSent.Get(tab); }
    bool IsSticker(const std::string& text) const override;

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    using Numbers = engine::OrderedMap<std::string, int>;
    using Texts = engine::OrderedMap<std::string, std::string>;

    std::string AccessError(ChatTab tab) const;
    void SwitchTab(ChatTab tab);

    // Requests
    engine::Routine Poll();
    void Send(ChatTab tab, const std::string& text);
    void OnRequest(const engine::Params& parameters);

    // Answers
    void OnResponse(const engine::Params& parameters);
    void ShowBan(int64_t secondsLeft);
    void TakeRooms(DataKey key, const engine::Json& answer, const Numbers& asked);
    void TakeClanRoom(DataKey key, const engine::Json& answer, const Numbers& asked);
    void TakeLines(DataKey key, ChatTab tab, const engine::Json& lines, const Numbers& asked);
    engine::Ref<IUIChatItem> ReadLine(const engine::Json& line) const;

    // Unread clan lines
    void CheckClanNews();
    void TakeClanNews(const engine::Json& answer);
    void AnnounceClanNews(int count);
    int IdLastChatClanMessage();
    void SetIdLastChatClanMessage(int id);

    // Stickers
    void RefreshSmileKits();
    void BuySmileKit(int index);

    std::vector<ChatTab> m_tabs{ChatTab::Country, ChatTab::Clan};
    float m_timer = 5;   // seconds between polls
    float m_checkPeriod = 30;   // seconds between checks for unread clan lines
    std::vector<SmileKit> m_smileKits;   // as the template lists them

    std::vector<engine::Ref<SmileKit>> m_kits;   // with the server's prices and the player's ownership
    ChatTab m_currentChatTab = ChatTab::Country;
    engine::Run m_pollRoutine;
    engine::OrderedMap<ChatTab, engine::Ref<IUIChat>> m_chat;   // empty while the window is closed
    bool m_inProcess = false;   // a poll or a sent line waits for its answer
    engine::OrderedMap<ChatTab, std::string> m_lastSent;   // since the window was opened or a line failed
    int m_countEnableSmile = 0;   // kits owned at the last refresh
    int m_idLastChatClanMessage = 0;
    int m_countNewClanMessages = 0;
    bool m_hadApplicants = false;   // in the clan room's last answer

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IFriendsManager> m_friendsManager;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IStore> m_store;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
