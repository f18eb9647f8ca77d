#pragma once

#include "engine/widgets/RectPart.h"

namespace engine
{
/// Cuts what lies on and below its object off at the rectangle; there the pointer finds nothing either.
class Clip final : public RectPart
{
private:
    void Join(LayoutRect::Parts& parts) override { parts.clip = *this; }
};
}
