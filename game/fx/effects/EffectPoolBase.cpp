/*
 * Makes copies of one effect and keeps the idle ones for reuse. A rented copy is active and
 * belongs to the renter until Return puts it back, which must happen once for each rental because
 * duplicates are not checked.
 */
#include "game/fx/effects/EffectPoolBase.h"

#include "engine/scene/SceneObject.h"
#include "game/fx/effects/PoolableEffect.h"
#include "game/fx/effects/ResourcesContainer.h"

using namespace engine;

namespace KV
{
EffectPoolBase::EffectPoolBase(int id, ResourcesContainer& effects) : m_id(id), m_effects(effects) {}

Pending<Ref<PoolableEffect>> EffectPoolBase::CreateInstance()
{
    return m_effects->Instantiate(m_id, {}, {})
        .Map([self = Ref<EffectPoolBase>(*this)](const Ref<SceneObject>& made) -> Ref<PoolableEffect> {
            // Leaves m_isEmpty as it was, so an EffectPool that got nothing stays marked as empty
            // and asks for no more copies.
            if (!made)
                return {};
            made->SetParent(self->m_effects->Container());
            PoolableEffect& effect = made->Add<PoolableEffect>();
            self->m_isEmpty = effect.TryGetData();
            return effect;
        });
}

Ref<PoolableEffect> EffectPoolBase::RentIdle()
{
    Ref<PoolableEffect> effect = TakeIdle();
    if (effect)
        effect->Here().SetActive(true);
    return effect;
}

/// Skips copies that were destroyed with the object that they were attached to.
Ref<PoolableEffect> EffectPoolBase::TakeIdle()
{
    while (!m_idle.empty())
    {
        Ref<PoolableEffect> effect = m_idle.back();
        m_idle.pop_back();
        if (effect && !effect->IsDying())
            return effect;
    }
    return {};
}

void EffectPoolBase::Return(PoolableEffect& effect)
{
    if (m_isDisposed)
        return Destroy(effect.Here());
    effect.Here().SetActive(false);
    // The copy may have been attached to another object, and would be destroyed with it if it
    // stayed there.
    effect.Here().SetParent(m_effects->Container());
    m_idle.push_back(effect);
}

void EffectPoolBase::Dispose()
{
    m_isDisposed = true;
    // TakeIdle returns null only when the list is used up, so dying copies don't end this loop
    // early.
    while (Ref<PoolableEffect> effect = TakeIdle())
        Destroy(effect->Here());
}
}
