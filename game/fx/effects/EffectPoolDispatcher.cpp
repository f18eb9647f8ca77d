#include "game/fx/effects/EffectPoolDispatcher.h"

#include "engine/base/Creatable.h"
#include "engine/base/Log.h"
#include "engine/render/Particles.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(EffectPoolDispatcher)

namespace
{
constexpr size_t maxPoolSize = 50;   // beyond it copies are made that nobody plays again
constexpr Vec3 outOfSight{0, -10000, 0};
}

bool EffectPoolDispatcher::Effect::IsFree() const { return particles && !particles->IsPlaying(); }

void EffectPoolDispatcher::StepCreate()
{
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
    if (*singleton == Ref<EffectPoolDispatcher>(*this))
        singleton = Ref<EffectPoolDispatcher>();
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
    Effect copy = (*singleton)->Take(effect);
    if (!copy.particles)
        return {};
    copy.object->SetParent(parent ? parent : GetEffectsParent());
    copy.object->SetPose(position, rotation);
    copy.particles->Restart();
    return copy.object;
}

EffectPoolDispatcher::Effect EffectPoolDispatcher::Take(const Ref<Template>& effect)
{
    EffectPool& pool = m_pools[effect];
    if (auto free = std::ranges::find_if(pool, &Effect::IsFree); free != pool.end())
        return *free;
    Effect made = Make(effect);
    if (pool.size() < maxPoolSize)
        pool.push_back(made);
    return made;
}

EffectPoolDispatcher::Effect EffectPoolDispatcher::Make(const Ref<Template>& effect)
{
    Ref<SceneObject> object =
        Here().TheServices().Create(effect, {.position = outOfSight, .turn = {}, .parent = Here()});
    Ref<Particles> particles = object->GetBelow<Particles>(Inactive::Include);
    if (!particles)
        Log::Warning("There is no ParticleSystem component on effect", &*object);
    else
    {
        particles->Stop();
        particles->Clear();
    }
    return {object, particles};
}
}
