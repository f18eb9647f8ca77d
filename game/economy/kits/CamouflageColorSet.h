#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Math.h"
#include "game/interfaces/data/FXLocation.h"

namespace engine
{
class FieldList;
}

namespace KV
{
/// One colour of a material, by the name of its property.
class PropertyKeyColorPair final
{
public:
    std::string propertyKey;
    engine::Colour color;

    void Fields(engine::FieldList& fields);
};

/// The colours of a camouflage on maps of one landscape.
class CamouflageColorSet final
{
public:
    using Colors = engine::OrderedMap<std::string, engine::Colour>;

    std::string name = "new_set";

    FXLocation Location() const { return m_location; }
    const std::vector<PropertyKeyColorPair>& Pairs() const { return m_colors; }
    const Colors& ColorsDict() const;   // a later pair replaces one with the same key

    void Fields(engine::FieldList& fields);

private:
    FXLocation m_location = FXLocation::Common;
    std::vector<PropertyKeyColorPair> m_colors;
    mutable std::optional<Colors> m_colorsDict;
};
}
