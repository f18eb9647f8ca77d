/*
 * Gathers the scene's gizmo sources before drawing and lets each live one add its lines to the
 * view's sprites, telling it whether it lies within the selection.
 */
#include "game/fx/gizmos/GizmoView.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/fx/gizmos/Gizmos.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GizmoView)

void GizmoView::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("selection", Selection);
}

void GizmoView::BeforeDrawing(CameraView& view)
{
    std::vector<Ref<IGizmoSource>> selected;
    if (Selection)
        selected = Selection->AllBelow<IGizmoSource>(Inactive::Skip);
    for (const Ref<IGizmoSource>& source : FindAll<IGizmoSource>(Inactive::Skip))
    {
        // Each source gets fresh Gizmos, so a colour or pose set by one does not carry over to the
        // next.
        Gizmos gizmos(view.Sprites, std::ranges::count(selected, source) > 0);
        if (source.As<Component>()->IsLive())
            source->DrawGizmos(gizmos);
    }
}
}
