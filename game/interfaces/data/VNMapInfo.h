#pragma once

namespace engine
{
class Json;
}

namespace KV
{
enum class MapId : int;

/// A map as the game server offers it.
class VNMapInfo
{
public:
    /// Throws when the entry is incomplete.
    explicit VNMapInfo(const engine::Json& entry);

    MapId id;
    int level;   // the lowest player level that gets it
    bool enabled;
};
}
