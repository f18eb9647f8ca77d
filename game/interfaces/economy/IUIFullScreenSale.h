#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Decimal;
class Sprite;
}

namespace KV
{
class CurrencyValue;

/// An offer that is announced on the whole screen.
class IUIFullScreenSale
{
public:
    virtual ~IUIFullScreenSale() = default;

    virtual int Time() const = 0;   // s left
    virtual std::vector<std::string> Description() const = 0;
    virtual engine::Ref<CurrencyValue> Price() const = 0;
    virtual std::string StringID() const = 0;
    virtual int ID() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual engine::Ref<CurrencyValue> OldPrice() const = 0;
    virtual std::string PriceString() const = 0;
    virtual void SetPriceString(const std::string& text) = 0;

    /// Its window opens by itself only while this player hasn't seen it. A sale that renews stays the same one.
    virtual bool IsNew() const = 0;
    virtual void SetSeen() = 0;

    virtual void SetPriceValueString(const std::string& currency, const engine::Decimal& amount) = 0;
    virtual void SetDescription(const std::string& line) = 0;
    virtual void SetPrice(const CurrencyValue& price) = 0;
    virtual void SetOldPrice(engine::Ref<CurrencyValue> price) = 0;
};
}
