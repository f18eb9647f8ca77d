#pragma once

#include <string>

namespace KV
{
class CurrencyValue;

/// An amount with its currency in the player's language, such as "1 500 silver".
std::string AmountInWords(const CurrencyValue& money);
}
