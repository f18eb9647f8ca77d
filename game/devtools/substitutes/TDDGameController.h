#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/battle/IGameController.h"

namespace KV
{
/// Nobody chooses a vehicle in the sandbox.
class TDDGameController final : public Substitute<IGameController>
{
public:
    void RequestUnitSelection(WindowShowCause cause) override { NotImplemented(); }
};
}
