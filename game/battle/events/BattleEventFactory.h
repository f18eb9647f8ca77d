/*
 * Declares the factory that builds a filled battle event from loose parameters.
 */
#pragma once

#include "game/interfaces/battle/events/IBattleEventFactory.h"

namespace KV
{
class BattleEventFactory final : public virtual IBattleEventFactory
{
public:
    engine::Ref<IBattleEvent> Create(const engine::ValueList& parameters) override;
};
}
