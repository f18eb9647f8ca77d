#pragma once

#include "engine/base/Object.h"

namespace engine
{
class Mesh;

/// A part that shows a mesh. A collider without a mesh of its own takes it.
class IMeshed
{
public:
    virtual ~IMeshed() = default;
    virtual Ref<Mesh> TheMesh() const = 0;
};
}
