#include "game/core/values/CurrencyValue.h"

#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "game/core/json/Extract.h"

using namespace engine;

namespace KV
{
namespace
{
std::string TextOf(CurrencyType type, const Decimal& amount) { return NameOf(type) + ": " + amount.ToText(); }
}

CurrencyValue::CurrencyValue(CurrencyType type, Decimal amount) : m_type(type), m_amount(amount), m_firstAmount(amount)
{
}

CurrencyValue::CurrencyValue(const Json& dictionary)
{
    if (!dictionary.IsObject())
    {
        Log::Error("Try to create CurrencyValue fron unsupported object. Dictionary<string, object> is required.");
        return;
    }
    m_type = ExtractOrDefault(dictionary, "currency", CurrencyType::Silver);
    m_amount = ExtractOrDefault(dictionary, "value", Decimal());
    m_firstType = m_type;
    m_firstAmount = m_amount;
}

std::string CurrencyValue::StringCurrency() const
{
    return m_stringCurrency.empty() ? NameOf(m_type) : m_stringCurrency;
}

CurrencyValue CurrencyValue::operator*(const Decimal& factor) const
{
    return CurrencyValue(m_type, Decimal((m_amount * factor).ToLong()));
}

std::string CurrencyValue::Name() const { return m_firstAmount ? TextOf(m_firstType, *m_firstAmount) : ""; }
std::string CurrencyValue::ToString() const { return TextOf(m_type, m_amount); }

void ReadField(const FieldSource& from, CurrencyValue& to)
{
    FieldList fields(from);
    fields("currency", to.m_type)("value", to.m_amount);
    fields.CloseReading();
    to.m_firstType = to.m_type;
    to.m_firstAmount = to.m_amount;
}

Json WriteField(const CurrencyValue& value)
{
    return Json::Object({{"currency", NameOf(value.Type())}, {"value", WriteField(value.Amount())}});
}
}
