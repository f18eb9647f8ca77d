#pragma once

#include <cstdint>

namespace engine
{
/// The number of Objects that exist in the process. Tests and tools use it to find leaks.
int64_t LiveObjects();
}
