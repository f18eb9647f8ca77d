/*
 * Creates the rooms of the chat window and fills them from server answers. Open must come before
 * Take, which needs the room to exist. Take turns each JSON line into an item through ReadLine and
 * hands the batch to the room, which drops repeats. The room's last ID then goes into the next
 * request.
 */
#include "game/chat/rooms/ChatRooms.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "game/chat/rooms/Chat.h"
#include "game/chat/rooms/ChatItem.h"
#include "game/chat/rooms/StickerShop.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/UIPlayerInfo.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
const ChatRooms::Rooms& ChatRooms::Open(const std::vector<ChatTab>& tabs)
{
    // Rooms that are already open keep their lines; only the access errors below are worked out
    // anew, as clan and level may have changed.
    if (!AreOpen())
        for (ChatTab tab : tabs)
            m_rooms.Set(tab, New<Chat>(tab, ""));
    for (const auto& [tab, room] : m_rooms)
        room->SetErrorMessage(AccessError(tab));
    return m_rooms;
}

std::string ChatRooms::AccessError(ChatTab tab) const
{
    if (tab == ChatTab::Clan && !m_profile->Clan())
        return m_localization->Localize("UI_NeedClanToAccess");
    const int lowest = m_gameData->ChatMinAccessLevel();
    // The lowest level itself is enough: with 5 required, level 4 gets the message and level 5 an
    // empty text.
    return m_profile->LevelCalculator().Level() < lowest ? m_localization->Localize("UI_NeedLevelToAccess", lowest)
                                                         : "";
}

int ChatRooms::LastID(ChatTab tab) const
{
    Ref<IUIChat> room = m_rooms.Get(tab);
    // 0 stands for a missing room as well as for an empty one.
    return room ? room->LastID() : 0;
}

// For example, an answer to a request since 40 is dropped by a new room, whose last ID is 0.
void ChatRooms::Take(ChatTab tab, const Json& lines, int since)
{
    IUIChat& room = *m_rooms.At(tab);
    // The answer to a request from before the window was reopened lacks the history that the new room needs.
    if (!lines.IsList() || since > room.LastID())
        return;
    std::vector<Ref<IUIChatItem>> items;
    for (const Json& line : lines.Items())
        if (Ref<IUIChatItem> item = ReadLine(line))
            items.push_back(item);
        else
            m_logger->Warning("skipped a malformed chat line");
    // Called even with no items, because the room announces each batch, empty or not.
    room.AddItems(items);
}

/// Returns none for a line without id or text.
Ref<IUIChatItem> ChatRooms::ReadLine(const Json& line) const
{
    const int id = ExtractOrDefault(line, "messageId", 0);
    const std::string text = ExtractOrDefault(line, "message", "");
    if (id <= 0 || text.empty())
        return {};

    const int sender = ExtractOrDefault(line, "id", 0);
    const bool isMe = sender == m_profile->ID();
    ChatUserType type = ExtractOrDefault(line, "isModerator", false) ? ChatUserType::Moderator : ChatUserType::Simple;
    // Comes last, so the player's own lines are marked Me even if he is a moderator.
    if (isMe)
        type = ChatUserType::Me;
    const int level = m_profile->LevelCalculator().GetLevelFromExpa(ExtractOrDefault(line, "experience", 0));
    const std::string nickName = ExtractOrDefault(line, "nickName", "");
    // Development builds add the sender's ID, so Ann with ID 7 shows as Ann #7.
    const std::string name = App::IsDevelopment() ? Format("{0} #{1}", nickName, sender) : nickName;
    Ref<UIPlayerInfo> player = New<UIPlayerInfo>(*m_friendsManager, sender, name, type, level, "", isMe,
        ExtractOrDefault(line, "clanName", ""), ExtractOrDefault(line, "clanImage", "Empty"),
        ExtractOrDefault(line, "clanId", -1));
    // A sticker travels as plain text, which is also the name its sprite is looked up by.
    return New<ChatItem>(player, id, text, ExtractOrDefault(line, "createTime", 0),
        m_stickers.Sells(text) ? NIMBOTools::FindSprite(text) : nullptr);
}
}
