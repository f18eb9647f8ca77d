/*
 * Keeps the project's layer names and which pairs of layers collide. Set replaces the whole table,
 * and the other functions look names and pairs up in it.
 */
#include "engine/resources/Layers.h"

#include "engine/base/Global.h"
#include "engine/base/text/Json.h"

namespace engine::Layers
{
namespace
{
struct Table
{
    std::vector<std::string> names;
    // Bit b of entry a tells whether layers a and b touch.
    std::array<uint32_t, 32> touching{};
};
Global<Table> table;
}

int Number(std::string_view name)
{
    auto found = std::ranges::find(table->names, name);
    return found == table->names.end() ? -1 : int(found - table->names.begin());
}

std::string Name(int layer) { return layer >= 0 && layer < int(table->names.size()) ? table->names[layer] : ""; }

LayerMask Mask(std::initializer_list<std::string_view> names)
{
    uint32_t bits = 0;
    for (std::string_view name : names)
        bits |= 1u << (Number(name) & 31);
    return bits;
}

bool Touch(int a, int b) { return table->touching[a & 31] >> (b & 31) & 1; }

LayerMask DefaultQuery() { return ~Mask({"Ignore Raycast"}); }

void Set(const Json& names, const Json& touching)
{
    // Names must be complete before the pairs are read, since Number searches them.
    table = Table();
    for (const Json& name : names.Items())
        table->names.push_back(name.Text());
    for (const auto& [name, others] : touching.Members())
        for (const Json& other : others.Items())
        {
            int a = Number(name) & 31;
            int b = Number(other.Text()) & 31;
            // Both directions are set, so a pair listed under one name suffices: with layers 2 and
            // 5, entry 2 gets bit 5 and entry 5 gets bit 2.
            table->touching[a] |= 1u << b;
            table->touching[b] |= 1u << a;
        }
}
}
