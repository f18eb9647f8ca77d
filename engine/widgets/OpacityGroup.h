#pragma once

#include "engine/widgets/RectPart.h"

namespace engine
{
/// The alpha of everything on and below its object.
class OpacityGroup final : public RectPart
{
public:
    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha) { m_alpha = Limit01(alpha); }
    /// Off: the pointer passes through to what lies behind.
    bool CatchesPointer() const { return m_catchesPointer; }
    void SetCatchesPointer(bool catches) { m_catchesPointer = catches; }

    void Fields(FieldList& fields) override;

private:
    void Join(LayoutRect::Parts& parts) override { parts.opacity = *this; }

    float m_alpha = 1;
    bool m_catchesPointer = true;
};
}
