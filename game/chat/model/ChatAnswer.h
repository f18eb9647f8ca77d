#pragma once

#include "engine/base/Enum.h"
#include "engine/base/OrderedMap.h"
#include "game/interfaces/chat/Player.h"

namespace engine
{
class Json;
}

// The game server's chat answer as typed records. A list entry that is no object throws std::invalid_argument.
namespace Tavro::Models
{
/// The answer names a room by its member name in lower case.
ENGINE_ENUM(ChatRoom, Unspecified = 0, Country = 1, Region = 2, City = 3, Clan = 4)

/// One chat line. The sender's fields stand in the same object as the line's own.
struct Message
{
    explicit Message(const engine::Json& dictionary);

    engine::Ref<Player> Sender;
    int Id;
    std::string Content;
    int64_t CreateTime;   // Unix seconds
    bool IsModerator;
};

/// A player's request to join the clan.
struct Request
{
    explicit Request(const engine::Json& dictionary);
    bool operator==(const Request& other) const { return Id == other.Id; }

    int Id;
    int64_t CreateTime;   // Unix seconds
    engine::Ref<Player> Applicant;
};

struct Room
{
    explicit Room(const engine::Json& dictionary);
    Room(std::string name, std::string code, ChatRoom type) : Name(std::move(name)), Code(std::move(code)), type(type)
    {
    }

    std::string Name;
    std::string Code;
    std::vector<Message> Messages;
    std::vector<Request> Requests;
    ChatRoom type = ChatRoom::Unspecified;   // not in the answer
};

struct Chat
{
    explicit Chat(const engine::Json& dictionary);
    Chat(ChatRoom type, Room room, int64_t ban) : Rooms{{type, std::move(room)}}, Ban(ban) {}

    engine::OrderedMap<ChatRoom, Room> Rooms;
    int64_t Ban;   // Unix seconds until which the player may not write
};
}

template<> struct std::hash<Tavro::Models::Request>
{
    size_t operator()(const Tavro::Models::Request& request) const { return std::hash<int>()(request.Id); }
};
