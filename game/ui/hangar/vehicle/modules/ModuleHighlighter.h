#pragma once

#include "engine/base/Enum.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class DrawnMesh;
class FieldList;
class Material;
class SceneObject;
}

namespace KV
{
enum class ModuleType : int;

ENGINE_ENUM(ModuleSwitchType, None = 0, SwitchShader = 1, SwitchModels = 2)

/// How one module is marked on a vehicle's model: its objects appear, or they are drawn with a hologram material.
struct ModuleHighlighter
{
    ModuleType type{};
    ModuleSwitchType switchType = ModuleSwitchType::SwitchModels;
    std::vector<engine::Ref<engine::SceneObject>> models;

    void ActivateModels(bool active) const;
    void ChangeMats(const engine::Ref<engine::Material>& material) const;
    std::vector<engine::Ref<engine::DrawnMesh>> ModuleRenderers() const;
    void Fields(engine::FieldList& fields);
};
}
