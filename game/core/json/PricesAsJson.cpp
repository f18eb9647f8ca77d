/*
 * Builds a JSON list with one object per price, giving the currency by name and the amount as
 * text.
 */
#include "game/core/json/PricesAsJson.h"

#include "game/core/values/CurrencyValue.h"

using namespace engine;

namespace KV
{
std::string PricesAsJson(const std::vector<Ref<CurrencyValue>>& prices)
{
    Json list = Json::List();
    for (const Ref<CurrencyValue>& price : prices)
        list.Add(Json::Object({{"currency", NameOf(price->Type())}, {"value", price->Amount().ToText()}}));
    return list.Write();
}
}
