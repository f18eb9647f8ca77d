#pragma once

#include "engine/meshes/MeshData.h"
#include "engine/render/Billboard.h"
#include "engine/scene/Component.h"

namespace engine
{
class Camera;
class Material;
class Mesh;

/// Poses and colours for instanced drawing. They are uploaded once, so the list never changes.
class InstanceList final : public Object
{
public:
    InstanceList(std::vector<MeshPose> poses, std::vector<Vec4> colours)
        : Poses(std::move(poses)),
          Colours(std::move(colours))
    {
    }

    const std::vector<MeshPose> Poses;
    const std::vector<Vec4> Colours;   // none, or one for each pose
};

/// A mesh that is drawn once, without a scene object.
struct DrawCall
{
    Ref<Mesh> Shape;
    Ref<Material> Look;
    MeshPose Pose;
    int Layer = 0;
    bool CastsShadows = false;
    bool ReceivesShadows = true;

    /// With a list the mesh is drawn at its first InstanceCount poses instead, and the caller does the culling. The
    /// material needs the shader "Dustline/Instanced".
    Ref<InstanceList> Instances;
    int InstanceCount = 0;
};

/// The view of one camera for one frame, just before it is drawn.
class CameraView
{
public:
    /// Calls every live ViewListener.
    CameraView(const Camera& camera, float aspect);

    const Camera& TheCamera() const { return m_camera; }
    Vec3 Eye() const;
    /// Frustum test of a bounding sphere.
    bool Sees(Vec3 centre, float radius) const;

    std::vector<DrawCall> Calls;
    BillboardList Sprites;

private:
    const Camera& m_camera;
    float m_aspect;
};

/// A component that adds to each camera's picture, or turns towards the camera first. It is never called without a
/// drawer. Classes that override the two steps call these.
class ViewListener : public Component
{
public:
    virtual void BeforeDrawing(CameraView& view) = 0;

    void StepActivate() override;
    void StepDeactivate() override;
};

MeshPose PoseOf(const SceneObject& object);
}
