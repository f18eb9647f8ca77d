#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class CurrencyValue;
class KELView;

/// What a press on a view costs, as the value of one of its text widgets.
///
/// Each request that the press sends carries the prices that the pressed view shows, and the server takes no more. So
/// the player pays what he saw, even if it costs more by now, and a button without a price tag takes nothing.
class PriceTag final : public engine::Object
{
public:
    using Prices = std::vector<engine::Ref<CurrencyValue>>;

    /// The amount takes the place of {0}. A price of 0 is "free".
    explicit PriceTag(const CurrencyValue& price, const std::string& text = "{0}");

    const std::string& Text() const { return m_text; }

    /// The prices on this view, or else on the nearest one around it that shows any.
    static Prices On(const KELView& view);
    /// Those of the view that the player is pressing. None when a request has another cause, such as a timer.
    static const std::optional<Prices>& Pressed();

    /// Lasts as long as the press. One press may cause another.
    class Press
    {
    public:
        explicit Press(const KELView& view);
        ~Press();
        Press(const Press&) = delete;
        Press& operator=(const Press&) = delete;

    private:
        std::optional<Prices> m_outer;
    };

private:
    engine::Ref<CurrencyValue> m_price;   // a copy, since the window's own may change before it shows that
    std::string m_text;
};
}
