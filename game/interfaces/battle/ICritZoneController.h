/*
 * Reaches the separately damaged zones of one vehicle, either through the collider that was struck
 * or through a CritZoneType. Health moves by a delta and isn't set outright, while RepairAll needs
 * no zone.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Collider;
}

namespace KV
{
class IBuffController;
class IBuffDispatcher;
enum class CritZoneType : int;

/// The zones of a vehicle that can be damaged on their own.
class ICritZoneController
{
public:
    virtual ~ICritZoneController() = default;

    virtual float GetCoefficient(engine::Ref<engine::Collider> collider) = 0;
    virtual void CheckOnBuffs(IBuffController& buffController, IBuffDispatcher& buffDispatcher,
        engine::Collider& collider, int performer) = 0;
    virtual void ChangeHealth(int delta, engine::Collider& collider) = 0;
    virtual void ChangeHealth(int delta, CritZoneType type) = 0;
    virtual void RepairAll() = 0;
};
}
