/*
 * Applies one highlighter entry to the objects it lists, by switching them on or off or by giving
 * their meshes one material. The caller chooses between the two, as switchType is just stored
 * here.
 */
#include "game/ui/hangar/vehicle/modules/ModuleHighlighter.h"

#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/modules/ModuleType.h"

using namespace engine;

namespace KV
{
void ModuleHighlighter::Fields(FieldList& fields) { fields("type", type)("switchType", switchType)("models", models); }

void ModuleHighlighter::ActivateModels(bool active) const
{
    for (const Ref<SceneObject>& model : models)
        model->SetActive(active);
}

// The former materials are not kept, so a caller that wants them back must save them first.
void ModuleHighlighter::ChangeMats(const Ref<Material>& material) const
{
    for (const Ref<DrawnMesh>& renderer : ModuleRenderers())
        renderer->SetSharedMaterial(material);
}

std::vector<Ref<DrawnMesh>> ModuleHighlighter::ModuleRenderers() const
{
    std::vector<Ref<DrawnMesh>> renderers;
    // Objects without a DrawnMesh are passed over, so the result can be shorter than models.
    for (const Ref<SceneObject>& model : models)
        if (Ref<DrawnMesh> renderer = model->Get<DrawnMesh>())
            renderers.push_back(renderer);
    return renderers;
}
}
