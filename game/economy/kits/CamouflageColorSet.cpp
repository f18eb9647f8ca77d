/*
 * Lists the stored fields of a colour set and turns its pairs into a map from property key to
 * colour.
 */
#include "game/economy/kits/CamouflageColorSet.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void PropertyKeyColorPair::Fields(FieldList& fields) { fields("propertyKey", propertyKey)("color", color); }

void CamouflageColorSet::Fields(FieldList& fields) { fields("name", name)("location", m_location)("colors", m_colors); }

const CamouflageColorSet::Colors& CamouflageColorSet::ColorsDict() const
{
    // The map is built on the first call and not refreshed, so m_colors must be filled before
    // that.
    if (!m_colorsDict)
    {
        m_colorsDict.emplace();
        for (const PropertyKeyColorPair& pair : m_colors)
            (*m_colorsDict)[pair.propertyKey] = pair.color;
    }
    return *m_colorsDict;
}
}
