#include "game/ui/framework/core/ClickBurst.h"

#include "engine/base/Global.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/Graphic.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float pauseBetweenBursts = 0.4f;   // s; longer than between the clicks of an impatient player

/// What a press on a button would buy, and for how much.
struct Offer
{
    std::string captions;   // without digits, which may be a running time
    PriceTag::Prices prices;
};

Offer OfferOf(const Ref<KELView>& button)
{
    Offer offer;
    if (button)
        offer.prices = PriceTag::OwnOf(*button);
    if (offer.prices.empty())
        return offer;
    for (const Ref<KELWidget>& widget : button->Widgets())
        if (widget->IsText() && !widget->Value().Is<PriceTag>() && widget->Widget().Here().IsActiveInTree())
            offer.captions += widget->Content() + "\n";
    std::erase_if(offer.captions, [](unsigned char letter) { return std::isdigit(letter); });
    return offer;
}

bool CostsMore(const PriceTag::Prices& now, const PriceTag::Prices& before)
{
    return !std::ranges::equal(now, before, [](const Ref<CurrencyValue>& price, const Ref<CurrencyValue>& former) {
        return price->Type() == former->Type() && price->Amount() <= former->Amount();
    });
}

struct State
{
    Ref<KELView> aimedAt;
    Offer offer;   // its, in the last frame
    float pause = 0;   // s since the last press or change of the screen
    bool ignoresOthers = false;
    bool countsKeys = false;
    bool hadKey = false;   // in the last frame
};
Global<State> state;

/// The player has not seen yet what the button has come to sell.
void CompareOffers()
{
    const Offer before = std::exchange(state->offer, OfferOf(state->aimedAt));
    const Offer& now = state->offer;
    if (!now.prices.empty() && (now.captions != before.captions || CostsMore(now.prices, before.prices)))
        ClickBurst::IgnoreOthers();
}
}

/// A finger aims at the same button again with each tap.
void ClickBurst::AimAt(KELView& control)
{
    if (state->aimedAt == Ref(control))
        return;
    state->aimedAt = control;
    state->offer = OfferOf(control);
}

void ClickBurst::Press()
{
    CompareOffers();
    state->ignoresOthers = NeedsPause();
    state->countsKeys &= state->ignoresOthers;
    state->pause = 0;
}

void ClickBurst::IgnoreOthers()
{
    state->ignoresOthers = true;
    state->pause = 0;
}

void ClickBurst::IgnoreOthersAndTyping()
{
    IgnoreOthers();
    state->countsKeys = true;
}

void ClickBurst::StopCountingKeys()
{
    if (std::exchange(state->countsKeys, false))
        state->ignoresOthers = false;
}

bool ClickBurst::IsIgnored()
{
    CompareOffers();
    return state->ignoresOthers;
}

bool ClickBurst::NeedsPause() { return state->ignoresOthers && state->pause <= pauseBetweenBursts; }

float ClickBurst::Pause() { return state->pause; }

void ClickBurst::Frame()
{
    // What was pressed during a very long frame arrives after it, so such a frame is no long pause.
    constexpr float longestFrame = 0.1f;   // s
    state->pause += std::min(Time().RealFrameTime(), longestFrame);
    // A key counts one frame late, since it may itself be the press that follows a pause.
    if (std::exchange(state->hadKey, Keyboard::AnyPressed()) && state->countsKeys)
        state->pause = 0;
    CompareOffers();
}
}
