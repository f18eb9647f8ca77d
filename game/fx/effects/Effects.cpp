/*
 * Plays effects by number, by parent or place, or by what a shell hit. The variants of Play all
 * end in Start, which rents a copy from the effect's pool and places it when it is ready, perhaps
 * after a load. The copy is then played with a callback that returns it to its pool. Messages from
 * the scene manager update the location and play the effects of destroyed objects.
 */
#include "game/fx/effects/Effects.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/fx/effects/AsyncEffectPool.h"
#include "game/fx/effects/FXEffect.h"
#include "game/fx/effects/PoolableEffect.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Effects)

// Life

void Effects::Fields(FieldList& fields)
{
    ResourcesContainer::Fields(fields);
    RowFields(fields, "effects", m_effects);
    fields("defaultMaterial", m_defaultMaterial)("materialBinders", m_materialBinders);
}

void Effects::StepStart()
{
    m_sceneManager->AddSubscriber(*this);
    // The map may have been loaded before this subscription, in which case its message has already
    // gone by. SetMap ignores a null map.
    SetMap(m_sceneManager->CurrentMap());
    m_bundlesLoaded->Add(Bind<&Effects::LoadMaterials>(this));
}

void Effects::StepDestroy()
{
    if (m_sceneManager)
        m_sceneManager->RemoveSubscriber(*this);
    for (const auto& [id, pool] : m_pools)
        pool->Dispose();
}

std::vector<Ref<Resource>> Effects::Resources() const { return {m_effects.begin(), m_effects.end()}; }

void Effects::SetResources(std::vector<Ref<FXEffect>> effects)
{
    m_effects = std::move(effects);
    for (const Ref<FXEffect>& effect : m_effects)
        effect->Init(*this);
}

void Effects::Reaction(Message message, Params& parameters)
{
    // A destroyed object's effect is played at the object's pose and not as its child, so that it
    // doesn't go away with it.
    if (message == Message::LoadMapComplete)
        SetMap(PickByValue<IMapEntity>(parameters));
    else if (message == Message::Destroy)
        if (Ref<SceneObject> object = PickByValue<SceneObject>(parameters))
            Play(PickByValue<int>(parameters), object->Position(), object->Turn()).Start();
}

void Effects::SetMap(const Ref<IMapEntity>& map)
{
    if (map)
        m_location = map->Location();
}

// Playing

IEffects::Effect Effects::Play(int id, Ref<SceneObject> parent)
{
    // Only a known effect is reported. An unknown number goes on to Start, which answers with no
    // effect and no message.
    if (!parent && Find(id))
    {
        Log::Error("Try to create some relative effect without parent!", this);
        return {};
    }
    // The parent is tested again when the copy is ready, because it can die during the load. The
    // parent is set before the local pose, which is relative to it.
    return Start(id, [parent](SceneObject& effect) {
        if (!parent || parent->IsDying())
            return false;
        effect.SetParent(parent);
        effect.SetLocalPosition({});
        effect.SetLocalTurn({});
        return true;
    });
}

IEffects::Effect Effects::Play(int id, Vec3 position, Rotation rotation)
{
    return Start(id, [=](SceneObject& effect) {
        effect.SetPose(position, rotation);
        return true;
    });
}

IEffects::Effect Effects::Play(ShellNames shellName, Ref<Surface> material, Vec3 point, Vec3 normal)
{
    // A null surface, or one without an entry, uses the default material. The error is left for
    // the case where that has no entry either.
    const auto binders = Materials().find(material && Materials().contains(material) ? material : m_defaultMaterial);
    if (binders == Materials().end())
    {
        Log::Error(Format("Play hit: {0}; material: {1}; point: {2}; normal: {3}", shellName,
                       material ? material->Name : "null", point, normal),
            this);
        return {};
    }
    const auto binder = std::ranges::find(binders->second, shellName, &MaterialBinder::shellName);
    const int id = binder == binders->second.end() ? -1 : binder->id;
    // A zero normal has no direction to face, so the effect keeps the default rotation.
    return Play(id, point, normal == Vec3() ? Rotation() : Rotation::Facing(normal));
}

IEffects::Effect Effects::Play(ShellNames shellName, const Hit& hit)
{
    // The hit's collider is read at once and so must be there. It is tested again later, since it
    // may be destroyed while the effect loads. If it is still there, the effect becomes its child
    // and moves with it.
    return Play(shellName, hit.What->Surface, hit.Point, hit.Normal)
        .Map([what = hit.What](const Ref<SceneObject>& effect) {
            if (effect && what && !what->IsDying())
                effect->SetParent(what->Here());
            return effect;
        });
}

IEffects::Effect Effects::Start(int id, Placing place)
{
    if (!Find(id))
        return Effect::Of(nullptr);
    Ref<AsyncEffectPool>& pool = m_pools[id];
    if (!pool)
        pool = New<AsyncEffectPool>(id, *this);
    // This is known only after a first copy has been made, so the first request always reaches
    // Rent.
    if (pool->IsEmpty())
        return Effect::Of(nullptr);

    return pool->Rent()
        .Map([pool, place](const Ref<PoolableEffect>& effect) -> Ref<SceneObject> {
            if (!effect)
                return {};
            // A refused copy goes straight back without being played, and the next renter can have
            // it.
            if (!place(effect->Here()))
            {
                pool->Return(*effect);
                return {};
            }
            // The callback holds the pool itself and doesn't look it up by number. After
            // RemoveAllEffects a copy therefore still returns to its old pool, which is disposed
            // and destroys it.
            effect->Play([pool, effect] { pool->Return(*effect); });
            return effect->Here();
        })
        .Shared();
}

void Effects::RemoveAllEffects()
{
    // The map is emptied first, so a later Start makes a new pool and can't rent from a disposed
    // one.
    for (const auto& [id, pool] : std::exchange(m_pools, {}))
        pool->Dispose();
    // These are the copies below the container, including those still playing. Copies attached to
    // other objects are not among them, and are destroyed when they return to their disposed pool.
    for (const Ref<SceneObject>& effect : Container().Children())
        Destroy(effect);
}
}
