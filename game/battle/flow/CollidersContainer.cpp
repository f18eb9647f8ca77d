/*
 * Finds the battle object that a physics collider belongs to. Owners register their colliders and
 * take them out again, and lookups go through GetCollider, which also filters out owners that are
 * no longer usable.
 */
#include "game/battle/flow/CollidersContainer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "game/interfaces/battle/ICollider.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CollidersContainer)

void CollidersContainer::AddCollidable(const std::vector<Ref<Collider>>& colliders, ICollider& owner)
{
    for (const Ref<Collider>& collider : colliders)
        AddCollidable(*collider, owner);
}

void CollidersContainer::AddCollidable(Collider& collider, ICollider& owner)
{
    // The first owner stays: emplace changes nothing for a serial that is already registered.
    m_owners.emplace(collider.Serial(), owner);
}

void CollidersContainer::RemoveCollidable(const std::vector<Ref<Collider>>& colliders)
{
    // Empty references are skipped, because the serial is read from the collider itself.
    for (const Ref<Collider>& collider : colliders)
        if (collider)
            RemoveCollidable(*collider);
}

void CollidersContainer::RemoveCollidable(Collider& collider) { m_owners.erase(collider.Serial()); }

bool CollidersContainer::CheckOwner(Ref<Collider> one, Ref<Collider> two) const
{
    return GetCollider(one) == GetCollider(two);
}

Ref<ICollider> CollidersContainer::GetCollider(Ref<Collider> collider) const
{
    auto entry = collider ? m_owners.find(collider->Serial()) : m_owners.end();
    // An owner without a Transform counts as none, though its entry is still in the map.
    return entry != m_owners.end() && entry->second && entry->second->Transform() ? entry->second : nullptr;
}
}
