/*
 * Composes what a bank card shows from its fields, mainly by product type. Title names the goods,
 * and InfoTitle and InfoDescription build on it for premium time and kits. The offer's remaining
 * time comes from SaleTime, on which HasDiscount and so the premium info title depend.
 */
#include "game/economy/bank/items/PurchasableItem.h"

#include "engine/base/maths/Decimal.h"
#include "engine/widgets/Sprite.h"
#include "game/economy/bank/items/SaleClock.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
PurchasableItem::PurchasableItem(DonationType type, std::string name, std::string stringID, int id, Money price,
    Money content, Money bonus, std::string image)
    : name(std::move(name)),
      type(type),
      stringID(std::move(stringID)),
      id(id),
      image(std::move(image)),
      price(price),
      currencyContent(content),
      ribbonContent(bonus)
{
}

// Changes the amount object in place, so whoever shares it sees the new price too. The formatted
// priceString is not touched.
void PurchasableItem::SetPriceValueString(const std::string& currency, const Decimal& amount)
{
    price->SetStringCurrency(currency);
    price->SetAmount(amount);
}

Ref<Sprite> PurchasableItem::Sprite() const { return NIMBOTools::LoadSprite(image); }

int PurchasableItem::SaleTime() const { return SecondsUntil(endTime); }

std::string PurchasableItem::Title() const
{
    // A currency pack is titled by the amount it gives, not by its name.
    if (type == DonationType::Silver || type == DonationType::Gold)
        return KELTools::CurrencyFormat(currencyContent->Amount());
    return type == DonationType::Premium ? KELTools::GetLocatizedDays(vipSeconds, true) : name;
}

std::string PurchasableItem::InfoTitle() const
{
    // During an offer the days come from durationDiff; once it is over, Title counts them from
    // vipSeconds again.
    if (type == DonationType::Premium)
        return KELGUI::Localize(
            "UI_BankInfoTitle_Premium", HasDiscount() ? KELTools::GetLocatizedDays(durationDiff, true, true) : Title());
    return type == DonationType::Kit ? Title() : "No info";
}

std::vector<std::string> PurchasableItem::InfoDescription() const
{
    if (type == DonationType::Premium)
        return {"UI_VIP_Advantages_3", "UI_VIP_Advantages_2"};
    if (type != DonationType::Kit)
        return {};

    // Lines with a value are localised here as "label: value"; those without one are added as bare
    // keys.
    std::vector<std::string> lines;
    auto add = [&](const std::string& key, const std::string& value) {
        lines.push_back(KELGUI::Localize(key) + ": " + value);
    };
    // Vehicle id 0 passes this test, so a kit without a vehicle must carry -1.
    if (unitID != -1)
    {
        add("UI_KitTank", nameUnit);
        lines.push_back("UI_KitSlot");
    }
    if (camouflageID != -1)
        lines.push_back("UI_KitCamouflage");
    if (vipSeconds > 0)
        add("UI_KitVIP", KELTools::GetTimeString(vipSeconds, {.periodsCount = 1, .alwaysTwoDigits = false}));
    // Currencies with a zero amount get no line, and the label's key is built from the currency's
    // name.
    for (const Money& money : prices)
        if (money->Amount() > 0)
            add("UI_" + NameOf(money->Type()), KELTools::CurrencyFormat(money->Amount()));
    return lines;
}
}
