#pragma once

#include "engine/widgets/Selectable.h"

namespace engine
{
/// Returns the control to which a press of an arrow key or of a gamepad's cross leads, or none.
///
/// Left and right walk a row to its end. What lies askew is a way only if its whole group lies in that direction: from
/// a list, left leads to the panel beside it, not to a tab above both. In a list, the next entry comes first, whatever
/// stands in it. Between rows of cards or tabs, up and down lead to the chosen one, and down leads past a button that
/// pays.
Ref<Selectable> FocusWay(const Selectable& from, Vec2 direction, const std::vector<Ref<Selectable>>& controls);
}
