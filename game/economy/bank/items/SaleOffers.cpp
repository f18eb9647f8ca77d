/*
 * Builds the kinds of offer from JSON and works out their time left, picture and seen mark. The
 * base constructor reads the shared fields, and the derived ones add their own. None of them sets
 * seenKey, so it has to be assigned before IsNew or SetSeen is used.
 */
#include "game/economy/bank/items/SaleOffers.h"

#include "engine/base/Format.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"
#include "game/core/json/Extract.h"
#include "game/economy/bank/items/SaleClock.h"
#include "game/interfaces/economy/SaleEnd.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
// The "id" key fills stringID here; the numeric id stays 0 unless it is set later.
SaleOffer::SaleOffer(const Json& entry)
    : stringID(ExtractOrDefault(entry, "id", "")),
      endTime(int(SaleEnd(entry).Time())),
      fullScreen(ExtractOrDefault(entry, "fullScreen", false)),
      discount(ExtractOrDefault(entry, "discount", 0))
{
}

int SaleOffer::Time() const { return SecondsUntil(endTime); }

/// An offer without a picture of its own gets the common one.
Ref<Sprite> SaleOffer::Sprite() const
{
    // The number selects the picture: id 12 looks for FullSS_12.
    Ref<engine::Sprite> own = Resources::Load<engine::Sprite>("UI/Textures/FullSS_" + std::to_string(ID()));
    return own ? own : NIMBOTools::LoadResourceSprite("FullSS");
}

void SaleOffer::SetPriceValueString(const std::string& currency, const Decimal& amount)
{
    m_priceReal->SetStringCurrency(currency);
    m_priceReal->SetAmount(amount);
}

// The key's presence is what counts, not the value stored by SetSeen.
bool SaleOffer::IsNew() const { return !Prefs::Has(seenKey); }

void SaleOffer::SetSeen()
{
    Prefs::Set(seenKey, 1);
    Prefs::Save();
}

BankOffers::BankOffers(const Json& entry) : SaleOffer(entry), content(New<CurrencyValue>(entry["price"])) {}

// Sets no end time, so Time() is negative until endTime is assigned.
VipOffer::VipOffer(std::string productID, int days) : extraDays(days) { stringID = std::move(productID); }

VipOffer::VipOffer(const Json& entry) : SaleOffer(entry), extraDays(ExtractOrDefault(entry, "durationDiff", 0)) {}

TankOffer::TankOffer(const Json& entry) : SaleOffer(entry), discountExp(ExtractOrDefault(entry, "discountExp", 0))
{
    // Reads the key again, as a number this time, because here it is the vehicle's id.
    id = ExtractOrDefault(entry, "id", 0);
}

std::string TankOffer::ToString() const
{
    return Format("Tank Offer: '{0}'; Price '{1}'; ID '{2}'", stringID, Price()->ToString(), id);
}
}
