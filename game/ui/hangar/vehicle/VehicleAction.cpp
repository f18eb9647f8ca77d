#include "game/ui/hangar/vehicle/VehicleAction.h"

#include "game/interfaces/data/link/Status.h"

using namespace engine;

namespace KV
{
const char* VehicleActionKey(Status status)
{
    static const std::map<Status, const char*> keys = {{Status::Locked, "UI_Locked"}, {Status::Unlocked, "UI_Research"},
        {Status::Examined, "UI_Buy"}, {Status::Bought, "UI_Sell"}};
    return keys.contains(status) ? keys.at(status) : "No_Text";
}
}
