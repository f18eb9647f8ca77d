#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// How a game server wants its players to reach the room service. It is stored and shown; the client knows one way
/// only.
ENGINE_ENUM(ConnectionProtocol, Udp = 0, Tcp = 1, WebSocket = 4, WebSocketSecure = 5)
}
