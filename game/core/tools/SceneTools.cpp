/*
 * Walks the scene hierarchy to find objects, spell out their paths, and change their activity,
 * layers or children. The searches go depth first and give an empty reference or list when nothing
 * matches. FindRecursively() and FindRecursivelyArray() resolve a path anew from each object they
 * visit, while GetObjectByNameInChildren() compares single names.
 */
#include "game/core/tools/SceneTools.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

using namespace engine;

namespace KV
{
Ref<SceneObject> FindRecursively(const SceneObject& above, const std::string& name)
{
    // The path is tried from this object before any child is searched, so a match from here wins
    // over one that starts deeper.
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

Ref<SceneObject> GetObjectByNameInChildren(const Ref<SceneObject>& above, const std::string& name)
{
    if (!above)
        return {};
    // The order differs from FindRecursively(): if the children are A, which holds an X, and then
    // another X, this returns the X inside A.
    for (const Ref<SceneObject>& child : above->Children())
        if (Ref<SceneObject> found = child->Name == name ? child : GetObjectByNameInChildren(child, name))
            return found;
    return {};
}

std::string GetFullTransformName(const Ref<SceneObject>& object)
{
    if (!object)
        return "(null)";
    // Recurses only while there is a parent, so "(null)" stands alone and is never part of a
    // longer path.
    return object->Parent() ? GetFullTransformName(object->Parent()) + "/" + object->Name : object->Name;
}

void SetObjectsActivity(const std::vector<Ref<SceneObject>>& objects, bool active)
{
    for (const Ref<SceneObject>& object : objects)
        if (object)
            object->SetActive(active);
}

void DestroyChildren(SceneObject& object)
{
    for (const Ref<SceneObject>& child : object.Children())
        Destroy(child);
}

void SetLayer(SceneObject& object, int layer, LayerMask ignore)
{
    // An ignored layer protects only the object itself. The walk goes on below it, so its children
    // still change unless their own layers are ignored.
    if (!ignore.Has(object.Layer))
        object.Layer = layer;
    object.ForEachChild([&](SceneObject& child) { SetLayer(child, layer, ignore); });
}

LayerMask GetLayerMask(const std::vector<std::string>& layerNames)
{
    LayerMask mask;
    for (const std::string& name : layerNames)
        mask = mask | Layers::Mask({name});
    return mask;
}

void ShowMaskLayers(const std::string& maskName, LayerMask mask)
{
    // The number is logged as signed, so a mask with bit 31 set appears as negative.
    Log::Info(Format("Layers for mask '{0} ({1})':", maskName, int(mask.bits)));
    // Covers all 32 bits, including bit 31, which GetLayerMask() sets for an unknown name.
    for (int layer = 0; layer < 32; ++layer)
        if (mask.Has(layer))
            Log::Info(Format("{0} ({1})", Layers::Name(layer), layer));
}
}
