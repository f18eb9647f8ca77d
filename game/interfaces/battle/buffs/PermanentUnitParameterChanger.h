#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/battle/buffs/IUseConsumable.h"

namespace KV
{
/// Stands for a consumable that is already in the vehicle's parameters: using it does nothing.
class PermanentUnitParameterChanger final : public engine::Object, public virtual IUseConsumable
{
public:
    void Use() override {}
};
}
