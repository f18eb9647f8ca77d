/*
 * Plays copies of effect templates through one dispatcher for the scene. A request finds or makes
 * the template's pool, which restarts a free copy or creates another. Nobody hands copies back:
 * one is free again as soon as its particles stop playing.
 */
#include "game/fx/effects/EffectPoolDispatcher.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Particles.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectPoolDispatcher)

EffectPoolDispatcher::Effect::Effect(const Ref<Template>& effectObject, SceneObject& parent)
{
    constexpr Vec3 outOfSight{0, -10000, 0};
    transform = parent.TheServices().Create(effectObject, {.position = outOfSight, .turn = {}, .parent = parent});
    particleSystem = transform->GetBelow<Particles>(Inactive::Include);
    // A copy without particles stays in this state: IsFree is false for it and GetPlayedEffect
    // returns null.
    if (!particleSystem)
    {
        Log::Warning("There is no ParticleSystem component on effect", &*transform);
        return;
    }
    particleSystem->Stop();
    particleSystem->Clear();
}

bool EffectPoolDispatcher::Effect::IsFree() const { return particleSystem && !particleSystem->IsPlaying(); }

Ref<SceneObject> EffectPoolDispatcher::Effect::GetPlayedEffect(Vec3 position, Rotation rotation) const
{
    if (!particleSystem)
        return {};
    // An earlier caller may have put the copy below an object of its own, so it is first brought
    // back. It restarts only once it is in its new place.
    transform->SetParent(GetEffectsParent());
    transform->SetPose(position, rotation);
    particleSystem->Restart();
    return transform;
}

EffectPoolDispatcher::EffectPool::EffectPool(
    Ref<Template> effectObject, size_t startPoolSize, size_t maxPoolSize, Effect initialEffect, SceneObject& parent)
    : m_effectObject(std::move(effectObject)),
      m_startPoolSize(startPoolSize),
      m_maxPoolSize(maxPoolSize),
      m_effects{std::move(initialEffect)},
      m_parent(parent)
{
}

void EffectPoolDispatcher::EffectPool::Init()
{
    for (size_t i = 0; i < m_startPoolSize; ++i)
        m_effects.emplace_back(m_effectObject, *m_parent);
}

Ref<SceneObject> EffectPoolDispatcher::EffectPool::GetEffect(Vec3 position, Rotation rotation)
{
    if (auto free = std::ranges::find_if(m_effects, &Effect::IsFree); free != m_effects.end())
        return free->GetPlayedEffect(position, rotation);
    const Effect made(m_effectObject, *m_parent);
    // The stored element refers to the same scene object as the returned one. With 50 copies kept
    // and all of them playing, the next one still plays but isn't stored, so no later call finds
    // it.
    if (m_effects.size() < m_maxPoolSize)
        m_effects.push_back(made);
    return made.GetPlayedEffect(position, rotation);
}

void EffectPoolDispatcher::StepCreate()
{
    // The first dispatcher stays in charge, and a later one is switched off.
    if (*singleton)
    {
        Log::Error("There are more than one EffectPoolDispatcher on the scene", this);
        SwitchOn(false);
    }
    else
        singleton = Ref<EffectPoolDispatcher>(*this);
}

void EffectPoolDispatcher::StepDestroy()
{
    // A second dispatcher that was refused must not take the first one's place away when it is
    // destroyed.
    if (*singleton == Ref<EffectPoolDispatcher>(*this))
        singleton = Ref<EffectPoolDispatcher>();
    for (auto& [effect, pool] : m_pools)
        pool.Clear();
}

Ref<SceneObject> EffectPoolDispatcher::GetEffectsParent()
{
    return *singleton ? Ref<SceneObject>((*singleton)->Here()) : Ref<SceneObject>();
}

Ref<SceneObject> EffectPoolDispatcher::GetFromPool(
    const Ref<Template>& effect, Vec3 position, Rotation rotation, const Ref<SceneObject>& parent)
{
    if (!*singleton)
        return {};
    Ref<SceneObject> copy = (*singleton)->PoolOf(effect).GetEffect(position, rotation);
    // GetPlayedEffect has put the copy below the dispatcher, so the caller's parent has to be set
    // after it.
    if (copy && parent)
        copy->SetParent(parent);
    return copy;
}

EffectPoolDispatcher::EffectPool& EffectPoolDispatcher::PoolOf(const Ref<Template>& effect)
{
    constexpr size_t startPoolSize = 1, maxPoolSize = 50;
    // The arguments of try_emplace are evaluated even when the key exists, so without this test
    // each request would create another copy in the scene.
    if (!m_pools.contains(effect))
        m_pools.try_emplace(effect, effect, startPoolSize, maxPoolSize, Effect(effect, Here()), Here());
    return m_pools.at(effect);
}
}
