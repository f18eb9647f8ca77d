#pragma once

#include "engine/resources/Layers.h"
#include "engine/scene/SceneObject.h"

namespace KV
{
/// Finds an object by path, or else the first descendant of that name, depth first.
engine::Ref<engine::SceneObject> FindRecursively(const engine::SceneObject& above, const std::string& name);
/// Returns all objects that the path leads to from `above` or its descendants. The search does not go on below an
/// object where the path matches.
std::vector<engine::Ref<engine::SceneObject>> FindRecursivelyArray(
    const engine::SceneObject& above, const std::string& name);

/// Returns the first descendant of this name, testing each child and its descendants before the next child.
engine::Ref<engine::SceneObject> GetObjectByNameInChildren(
    const engine::Ref<engine::SceneObject>& above, const std::string& name);

/// Returns the object's name for log lines, or "Null" when it is absent or destroyed.
inline std::string GetName(const engine::Ref<engine::SceneObject>& object) { return object ? object->Name : "Null"; }
/// The same for a component, with "NULL".
inline std::string GetName(const engine::Ref<engine::Component>& part) { return part ? part->Here().Name : "NULL"; }
/// Returns the names from the root down, as "A/B/C", or "(null)".
std::string GetFullTransformName(const engine::Ref<engine::SceneObject>& object);

/// Activates or deactivates the objects that still exist.
void SetObjectsActivity(const std::vector<engine::Ref<engine::SceneObject>>& objects, bool active);
/// The object has no children afterwards; they are deleted at the end of the frame.
void DestroyChildren(engine::SceneObject& object);

/// Sets the layer of the object and its descendants, except for those that are on an ignored layer.
void SetLayer(engine::SceneObject& object, int layer, engine::LayerMask ignore = {});
/// An unknown name sets bit 31. To exclude layers from a mask: `mask & ~GetLayerMask(names)`.
engine::LayerMask GetLayerMask(const std::vector<std::string>& layerNames);
/// Logs the name and number of each layer in the mask.
void ShowMaskLayers(const std::string& maskName, engine::LayerMask mask);
}
