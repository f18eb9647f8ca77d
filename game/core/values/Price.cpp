#include "game/core/values/Price.h"

#include "engine/base/Format.h"
#include "engine/base/text/Text.h"
#include "game/core/json/Extract.h"
#include "game/core/text/Culture.h"
#include "game/core/values/CurrencyValue.h"

#include <stdexcept>

using namespace engine;

namespace KV
{
std::optional<Price> Price::From(const Json& dictionary)
{
    std::string currency = ExtractOrDefault(dictionary, "currency", "");
    if (currency.empty())
        return std::nullopt;
    std::optional<PriceCurrency> kind = Convert<PriceCurrency>(Json(currency));
    if (!kind)
        throw std::invalid_argument("a price has the unknown currency " + currency);
    return Price{ExtractOrDefault(dictionary, "value", 0), *kind};
}

Json Price::ToDictionary() const { return Json::Object({{"currency", NameOf(currency)}, {"value", value}}); }

Ref<CurrencyValue> Price::ToCurrencyValue() const
{
    return New<CurrencyValue>(currency == PriceCurrency::Gold ? CurrencyType::Gold : CurrencyType::Silver, value);
}

std::string Price::SpriteName() const { return Lower(NameOf(currency)); }
std::string Price::LocalizedValue() const { return gameCulture->Grouped(value); }
std::string Price::ToString() const { return Format("(currency: {0}, value = {1})", currency, value); }
}
