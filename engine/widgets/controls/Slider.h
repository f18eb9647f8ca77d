#pragma once

#include "engine/widgets/Selectable.h"

namespace engine
{
/// A value within a range, set by dragging from left to right.
class Slider : public Selectable, public virtual IDragTarget
{
public:
    float Minimum() const { return m_minimum; }
    float Maximum() const { return m_maximum; }
    float Value() const { return m_value; }
    void SetMinimum(float minimum);
    void SetMaximum(float maximum);
    /// Limited to the range, and rounded when only whole numbers are wanted.
    void SetValue(float value);

    /// Raised synchronously when the value changes, also by code.
    Action<float> Changed;

    bool TakesMove(Vec2 direction) override;
    void PointerPressed(Vec2 position) override;
    void PointerClicked() override;
    bool TakesDrag(Vec2 way) const override;
    void Dragged(Vec2 from, Vec2 to) override;

    void Fields(FieldList& fields) override;
    void StepCreate() override;

private:
    void SetFrom(Vec2 pixel);
    void Show();

    float m_minimum = 0;
    float m_maximum = 1;
    float m_value = 0;
    bool m_isWhole = false;
    double m_lastMove = 0;   // by a key or a gamepad, in real time
    int m_quickMoves = 0;   // in a row, while it is held
    Vec2 m_pressedAt;
    Ref<LayoutRect> m_fill;   // reaches up to the value
    Ref<LayoutRect> m_handle;   // marks the value; its parent is the track
};
}
