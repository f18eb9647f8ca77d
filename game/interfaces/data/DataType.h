#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// The addressee of a DataRequest. The request router handles only those for the server.
ENGINE_ENUM(DataType, Server = 0, UI = 1, Internal = 2)
}
