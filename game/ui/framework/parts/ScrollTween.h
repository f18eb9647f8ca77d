#pragma once

#include "engine/scene/Tween.h"

namespace engine
{
class LayoutRect;
class ScrollView;
}

namespace KV
{
/// Moves a scroll view along the axis on which it scrolls. The position is limited to 0..1; 1 is the right or upper
/// end.
engine::Tween ScrollSmoothly(engine::ScrollView& view, float position, double seconds = 0.3);

/// Scrolls a row of cards sideways until the card is in the middle, as far as the row allows. `card` is a direct child
/// of the view's content.
void ScrollToMiddle(engine::ScrollView& row, const engine::LayoutRect& card);
}
