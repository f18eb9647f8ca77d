/*
 * Exchanges named children for instances of templates when the object starts. Reset prepares the
 * list from the present children, with the templates left to fill in, and StepStart works through
 * it.
 */
#include "game/fx/props/ReplaceSubMeshWithPrefab.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ReplaceSubMeshWithPrefab)

void PrefabReplacement::Fields(FieldList& fields) { fields("childName", childName)("prefab", prefab); }

void ReplaceSubMeshWithPrefab::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("replacements", replacements);
}

void ReplaceSubMeshWithPrefab::Reset()
{
    replacements.clear();
    // Children that share a name get one entry between them.
    for (const Ref<SceneObject>& child : Here().Children())
        if (!std::ranges::count(replacements, child->Name, &PrefabReplacement::childName))
            replacements.push_back({child->Name});
}

void ReplaceSubMeshWithPrefab::StepStart()
{
    // An entry without a child or a template is skipped, and the child stays.
    for (const auto& [childName, prefab] : replacements)
        if (Ref<SceneObject> child = Here().Find(childName); child && prefab)
        {
            Placement placement{child->LocalPosition(), child->LocalTurn(), child->Parent()};
            // Placement carries no scale, so it is copied separately.
            Here().TheServices().Create(prefab, placement)->SetLocalScale(child->LocalScale());
            // Comes last, since placement and scale are read from the child.
            Destroy(child);
        }
}
}
