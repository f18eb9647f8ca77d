/*
 * Asks the server for news of the clan's room and passes the resulting number on to the chat as
 * messages. The answer to Ask() comes back through OnAnswer(), which reduces it to one count for
 * Announce(). The id of the last line read goes out with each request; it is loaded from the
 * preferences at first use and written back by MarkRead().
 */
#include "game/chat/rooms/ClanNews.h"

#include "engine/base/OrderedMap.h"
#include "engine/resources/Prefs.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanMember.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr const char* lastReadPref = "IdLastChatClanMessage";
}

void ClanNews::Ask()
{
    // Without a clan a leftover count is taken back once: Announce(0) also resets m_count, so the
    // next call stays silent.
    if (m_profile->Clan())
        m_chat.Event(Message::DataRequest,
            {DataType::Server, DataKey::CheckForNewMessagesChat,
                OrderedMap<std::string, int>{{"lastMessageId", LastRead()}}});
    else if (m_count > 0)
        Announce(0);
}

void ClanNews::OnAnswer(const Json& answer)
{
    // An answer with neither field leaves the last count alone; the defaults below would otherwise
    // announce 0.
    if (!answer.Find("count") && !answer.Find("countRequests"))
        return;
    // New lines go before requests to join: 3 and 2 announce 3, while 0 and 2 announce 2.
    const int lines = ExtractOrDefault(answer, "count", 0);
    Announce(lines != 0 ? lines : ExtractOrDefault(answer, "countRequests", 0));
}

void ClanNews::Announce(int count)
{
    m_count = count;
    m_chat.Event(Message::NotificationNewEventInHangar, {count, KELWindow::Chat});
}

int ClanNews::LastRead()
{
    if (m_lastRead == 0)
        m_lastRead = Prefs::Int(lastReadPref);
    return m_lastRead;
}

void ClanNews::MarkRead(int lineID)
{
    if (lineID <= m_lastRead)
        return;
    m_lastRead = lineID;
    Prefs::Set(lastReadPref, lineID);
    Prefs::Save();
}

void ClanNews::OnRequests(const Json& requests)
{
    std::vector<Ref<IUIClanMember>> applicants;
    for (const Json& request : requests.Items())
    {
        m_logger->Log("requestsClan: {0}", request.Write());
        if (ExtractOrDefault(request, "id", 0) <= 0)
        {
            m_logger->Warning("skipped a malformed request to join the clan");
            continue;
        }
        applicants.push_back(New<ClanMember>(request));
        m_chat.Event(Message::ClanMemberOffer, {applicants});
    }
    // The exchange stores this answer's state and yields the last one's. After answers with 2, 0
    // and 0 applicants the empty list goes out once, at the second.
    if (std::exchange(m_hadRequests, !applicants.empty()) && applicants.empty())
        m_chat.Event(Message::ClanMemberOffer, {applicants});   // all have been answered
}
}
