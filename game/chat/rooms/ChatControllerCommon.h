#pragma once

#include "game/chat/rooms/ChatRooms.h"
#include "game/chat/rooms/ClanNews.h"
#include "game/chat/rooms/StickerShop.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/chat/ChatTab.h"
#include "game/interfaces/chat/IChatControllerCommon.h"

namespace KV
{
class IDataHandler;
class IFriendsManager;
class ILocalization;
class ILogger;
class IProfile;
class ISceneManager;
class IUI;
enum class DataKey : int;

/// The hangar's chat service. It polls the game server while the chat window is open, sends the player's lines, and
/// hands what comes back to the rooms.
class ChatControllerCommon final : public NodeSenderBase, public virtual IChatControllerCommon
{
public:
    const std::vector<ChatTab>& Tabs() const override { return m_tabs; }
    std::vector<engine::Ref<IUISmileKit>> SmileKits() const override { return m_stickers.Kits(); }
    const ChatRooms::Rooms& Chat() override { return m_rooms.Open(m_tabs); }
    int CountNewClanMessages() const override { return m_clanNews.Count(); }
    std::string LastSent(ChatTab tab) const override { return m_lastSent.Get(tab); }
    bool IsSticker(const std::string& text) const override { return m_stickers.Sells(text); }

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    using Numbers = engine::OrderedMap<std::string, int>;

    void SwitchTab(ChatTab tab);
    void OnWindowClosed();
    void RefreshStickers();
    void CheckClanNews();

    // Requests
    engine::Routine Poll();
    void PollAnew();
    void OnRequest(const engine::Params& parameters);
    void Send(ChatTab tab, const std::string& text);

    // Answers
    void OnResponse(const engine::Params& parameters);
    void OnLines(DataKey key, bool success, const engine::Params& parameters);
    void ReturnLine(const engine::Params& parameters);
    void ShowBan(int64_t secondsLeft);
    void TakeRooms(DataKey key, const engine::Json& rooms, const Numbers& asked);
    void TakeClanRoom(const engine::Json& answer, const Numbers& asked);

    std::vector<ChatTab> m_tabs{ChatTab::Country, ChatTab::Clan};
    float m_timer = 5;   // seconds between polls
    float m_checkPeriod = 30;   // seconds between checks for unread clan lines

    StickerShop m_stickers;
    ChatRooms m_rooms{m_stickers};
    ClanNews m_clanNews{*this};

    ChatTab m_currentChatTab = ChatTab::Country;
    engine::Run m_pollRoutine;
    bool m_inProcess = false;   // a poll or a sent line waits for its answer
    bool m_hasAnswer = false;   // one has come since the window was opened
    engine::OrderedMap<ChatTab, std::string> m_lastSent;   // since the window was opened or a line failed

    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IFriendsManager> m_friendsManager;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
