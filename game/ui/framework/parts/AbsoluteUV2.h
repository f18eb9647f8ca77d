#pragma once

#include "engine/widgets/MeshModifier.h"

namespace KV
{
/// Gives every vertex of a graphic uv2 coordinates that run from 0 to 1 across it, wherever its sprite lies in the
/// atlas. An axis without extent gets 0.
class AbsoluteUV2 final : public engine::MeshModifier
{
public:
    void ModifyMesh(std::span<engine::WidgetMesh::Vertex> vertices) const override;
};
}
