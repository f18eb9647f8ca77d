/*
 * Holds the mask and fill materials of an outline and sets how they are tested against depth.
 * Loading applies the stored mode to both materials. Width and colour are not stored here but read
 * from and written to the fill material, so they change for everything that draws with it.
 */
#include "game/fx/materials/OutlinerSO.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(OutlinerSO)

void OutlinerSO::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("_maskMaterial", maskMaterial)("_fillMaterial", fillMaterial)("_outlineMode", m_outlineMode);
}

void OutlinerSO::ApplyOutlineMode(OutlineMode mode)
{
    constexpr int visible = 4, hidden = 5, always = 8;
    // Indexed by the mode's value, so the rows must keep the order of the enumeration.
    // SilhouetteOnly is 4 and takes the last row: 4 for the mask, 5 for the fill.
    constexpr std::pair<int, int> maskAndFill[] = {
        {always, always}, {always, visible}, {always, hidden}, {visible, always}, {visible, hidden}};
    // A stored value outside the enumeration would read past the table.
    if (!isValid() || !IsMember(mode))
        return;
    maskMaterial->SetInt("_ZTest", maskAndFill[int(mode)].first);
    fillMaterial->SetInt("_ZTest", maskAndFill[int(mode)].second);
}

// Without a fill material the width reads as 5 and the colour as red, and the setters do nothing.
float OutlinerSO::outlineWidth() const { return fillMaterial ? fillMaterial->GetFloat("_OutlineWidth") : 5; }
Colour OutlinerSO::outlineColor() const
{
    return fillMaterial ? fillMaterial->GetColour("_OutlineColor") : Colour::Red;
}

void OutlinerSO::SetOutlineWidth(float width)
{
    if (fillMaterial)
        fillMaterial->SetFloat("_OutlineWidth", width);
}

void OutlinerSO::SetOutlineColor(Colour color)
{
    if (fillMaterial)
        fillMaterial->SetColour("_OutlineColor", color);
}
}
