#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/social/SocialCurrency.h"

namespace KV
{
/// What an item of the shop costs at a network.
class SocialPrice final : public engine::Object
{
public:
    SocialPrice(float value, SocialCurrency currency);

    float Value;
    SocialCurrency Currency;
    std::string PriceString;   // "5 UI_OKCurrency": the currency is the key of a text

    std::string CurrencyString() const;
};
}
