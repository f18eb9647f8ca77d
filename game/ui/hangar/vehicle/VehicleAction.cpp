/*
 * Answers two questions about a vehicle's status: which text names the action open to it, and
 * which vehicle of the same Bloc() has it in its list of unlocks.
 */
#include "game/ui/hangar/vehicle/VehicleAction.h"

#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/Status.h"

using namespace engine;

namespace KV
{
const char* VehicleActionKey(Status status)
{
    static const std::map<Status, const char*> keys = {{Status::Locked, "UI_Locked"}, {Status::Unlocked, "UI_Research"},
        {Status::Examined, "UI_Buy"}, {Status::Bought, "UI_Sell"}};
    // Other statuses, such as InProgress, get "No_Text"; at() alone would throw.
    return keys.contains(status) ? keys.at(status) : "No_Text";
}

Ref<IUIUnit> MissingVehicle(const IMainData& mainData, const IUIUnit& vehicle)
{
    if (vehicle.Status() == Status::Locked)
        for (const Ref<IUIUnit>& other : mainData.GetUnitsByCountry(int(vehicle.Bloc())))
            if (std::ranges::count(other->UnlockUnits(), vehicle.ID(), &UnitsDB::Unit::Id) > 0)
                return other;
    return {};
}
}
