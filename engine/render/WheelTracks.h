#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
class GroundShape;

/// Old tracks of cars on the ground. Without a window nothing is made.
class WheelTracks final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepStart() override;

private:
    void AddTrack(MeshData& mesh, const GroundShape& ground, Vec2 start, uint32_t seed) const;

    Ref<DrawnMesh> m_ground;   // the scene's when left out
    int m_count = 30;
    float m_length = 50;   // the longest, in metres
    float m_farthest = 80;
    int m_seed = 1;
};
}
