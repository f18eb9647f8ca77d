#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class Clamper;
enum class Setting : int;

/// One parameter of a vehicle or a consumable as the hangar shows it, with its change.
class IUIParameter : public virtual IUIItem
{
public:
    virtual engine::Ref<Clamper> Value() const = 0;   // from 0 to the largest value that any vehicle has
    virtual float DeltaValue() const = 0;
    virtual void SetDeltaValue(float delta) = 0;
    virtual float OrigDeltaValue() const = 0;
    virtual float DeltaPercent() const = 0;   // a fraction
    virtual Setting ParameterName() const = 0;
};
}
