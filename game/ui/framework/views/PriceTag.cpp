/*
 * Gathers the prices shown on a view while it is pressed, so that code run during the press can
 * read them through Pressed. A Press object puts them into a global when it is constructed and
 * restores the outer value when it is destroyed, which lets presses nest.
 */
#include "game/interfaces/ui/PriceTag.h"

#include "engine/base/Format.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Graphic.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
// No value means that no press is running; an empty list means a press without a known price.
Global<std::optional<PriceTag::Prices>> pressed;
}

PriceTag::PriceTag(const CurrencyValue& price, const std::string& text)
    : m_price(price.Clone()),
      m_text(price.Amount().IsZero() ? "UI_Free" : Format(text, KELTools::CurrencyFormat(price.Amount())))
{
}

PriceTag::Prices PriceTag::On(const KELView& view)
{
    Prices prices;
    for (const Ref<KELWidget>& widget : view.Widgets())
        if (widget->Value().Is<PriceTag>() && widget->Widget().Here().IsActiveInTree())
            prices.push_back(widget->Value().As<PriceTag>()->m_price);
    // Climbs to the parent if the view itself has no active tag.
    return prices.empty() && view.Parent() ? On(*view.Parent()) : prices;
}

const std::optional<PriceTag::Prices>& PriceTag::Pressed() { return *pressed; }

PriceTag::Press::Press(const KELView& view)
    : m_outer(std::exchange(*pressed, view.Here().Get<DeliberatePress>() ? On(view) : Prices()))
{
}

PriceTag::Press::~Press() { *pressed = std::move(m_outer); }
}
