#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class CurrencyValue;
class IUIConsumable;
class IUIItemBottom;
class IUIUnit;

/// What a card of the hangar's strip shows. Each kind of content fills in its own parts; the others stay hidden.
struct CardFace
{
    /// `car` is the current vehicle, for which goods are bought.
    static CardFace Of(const engine::Ref<IUIItemBottom>& content, const engine::Ref<IUIUnit>& car);

    const char* background = "bg_buy_cell";
    engine::Ref<engine::Sprite> picture{};
    bool isIcon = false;   // the picture has one colour, that of the card's texts
    std::string name{};
    float discount = 0;   // 0.25 is 25 %

    // Vehicles
    std::string classIcon{};
    int level = 0;
    float experienceFactor = 1;
    std::string warning{};

    // Places for vehicles
    bool isFreePlace = false;
    bool isPlaceForSale = false;

    // Goods
    bool isInStock = false;
    bool isInstalled = false;
    engine::Ref<CurrencyValue> price{};
    bool isTemporary = false;   // bought for some time; what is left of it is shown in the price's place
    engine::Ref<IUIConsumable> bought{};   // knows that time
};
}
