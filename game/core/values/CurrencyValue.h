#pragma once

#include "engine/base/maths/Decimal.h"
#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"
#include "game/core/values/CurrencyType.h"

namespace engine
{
class FieldSource;
}

namespace KV
{
/// An exact amount of one currency, shared by reference.
class CurrencyValue final : public engine::Object
{
public:
    CurrencyValue() = default;
    CurrencyValue(CurrencyType type, engine::Decimal amount);
    /// Reads { "currency", "value" }. The defaults are Silver and 0.
    explicit CurrencyValue(const engine::Json& dictionary);
    /// Does not copy StringCurrency.
    CurrencyValue(const CurrencyValue& other) : CurrencyValue(other.m_type, other.m_amount) {}
    CurrencyValue& operator=(const CurrencyValue& other) = default;

    CurrencyType Type() const { return m_type; }
    void SetType(CurrencyType type) { m_type = type; }
    const engine::Decimal& Amount() const { return m_amount; }
    void SetAmount(engine::Decimal amount) { m_amount = amount; }
    double AmountDouble() const { return m_amount.ToDouble(); }
    int64_t AmountWhole() const { return m_amount.ToLong(); }   // truncated towards zero
    bool IsSilver() const { return m_type == CurrencyType::Silver; }
    bool IsGold() const { return m_type == CurrencyType::Gold; }
    /// The currency text of a store price, or else the name of the CurrencyType.
    std::string StringCurrency() const;
    void SetStringCurrency(std::string text) { m_stringCurrency = std::move(text); }
    std::string Name() const;   // ToString at construction; empty for a default value

    void ChangeAmount(engine::Decimal delta) { m_amount += delta; }
    void Multiply(engine::Decimal factor) { m_amount *= factor; }
    /// Returns a new value, truncated towards zero to a whole amount.
    CurrencyValue operator*(const engine::Decimal& factor) const;

    engine::Ref<CurrencyValue> Clone() const { return engine::New<CurrencyValue>(*this); }
    std::string ToString() const;   // "Silver: 1500"

private:
    friend void ReadField(const engine::FieldSource& from, CurrencyValue& to);

    CurrencyType m_type = CurrencyType::Silver;
    engine::Decimal m_amount;
    // The label is kept as numbers and formatted on demand.
    CurrencyType m_firstType = m_type;
    std::optional<engine::Decimal> m_firstAmount;
    std::string m_stringCurrency;
};

/// { "currency": "Silver", "value": 500 }
void ReadField(const engine::FieldSource& from, CurrencyValue& to);
engine::Json WriteField(const CurrencyValue& value);
}
