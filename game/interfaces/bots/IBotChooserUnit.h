#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class BotController;
class IUnitBattle;

/// Chooses the vehicle that a bot takes next.
class IBotChooserUnit
{
public:
    virtual ~IBotChooserUnit() = default;

    virtual engine::Ref<IUnitBattle> ChooseUnit(BotController& bot) = 0;
};
}
