#pragma once

#include "engine/base/Value.h"
#include "game/interfaces/bots/BotBehaviours.h"

namespace KV
{
class TankData;

/// The content of the room event that creates a vehicle on every client.
struct VehicleCreation
{
    static constexpr uint8_t EventCode = 50;

    int viewId = 0;   // of the vehicle's root object
    engine::Vec3 position = {};
    engine::Rotation rotation = {};
    bool isPlayer = true;   // false for a bot
    engine::Ref<TankData> data = {};
    BotBehaviours behaviour = BotBehaviours::Agressor;   // sent for bots only

    engine::Value ToContent() const;
    /// Returns nothing when an entry is missing or has the wrong type.
    static std::optional<VehicleCreation> FromContent(const engine::Value& content);
    /// The content to send with Kept::Remove, so that players who join later don't build the vehicle.
    static engine::Value RemovalContent(int viewId);
};
}
