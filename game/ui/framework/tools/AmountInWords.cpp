/*
 * Words a price through a localized text chosen by the name of its currency, with the formatted
 * amount as parameter.
 */
#include "game/interfaces/ui/AmountInWords.h"

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"

namespace KV
{
std::string AmountInWords(const CurrencyValue& money)
{
    return KELGUI::Localize("UI_AmountOf_" + engine::NameOf(money.Type()), KELTools::CurrencyFormat(money.Amount()));
}
}
