/*
 * Shows an effect at each of its points through the project's effects service. The first play of a
 * multi-use entry creates a shared record that collects the instances as they arrive; later plays
 * only switch that record. Single-use entries keep no record.
 */
#include "game/fx/particles/EffectPositioner.h"

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "game/fx/effects/PoolableEffect.h"
#include "game/interfaces/fx/IEffects.h"

using namespace engine;

namespace KV
{
void EffectPositioner::Fields(FieldList& fields)
{
    fields("name", m_name)("effect", m_effect)("points", m_points)("multiUsable", m_multiUsable);
}

void EffectPositioner::CheckPoints(SceneObject& owner)
{
    // Missing points go first, so that a list of nothing but nulls also falls back to the owner.
    std::erase(m_points, nullptr);
    if (m_points.empty())
        AddPoint(owner);
}

void EffectPositioner::Play(bool setParent, bool play)
{
    if (m_instances)
    {
        // Set for the instances that are still loading: they take this state in Add. The loop
        // reaches only those already there.
        m_instances->isOn = play;
        for (const Ref<PoolableEffect>& effect : m_instances->effects)
            if (effect)
                effect->SetPlay(play);
        return;
    }

    Ref<IEffects> effects = Services::Project().Find<IEffects>();
    // Without the service no record is made, so a later play tries again.
    if (!effects || (!m_multiUsable && !play))
        return;
    if (m_multiUsable)
    {
        m_instances = New<Instances>();
        m_instances->isOn = play;
    }
    for (const Ref<SceneObject>& point : m_points)
    {
        if (!point)
            continue;
        // For a multi-use entry this choice is made once; setParent has no effect on later plays.
        IEffects::Effect made = setParent ? effects->Play(m_effect.ID, point)
                                          : effects->Play(m_effect.ID, point->Position(), point->Turn());
        if (m_instances)
            made.Then(&*m_instances, [instances = &*m_instances](const auto& effect) { instances->Add(effect); });
        else
            made.Start();
    }
}

// If a play is followed by a stop before loading ends, isOn is false and the instance arrives
// switched off. Objects without a PoolableEffect are not recorded.
void EffectPositioner::Instances::Add(const Ref<SceneObject>& made)
{
    if (Ref<PoolableEffect> effect = made ? made->Get<PoolableEffect>() : nullptr)
        effects.emplace_back(effect)->SetPlay(isOn);
}
}
