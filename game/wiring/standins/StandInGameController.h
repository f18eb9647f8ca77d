/*
 * Ignores requests to select a unit, whatever cause is given.
 */
#pragma once

#include "game/interfaces/battle/IGameController.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInGameController final : public StandIn<IGameController>
{
public:
    void RequestUnitSelection(WindowShowCause cause) override {}
};
}
