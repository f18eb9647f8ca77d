#pragma once

#include "engine/widgets/RectPart.h"

namespace engine
{
/// Clips its object and all descendants to the rectangle, for drawing and for the pointer.
class Clip final : public RectPart
{
private:
    void Join(LayoutRect::Parts& parts) override { parts.clip = *this; }
};
}
