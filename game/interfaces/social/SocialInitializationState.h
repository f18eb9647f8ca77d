/*
 * Tells handlers of InitializationFinished how the start of a network ended.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV
{
ENGINE_ENUM(SocialInitializationState, Success = 0, Error = 1)
}
