/*
 * Converts amounts from and to JSON, where a currency name that can't be parsed becomes None
 * instead of an error.
 */
#include "server/books/Amount.h"

using namespace engine;

namespace server
{

Amount::Amount(const Json& json)
    : Currency(Parse<KV::CurrencyType>(json["currency"].Text(), ParseRules::AnyCase).value_or(KV::CurrencyType::None)),
      Value(json["value"].Whole())
{
}

Amount Amount::InTexts(const Json& json)
{
    // The text is parsed as JSON of its own, so "250" becomes the number 250.
    return {Amount(json).Currency, Json::Parse(json["value"].Text()).value_or(Json()).Whole()};
}

Json Amount::ToJson() const { return Json::Object({{"currency", NameOf(Currency)}, {"value", Value}}); }

}
