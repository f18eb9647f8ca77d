#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "engine/meshes/MeshData.h"
#include "game/fx/scatter/ScatterTool.h"

namespace engine
{
class FieldList;
class SceneObject;
class Template;
}

namespace KV
{
class PointCloud;

/// One place where a copy may stand.
struct Replica
{
    engine::Vec2 uv;
    engine::Vec3 position;
    engine::Vec3 normal = engine::Vec3::Up;
    engine::Colour color{0.5f, 0.5f, 0.5f};
    engine::Rotation rotation;   // before the tilt and the random angles
    engine::Vec3 posOffset;
    engine::Vec3 rotOffset;   // angles
    engine::Rotation rotationPost;
    engine::Vec3 scale = engine::Vec3::One;
    bool visibility = false;
    int numPrototype = -1;
    engine::Bounds bound;   // of its prototype
    engine::Ref<engine::SceneObject> clone;

    engine::Vec3 positionPost() const { return position + posOffset; }
    engine::MeshPose Pose() const { return {positionPost(), rotationPost, scale}; }
};

/// For position, angles and scale each: a fixed part, and the range of a random one.
struct RandomParams
{
    engine::Vec3 offset, minPos, maxPos;
    engine::Vec3 rotation, minRotation{0, -180, 0}, maxRotation{0, 180, 0};
    engine::Vec3 scale = engine::Vec3::One, minScale = engine::Vec3::One, maxScale = engine::Vec3::One;
    bool uniformScale = false;   // all three axes as x

    void Fields(engine::FieldList& fields);
};

struct Prototype
{
    engine::Ref<engine::Template> prefab;
    int weight = 100;
    RandomParams rndParams;   // stored only: the replicator's own are used

    void Fields(engine::FieldList& fields);
};

/// What both replicators do: one replica for each point of a cloud, with a prototype and a random pose.
class ReplicatorBase : public ScatterTool
{
public:
    std::vector<Prototype> prototypes;
    RandomParams rndParams;
    bool vertColorBlending = false;   // shows replicas whose colour is near vertColor
    engine::Colour vertColor;
    float vertColorRange = 0.2f;
    bool blendNormal = true;   // tilts each from `vector` towards its normal, by normalBlend
    engine::Vec3 vector = engine::Vec3::Up;
    float normalBlend = 1;

    // Results
    std::vector<Replica> replicas;
    int hidden = 0;
    bool needUpdate = false;   // editing tools set it when the settings changed

    void HiddenCount();
    /// Picks a random prototype for each replica, by weight.
    void DefinePrototypes();
    /// Whether all four channels are within the range of the colour.
    static bool ColorToMask(engine::Colour vColor, engine::Colour color, float range);

    void Fields(engine::FieldList& fields) override;

protected:
    void PointToReplicas(const PointCloud& cloud);
    void ShowByVertexColor();
    /// Seeds the generator and randomises the poses. The random scale multiplies the current one.
    void DrawPoses();
};
}
