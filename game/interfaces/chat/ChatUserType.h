#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Who wrote a line of the chat. A TimeSeparator is a row with a date.
ENGINE_ENUM(ChatUserType, Me = 0, Simple = 1, Moderator = 2, Clan = 3, TimeSeparator = 4)
}
