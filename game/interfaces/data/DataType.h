#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Who answers a DataRequest. The request router passes on only those for the server.
ENGINE_ENUM(DataType, Server = 0, UI = 1, Internal = 2)
}
