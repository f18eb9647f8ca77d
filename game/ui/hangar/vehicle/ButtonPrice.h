/*
 * Declares a button that hands its price, icon and text straight to its view and keeps no copy of
 * them.
 */
#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class CurrencyValue;
enum class CurrencyType : int;

/// A button that says what it costs.
class ButtonPrice final : public VNController
{
public:
    // Sets the icon too, from the price's currency.
    void SetPrice(const CurrencyValue& price);
    void SetIcon(CurrencyType currency);
    void SetIcon(const engine::Ref<engine::Sprite>& sprite);
    void SetValue(int value);
    void SetValue(const std::string& value);
    void SetText(const std::string& text);
};
}
