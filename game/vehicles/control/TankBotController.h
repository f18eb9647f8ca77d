#pragma once

#include "game/vehicles/control/BotVehicle.h"
#include "game/vehicles/control/TankController.h"

namespace KV
{
/// A bot vehicle without the arcade physics. It holds an AI and relays events to it; a subclass has to add the driving
/// and the trigger.
class TankBotController : public BotVehicle<TankController>
{
public:
    void StepDestroy() override;
};
}
