#include "engine/scene/inject/Making.h"

#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"

namespace engine
{
namespace
{
Making* innermost = nullptr;
}

Making::Making(Services& services) : m_services(services), m_outer(innermost) { innermost = this; }

Making::~Making()
{
    if (innermost == this)   // an exception left the request
        innermost = m_outer;
}

void Making::Add(Component& part, std::vector<InjectedBase*> members)
{
    m_parts.push_back({&part, std::move(members)});
}

void Making::Finish()
{
    for (Part& part : m_parts)
        World::Guard("injection failed", part.part, [&] {
            m_services.Fill(*part.part, part.members);
            part.part->Inject(m_services);
        });

    innermost = m_outer;
    for (const Part& part : m_parts)
        m_ready.push_back(part.part);   // after the dependencies that were created for it
    if (m_outer)
    {
        m_outer->m_ready.insert(m_outer->m_ready.end(), m_ready.begin(), m_ready.end());
        return;
    }

    // A StepCreate that creates objects starts a new outermost batch.
    World::Current().Created(m_ready);
}
}
