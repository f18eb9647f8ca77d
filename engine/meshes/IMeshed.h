#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Mesh;

/// A component that shows a mesh. A MeshShape without its own mesh uses it.
class IMeshed
{
public:
    virtual ~IMeshed() = default;
    virtual Ref<Mesh> TheMesh() const = 0;
};
}
