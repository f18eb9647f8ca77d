#pragma once

#include "engine/base/Value.h"
#include "engine/base/maths/Random.h"

#include <vector>

namespace KV::ListTools
{
/// Removes an element in constant time by moving the last one into its place.
template<class T> void EraseSwap(std::vector<T>& list, size_t index)
{
    std::swap(list.at(index), list.back());
    list.pop_back();
}

template<class List> void Shuffle(List& list)
{
    const int count = int(list.size());
    for (int i = 0; i < count; ++i)
        std::swap(list[i], list[engine::Random::Global().Range(i, count)]);
}

/// Throws for an empty list.
template<class T> const T& GetRandom(const std::vector<T>& list)
{
    return list.at(engine::Random::Global().Range(0, int(list.size())));
}

/// Returns a random parameter as the class T: null for an empty list or parameter. Throws when it is no T.
template<class T> engine::Ref<T> RandomElement(const engine::Params& parameters)
{
    const engine::Value drawn = parameters.empty() ? engine::Value() : GetRandom(parameters);
    return drawn.IsEmpty() ? engine::Ref<T>() : drawn.As<T>();
}
}
