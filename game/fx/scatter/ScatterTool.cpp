/*
 * Draws a preview of scattered points as lines, each one normal long. Nothing is drawn unless
 * showGizmos is Always, or is Selected while the object is selected; an empty buffer draws
 * nothing.
 */
#include "game/fx/scatter/ScatterTool.h"

#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void ScatterTool::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("showGizmos", showGizmos)("gizmoColor", gizmoColor)("randomSeed", randomSeed);
}

bool ScatterTool::ShowsPreview(const Gizmos& gizmos) const
{
    return showGizmos == GizmosDrawing::Always || (showGizmos == GizmosDrawing::Selected && gizmos.IsSelected);
}

void ScatterTool::DrawGizmos(Gizmos& gizmos) const
{
    if (!ShowsPreview(gizmos))
        return;
    gizmos.Color = gizmoColor;
    for (auto [position, normal] : m_pointBuffer)
        gizmos.Line(position, position + normal);
}
}
