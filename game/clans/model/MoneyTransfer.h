/*
 * Keeps one money transfer read from a JSON entry: the constructor settles contributor, date and
 * value once, and the getters hand them out unchanged.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/clans/IUIMoneyTransfer.h"

namespace engine
{
class Json;
}

namespace KV
{
class MoneyTransfer final : public engine::Object, public virtual IUIMoneyTransfer
{
public:
    explicit MoneyTransfer(const engine::Json& entry);

    std::string Contributor() const override { return m_name; }
    int Date() const override { return m_date; }
    engine::Ref<CurrencyValue> Value() const override { return m_value; }

private:
    std::string m_name;
    int m_date;
    engine::Ref<CurrencyValue> m_value;
};
}
