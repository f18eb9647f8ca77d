#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class KELView;

/// Moves the view's widget "Thumb" to a share of its parent's width.
void PlaceThumb(KELView& view, float share);
}
