/*
 * Scrolls views by tweening a position along one axis; centring a card means working out that
 * position first, unlimited, because the tween's target is limited later.
 */
#include "game/ui/framework/parts/ScrollTween.h"

#include "engine/scene/Tween.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/controls/ScrollView.h"

using namespace engine;

namespace KV
{
Tween ScrollSmoothly(ScrollView& view, float position, double seconds)
{
    auto get = [&view] { return view.IsHorizontal() ? view.Position().x : view.Position().y; };
    auto set = [&view](float now) {
        view.SetPosition(view.IsHorizontal() ? Vec2{now, view.Position().y} : Vec2{view.Position().x, now});
    };
    return Tween::To<float>(get, set, Limit01(position), seconds).Bound(view);
}

void ScrollToMiddle(ScrollView& row, const LayoutRect& card)
{
    const float visible = row.Rect().Width();
    const float hidden = row.Content().Width() - visible;
    // The pivot shifts the centre: x 100, width 200 and pivot 0 give 200.
    const float middle = card.AnchoredPosition().x + card.Width() * (0.5f - card.Pivot().x);
    // A row that fits has nothing to scroll, and the division needs a positive width.
    if (hidden > 0)
        ScrollSmoothly(row, (middle - visible / 2) / hidden);
}
}
