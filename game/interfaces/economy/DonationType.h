#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Kind of a product in the bank, and the tab that shows it.
ENGINE_ENUM(DonationType, Actions = 0, Units = 1, Silver = 2, Gold = 3, Premium = 4, Kit = 5)
}
