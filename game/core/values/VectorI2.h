#pragma once

#include "engine/base/Format.h"

namespace KV
{
struct VectorI2
{
    int x = 0;
    int y = 0;

    std::string ToString() const { return engine::Format("<{0} {1}>", x, y); }
    bool operator==(const VectorI2&) const = default;
};

struct IntPair
{
    int x = 0;
    int y = 0;
};
}
