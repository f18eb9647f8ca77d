#pragma once

#include "game/core/values/Attributed.h"

namespace KV
{
/// Marks an int field that holds a quality level: an index into engine::Quality::Names().
struct QualityNameAttribute
{
};
}
