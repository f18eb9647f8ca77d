#pragma once

#include "engine/base/Value.h"

namespace engine
{
class Json;
}

namespace KV
{
enum class BattleEventType : int;
enum class StatisticParameter : int;

/// Something that the player did in a battle, as the game server is told.
class IBattleEvent
{
public:
    virtual ~IBattleEvent() = default;

    virtual StatisticParameter Parameter() const = 0;
    virtual BattleEventType Type() const = 0;
    virtual int Time() const = 0;   // game seconds
    virtual int UnitId() const = 0;   // the acting vehicle, -1 for none
    virtual engine::Json& Data() = 0;
    virtual void Init(const engine::ValueList& parameters) = 0;
};
}
