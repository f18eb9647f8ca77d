/*
 * Turns a price into a text, an icon and, for the game's own currencies, an amount, then puts them
 * on a view. The constructor makes all decisions and ShowOn only applies them.
 */
#include "game/ui/hangar/shop/PriceLabel.h"

#include "engine/base/Format.h"
#include "engine/base/maths/Decimal.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyType.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
PriceLabel::PriceLabel(const CurrencyValue& price, const std::string& storeText)
{
    const Decimal& amount = price.Amount();
    // An amount with a fraction gets two decimals, so 4.5 becomes "4.50".
    text = amount.ToText().find('.') != std::string::npos ? Format("{0:#0.00}", amount.ToDouble())
                                                          : KELTools::CurrencyFormat(amount);
    const std::string currency = price.StringCurrency();
    // A name that is no CurrencyType means cash: no icon, and the currency's name follows the
    // amount.
    const std::optional<CurrencyType> type = Parse<CurrencyType>(currency);
    if (type)
        icon = NIMBOTools::GetPriceIcon(*type);
    else
        text += " " + KELGUI::LocalizeIfKey(currency);
    // Comes last to replace the text built above; a zero price also leaves ownMoney empty, so
    // ShowOn uses this text.
    if (amount.IsZero())
        text = storeText;
    else if (type)
        ownMoney.emplace(*type, amount);
}

void PriceLabel::ShowOn(KELView& view, const char* valueWidget, const char* iconWidget, float besideIcon) const
{
    if (ownMoney)
        view.SetWidget(valueWidget, New<PriceTag>(*ownMoney));
    else
        view.SetWidget(valueWidget, text);
    view.SetWidget(iconWidget, icon ? icon : NIMBOTools::EmptySprite());
    // Set in both cases, since the widget may still be shifted from an earlier price.
    view.GetWidget(valueWidget)->SetPosX(icon ? besideIcon : 0);
}

std::string CountdownText(int seconds) { return KELTools::GetDigitTimeString(seconds, 4, true); }
}
