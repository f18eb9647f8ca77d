#include "game/fx/effects/AsyncEffectPool.h"

#include "engine/scene/SceneObject.h"
#include "game/fx/effects/PoolableEffect.h"
#include "game/fx/effects/ResourcesContainer.h"

using namespace engine;

namespace KV
{
AsyncEffectPool::AsyncEffectPool(int id, ResourcesContainer& effects, SceneObject& container)
    : m_id(id),
      m_effects(effects),
      m_container(container)
{
}

Pending<Ref<PoolableEffect>> AsyncEffectPool::Rent()
{
    return Pending<Ref<PoolableEffect>>([self = Ref<AsyncEffectPool>(*this)](Answer<Ref<PoolableEffect>> answer) {
        if (Ref<PoolableEffect> resting = self->TakeResting())
        {
            resting->Here().SetActive(true);
            return answer.Give(resting);
        }
        self->m_effects->Instantiate(self->m_id, self->m_container)
            .Then(
                &*self,
                [self, answer](const Ref<SceneObject>& made) mutable {
                    PoolableEffect& effect = made->Add<PoolableEffect>();
                    self->m_isEmpty = !effect.HasParticles();
                    answer.Give(effect);
                },
                [answer](const std::string& error) mutable { answer.Fail(error); });
    });
}

/// Some may have been destroyed with what they were attached to.
Ref<PoolableEffect> AsyncEffectPool::TakeResting()
{
    while (!m_resting.empty())
    {
        Ref<PoolableEffect> effect = m_resting.back();
        m_resting.pop_back();
        if (effect && !effect->IsDying())
            return effect;
    }
    return {};
}

void AsyncEffectPool::Return(PoolableEffect& effect)
{
    if (m_isDisposed)
        return Destroy(effect.Here());
    effect.Here().SetActive(false);
    effect.Here().SetParent(m_container);
    m_resting.push_back(effect);
}

void AsyncEffectPool::Dispose()
{
    m_isDisposed = true;
    while (Ref<PoolableEffect> effect = TakeResting())
        Destroy(effect->Here());
}
}
