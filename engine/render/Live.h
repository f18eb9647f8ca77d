#pragma once

#include "engine/base/Global.h"

#include <algorithm>
#include <vector>

namespace engine
{
/// The active components of one class, in order of activation. The renderer iterates over them each frame, so a
/// component only keeps its values and needs no window.
template<class T> class LiveList
{
public:
    void Add(T& part) { m_parts.push_back(&part); }
    void Remove(T& part) { std::erase(m_parts, &part); }

    auto begin() const { return m_parts.begin(); }
    auto end() const { return m_parts.end(); }
    size_t Count() const { return m_parts.size(); }

private:
    std::vector<T*> m_parts;
};

template<class T> LiveList<T>& Live()
{
    static Global<LiveList<T>> live;
    return *live;
}
}
