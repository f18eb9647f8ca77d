#pragma once

namespace engine
{
class Json;
}

namespace KV
{
enum class MapId : int;

/// An entry of the game server's list of maps.
class VNMapInfo
{
public:
    /// Throws when the entry is incomplete.
    explicit VNMapInfo(const engine::Json& entry);

    MapId id;
    int level;   // the lowest player level to which it is offered
    bool enabled;
};
}
