#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"

namespace engine
{
class Json;
}

namespace KV
{
class IFriendsManager;
class IGameData;
class ILocalization;
class ILogger;
class IProfile;
class IUIChat;
class IUIChatItem;
class StickerShop;
enum class ChatTab : int;

/// The rooms that the chat window shows. They exist while it is open.
class ChatRooms
{
public:
    using Rooms = engine::OrderedMap<ChatTab, engine::Ref<IUIChat>>;

    explicit ChatRooms(const StickerShop& stickers) : m_stickers(stickers) {}

    /// The first call opens the rooms; every call looks anew whether the player may use them.
    const Rooms& Open(const std::vector<ChatTab>& tabs);
    void Close() { m_rooms.Clear(); }
    bool AreOpen() const { return !m_rooms.IsEmpty(); }
    bool Has(ChatTab tab) const { return m_rooms.Has(tab); }
    int LastID(ChatTab tab) const;   // of the room's lines; 0 without any

    /// Adds the lines that the server has sent. `since` is the last one that the room had when it asked for them.
    void Take(ChatTab tab, const engine::Json& lines, int since);

private:
    std::string AccessError(ChatTab tab) const;
    engine::Ref<IUIChatItem> ReadLine(const engine::Json& line) const;

    Rooms m_rooms;
    const StickerShop& m_stickers;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IFriendsManager> m_friendsManager;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
