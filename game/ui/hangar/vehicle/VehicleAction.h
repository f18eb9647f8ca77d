#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
enum class Status : int;

/// The text key for what BuyUnit does with a vehicle of this status: research, buy, sell, or nothing while it is
/// locked.
const char* VehicleActionKey(Status status);
}
