/*
 * Tells the bot's AI of the destruction before the base class handles it.
 */
#include "game/vehicles/control/TankBotController.h"

#include "engine/base/objects/Creatable.h"

namespace KV
{
ENGINE_CLASS(TankBotController)

void TankBotController::StepDestroy()
{
    if (BotAI())
        BotAI()->OnBotDestroy();
    BotVehicle::StepDestroy();
}
}
