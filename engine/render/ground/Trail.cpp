/*
 * Records where its object has been and turns the path into billboards, one between two
 * neighbouring places. StepActivate starts the list afresh, StepLate drops expired places at the
 * front and appends at the back, and AddSprites just reads it.
 */
#include "engine/render/ground/Trail.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Live.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

namespace engine
{
ENGINE_CLASS(Trail)

void Trail::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("time", m_time)("width", m_width)("color", m_colour)("light", m_isLight);
}

void Trail::StepActivate()
{
    m_places = {{Here().Position(), Time().Time()}};   // a pooled object begins somewhere else
    Live<Trail>().Add(*this);
}

void Trail::StepDeactivate() { Live<Trail>().Remove(*this); }

void Trail::StepLate()
{
    double now = Time().Time();
    // Times rise towards the back, so the loop can stop at the first place that is young enough.
    while (!m_places.empty() && m_places.front().time < now - m_time)
        m_places.pop_front();
    Vec3 here = Here().Position();
    // The emptiness test must come first, because back() needs an entry.
    if (m_places.empty() || Distance(m_places.back().place, here) > 0.05f)
        m_places.push_back({here, now});
}

void Trail::AddSprites(BillboardList& sprites) const
{
    double now = Time().Time();
    for (size_t i = 1; i < m_places.size(); ++i)
    {
        // 1 for a new place, 0 for one about to expire. With 0.2 s, a place 0.1 s old has 0.5: 65%
        // of the width and half the alpha.
        float share = 1 - Limit01(float(now - m_places[i].time) / std::max(m_time, 0.01f));
        Billboard sprite{
            .From = m_places[i - 1].place, .To = m_places[i].place, .Size = m_width * (0.3f + 0.7f * share)};
        sprite.Tint = m_colour;
        sprite.Tint.a *= share;
        sprite.Look = BillboardLook::Spark;
        sprite.IsLight = m_isLight;
        sprites.push_back(sprite);
    }
}
}
