#pragma once

#include "engine/base/objects/Injected.h"

namespace engine
{
class Json;
}

namespace KV
{
class ILogger;
class IProfile;
class ISender;

/// Announces what happens in the clan's room: lines that the player hasn't read, and requests to join. Where he stopped
/// reading is kept between runs.
class ClanNews
{
public:
    /// Messages go out through the chat.
    explicit ClanNews(ISender& chat) : m_chat(chat) {}

    int Count() const { return m_count; }   // lines, or requests to join when there are no new lines

    void Ask();   // the game server, if the player has a clan
    void OnAnswer(const engine::Json& answer);
    void Announce(int count);
    void MarkRead(int lineID);

    /// The open requests to join, which the server repeats in each answer about the room.
    void OnRequests(const engine::Json& requests);

private:
    int LastRead();

    ISender& m_chat;
    int m_count = 0;
    int m_lastRead = 0;   // the id of a line; 0 before its first use
    bool m_hadRequests = false;   // in the last answer

    engine::Injected<IProfile> m_profile;
    engine::Injected<ILogger> m_logger{"chat"};
};
}
