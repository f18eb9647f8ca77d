/*
 * Extends the plain mark of IIndicator with what is known of a vehicle, such as its nick, side,
 * class and hit points. Code that needs only a place and a kind of mark can keep to the base
 * interface.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/vehicles/IIndicator.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class TankData;
enum class UnitClass : int;

/// A vehicle as markers and the minimap show it.
class IUnitIndicator : public virtual IIndicator
{
public:
    virtual std::string Nick() const = 0;
    // A share, not points: 300 of 400 hit points give 0.75.
    virtual float Percent() const = 0;   // hit points, 0 to 1
    virtual bool IsMarked() const = 0;
    virtual bool IsAlly() const = 0;
    virtual bool IsDestroyed() const = 0;
    virtual bool IsBot() const = 0;
    virtual int Team() const = 0;
    virtual UnitClass Class() const = 0;
    virtual engine::Vec3 IndicatorPointPosition() const = 0;
    virtual std::string ModelTank() const = 0;
    virtual TankData& Data() const = 0;
    virtual int Level() const = 0;
    virtual int OwnerID() const = 0;
    virtual engine::Ref<engine::SceneObject> Transform() const = 0;
};
}
