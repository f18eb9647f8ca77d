#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IMainData;
class IUIUnit;
enum class Status : int;

/// The text key for what BuyUnit does with a vehicle of this status: research, buy, sell, or nothing while it is
/// locked.
const char* VehicleActionKey(Status status);

/// The vehicle whose research unlocks this one. None unless this one is locked.
engine::Ref<IUIUnit> MissingVehicle(const IMainData& mainData, const IUIUnit& vehicle);
}
