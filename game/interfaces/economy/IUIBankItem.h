/*
 * Describes one product of the bank for display: what it costs, what it contains and how its card
 * is decorated. IBank hands such cards out through Items and SaleItems. Every method declared here
 * is const, so a card is only read through them. Some optional parts have a flag beside them, such
 * as HasRibbon for RibbonContent and HasDiscount for DiscountContent, while UnitID and
 * CamouflageID use -1 for none.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class CurrencyValue;
// The fixed underlying type is what allows an enum to be declared without its definition; both
// must name the same type.
enum class DonationType : int;
enum class TypeProductLabel : int;

/// A product card of the bank.
class IUIBankItem : public virtual IUIItem
{
public:
    virtual std::string PriceString() const = 0;   // as the store formats it
    virtual std::string Title() const = 0;
    virtual engine::Ref<CurrencyValue> Price() const = 0;
    virtual engine::Ref<CurrencyValue> CurrencyContent() const = 0;
    virtual engine::Ref<CurrencyValue> RibbonContent() const = 0;
    virtual engine::Ref<CurrencyValue> DiscountContent() const = 0;
    virtual int UnitID() const = 0;   // -1 for none
    virtual int Value() const = 0;
    virtual int ValueOriginal() const = 0;
    virtual bool Animated() const = 0;
    virtual DonationType Type() const = 0;
    virtual bool IsMoney() const = 0;
    virtual bool HasRibbon() const = 0;
    virtual std::string StringID() const = 0;
    virtual bool ForCash() const = 0;
    virtual bool IsActive() const = 0;
    virtual bool HasDiscount() const = 0;
    virtual int VipSeconds() const = 0;
    virtual int DiscountFullDays() const = 0;
    virtual bool ContainsInfo() const = 0;
    virtual std::vector<std::string> InfoDescription() const = 0;   // finished lines or text keys
    virtual std::string InfoTitle() const = 0;
    // Zero still counts as running, so a test for the end has to be "< 0".
    virtual int SaleTime() const = 0;   // s left, negative once the offer is over
    virtual bool IsPremium() const = 0;
    virtual int Timer() const = 0;
    virtual int CamouflageID() const = 0;   // -1 for none
    virtual int DecalID() const = 0;
    virtual std::string Image() const = 0;
    virtual std::vector<engine::Ref<CurrencyValue>> KitCurrency() const = 0;
    virtual TypeProductLabel ProductLabel() const = 0;
};
}
