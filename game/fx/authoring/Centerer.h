#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
class DrawnMesh;
}

namespace KV
{
/// Moves meshes until their bounds are centred on its object, in x and y.
class Centerer final : public engine::Component
{
public:
    std::vector<engine::Ref<engine::DrawnMesh>> renderers;
    engine::Vec3 center;   // of the last CalcCenter

    void CalcCenter();
    void AlignObjects();

    void Fields(engine::FieldList& fields) override;
};
}
