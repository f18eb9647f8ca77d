#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace KV
{
class IConsumable;
class IUnitHangar;

/// What a car carries of its own while the tutorial lends it other consumables. The battle vehicle shares its slots
/// with the hangar's, and the server never granted the lent ones.
class OwnConsumables
{
public:
    OwnConsumables() = default;
    explicit OwnConsumables(IUnitHangar& vehicle);   // before it gets the lent ones
    void PutBack();

private:
    engine::Ref<IUnitHangar> m_vehicle;
    engine::OrderedMap<int, engine::Ref<IConsumable>> m_bySlot;
};
}
