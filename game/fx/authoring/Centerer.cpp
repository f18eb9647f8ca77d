/*
 * Shifts a group of meshes together, so that their arrangement among themselves is kept.
 */
#include "game/fx/authoring/Centerer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Centerer)

void Centerer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("renderers", renderers);
}

void Centerer::CalcCenter()
{
    // Starting from a real box keeps the origin out of the union. Without renderers the offset
    // becomes zero.
    Bounds all = renderers.empty() ? Bounds::Around(Here().Position(), {}) : renderers[0]->WorldBounds();
    for (const Ref<DrawnMesh>& renderer : renderers)
        all = all.With(renderer->WorldBounds());
    // Taking its own z leaves the depth of the meshes unchanged.
    center = {all.Centre().x, all.Centre().y, Here().Position().z};
}

void Centerer::AlignObjects()
{
    CalcCenter();
    Vec3 offset = Here().Position() - center;
    for (const Ref<DrawnMesh>& renderer : renderers)
        renderer->Here().SetPosition(renderer->Here().Position() + offset);
}
}
