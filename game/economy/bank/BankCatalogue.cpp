/*
 * Builds the list of cards that the bank shows and the full-screen sales that go with them. The
 * constructor reads the offers first, then makes cards for vehicles, paints and products, looking
 * up the offer of a vehicle or product by its id; it sorts them and puts the profile's special
 * offers in front. Later calls change the cards in place: store prices replace the configured
 * ones, and a vehicle's card follows its sale. A full-screen sale is tied to its card by stringID
 * and is dropped when no such card exists.
 */
#include "game/economy/bank/BankCatalogue.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Json.h"
#include "game/core/json/Extract.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/economy/bank/items/ProductDonateCatalog.h"
#include "game/economy/bank/items/PurchasableItem.h"
#include "game/interfaces/data/GameOptions.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"
#include "game/interfaces/economy/SpecialOffer.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr int secondsPerDay = 86'400;

Ref<PurchasableItem> ItemOf(const ProductDonateCatalog& product)
{
    auto item = New<PurchasableItem>();
    item->stringID = item->name = product.stringID;
    item->image = product.image;
    item->type = product.donationType;
    item->forCash = product.forCash;
    item->isActive = product.isActive;
    item->animated = product.isAnimated;
    item->iapType = product.iAPProductType;
    item->productLabel = product.productLabel;
    item->vipSeconds = product.vipSeconds;
    item->prices = product.prices;
    item->sale = product.showBonusPrice;
    item->ribbonContent = product.bonusPrice;
    if (product.forCash)
        item->SetPriceValueString(product.currency, product.costForPlayer);
    else
        item->price = product.price;
    // A cash product costs costForPlayer, which leaves its price free to say what the buyer gets,
    // unless a list of prices does.
    if (!product.prices.empty())
        item->currencyContent = product.prices.front();
    else if (product.forCash)
        item->currencyContent = product.price;
    return item;
}

void ApplyOffer(PurchasableItem& item, const BankOffers& offer)
{
    // The ribbon takes the gain as a share of this amount: 1,250 instead of 1,000 gives 0.25. A
    // usual amount of zero gives zero, not a division by it.
    const Decimal usual = item.currencyContent->Amount();
    item.sale = false;
    item.stock = true;
    item.endTime = offer.endTime;
    item.discountContent = offer.content;
    item.ribbonContent = New<CurrencyValue>(
        offer.content->Type(), usual.IsZero() ? Decimal() : (offer.content->Amount() - usual) / usual);
}

/// Days are carried as amounts of the kind Exp.
void ApplyOffer(PurchasableItem& item, const VipOffer& offer)
{
    item.stock = true;
    item.endTime = offer.endTime;
    // 604,800 s are 7 days; with 3 extra days durationDiff and the discount content are both 10,
    // while the ribbon has the 3 alone.
    item.durationDiff = offer.extraDays + item.vipSeconds / secondsPerDay;
    item.discountContent =
        New<CurrencyValue>(CurrencyType::Exp, Decimal(item.vipSeconds) / secondsPerDay + offer.extraDays);
    item.ribbonContent = New<CurrencyValue>(CurrencyType::Exp, offer.extraDays);
}

/// What tells a sale from all others. One that renews keeps its terms.
std::string TermsOf(Json sale)
{
    // Without the changing end time a renewed sale gives the same text, and so the same seenKey in
    // ReadOffers.
    if (sale.Find("renews"))
        sale.Remove("endTime");
    return sale.Write();
}

/// Research that the player can't begin yet is no offer. The research tree names what he lacks.
bool IsOnOffer(const IUnitHangar& unit) { return unit.SalePrice() && unit.Status() != Status::Locked; }

void TakeSalePrices(PurchasableItem& item, const IUnitHangar& unit)
{
    // Needs a sale price, so the callers make sure of IsOnOffer first. The current price is cloned
    // twice to give each field an object of its own.
    item.price = unit.SalePrice();
    item.priceOld = unit.CurrentPrice()->Clone();
    item.ribbonContent = unit.CurrentPrice()->Clone();
}
}

BankCatalogue::BankCatalogue(const GameOptions& options, const IProfile& profile, const IMainData& mainData)
{
    // The offers come before the cards, because AddUnitItem and AddProduct are handed theirs from
    // these maps. Reading them also fills m_endTimes and m_fullScreen.
    const auto packOffers = ReadOffers<BankOffers>(options.bankOffersList, profile);
    const auto vipOffers = ReadOffers<VipOffer>(options.vipsOffersList, profile);
    const auto tankOffers = ReadOffers<TankOffer>(options.vehicleOffersList, profile);

    for (const Ref<IUnitHangar>& unit : mainData.HangarUnits())
        if (IsOnOffer(*unit))
            AddUnitItem(*unit, tankOffers.Get(std::to_string(unit->ID())));
    AddPromotion(options.patternOffersList, "Camouflage", "Bank_Cams");
    AddPromotion(options.decalOffersList, "Decal", "Bank_Decals");
    for (const Json& entry : options.products.Items())
    {
        const ProductDonateCatalog product(entry);
        // Of two products with one id the first wins. Vehicle cards count too, as their stringID
        // is the vehicle's number.
        if (product.stringID.empty() || Find(product.stringID))
            Log::Warning("A bank product without an id of its own is skipped: " + entry.Write());
        else if (std::ranges::count(profile.DisabledInnaps(), product.stringID) == 0)
            AddProduct(product, packOffers, vipOffers);
    }
    // Has to run before the special offers go in, or they would be mixed with the other cards.
    Sort();

    // m_specialOffers is both the count and the next free place: the first offer goes to 0, the
    // second to 1, so they keep their order. An empty item is skipped and not counted.
    for (const SpecialOffer& offer : profile.SpecialOffers())
        if (Item item = ReadSpecialOffer(offer, mainData))
            m_items.insert(m_items.begin() + std::ptrdiff_t(m_specialOffers++), item);
    // Comes last, when the cards are complete: a sale whose product was skipped or disabled has
    // none.
    ActualizeUiFullScreenSaleBankOffers();
}

BankCatalogue::Item BankCatalogue::Find(const std::string& id) const
{
    auto found = std::ranges::find_if(m_items, [&](const Item& item) { return item->stringID == id; });
    return found == m_items.end() ? nullptr : *found;
}

std::map<int, BankCatalogue::Item> BankCatalogue::UnitItems() const
{
    // emplace keeps the first active card of a vehicle, so a special offer of the type Units goes
    // before the plain card behind it.
    std::map<int, Item> items;
    for (const Item& item : m_items)
        if (item->type == DonationType::Units && item->isActive)
            items.emplace(item->unitID, item);
    return items;
}

/// Offers that have ended, and those without an id of their own, are skipped.
template<class Offer>
BankCatalogue::OffersByID<Offer> BankCatalogue::ReadOffers(const Json& list, const IProfile& profile)
{
    OffersByID<Offer> offers;
    for (const Json& entry : list.Items())
    {
        Ref<Offer> offer = New<Offer>(entry);
        if (offer->stringID.empty() || offers.Has(offer->stringID) || offer->Time() <= 0)
            continue;
        offers.Set(offer->stringID, offer);
        m_endTimes.push_back(offer->endTime);
        if (!offer->fullScreen)
            continue;
        // The profile's ID keeps the accounts apart, and the digest makes a sale with changed
        // terms count as a new one.
        offer->seenKey = Format("SaleSeen_{0}_{1}", profile.ID(), Sha512(TermsOf(entry)));
        // The list shares this object with the returned map, so the price and description that
        // AddUnitItem sets show up in the full-screen sale.
        m_fullScreen.push_back(offer);
    }
    return offers;
}

void BankCatalogue::AddUnitItem(const IUnitHangar& unit, const Ref<TankOffer>& offer)
{
    Item item = m_items.emplace_back(New<PurchasableItem>());
    item->name = unit.Name();
    item->type = DonationType::Units;
    item->unitID = unit.ID();
    item->stringID = std::to_string(unit.ID());
    item->isPremium = unit.IsPremium();
    item->image = (unit.IsPremium() ? "prem_tank_" : "new_tank_") + item->stringID;
    item->isActive = item->sale = true;
    TakeSalePrices(*item, unit);
    if (!offer)
        return;
    item->endTime = offer->endTime;
    offer->SetDescription(unit.Name());
    offer->SetPrice(*item->price);
    offer->SetOldPrice(item->priceOld);
}

void BankCatalogue::UpdateUnitOfferInBank(const IUnitHangar& unit)
{
    // A vehicle without an active card gives an empty Ref here. A card made inactive below isn't
    // found again by this lookup, so it takes a rebuild to bring it back.
    Item item = UnitItems()[unit.ID()];
    if (!item)
        return;
    item->isActive = IsOnOffer(unit);
    if (item->isActive)
        TakeSalePrices(*item, unit);
}

/// One card for all cheaper paints of a kind. They have no end time, so it is listed until the next start.
void BankCatalogue::AddPromotion(const Json& offers, const char* name, const char* image)
{
    if (offers.Count() == 0)
        return;
    auto nothing = [] { return New<CurrencyValue>(); };
    Item item = m_items.emplace_back(
        New<PurchasableItem>(DonationType::Actions, name, "no_stringID", -1, nothing(), nothing(), nothing(), image));
    // SaleItems in BankController knows these cards by stock, the type Actions and an endTime of
    // 0.
    item->isActive = item->stock = true;
}

void BankCatalogue::AddProduct(
    const ProductDonateCatalog& product, const OffersByID<BankOffers>& packs, const OffersByID<VipOffer>& days)
{
    Item item = ItemOf(product);
    if (Ref<BankOffers> offer = packs.Get(item->stringID))
        ApplyOffer(*item, *offer);
    if (Ref<VipOffer> offer = days.Get(item->stringID))
        ApplyOffer(*item, *offer);
    // Follows the offers, because the sale's description is made from the discountContent that
    // they set.
    UpdateDataUiFullScreenSaleBankOffers(*item);
    m_items.push_back(item);
}

BankCatalogue::Item BankCatalogue::ReadSpecialOffer(const SpecialOffer& offer, const IMainData& mainData)
{
    // -1 stands for an offer without a vehicle. Any other ID must belong to a known vehicle, or
    // the offer gives no item.
    Ref<IUnitHangar> unit = offer.unitId == -1 ? nullptr : mainData.GetUnitHangar(offer.unitId);
    if (offer.unitId != -1 && !unit)
        return {};
    const ProductDonateCatalog product(offer.innap);
    Item item = ItemOf(product);
    // Set even if the product isn't for cash, where ItemOf took only its price. When the currency
    // is one of the game's own, the price then takes that type.
    item->SetPriceValueString(product.currency, product.costForPlayer);
    if (const std::optional<CurrencyType> gameMoney = Parse<CurrencyType>(product.currency))
        item->price->SetType(*gameMoney);
    item->name = ExtractOrDefault(offer.innap, "title", "");
    item->image = ExtractOrDefault(offer.innap, "spriteName", "");
    item->type = ExtractOrDefault(offer.innap, "type", DonationType::Actions);
    item->ribbonContent =
        New<CurrencyValue>(CurrencyType::None, ExtractOrDefault(offer.innap, "bonusPrice", Decimal()));
    item->unitID = offer.unitId;
    item->nameUnit = unit ? unit->Name() : "";
    item->camouflageID = offer.camouflageId;
    item->decalID = offer.decalId;
    item->endTime = int(offer.end.Time());
    if (item->Timer() < 0)
        Log::Warning(Format("SpecialOffer Innap:{0} endTime < 0", offer.specialOfferId));
    m_endTimes.push_back(item->endTime);
    return item;
}

/// Silver packs, then gold packs, each from the dearest down; then the rest as it came.
void BankCatalogue::Sort()
{
    // Negated prices put the dearest first. The rest share the key (2, 0), and the stable sort
    // keeps their order. Silver at 5 and 20, a vehicle and gold at 10 become silver 20, silver 5,
    // gold 10, vehicle.
    std::ranges::stable_sort(m_items, {}, [](const Item& item) {
        const int group = item->type == DonationType::Silver ? 0 : item->type == DonationType::Gold ? 1 : 2;
        return std::pair(group, group < 2 ? -item->price->AmountDouble() : 0);
    });
}

void BankCatalogue::FillInItemPricesFromIAP(const std::vector<StoreProduct>& products)
{
    for (const StoreProduct& product : products)
    {
        Item item = Find(product.id);
        if (!item || !item->forCash)
            continue;
        // This can only switch off: an item that is already inactive stays so even if the store
        // sells it.
        item->isActive &= product.availableToPurchase && product.enabled;
        if (item->isActive)
        {
            item->SetPriceValueString(product.isoCurrencyCode, product.localizedPrice);
            item->priceString = product.localizedPriceString;
        }
        UpdateDataUiFullScreenSaleBankOffers(*item);
    }
}

void BankCatalogue::UpdateDataUiFullScreenSaleBankOffers(const PurchasableItem& item)
{
    auto found =
        std::ranges::find_if(m_fullScreen, [&](const auto& sale) { return sale->StringID() == item.stringID; });
    if (found == m_fullScreen.end())
        return;
    if (!item.isActive)
        return void(m_fullScreen.erase(found));

    IUIFullScreenSale& sale = **found;
    const CurrencyValue& content = *item.discountContent;
    sale.SetPriceValueString(item.price->StringCurrency(), item.price->Amount());
    sale.SetPriceString(item.priceString);
    // Premium days for game money are told as a number of days, the larger of the two, so that
    // extra days show: 10 for 7 and 3 extra. Other sales name an amount and its currency.
    if (item.forCash || item.type != DonationType::Premium)
        sale.SetDescription(
            KELTools::CurrencyFormat(content.Amount()) + " " + KELGUI::Localize("UI_FSS_" + NameOf(content.Type())));
    else
        sale.SetDescription(Format(
            "{0} {1}", std::max(item.durationDiff, item.vipSeconds / secondsPerDay), KELGUI::Localize("UI_Day_3")));
}

void BankCatalogue::ActualizeUiFullScreenSaleBankOffers()
{
    std::erase_if(m_fullScreen, [this](const Ref<IUIFullScreenSale>& sale) { return !Find(sale->StringID()); });
}
}
