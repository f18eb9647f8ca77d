/*
 * Chooses the impact class for a buff from the ImpactType among loosely typed parameters. The
 * static CreateImpact forwards to the virtual Create of the registered instance, so a derived
 * factory can make another choice.
 */
#include "game/battle/buffs/impacts/ImpactFactory.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/battle/buffs/impacts/Changers.h"
#include "game/interfaces/battle/buffs/ImpactType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ImpactFactory)

Ref<IImpact> ImpactFactory::CreateImpact(const ValueList& parameters)
{
    if (*m_instance)
        return (*m_instance)->Create(parameters);
    Log::Warning("Instance if impact factory is null!");
    return {};
}

Ref<IImpact> ImpactFactory::Create(const ValueList& parameters) const
{
    Ref<Settings> delta = PickByValue<Settings>(parameters);
    switch (PickByValue<ImpactType>(parameters))
    {
    case ImpactType::Periodic:
        return New<PeriodicChanger>(delta);
    case ImpactType::Timer:
        return New<TimerChanger>(delta);
    case ImpactType::Permanent:
        return New<PermanentChanger>(delta);
    // A type without a case gives an empty Ref, which the caller must test for.
    default:
        return {};
    }
}
}
