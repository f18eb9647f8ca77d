#pragma once

#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

namespace engine
{
struct NavHole;

/// A box-shaped obstacle. While it is live and carves the mesh, paths lead around it.
class NavObstacle final : public Component
{
public:
    void Fields(FieldList& fields) override;

    Vec3 Centre;   // local to the object
    Vec3 Size{1, 1, 1};
    bool Carve = false;

    NavHole Hole() const;

    void StepActivate() override;
    void StepDeactivate() override;
};
}
