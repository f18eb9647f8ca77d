#pragma once

#include "engine/widgets/drawing/Atlas.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"

namespace engine
{
class Decimal;
class Json;
class Sprite;
}

namespace KV
{
/// A time-limited offer of the server's options, which may be announced on the whole screen.
class SaleOffer : public engine::Object, public virtual IUIFullScreenSale
{
public:
    SaleOffer() = default;
    explicit SaleOffer(const engine::Json& entry);

    std::string stringID;   // of the product that it is about
    int id = 0;   // selects the picture; for a vehicle offer, the vehicle
    int endTime = 0;   // Unix seconds
    bool fullScreen = false;
    int discount = 0;   // percent off the price
    std::string seenKey;   // the preference that says that the player has seen its window

    int Time() const override;
    std::vector<std::string> Description() const override { return m_description; }
    engine::Ref<CurrencyValue> Price() const override { return m_priceReal; }
    std::string StringID() const override { return stringID; }
    int ID() const override { return id; }
    engine::Ref<engine::Sprite> Sprite() const override;
    engine::Ref<CurrencyValue> OldPrice() const override { return m_priceReal; }
    std::string PriceString() const override { return m_priceString; }
    void SetPriceString(const std::string& text) override { m_priceString = text; }
    void SetPriceValueString(const std::string& currency, const engine::Decimal& amount) override;
    void SetDescription(const std::string& line) override { m_description = {line}; }
    void SetPrice(const CurrencyValue& price) override { m_priceReal = price.Clone(); }
    void SetOldPrice(engine::Ref<CurrencyValue>) override {}
    bool IsNew() const override;
    void SetSeen() override;

private:
    engine::Ref<CurrencyValue> m_priceReal = engine::New<CurrencyValue>();
    std::vector<std::string> m_description;
    std::string m_priceString;
};

/// A currency pack holds more for its usual price.
class BankOffers final : public SaleOffer
{
public:
    BankOffers() = default;
    explicit BankOffers(const engine::Json& entry);

    engine::Ref<CurrencyValue> content = engine::New<CurrencyValue>();
};

/// A premium product lasts longer.
class VipOffer final : public SaleOffer
{
public:
    VipOffer() = default;
    VipOffer(std::string productID, int days);
    explicit VipOffer(const engine::Json& entry);

    int extraDays = 0;
    engine::Ref<engine::Sprite> sprite;   // in place of the common picture

    engine::Ref<engine::Sprite> Sprite() const override { return sprite ? sprite : SaleOffer::Sprite(); }
};

/// A vehicle costs less to research or to buy. The vehicle's record computes the prices.
class TankOffer final : public SaleOffer
{
public:
    TankOffer() = default;
    explicit TankOffer(const engine::Json& entry);

    int discountExp = 0;   // percent off the research price

    std::string ToString() const;

    engine::Ref<CurrencyValue> OldPrice() const override { return m_priceOld; }
    void SetOldPrice(engine::Ref<CurrencyValue> price) override { m_priceOld = price; }

private:
    engine::Ref<CurrencyValue> m_priceOld = engine::New<CurrencyValue>();
};
}
