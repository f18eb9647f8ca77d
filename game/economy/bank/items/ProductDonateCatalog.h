#pragma once

#include "engine/base/maths/Decimal.h"
#include "game/core/values/CurrencyValue.h"
#include "game/economy/bank/platform/ProductType.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/TypeProductLabel.h"

namespace engine
{
class Json;
}

namespace KV
{
/// A product as the game server's catalogue describes it. A special offer describes its product in the same way.
struct ProductDonateCatalog
{
    using Money = engine::Ref<CurrencyValue>;

    ProductDonateCatalog() = default;
    explicit ProductDonateCatalog(const engine::Json& entry);

    std::string stringID;
    std::string image;
    DonationType donationType = DonationType::Actions;
    bool forCash = false;
    bool isActive = false;
    bool isAnimated = false;
    bool showBonusPrice = false;
    Money bonusPrice = engine::New<CurrencyValue>();
    bool stock = false;
    engine::Decimal costForPlayer;   // in real money, until the platform store has told its price
    int vipSeconds = 0;
    std::string currency;   // of costForPlayer
    Money price = engine::New<CurrencyValue>();   // in the game's money; for a cash product, what it gives
    std::vector<Money> prices;   // what a kit or a pack gives
    ProductType iAPProductType = ProductType::NonConsumable;
    TypeProductLabel productLabel = TypeProductLabel::None;
};
}
