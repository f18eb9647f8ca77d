/*
 * Parses the server's chat answer from the outside in: Chat reads its rooms, a room its messages
 * and requests, and these their players. Plain fields that are missing fall back to zero, false or
 * empty text.
 */
#include "game/chat/model/ChatAnswer.h"

#include "engine/base/text/Text.h"
#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"

using namespace engine;
using KV::ExtractOrDefault;

namespace Tavro::Models
{
namespace
{
template<class Record> std::vector<Record> ReadRecords(const Json& dictionary, const std::string& key)
{
    std::vector<Record> records;
    for (const Json& entry : dictionary[key].Items())
    {
        // The exception leaves through the constructors of Room and Chat, so one bad entry rejects
        // the whole answer.
        if (!entry.IsObject())
            throw std::invalid_argument("an entry of '" + key + "' is no object");
        records.emplace_back(entry);
    }
    return records;
}
}

Message::Message(const Json& dictionary)
    : Sender(Player::Create(KV::JsonPrefs(dictionary))),
      Id(ExtractOrDefault(dictionary, "messageId", 0)),
      Content(ExtractOrDefault(dictionary, "message", "")),
      CreateTime(ExtractOrDefault<int64_t>(dictionary, "createTime", 0)),
      IsModerator(ExtractOrDefault(dictionary, "isModerator", false))
{
}

Request::Request(const Json& dictionary)
    : Id(ExtractOrDefault(dictionary, "requestId", 0)),
      CreateTime(ExtractOrDefault<int64_t>(dictionary, "createTime", 0)),
      Applicant(Player::Create(KV::JsonPrefs(dictionary)))
{
}

Room::Room(const Json& dictionary)
    : Name(ExtractOrDefault(dictionary, "name", "")),
      Code(ExtractOrDefault(dictionary, "code", "")),
      Messages(ReadRecords<Message>(dictionary, "messages")),
      Requests(ReadRecords<Request>(dictionary, "requests"))
{
}

Chat::Chat(const Json& dictionary) : Ban(ExtractOrDefault<int64_t>(dictionary, "ban", 0))
{
    // Clan is looked up as "clan" under "messages". Rooms that are missing there are not added, so
    // a reader must expect absent keys. The room's own type field stays Unspecified; the key tells
    // the kind.
    for (ChatRoom type : Members<ChatRoom>())
        if (const Json& room = dictionary["messages"][Lower(NameOf(type))]; room.IsObject())
            Rooms.Add(type, Room(room));
}
}
