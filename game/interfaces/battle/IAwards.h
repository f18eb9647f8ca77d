#pragma once

#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace engine
{
class Json;
}

namespace KV
{
class AwardParameter;
class CurrencyValue;

/// What battles earn: the tables of the game options, and the last answer of the game server.
class IAwards : public virtual ISender, public virtual ISubscriber
{
public:
    using Values = std::vector<engine::Ref<CurrencyValue>>;

    virtual engine::Ref<CurrencyValue> LastServerRating() const = 0;
    virtual void SetLastServerRating(engine::Ref<CurrencyValue> rating) = 0;
    virtual const Values& LastServerAward() const = 0;
    virtual void SetLastServerAward(Values award) = 0;
    virtual const Values& LastServerAmmo() const = 0;
    virtual void SetLastServerAmmo(Values ammo) = 0;
    virtual const Values& LastServerConsumed() const = 0;
    virtual void SetLastServerConsumed(Values consumed) = 0;
    virtual void SetLastServerClanFee(int percent) = 0;
    virtual void SetLastServerDoubled(std::vector<int> cars) = 0;   // those whose earnings were doubled
    virtual bool IsWaitingForBattleEnd() const = 0;   // the report of a battle's end is under way
    virtual void SetIsWaitingForBattleEnd(bool value) = 0;
    virtual int BattleID() const = 0;
    virtual void SetBattleID(int id) = 0;
    virtual void LoadFromServer(const engine::Json& block) = 0;
    virtual std::vector<AwardParameter> GetAwardParametersFromList(const engine::Json& list) const = 0;
};
}
