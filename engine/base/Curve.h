#pragma once

#include <vector>

namespace engine
{
/// A number that changes smoothly through its keys and never swings beyond them. Two keys make a straight line; before
/// the first and after the last key it stands still.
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
