#pragma once

#include "engine/base/OrderedMap.h"
#include "game/economy/bank/items/SaleOffers.h"
#include "game/economy/bank/platform/StoreProduct.h"

namespace engine
{
class Json;
}

namespace KV
{
class IMainData;
class IProfile;
class IUIFullScreenSale;
class IUnitHangar;
class PurchasableItem;
class SpecialOffer;
class TankOffer;
struct GameOptions;
struct ProductDonateCatalog;

/// What the bank offers at one moment, made of the game options, the profile and the vehicles' sales.
class BankCatalogue
{
public:
    using Item = engine::Ref<PurchasableItem>;

    BankCatalogue() = default;
    BankCatalogue(const GameOptions& options, const IProfile& profile, const IMainData& mainData);

    const std::vector<Item>& Items() const { return m_items; }   // in display order
    const std::vector<engine::Ref<IUIFullScreenSale>>& FullScreenSales() const { return m_fullScreen; }
    const std::vector<int>& EndTimes() const { return m_endTimes; }
    size_t SpecialOfferCount() const { return m_specialOffers; }
    Item Find(const std::string& id) const;
    std::map<int, Item> UnitItems() const;

    /// Cash products take the store's prices; those that it doesn't sell become inactive.
    void FillInItemPricesFromIAP(const std::vector<StoreProduct>& products);
    void ActualizeUiFullScreenSaleBankOffers();
    /// After a vehicle on sale has been researched, bought or sold.
    void UpdateUnitOfferInBank(const IUnitHangar& unit);

private:
    template<class Offer> using OffersByID = engine::OrderedMap<std::string, engine::Ref<Offer>>;

    template<class Offer> OffersByID<Offer> ReadOffers(const engine::Json& list, const IProfile& profile);
    void AddUnitItem(const IUnitHangar& unit, const engine::Ref<TankOffer>& offer);
    void AddPromotion(const engine::Json& offers, const char* name, const char* image);
    void AddProduct(
        const ProductDonateCatalog& product, const OffersByID<BankOffers>& packs, const OffersByID<VipOffer>& days);
    Item ReadSpecialOffer(const SpecialOffer& offer, const IMainData& mainData);
    void UpdateDataUiFullScreenSaleBankOffers(const PurchasableItem& item);
    void Sort();

    std::vector<Item> m_items;
    std::vector<engine::Ref<IUIFullScreenSale>> m_fullScreen;
    std::vector<int> m_endTimes;
    size_t m_specialOffers = 0;
};
}
