#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Settings.h"

namespace KV
{
/// A level of a module: its parameter gains, its prices and its upgrade time.
class ModuleLevel final : public engine::Object
{
public:
    ModuleLevel(engine::Ref<CurrencyValue> price, engine::Ref<CurrencyValue> boostPrice,
        engine::Ref<Clamper> upgradeTime, const Settings& parameters);

    engine::Ref<CurrencyValue> Price() const { return m_price; }
    engine::Ref<CurrencyValue> BoostPrice() const { return m_boostPrice; }   // to finish the running upgrade now
    engine::Ref<CurrencyValue> BoostPriceBase() const { return m_boostPriceBase; }
    engine::Ref<Clamper> UpgradeTime() const { return m_upgradeTime; }   // seconds
    Settings& Parameters() const { return *m_parameters; }   // the total gain, not the increment over the last level
    void SetBoostPrice(int amount) { m_boostPrice->SetAmount(amount); }

private:
    engine::Ref<CurrencyValue> m_price;
    engine::Ref<CurrencyValue> m_boostPrice;
    engine::Ref<CurrencyValue> m_boostPriceBase;
    engine::Ref<Clamper> m_upgradeTime;
    engine::Ref<Settings> m_parameters;
};
}
