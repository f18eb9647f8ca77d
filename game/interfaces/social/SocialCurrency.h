/*
 * Names the unit in which a SocialPrice states its Value.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(SocialCurrency, Mailik = 0, Ok = 1, Vote = 2, Dollar = 3)
}
