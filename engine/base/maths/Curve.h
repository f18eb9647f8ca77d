#pragma once

#include <vector>

namespace engine
{
/// A monotone cubic curve through its keys: it never overshoots them. Two keys make a straight line. It is constant
/// before the first key and after the last.
class Curve
{
public:
    struct Key
    {
        float at, value;
        bool operator==(const Key&) const = default;
    };

    Curve() = default;   // 0 everywhere
    Curve(std::vector<Key> keys);

    const std::vector<Key>& Keys() const { return m_keys; }   // in order
    float At(float place) const;
    bool operator==(const Curve&) const = default;

private:
    float Slope(size_t key) const;

    std::vector<Key> m_keys;
};
}
