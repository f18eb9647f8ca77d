/*
 * Publishes the wind settings as global shader values when the component is activated, and
 * switches both bending keywords off when it is deactivated. The globals are shared, so of several
 * such components the last one to write wins.
 */
#include "game/fx/world/WindSettings.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/CameraView.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WindSettings)

void WindSettings::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("windMap", m_windMap)("mainBending", m_mainBending)("detailBending", m_detailBending);
    fields("bigSpeed", m_bigSpeed)("bigAmplitude", m_bigAmplitude)("bigFrequency", m_bigFrequency);
    fields("smallSpeed", m_smallSpeed)("smallAmplitude", m_smallAmplitude)("smallFrequency", m_smallFrequency);
}

// Takes a snapshot: turning the object or changing a field afterwards has no effect on the shaders
// until this runs again.
void WindSettings::SetWindParams() const
{
    constexpr float bigScale = 0.1f;
    Material& globals = Material::Globals();
    Vec3 forward = Here().Forward();
    globals.SetVector("_WindDirection", {forward.x, forward.y, forward.z, 0});
    globals.SetTexture("_WindMap", m_windMap);
    globals.SetFloat("_WindBigSpeed", m_bigSpeed);
    // The big wave's amplitude and frequency are set ten times larger than the shader gets them:
    // the default amplitude 0.2 arrives as 0.02, the frequency 0.02 as 0.002. The small wave is
    // passed unscaled.
    globals.SetFloat("_WindBigAmplitude", m_bigAmplitude * bigScale);
    globals.SetFloat("_WindBigFrequency", m_bigFrequency * bigScale);
    globals.SetFloat("_WindSmallSpeed", m_smallSpeed);
    globals.SetFloat("_WindSmallAmplitude", m_smallAmplitude);
    globals.SetFloat("_WindSmallFrequency", m_smallFrequency);
    globals.SetKeyword("_WIND_MAINBENDING", m_mainBending);
    globals.SetKeyword("_WIND_DETAILBENDING", m_detailBending);
}

// Only the keywords are reset; direction, map and numbers stay in the globals until the next
// SetWindParams.
void WindSettings::StepDeactivate()
{
    Material::Globals().SetKeyword("_WIND_MAINBENDING", false);
    Material::Globals().SetKeyword("_WIND_DETAILBENDING", false);
}

void WindSettings::DrawGizmos(Gizmos& gizmos) const
{
    constexpr float arrowLength = 4;
    gizmos.Color = {0, 1, 1};
    gizmos.Pose = PoseOf(Here());
    gizmos.Arrow(arrowLength);
}
}
