#include "game/ui/framework/views/DeliberatePress.h"

#include "engine/base/Global.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DeliberatePress)

namespace
{
Global<double> lastPress;   // on a price, or on the waiting wheel in front of it; in game time

/// By the game's time, in which a long frame is short: what was pressed during it arrives after it.
bool HasBeenSeen(double since) { return float(Time().Time() - since) >= DeliberatePress::timeToSee; }

/// Without numbers, which may be a running time. Digits within a word stay, since players' names have them. Prices are
/// compared by themselves.
std::string CaptionsOf(const KELView& view)
{
    constexpr unsigned char firstBeyondAscii = 0x80;   // such as in Russian letters
    std::string captions;
    for (const Ref<KELWidget>& widget : view.Widgets())
        if (widget->IsText() && !widget->Value().Is<PriceTag>() && widget->Widget().Here().IsActiveInTree())
            captions += widget->Content() + "\n";
    bool isInWord = false;
    std::erase_if(captions, [&isInWord](unsigned char letter) {
        isInWord = std::isdigit(letter) ? isInWord : std::isalpha(letter) || letter >= firstBeyondAscii;
        return std::isdigit(letter) && !isInWord;
    });
    return captions;
}

bool CostsMore(const PriceTag::Prices& now, const PriceTag::Prices& before)
{
    return !std::ranges::equal(now, before, [](const Ref<CurrencyValue>& price, const Ref<CurrencyValue>& former) {
        return price->Type() == former->Type() && price->Amount() <= former->Amount();
    });
}
}

bool DeliberatePress::Counts(const SceneObject& place)
{
    const Ref<KELView> view = place.GetAbove<KELView>();
    const Ref<DeliberatePress> press = view ? view->Here().Get<DeliberatePress>() : nullptr;
    if (!press)
        return true;
    press->LookForChange();
    return HasBeenSeen(press->m_start);
}

bool DeliberatePress::Take(const KELView& view)
{
    const bool counts = Counts(view.Here());
    if (PriceTag::On(view).empty() && view.Window() != KELWindow::Locker)
        return counts;
    return HasBeenSeen(std::exchange(*lastPress, Time().Time())) && counts;
}

bool DeliberatePress::Click(KELView& view)
{
    const bool counts = Take(view);
    if (counts)
        view.Click();
    return counts;
}

void DeliberatePress::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("asks", m_asks);
}

void DeliberatePress::StepActivate()
{
    m_start = Time().Time();
    KELManager::AddSubscriber(*this);
}

void DeliberatePress::StepDeactivate() { KELManager::RemoveSubscriber(*this); }

/// What lay under a window is new to the player, but not what he has seen behind the waiting wheel.
void DeliberatePress::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::WindowClosed && param.Get<KELWindow>() != KELWindow::Locker)
        m_start = Time().Time();
}

void DeliberatePress::StepFrame() { LookForChange(); }

DeliberatePress::Offer DeliberatePress::OfferOf(const KELView& view)
{
    return {CaptionsOf(view), view.Parent() ? CaptionsOf(*view.Parent()) : "", PriceTag::On(view)};
}

void DeliberatePress::LookForChange()
{
    constexpr float farthest = 50;   // pixels of the canvas; less than the height of a button
    const KELView& view = *Here().Get<KELView>();
    const Offer before = std::exchange(m_offer, OfferOf(view));
    const bool doesSame = m_offer.captions == before.captions && m_offer.goods == before.goods;
    if (!doesSame && !before.captions.empty())
        NIMBOInput::LeaveController(view.Controller());
    const bool isSame = doesSame && !CostsMore(m_offer.prices, before.prices);
    const Vec3 place = Rect().OnCanvas().Centre();
    const bool isInPlace = Length(Vec2{place.x, place.y} - m_place) < farthest;
    if (isSame && isInPlace && IsVisible())
        return;
    m_place = {place.x, place.y};
    m_start = Time().Time();
}

bool DeliberatePress::IsVisible() const
{
    for (const LayoutRect* rect = &Rect(); rect; rect = rect->Above())
        if (const Ref<OpacityGroup>& group = rect->parts.opacity; group && group->Alpha() <= 0)
            return false;
    return true;
}
}
