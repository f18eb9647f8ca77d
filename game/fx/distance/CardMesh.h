#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class FieldList;
class Mesh;
class SceneObject;
}

namespace KV
{
/// A flat picture of an object, in its card's space.
struct CardMesh
{
    std::vector<engine::Vec3> vertices;
    std::vector<engine::Vec2> uv;
    std::vector<uint32_t> indices;

    /// Returns no mesh when vertices, texture coordinates and indices are inconsistent.
    engine::Ref<engine::Mesh> Build(std::string name) const;
    void Fields(engine::FieldList& fields);
};
using ImpostorMesh = CardMesh;

/// Turns a card about an up axis until it faces the eye, and returns its local yaw, from 0 up to 360.
float TurnCardTowards(engine::SceneObject& card, engine::Vec3 upAxis, engine::Vec3 eye);
}
