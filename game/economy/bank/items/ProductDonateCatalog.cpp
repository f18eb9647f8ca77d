/*
 * Turns one JSON entry into a product, giving absent keys a fallback so that a partial entry still
 * yields usable fields. The initialiser list reads the independent values; the body then settles
 * the type, the currency and the bonus, which need a lookup or an earlier field.
 */
#include "game/economy/bank/items/ProductDonateCatalog.h"

#include "engine/base/text/Json.h"
#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"
#include "game/core/values/CurrencyType.h"

using namespace engine;

namespace KV
{
namespace
{
// An unrecognised name counts as a vehicle: "kit" gives Actions, while "tank" would give Units.
DonationType ParsDonationType(const std::string& type)
{
    static const std::map<std::string, DonationType> kinds = {{"vip", DonationType::Premium},
        {"gold", DonationType::Gold}, {"silver", DonationType::Silver}, {"kit", DonationType::Actions}};
    return kinds.contains(type) ? kinds.at(type) : DonationType::Units;
}
}

ProductDonateCatalog::ProductDonateCatalog(const Json& entry)
    : stringID(ExtractOrDefault(entry, "id", "")),
      image(ExtractOrDefault(entry, "image", "")),
      forCash(ExtractOrDefault(entry, "forCash", false)),
      isActive(ExtractOrDefault(entry, "isActive", false)),
      isAnimated(ExtractOrDefault(entry, "animated", false)),
      showBonusPrice(ExtractOrDefault(entry, "showBonusPrice", false)),
      stock(ExtractOrDefault(entry, "stock", false)),
      costForPlayer(ExtractOrDefault(entry, "costForPlayer", Decimal())),
      vipSeconds(ExtractOrDefault(entry, "vipSeconds", 0)),
      currency(ExtractOrDefault(entry, "currency", "")),
      price(New<CurrencyValue>(ExtractOrDefault(entry["price"], "currency", CurrencyType::None),
          ExtractOrDefault(entry["price"], "value", Decimal()))),
      prices(GetCurrencyValues(entry["prices"])),
      iAPProductType(ExtractOrDefault(entry, "iapType", ProductType::Consumable)),
      productLabel(ExtractOrDefault(entry, "productLabel", TypeProductLabel::None))
{
    // Without the key the type stays Actions, the field's default, rather than the Units of an
    // unrecognised name.
    if (const Json* type = entry.Find("type"))
        donationType = ParsDonationType(type->Text());
    // Covers both an absent key and an empty text.
    if (currency.empty())
        currency = "USD";
    // The bonus takes the currency of the last entry in prices, so prices must be read first. With
    // silver followed by gold, the bonus is in gold; an empty list gives None, as back() needs an
    // element.
    if (showBonusPrice)
        bonusPrice = New<CurrencyValue>(prices.empty() ? CurrencyType::None : prices.back()->Type(),
            ExtractOrDefault(entry, "bonusPrice", Decimal()));
}
}
