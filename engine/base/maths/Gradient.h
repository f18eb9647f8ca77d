#pragma once

#include "engine/base/maths/Math.h"

#include <vector>

namespace engine
{
/// A colour that changes evenly from key to key.
class Gradient
{
public:
    struct Key
    {
        float at;
        Colour colour;
        bool operator==(const Key&) const = default;
    };

    Gradient() = default;   // white everywhere
    Gradient(std::vector<Key> keys);

    const std::vector<Key>& Keys() const { return m_keys; }   // in order
    Colour At(float place) const;
    bool operator==(const Gradient&) const = default;

private:
    std::vector<Key> m_keys;
};
}
