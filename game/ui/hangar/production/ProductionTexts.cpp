/*
 * Builds the texts, prices and icons that the production card and the message box share, so that
 * both describe a production alike. The functions keep no state and read just the production or
 * exchange passed in. They rely on what WndGlobalMap::Listed lets through: a production has a
 * mine, a bonus, or an exchange with money or a consumable.
 */
#include "game/ui/hangar/production/ProductionTexts.h"

#include "engine/base/Format.h"
#include "engine/base/text/Text.h"
#include "engine/widgets/Sprite.h"
#include "game/core/text/TextTools.h"
#include "game/core/values/CurrencyType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
std::string ProductionTexts::White(const std::string& text) { return "<color=white>" + text + "</color>"; }

std::string ProductionTexts::Capitalised(const std::string& text) { return FirstLetterToUpper(Lower(text), true); }

std::string ProductionTexts::Duration(int64_t seconds)
{
    return std::string(Trimmed(
        KELTools::GetTimeString(int(seconds), {.periodsCount = TimeFormat::allNonZero, .alwaysTwoDigits = false})));
}

std::string ProductionTexts::MineTitleKey(const Productions& production)
{
    // Type is lowered before its first letter is raised, while SubTypeProduct keeps the case of
    // its other letters, and the localisation keys depend on that.
    return Format("UI_ItemProduction_{0}_CurrencyMine_{1}", Capitalised(production.currencyMine->Type),
        FirstLetterToUpper(production.SubTypeProduct, true));
}

std::string ProductionTexts::GoodsOf(const Consumable& exchange)
{
    // The consumable is read last, since an exchange for money may have none.
    if (exchange.money)
        return KELGUI::Localize("UI_" + NameOf(exchange.money->Type()));
    return KELGUI::Localize(exchange.TypeAmmun.empty() ? exchange.consumable->Name()
                                                       : "UI_ItemProduction_Ammun_" + Capitalised(exchange.TypeAmmun));
}

std::string ProductionTexts::BonusList(const Productions& production)
{
    std::string list;
    // A percentage of 15 is shown as a white "+15%" after the name; zero leaves the name alone.
    for (const auto& [key, percent] : production.buff->Localisations)
        list += (list.empty() ? "" : ", ") + KELGUI::Localize(key) +
            (percent == 0 ? "" : " " + White(Format("+{0}%", percent)));
    return list;
}

std::vector<CurrencyValue> ProductionTexts::PriceOf(const Productions& production)
{
    // Generic because Buff and Consumable are separate types with the same three price fields.
    auto amountsOf = [](const auto& offer) {
        return std::vector<CurrencyValue>{{CurrencyType::Exp, offer.FirstPrice},
            {CurrencyType::Gold, offer.SecondPrice}, {CurrencyType::Silver, offer.ThirdPrice}};
    };
    std::vector<CurrencyValue> price;
    // A production with neither mine nor bonus must have an exchange here.
    if (!production.currencyMine)
        price = production.buff ? amountsOf(*production.buff) : amountsOf(*production.exchangeCons);
    // Prices of 0, 50 and 0 leave a single part, 50 gold. Callers can therefore treat each part as
    // a real cost.
    std::erase_if(price, [](const CurrencyValue& part) { return part.Amount().IsZero(); });
    return price;
}

void ProductionTexts::ShowIcon(KELWidget& icon, const Productions& production)
{
    constexpr Colour bonusGreen{0.81f, 0.77f, 0.42f, 1};
    // The order matches the other functions: mine, bonus, money, then goods. The consumable's own
    // sprite is used when TypeAmmun is empty.
    if (production.currencyMine)
        icon.Set(NIMBOTools::LoadSprite("icon_minegold"));
    else if (production.buff)
    {
        icon.Set(NIMBOTools::LoadSprite(production.buff->iconBuff));
        icon.SetColor(bonusGreen);
    }
    else if (production.exchangeCons->money)
        icon.Set(NIMBOTools::LoadSprite("Icon_Silver"));
    else if (production.exchangeCons->TypeAmmun.empty())
        icon.Set(production.exchangeCons->consumable->Sprite());
    else
        icon.Set(NIMBOTools::LoadSprite("icon_ammunationgold"));
}
}
