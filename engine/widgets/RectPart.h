#pragma once

#include "engine/widgets/LayoutRect.h"

namespace engine
{
/// The base of components that need their object's LayoutRect. It is available before StepCreate.
class RectPart : public Component
{
public:
    LayoutRect& Rect() const { return *m_rect; }

    void Inject(Services& services) override;

protected:
    /// Registers the component with the LayoutRect.
    virtual void Join(LayoutRect::Parts& parts) {}

private:
    Ref<LayoutRect> m_rect;
};
}
