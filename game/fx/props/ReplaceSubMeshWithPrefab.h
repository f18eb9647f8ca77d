#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
struct PrefabReplacement
{
    std::string childName;
    engine::Ref<engine::Template> prefab;

    void Fields(engine::FieldList& fields);
};

/// Replaces named children of a model by objects from templates when the scene starts.
class ReplaceSubMeshWithPrefab final : public engine::Component
{
public:
    std::vector<PrefabReplacement> replacements;

    /// Lists each name of its children once, without a template.
    void Reset();

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
};
}
