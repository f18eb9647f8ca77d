#pragma once

#include "engine/base/Global.h"
#include "engine/scene/Component.h"

namespace engine
{
class Mesh;
}

namespace KV
{
/// Shows a plant with a copy of its mesh that the wind can bend. All plants of one mesh share the copy, which is freed
/// with its last user.
class Foliage final : public engine::Component
{
public:
    /// Writes the bend factors into the mesh that its object shows.
    void AdjustMesh();
    /// Blue says how much a vertex bends, by its height; alpha how much it flutters, by its distance from the origin.
    static void CalculateBendFactor(engine::Mesh& mesh);

    void StepActivate() override;
    void StepDeactivate() override;

private:
    static engine::Ref<engine::Mesh> ModifiedMesh(const engine::Mesh& mesh);

    static inline engine::Global<std::map<uint64_t, engine::Weak<engine::Mesh>>>
        m_storedMeshes;   // by the source's serial number
    engine::Ref<engine::Mesh> m_source;
};
}
