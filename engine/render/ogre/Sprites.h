#pragma once

#include "engine/render/Billboard.h"
#include "engine/render/ogre/Item.h"

namespace engine
{
struct Surroundings;

/// All sprites of a frame as one shape, the farthest first.
class Sprites
{
public:
    explicit Sprites(const Shaders& shaders);
    /// None when there is nothing to draw.
    Item* Build(BillboardList& sprites, Vec3 eye, Vec3 forward, const Surroundings& light);

private:
    struct Corner;
    void Upload(const std::vector<Corner>& corners);

    Item m_item;
    Ogre::VertexData m_vertices;
    Ogre::IndexData m_indices;
    size_t m_capacity = 0;
};
}
