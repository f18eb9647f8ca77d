/*
 * Severities rise with their numbers, so one comparison decides whether a line passes.
 */
#pragma once

#include "engine/base/Enum.h"

namespace KV::Logger
{
ENGINE_ENUM(LogLevel, Verbose = 100, Log = 200, Warning = 300, Error = 400, Disable = 999)
}
