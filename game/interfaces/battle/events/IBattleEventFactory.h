#pragma once

#include "engine/base/Value.h"

namespace KV
{
class IBattleEvent;

class IBattleEventFactory
{
public:
    virtual ~IBattleEventFactory() = default;

    /// The first BattleEventType among the parameters says what is made; none for types without a record.
    virtual engine::Ref<IBattleEvent> Create(const engine::ValueList& parameters) = 0;
};
}
