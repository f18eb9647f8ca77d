#pragma once

#include "engine/scene/SceneObject.h"

namespace KV
{
/// Fills a reference that is still empty with the first of the paths that exists below the model.
inline void FindPart(engine::Ref<engine::SceneObject>& part, const engine::SceneObject& model,
    std::initializer_list<std::string_view> paths)
{
    for (std::string_view path : paths)
        if (!part)
            part = model.Find(path);
}
}
