#pragma once

#include "engine/base/Value.h"

namespace KV
{
/// Returns whether a list from another client begins with values of exactly these types.
template<class... T> bool BeginsWith(const engine::ValueList& values)
{
    size_t place = 0;
    return values.size() >= sizeof...(T) && (values[place++].template Is<T>() && ...);
}
}
