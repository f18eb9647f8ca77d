#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class CurrencyValue;
class IUnitHangar;

/// Makes the hangar's purchases.
class IStore : public virtual ISender, public virtual ISubscriber
{
public:
    /// The vehicle whose operation is under way, -1 when the store is idle.
    virtual int CurrentUnitID() const = 0;
    virtual void SetCurrentUnitID(int id) = 0;
    virtual int CurrentConsumableID() const = 0;
    virtual void SetCurrentConsumableID(int id) = 0;
    virtual engine::Ref<IUnitHangar> CurrentUnit() const = 0;   // the one selected in the hangar

    /// Returns whether the player can pay. If he can't, he is told what is missing.
    virtual bool RequireMoney(const CurrencyValue& price) = 0;
    /// Tells the player what is missing.
    virtual void NotEnoughMoney(engine::Ref<CurrencyValue> missing) = 0;
};
}
