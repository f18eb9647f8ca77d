#pragma once

#include "engine/base/objects/Object.h"

namespace KV::Disconnect
{
/// How long a disconnected player's place is kept. It travels as the room codec's custom type 'D'.
struct PlayerDisconnectInfo final : engine::Object
{
    PlayerDisconnectInfo(int innerId, float reconnectTill, int teamId)
        : InnerId(innerId),
          ReconnectTill(reconnectTill),
          TeamId(teamId)
    {
    }

    int InnerId;
    float ReconnectTill;
    int TeamId;

    static std::vector<uint8_t> Serialize(const PlayerDisconnectInfo& info);
    static engine::Ref<PlayerDisconnectInfo> Deserialize(std::span<const uint8_t> bytes);   // none for bad bytes
};
}
