#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// Regions of the room service. They are stored and sent by number, and shown by name.
ENGINE_ENUM(RegionCode, eu = 0, us = 1, asia = 2, jp = 3, none = 4, au = 5, usw = 6, sa = 7, cae = 8, kr = 9, in = 10,
    ru = 11, rue = 12)
}
