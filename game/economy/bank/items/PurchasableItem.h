/*
 * Holds the state of one bank card as public fields and exposes it through the read-only getters
 * of IUIBankItem. Most getters return a field as it is, while the titles, the info lines and the
 * sale state are worked out at each call, so they follow later changes to the fields and the
 * passing of time. Amounts are held by reference: a getter hands out the card's own object, and
 * changing it changes the card. A card can have a bonus ribbon and a timed offer independently of
 * each other.
 */
#pragma once

#include "game/core/values/CurrencyValue.h"
#include "game/economy/bank/platform/ProductType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/economy/TypeProductLabel.h"

namespace engine
{
class Decimal;
class Sprite;
}

namespace KV
{
/// A product card of the bank. The catalogue fills the fields; windows read them through IUIBankItem.
class PurchasableItem final : public engine::Object, public virtual IUIBankItem
{
public:
    using Money = engine::Ref<CurrencyValue>;

    PurchasableItem() = default;
    /// The three amounts are shared with the caller, not copied.
    PurchasableItem(DonationType type, std::string name, std::string stringID, int id, Money price, Money content,
        Money bonus, std::string image);

    std::string name = "no_name";
    DonationType type = DonationType::Silver;
    std::string stringID = "no_stringID";
    int id = -1;
    std::string image = "No_Icon";
    TypeProductLabel productLabel = TypeProductLabel::None;
    ProductType iapType = ProductType::NonConsumable;
    bool forCash = false;
    bool isActive = false;
    bool animated = false;
    bool isMoney = false;
    int value = 0, valueOriginal = 0;
    // Written with KV:: because the method Status hides the type's name inside this class;
    // engine::Sprite is spelled out for the same reason.
    KV::Status status = KV::Status::Locked;

    // What it costs
    Money price = engine::New<CurrencyValue>();
    Money priceOld = engine::New<CurrencyValue>();
    // Kept apart from the numeric price, so whoever updates one has to update the other.
    std::string priceString;   // as the platform store writes it

    // What it gives
    Money currencyContent = engine::New<CurrencyValue>();
    std::vector<Money> prices;   // the currencies of a kit
    int vipSeconds = 0;
    // The default 0 does not mean none, so an absent part has to be set to -1 explicitly.
    int unitID = 0, camouflageID = 0, decalID = 0;   // -1 for none
    std::string nameUnit;
    bool isPremium = false;   // the vehicle is

    // Bonus and time-limited offer
    bool sale = false;   // it has a bonus ribbon
    Money ribbonContent = engine::New<CurrencyValue>();
    // Not enough by itself for a discount: HasDiscount also wants time left until endTime.
    bool stock = false;   // it is on offer
    Money discountContent = engine::New<CurrencyValue>();   // what it gives during the offer
    // Counted in days, unlike vipSeconds: a week is 7 here but 604800 there.
    int durationDiff = 0;   // days of premium time during the offer
    // At the default 0 the time left is far below zero, so stock alone shows no discount.
    int endTime = 0;   // Unix seconds

    void SetPriceValueString(const std::string& currency, const engine::Decimal& amount);

    int ID() const override { return id; }
    std::string Name() const override { return name; }
    engine::Ref<engine::Sprite> Sprite() const override;
    KV::Status Status() const override { return status; }

    std::string PriceString() const override { return priceString; }
    std::string Title() const override;
    Money Price() const override { return price; }
    Money CurrencyContent() const override { return currencyContent; }
    Money RibbonContent() const override { return ribbonContent; }
    Money DiscountContent() const override { return discountContent; }
    int UnitID() const override { return unitID; }
    int Value() const override { return value; }
    int ValueOriginal() const override { return valueOriginal; }
    bool Animated() const override { return animated; }
    DonationType Type() const override { return type; }
    bool IsMoney() const override { return isMoney; }
    bool HasRibbon() const override { return sale; }
    std::string StringID() const override { return stringID; }
    bool ForCash() const override { return forCash; }
    bool IsActive() const override { return isActive; }
    // The offer ends by the clock, without anyone clearing stock. With endTime 1000, at 990 there
    // are 10 seconds left and the result is true; at 1000 there are 0 left and it is false.
    bool HasDiscount() const override { return stock && SaleTime() > 0; }
    int VipSeconds() const override { return vipSeconds; }
    int DiscountFullDays() const override { return durationDiff; }
    // These are the types for which InfoTitle and InfoDescription have real content; the others
    // get "No info" and an empty list.
    bool ContainsInfo() const override { return type == DonationType::Premium || type == DonationType::Kit; }
    std::vector<std::string> InfoDescription() const override;
    std::string InfoTitle() const override;
    int SaleTime() const override;
    bool IsPremium() const override { return isPremium; }
    // Goes negative after the end, like SaleTime, so a countdown must allow for that.
    int Timer() const override { return SaleTime(); }
    int CamouflageID() const override { return camouflageID; }
    int DecalID() const override { return decalID; }
    std::string Image() const override { return image; }
    // The list is copied, but its elements still point to the card's amounts.
    std::vector<Money> KitCurrency() const override { return prices; }
    TypeProductLabel ProductLabel() const override { return productLabel; }
};
}
