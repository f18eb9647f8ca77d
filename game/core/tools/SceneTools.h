#pragma once

#include "engine/resources/Layers.h"
#include "engine/scene/SceneObject.h"

namespace KV
{
/// Finds an object by path, or else the first descendant of that name, depth first.
engine::Ref<engine::SceneObject> FindRecursively(const engine::SceneObject& above, const std::string& name);
/// One for each branch: what the path leads to ends the search there.
std::vector<engine::Ref<engine::SceneObject>> FindRecursivelyArray(
    const engine::SceneObject& above, const std::string& name);

/// For the object and everything below. What is on an ignored layer stays there.
void SetLayer(engine::SceneObject& object, int layer, engine::LayerMask ignore = {});
}
