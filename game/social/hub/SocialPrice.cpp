/*
 * Builds a price's display text from its number and the text key of its currency.
 */
#include "game/interfaces/social/SocialPrice.h"

#include "engine/base/Format.h"

namespace KV
{
// PriceString calls CurrencyString, which reads Currency, so Currency must be declared ahead of
// PriceString. A dollar price has the key in front without a space, the others have it after a
// space.
SocialPrice::SocialPrice(float value, SocialCurrency currency)
    : Value(value),
      Currency(currency),
      PriceString(engine::Format(currency == SocialCurrency::Dollar ? "{1}{0}" : "{0} {1}", value, CurrencyString()))
{
}

std::string SocialPrice::CurrencyString() const
{
    static const std::map<SocialCurrency, std::string> keys = {{SocialCurrency::Mailik, "UI_MMCurrency"},
        {SocialCurrency::Ok, "UI_OKCurrency"}, {SocialCurrency::Vote, "UI_VKCurrency"},
        {SocialCurrency::Dollar, "UI_FBCurrency"}};
    // Throws for a currency that has no entry above.
    return keys.at(Currency);
}
}
