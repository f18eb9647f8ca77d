/*
 * Passes the zoom weight on to the volumes and controls the depth of field of one chosen volume.
 */
#include "game/fx/world/PostProcessingZoom.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/PostVolume.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PostProcessingZoom)

void PostProcessingZoom::Fields(FieldList& fields)
{
    PostProcessingQualityChanger::Fields(fields);
    fields("m_volumeWithDof", m_volumeWithDof);
}

void PostProcessingZoom::SetWeight(float weight)
{
    // The exchange yields the old state, so SetEnabled runs only when the weight leaves or reaches
    // zero: for 0, 0.3, 0.7, 0 it is called at 0.3 and at the last 0.
    if (std::exchange(m_isEnabled, weight > 0) != (weight > 0))
        SetEnabled(m_isEnabled);
    for (const auto* levels : {&m_anyPlatform, &m_pcOnly})
        for (const QualityLevelSettings& level : *levels)
            level.volume->Weight = weight;
}

// Both the volume and its Dof may be missing, and the two setters below then do nothing.
bool PostProcessingZoom::HasDof() const { return m_volumeWithDof && m_volumeWithDof->Dof; }

void PostProcessingZoom::SetDofEnabled(bool isEnabled)
{
    if (HasDof())
        m_volumeWithDof->Dof->Active = isEnabled;
}

void PostProcessingZoom::SetDistance(float distance)
{
    if (HasDof())
        m_volumeWithDof->Dof->FocusDistance = distance;
}
}
