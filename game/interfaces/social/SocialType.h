/*
 * Numbers the networks apart from SocialPlatform: Facebook is 0 here, 1 there.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(SocialType, None = -1, Facebook = 0, VK = 1, Mail = 2, OK = 3)
}
