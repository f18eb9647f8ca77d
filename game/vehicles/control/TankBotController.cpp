#include "engine/base/Creatable.h"
#include "game/vehicles/control/BotVehicle.h"
#include "game/vehicles/control/TankController.h"

using namespace engine;

namespace KV
{
/// A bot vehicle without the arcade physics. It holds an AI and relays events to it; a subclass has to add the driving.
class TankBotController : public BotVehicle<TankController>
{
public:
    void StepDestroy() override
    {
        if (BotAI())
            BotAI()->OnBotDestroy();
        BotVehicle::StepDestroy();
    }
};

ENGINE_CLASS(TankBotController)
}
