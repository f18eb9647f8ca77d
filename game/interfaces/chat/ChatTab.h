#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Rooms of the chat. The server knows them by the names in lower case.
ENGINE_ENUM(ChatTab, Unspecified = 0, Country = 1, Region = 2, City = 3, Clan = 4, Private = 5)
}
