/*
 * Defines the constructors and Use methods of three consumable effects with empty bodies, so that
 * code can create and use them without touching a unit, a buff or a setting. The same members have
 * working definitions in the consumables folder, and a program can link only one of the two sets.
 */
#include "game/core/bus/IRoutineManager.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/BuffDestroyer.h"
#include "game/interfaces/battle/ConsumablesParameterChanger.h"
#include "game/interfaces/battle/IBuffDispatcher.h"
#include "game/interfaces/battle/TemporaryUnitParameterChanger.h"
#include "game/interfaces/battle/UserBuff.h"
#include "game/interfaces/data/IConsumableBattle.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

// There are no buffs yet: a consumable runs its time and changes nothing.
namespace KV
{
// The parameters are unnamed because nothing is kept from them.
TemporaryUnitParameterChanger::TemporaryUnitParameterChanger(
    Ref<IUnitBehaviour>, Ref<IUnitBehaviour>, std::vector<Ref<UserBuff>>, IBuffDispatcher&)
{
}
void TemporaryUnitParameterChanger::Use() {}

BuffDestroyer::BuffDestroyer(
    Ref<IUnitBehaviour>, std::vector<Ref<UnitsDB::IBuff>>, const Settings&, IRoutineManager&, IBuffDispatcher&)
{
}
void BuffDestroyer::Use() {}

ConsumablesParameterChanger::ConsumablesParameterChanger(
    Ref<IConsumableBattle>, Ref<IConsumableBattle>, const Settings&, std::vector<Ref<UserBuff>>, IRoutineManager&)
{
}
void ConsumablesParameterChanger::Use() {}
}
