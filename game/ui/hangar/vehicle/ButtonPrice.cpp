/*
 * Writes a price, an icon and a text into the named widgets of a button; SetPrice and both forms
 * of SetValue share the widget "Value".
 */
#include "game/ui/hangar/vehicle/ButtonPrice.h"

#include "engine/base/objects/Creatable.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ButtonPrice)

void ButtonPrice::SetPrice(const CurrencyValue& price)
{
    View().SetWidget("Value", New<PriceTag>(price));
    SetIcon(price.Type());
}

// The sprite's name is built from the currency's name, so a new currency needs a sprite named to
// match.
void ButtonPrice::SetIcon(CurrencyType currency) { SetIcon(NIMBOTools::LoadSprite("Icon_" + NameOf(currency))); }
void ButtonPrice::SetIcon(const Ref<Sprite>& sprite) { View().SetWidget("Icon", sprite); }
void ButtonPrice::SetValue(int value) { View().SetWidget("Value", value); }
void ButtonPrice::SetValue(const std::string& value) { View().SetWidget("Value", value); }
void ButtonPrice::SetText(const std::string& text) { View().SetWidget("Text", text); }
}
