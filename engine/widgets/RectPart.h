#pragma once

#include "engine/widgets/LayoutRect.h"

namespace engine
{
/// A part that needs its object's rectangle, and has it from before its creation step on.
class RectPart : public Component
{
public:
    LayoutRect& Rect() const { return *m_rect; }

    void Inject(Services& services) override;

protected:
    /// Enters the part among those that the rectangle asks.
    virtual void Join(LayoutRect::Parts& parts) {}

private:
    Ref<LayoutRect> m_rect;
};
}
