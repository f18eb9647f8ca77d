#pragma once

#include "game/interfaces/data/consumables/Consumables.h"

namespace KV
{
/// What one vehicle has left after a battle.
struct UnitBattleResult
{
    engine::Ref<Consumables> consumables = engine::New<Consumables>();
    float HP = 0;
    int expa = 0;
};
}
