#pragma once

#include "engine/widgets/Selectable.h"

namespace engine
{
/// On the canvas, whatever shows through the lists around it.
Bounds PlaceOf(const LayoutRect& rect);

/// Returns the control to which a press of an arrow key or of a gamepad's cross leads, or none.
///
/// Left and right walk a row to its end. What lies askew is a way only if its whole group lies in that direction: from
/// a list, left leads to the panel beside it, not to a tab above both. In a list, the next entry comes first, whatever
/// stands in it.
Ref<Selectable> FocusWay(const Selectable& from, Vec2 direction, const std::vector<Ref<Selectable>>& controls);
}
