#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class Clamper;
class CurrencyValue;
class IUIPlayer;
enum class BattleResult : int;

/// The model of the result windows. The lists "Premium" tell what the battle gives with a premium account.
class IUIBattleResult
{
public:
    virtual ~IUIBattleResult() = default;

    using Values = std::vector<engine::Ref<CurrencyValue>>;

    virtual int Place() const = 0;   // 0 for none
    virtual KV::BattleResult BattleResult() const = 0;
    virtual int Level() const = 0;
    virtual Clamper& Exp() const = 0;   // start of the level, experience, start of the next level
    virtual int PreviousExp() = 0;   // as it was at the last call
    virtual int CurrentExp() const = 0;
    virtual std::vector<int> ExpGrid() const = 0;
    virtual const Values& NormalValues() const = 0;
    virtual void SetNormalValues(Values values) = 0;
    virtual const Values& AwardValues() const = 0;
    virtual void SetAwardValues(Values values) = 0;
    virtual const Values& AmmoValues() const = 0;
    virtual void SetAmmoValues(Values values) = 0;
    virtual const Values& ResultValues() const = 0;
    virtual void SetResultValues(Values values) = 0;
    virtual const Values& ConsumablesValues() const = 0;
    virtual void SetConsumablesValues(Values values) = 0;
    virtual const Values& PremiumValues() const = 0;
    virtual void SetPremiumValues(Values values) = 0;
    virtual const Values& AwardPremiumValues() const = 0;
    virtual void SetAwardPremiumValues(Values values) = 0;
    virtual const Values& AmmoPremiumValues() const = 0;
    virtual void SetAmmoPremiumValues(Values values) = 0;
    virtual const Values& ResultPremiumValues() const = 0;
    virtual void SetResultPremiumValues(Values values) = 0;
    virtual const Values& ConsumablesPremiumValues() const = 0;
    virtual void SetConsumablesPremiumValues(Values values) = 0;
    virtual const Values& FeeValues() const = 0;
    virtual void SetFeeValues(Values values) = 0;
    virtual const Values& FeePremiumValues() const = 0;
    virtual void SetFeePremiumValues(Values values) = 0;
    virtual const std::vector<std::string>& DoubledCars() const = 0;   // the names of those that have earned double
    virtual void SetDoubledCars(std::vector<std::string> names) = 0;
    /// Whether the game server has answered. Until then the award is an estimate, and the costs are unknown.
    virtual bool IsPaid() const = 0;
    virtual void SetPaid(bool isPaid) = 0;
    virtual const std::vector<engine::Ref<IUIPlayer>>& Players() const = 0;
    virtual bool IsVip() const = 0;
};
}
