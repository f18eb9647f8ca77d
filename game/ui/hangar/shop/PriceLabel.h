#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/values/CurrencyValue.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class KELView;

/// A bank price as a button shows it: an amount with a currency icon, or with the currency's name when it is cash.
struct PriceLabel
{
    /// An amount of 0 shows the platform store's own text.
    explicit PriceLabel(const CurrencyValue& price, const std::string& storeText = "");

    /// With an icon the text moves to `besideIcon`.
    void ShowOn(KELView& view, const char* valueWidget, const char* iconWidget, float besideIcon) const;

    std::string text;
    engine::Ref<engine::Sprite> icon;   // none for cash
    std::optional<CurrencyValue> ownMoney;   // what the server takes, unless it is cash
};

/// The time left of an offer, as "1:05:14:09".
std::string CountdownText(int seconds);
}
