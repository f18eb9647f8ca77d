#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine
{
class DrawnMesh;
class GroundShape;
class Mesh;

/// Strews small things over the ground. They are only to be seen, and are merged into tiles, since each single thing
/// would cost more than its triangles. Without a window nothing is made.
class Scatter final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepStart() override;

private:
    /// Things that stand on the ground; nothing grows through them.
    void FindTaken();
    bool IsFree(Vec2 place) const;
    void AddThing(MeshData& tile, const GroundShape& ground, Vec2 place, uint32_t number) const;

    Ref<DrawnMesh> m_ground;   // the scene's when left out
    std::vector<Ref<Mesh>> m_meshes;
    float m_density = 1;   // on 100 square metres
    float m_patches = 0;   // metres from one clump to the next; 0 for an even spread
    float m_share = 0.4f;   // of the ground that the clumps cover
    Vec2 m_scale{0.7f, 1.3f};
    float m_steepest = 30;   // degrees
    float m_tile = 30;   // metres
    float m_farthest = 60;
    bool m_lightsFlat = false;   // plants take the light of the ground: their own facets would flicker
    bool m_castsShadows = false;
    int m_seed = 1;

    std::vector<Bounds> m_taken;
};
}
