/*
 * Tells vehicles, consumables and modules apart, the same division as ISubStore's parts.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(StoreItemType, Vehicle = 0, Consumable = 1, Module = 2)
}
