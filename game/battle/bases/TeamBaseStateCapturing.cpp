/*
 * Shows how far a base has been captured by turning the barrier and passing the fill to the
 * materials.
 */
#include "game/battle/bases/TeamBaseStateCapturing.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TeamBaseStateCapturing)

void TeamBaseStateCapturing::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("renderers", m_renderers)("barrierRotationRoot", m_barrierRotationRoot);
    fields("circleEffectRenderer", m_circleEffectRenderer);
}

// Expects a fill from 0 to 1, where 1 is a full turn. Counterclockwise, a fill of 0.25 gives an
// angle of -90 degrees.
void TeamBaseStateCapturing::SetProgress(float fill, bool clockwise)
{
    float direction = clockwise ? 1 : -1;
    m_barrierRotationRoot->SetLocalAngles({0, 360 * fill * direction, 0});
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        renderer->OwnMaterial().SetFloat("_Progress", fill);
    Material& circle = m_circleEffectRenderer->OwnMaterial();
    circle.SetFloat("_Percent", fill);
    // The circle's shader gets the opposite sign of the barrier's rotation.
    circle.SetFloat("_Direction", -direction);
}
}
