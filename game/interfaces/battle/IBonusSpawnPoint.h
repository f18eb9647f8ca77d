#pragma once

namespace KV::Dustline
{
enum class MapBonusType : int;

/// A place where a bonus appears, as bots see it.
class IBonusSpawnPoint
{
public:
    virtual ~IBonusSpawnPoint() = default;

    virtual bool HaveActiveBonusForBots() const = 0;
    virtual MapBonusType CurrentMapBonusType() const = 0;
    virtual int SpawnPointIdOnMap() const = 0;
};
}
