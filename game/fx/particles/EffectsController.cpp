/*
 * Listens to the vehicle's unit and, on a hit that leaves few hit points, asks the unit to show
 * engine smoke. StepStart must have found the unit before SetDamageEffects is called.
 */
#include "game/fx/particles/EffectsController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectsController)

void EffectsController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("smokeByLowHealthTreshold", m_smokeByLowHealthTreshold);
}

void EffectsController::StepStart()
{
    m_unitBehavior = Here().Get<IUnitBehaviour>();
    if (m_unitBehavior)
        m_unitBehavior->AddSubscriber(*this);
}

void EffectsController::Reaction(Message message, Params& parameters)
{
    if (message == Message::Hit)
        if (Ref<Clamper> hp = PickByValue<Clamper>(parameters))
            SetDamageEffects(*hp);
}

void EffectsController::SetDamageEffects(const Clamper& hp)
{
    // The limit itself counts as low: at 0.4, a share of 0.4 starts the smoke and 0.41 does not.
    // The flag is never cleared, so the request is sent once.
    if (m_unitBehavior->IsDestroyed() || m_smokeIsActive || hp.Percent() > m_smokeByLowHealthTreshold)
        return;
    m_unitBehavior->SendMessageToFX(Message::EffectRequest, {EffectTarget::EngineSmoke, true, true});
    m_smokeIsActive = true;
}
}
