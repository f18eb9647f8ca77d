#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"

namespace engine
{
class Material;
}

namespace KV
{
enum class FXLocation : int;

/// A camouflage as it is painted.
class ICamouflage : public virtual IConsumableEntity
{
public:
    virtual FXLocation CurrentType() const = 0;   // what it was last drawn for
    virtual void SetCurrentType(FXLocation type) = 0;
    /// A new material. Its colours may still be loading: wait for SetColorComplete.
    virtual engine::Ref<engine::Material> CreateCamouflage(
        engine::Ref<engine::Material> material, FXLocation camoType) = 0;
    virtual bool SetColorComplete() const = 0;
    virtual void SetSetColorComplete(bool complete) = 0;
};
}
