#pragma once

#include "engine/base/maths/Random.h"

namespace KV
{
/// One of several recordings. The list must not be empty.
template<class T> const T& RandomPick(const std::vector<T>& list)
{
    return list.at(size_t(engine::Random::Global().Range(0, int(list.size()))));
}
}
