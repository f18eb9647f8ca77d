/*
 * Stores a decal's settings and shows its box to an editor. The bounds and the gizmo use the same
 * box around the local origin, set in the world by the object's pose, so a change to one must be
 * made to the other.
 */
#include "game/fx/ground/SimpleDecal.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/CameraView.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SimpleDecal)

void SimpleDecal::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("material", material)("sprite", sprite)("maxAngle", maxAngle)("pushDistance", pushDistance);
    fields("affectedLayers", affectedLayers)("affectedObjects", affectedObjects)("decalType", decalType);
    fields("oldMatrix", oldMatrix)("oldScale", oldScale);
}

Bounds SimpleDecal::GetBounds() const { return PoseOf(Here()).ToWorld(Bounds::Around({}, Vec3::One)); }

void SimpleDecal::DrawGizmos(Gizmos& gizmos) const
{
    // The pose is set even when nothing is selected, but the box is drawn only for a selected
    // object.
    gizmos.Pose = PoseOf(Here());
    if (gizmos.IsSelected)
        gizmos.Box(Bounds::Around({}, Vec3::One));
}
}
