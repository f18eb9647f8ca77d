/*
 * Overrides the global shadow distance in two ways. ShadowDistance does it when the current
 * quality level has the configured name, and checks again at each level change;
 * ShadowDistanceSwitcher does it regardless of the level. Both remember the distance they found
 * and can put it back when destroyed.
 */
#include "game/fx/world/ShadowDistance.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShadowDistance)
ENGINE_CLASS(ShadowDistanceSwitcher)

void ShadowDistance::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("qualityName", m_qualityName)("shadowDistance", m_shadowDistance)("restoreOnDestroy", m_restoreOnDestroy);
}

void ShadowDistance::StepStart()
{
    Dispatcher::Subscribe(EventId::QualityLevelChanged, Bind<&ShadowDistance::OnQualityLevelChanged>(this));
    UpdateShadowDistance();
}

void ShadowDistance::UpdateShadowDistance()
{
    // Has to be read before the distance is set below, or it would hold this component's own
    // value. Each level change reads it anew.
    m_oldDistance = Quality::ShadowDistance();
    auto level = size_t(Quality::Level());
    // A negative level becomes a huge size_t, so this one comparison guards the index at both
    // ends.
    if (level < Quality::Names().size() && Quality::Names()[level] == m_qualityName)
        Quality::SetShadowDistance(m_shadowDistance);
}

void ShadowDistance::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::QualityLevelChanged, Bind<&ShadowDistance::OnQualityLevelChanged>(this));
    // The optional is still empty if the component is destroyed before StepStart ran; then there
    // is nothing to restore.
    if (m_restoreOnDestroy && m_oldDistance)
        Quality::SetShadowDistance(*m_oldDistance);
}

void ShadowDistanceSwitcher::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("shadowDistance", m_shadowDistance);
}

void ShadowDistanceSwitcher::StepCreate()
{
    m_storedShadowDistance = Quality::ShadowDistance();
    Quality::SetShadowDistance(m_shadowDistance);
}

void ShadowDistanceSwitcher::StepDestroy() { Quality::SetShadowDistance(m_storedShadowDistance); }
}
