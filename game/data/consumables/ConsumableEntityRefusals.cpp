#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/values/Clamper.h"
#include "game/data/consumables/ConsumableEntity.h"

using namespace engine;

// The operations of IConsumable that only an item on a vehicle has. A definition has nothing to use, count or wait for,
// so a call is a mistake of the caller and is logged.

namespace KV
{
void ConsumableEntity::SetAmount(Ref<Clamper> amount)
{
    Log::Error("Amount set in Entity!!!");
    m_amount = amount;
}

void ConsumableEntity::SetAmountBase(Ref<Clamper> amount)
{
    Log::Error("AmountBase set in Entity!!!");
    m_amountBase = amount;
}

void ConsumableEntity::Use(IBattleController&, IBuffDispatcher&) { Log::Error("Use in Entity!! " + m_name); }

bool ConsumableEntity::CanUse(IBuffDispatcher&) const
{
    Log::Error("CanUse on Entity!");
    return false;
}

void ConsumableEntity::SetActive(bool) { Log::Error("SetActive in Entity!! " + m_name); }

bool ConsumableEntity::TimersUpdate()
{
    Log::Error("Entity TimersUpdate: " + m_name);
    return true;
}

bool ConsumableEntity::HasBuff(const UnitsDB::IBuff&) const
{
    Log::Error("HasBuff on Entity!");
    return false;
}

void ConsumableEntity::ChangeAmount(int delta, bool replace) { Log::Error("ChangeAmount in Entity!! o_O " + m_name); }

void ConsumableEntity::ChangeStatus(KV::Status status) { Log::Error("ChangeStatus in Entity!! " + m_name); }

bool ConsumableEntity::Used() const
{
    Log::Error("Try get Used in Entity!! " + m_name);
    return false;
}

Ref<Clamper> ConsumableEntity::ActiveTime() const
{
    Log::Error("Get ActiveTime from Entity! O_o " + m_name);
    return New<Clamper>();
}

std::vector<Ref<IUIParameter>> ConsumableEntity::GetAppliedDeltas(const IUnitHangar& vehicle) const
{
    Log::Error("Try GetAppliedDeltas from Entity! " + std::to_string(m_id));
    return {};
}
}
