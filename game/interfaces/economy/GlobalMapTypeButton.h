#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the player can do with a production: collect the goods, wait, or start it.
ENGINE_ENUM(GlobalMapTypeButton, None = 0, Take = 1, Expect = 2, Exchange = 3)
}
