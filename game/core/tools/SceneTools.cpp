#include "game/core/tools/SceneTools.h"

using namespace engine;

namespace KV
{
Ref<SceneObject> FindRecursively(const SceneObject& above, const std::string& name)
{
    if (Ref<SceneObject> found = above.Find(name))
        return found;
    for (const Ref<SceneObject>& child : above.Children())
        if (Ref<SceneObject> found = FindRecursively(*child, name))
            return found;
    return {};
}

std::vector<Ref<SceneObject>> FindRecursivelyArray(const SceneObject& above, const std::string& name)
{
    if (Ref<SceneObject> found = above.Find(name))
        return {found};
    std::vector<Ref<SceneObject>> all;
    for (const Ref<SceneObject>& child : above.Children())
        for (Ref<SceneObject>& found : FindRecursivelyArray(*child, name))
            all.push_back(std::move(found));
    return all;
}

void SetLayer(SceneObject& object, int layer, LayerMask ignore)
{
    if (!ignore.Has(object.Layer))
        object.Layer = layer;
    object.ForEachChild([&](SceneObject& child) { SetLayer(child, layer, ignore); });
}
}
