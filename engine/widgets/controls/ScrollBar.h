#pragma once

#include "engine/widgets/Selectable.h"

namespace engine
{
/// Shows which part of a list is seen, and moves it. 0 is the left or lower end, 1 the right or upper one.
class ScrollBar final : public Selectable, public virtual IDragTarget
{
public:
    float Value() const { return m_value; }
    void SetValue(float value);   // limited to 0..1
    /// The visible fraction of the content, 0 to 1.
    float Seen() const { return m_seen; }
    void SetSeen(float share);
    bool IsVertical() const { return m_isVertical; }

    /// Raised synchronously when the value changes, also by code.
    Action<float> Changed;

    /// Moves on by half of what is seen. At an end the focus goes on.
    bool TakesMove(Vec2 direction) override;
    void PointerPressed(Vec2 position) override;
    bool TakesDrag(Vec2 way) const override { return Interactable(); }
    void Dragged(Vec2 from, Vec2 to) override;

    void Fields(FieldList& fields) override;
    void StepCreate() override;

private:
    float AlongWay(Vec2 pixel) const;   // 0 to 1
    void Show();

    float m_value = 0;
    float m_seen = 1;
    bool m_isVertical = true;
    Ref<LayoutRect> m_handle;
};
}
