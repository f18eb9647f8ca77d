#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{
class Json;

/// A set of layers.
struct LayerMask
{
    uint32_t bits = 0;

    constexpr LayerMask() = default;
    constexpr LayerMask(uint32_t bits) : bits(bits) {}
    constexpr bool Has(int layer) const { return bits >> (layer & 31) & 1; }
    constexpr LayerMask operator|(LayerMask o) const { return bits | o.bits; }
    constexpr LayerMask operator&(LayerMask o) const { return bits & o.bits; }
    constexpr LayerMask operator~() const { return ~bits; }
    constexpr bool operator==(const LayerMask&) const = default;
};

/// Names and numbers 0 to 30 come from the project's data; 31 stays unnamed.
namespace Layers
{
/// -1 for an unknown name.
int Number(std::string_view name);
std::string Name(int layer);
/// Bits are formed modulo 32, so an unknown name sets the last one.
LayerMask Mask(std::initializer_list<std::string_view> names);
/// Whether things on these layers collide.
bool Touch(int a, int b);

inline constexpr LayerMask All = ~0u;
/// Everything but "Ignore Raycast".
LayerMask DefaultQuery();

/// `names`: a list; `touching`: object of name to list of names.
void Set(const Json& names, const Json& touching);
}
}
