/*
 * Moves the light's reach back and forth between two limits, computed from the clock alone in each
 * frame.
 */
#include "game/fx/world/PulsingRangeLight.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Light.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PulsingRangeLight)

void PulsingRangeLight::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("minRange", m_minRange)("maxRange", m_maxRange)("speed", m_speed);
}

void PulsingRangeLight::StepCreate()
{
    m_light = Here().Get<Light>();
    if (m_light)
        return;
    Log::Error("PulsingRangeLight needs a Light", this);
    SwitchOn(false);
}

void PulsingRangeLight::StepFrame()
{
    float width = m_maxRange - m_minRange;
    // With limits 2 and 5 and speed 1, way runs from 0 to 6. At time 4 the smaller of 4 and 6 - 4
    // is 2, so the reach is 4. Equal limits bypass Repeat, whose period would be zero.
    float way = width == 0 ? 0 : Repeat(float(m_speed * Time().Time()), 2 * width);
    m_light->Reach = m_minRange + std::min(way, 2 * width - way);
}
}
