/*
 * Registers the marker's colours, ray switches, size and shape as named fields after those of the
 * component, so that they can be set from outside; nothing here reads them.
 */
#include "game/ui/battle/map/MinimapCornerHighlight.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MinimapCornerHighlight)

void MinimapCornerHighlight::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("selectedColor", m_selectedColor)("normalColor", m_normalColor);
    fields("xRayColor", m_xRayColor)("yRayColor", m_yRayColor)("zRayColor", m_zRayColor);
    fields("drawRaysOnSelected", m_drawRaysOnSelected)("revertRays", m_revertRays);
    fields("size", m_size)("drawSphereNotCube", m_drawSphereNotCube);
}
}
