#pragma once

#include "engine/base/Enum.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Sprite.h"

namespace engine
{
/// The direction in which a filled image is revealed: from the left, from below, or clockwise from the top.
ENGINE_ENUM(FillKind, None, Horizontal, Vertical, Radial)

/// A picture over its whole rectangle, or a plain colour. A sprite with a border is stretched between its edges.
class Image final : public Graphic
{
public:
    Ref<engine::Sprite> Sprite() const { return m_sprite; }
    void SetSprite(const Ref<engine::Sprite>& sprite) { m_sprite = sprite; }
    FillKind Filled() const { return m_filled; }
    void SetFilled(FillKind kind) { m_filled = kind; }
    float FillAmount() const { return m_amount; }
    void SetFillAmount(float amount) { m_amount = Limit01(amount); }
    /// The share of the sprite that is seen, from its upper left corner: one cell of a sheet.
    void SetPart(const Rectangle& part) { m_part = part; }
    /// Makes the rectangle as large as the sprite.
    void SetNativeSize();

    void Paint(Painter& painter) const override;
    void Fields(FieldList& fields) override;

private:
    void PaintSliced(Painter& painter, const Rectangle& seen) const;
    void PaintRadial(Painter& painter, const Picture& picture) const;

    Ref<engine::Sprite> m_sprite;
    FillKind m_filled = FillKind::None;
    float m_amount = 1;
    Rectangle m_part{0, 0, 1, 1};
};
}
