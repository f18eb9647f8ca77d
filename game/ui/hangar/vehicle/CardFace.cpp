/*
 * Translates the content of a card into plain values to show, so that the card itself need not
 * know the kinds of content. CardFace::Of tries the kinds in turn and calls the function for the
 * first that fits. Paints and supplies both start from FaceOfGoods, which asks the car for their
 * status, and then add their own price or time.
 */
#include "game/ui/hangar/vehicle/CardFace.h"

#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/ui/IUIUnitSlot.h"
#include "game/ui/hangar/vehicle/VehiclePicture.h"

using namespace engine;

namespace KV
{
namespace
{
// A Latin c in its place would look the same but name another sprite.
constexpr const char* carBackground = "bg_\u0441ar_preview_standart";   // \u0441 is a Cyrillic letter

// The class icon's name is never empty here, which is how ItemBottom tells a vehicle from other
// content. A destroyed car shows only that warning, even if it has no ammo either.
CardFace FaceOfCar(const IUIUnit& car)
{
    return {
        .background = carBackground,
        .picture = VehiclePicture(car),
        .name = car.Name(),
        .discount = car.Discount(),
        .classIcon = "TankType_" + NameOf(car.UnitClass()) + (car.IsPremium() ? "_Premium" : ""),
        .level = car.Level(),
        .experienceFactor = car.ExpaFactor(),
        .warning = car.IsDestroyed() ? "UI_UnitDestroyed"
            : car.HasAmmo()          ? ""
                                     : "UI_UnitHasNoAmmo",
    };
}

// Exactly one of the two flags is set: a place is either free for a vehicle or still to be bought.
CardFace FaceOfPlace(const IUIUnitSlot& place)
{
    const bool isFree = place.Count() == IUIUnitSlot::Free;
    return {.background = carBackground, .isFreePlace = isFree, .isPlaceForSale = !isFree};
}

CardFace FaceOfModule(const IUIModule& module)
{
    return {.picture = module.Sprite(), .isIcon = true, .name = module.Name(), .discount = module.Discount()};
}

CardFace FaceOfGoods(const IUIConsumable& goods, const Ref<IUIUnit>& car)
{
    // Without a car nothing counts as owned, so the goods show their discount.
    const Status status = car ? car->GetConsumableStatus(goods.ID()) : Status::Unlocked;
    const bool isOwned = status == Status::Bought || status == Status::Installed;
    return {
        .picture = goods.Sprite(),
        .discount = isOwned ? 0 : goods.Discount(),
        .isInStock = status == Status::Bought,
        .isInstalled = status == Status::Installed,
    };
}

/// Decals and camouflages are bought for some time.
CardFace FaceOfPaint(const IUIConsumable& paint, const Ref<IUIUnit>& car)
{
    CardFace face = FaceOfGoods(paint, car);
    face.isTemporary = face.isInStock || face.isInstalled;
    // A temporary face implies a car, since without one the status is Unlocked. The price stays
    // empty, as the time left takes its place.
    if (face.isTemporary)
        face.bought = car->GetBoughtConsumable(paint.ID()).As<IUIConsumable>();
    else
        face.price = paint.CurrentPrice();
    return face;
}

/// What the car has of the others can be sold.
CardFace FaceOfSupply(const IUIConsumable& supply, const Ref<IUIUnit>& car)
{
    CardFace face = FaceOfGoods(supply, car);
    face.isIcon = true;
    // Only goods in stock show what they sell for; installed ones show the current price, like
    // those not yet bought.
    face.price = face.isInStock ? supply.SellPrice() : supply.CurrentPrice();
    return face;
}
}

CardFace CardFace::Of(const Ref<IUIItemBottom>& content, const Ref<IUIUnit>& car)
{
    if (Ref<IUIUnit> shownCar = content.As<IUIUnit>())
        return FaceOfCar(*shownCar);
    if (Ref<IUIUnitSlot> place = content.As<IUIUnitSlot>())
        return FaceOfPlace(*place);
    if (Ref<IUIModule> module = content.As<IUIModule>())
        return FaceOfModule(*module);
    // Whatever is none of the kinds above must be a consumable, as its slot type is read at once.
    Ref<IUIConsumable> goods = content.As<IUIConsumable>();
    return IsPaint(goods->SlotType()) ? FaceOfPaint(*goods, car) : FaceOfSupply(*goods, car);
}
}
