#pragma once

#include "engine/base/objects/Action.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/IPointerTarget.h"

namespace engine
{
/// Is notified when its object is selected and deselected, and tells the focus about the object.
class ISelectTarget
{
public:
    virtual ~ISelectTarget() = default;
    virtual void Selected() {}
    virtual void Deselected() {}
    /// Whether a press on it does something now.
    virtual bool TakesPress() const { return true; }
    /// Whether a press pays or can't be undone.
    virtual bool Pays() const { return false; }
    /// Whether it is the chosen one of several, as an open tab is.
    virtual bool IsChosen() const { return false; }
};

/// A control that can have the focus, also by keys or a gamepad. It shows its state by tinting a graphic.
class Selectable : public RectPart, public virtual IPointerTarget, public virtual ISelectTarget
{
public:
    bool Interactable() const { return m_isInteractable; }
    void SetInteractable(bool interactable);
    Ref<Graphic> Target() const { return m_target; }
    void SetTarget(const Ref<Graphic>& target);

    struct Look
    {
        Colour normal;
        Colour highlighted;   // selected, or under the pointer
        Colour pressed;
        Colour disabled;
        float multiplier = 1;
        float fadeTime = 0.1f;   // seconds
        void Fields(FieldList& fields);
    };
    const Look& Colours() const { return m_look; }
    void SetColours(const Look& look);

    /// Returns whether it uses a navigation direction itself, as a slider does with left and right.
    virtual bool TakesMove(Vec2 direction) { return false; }

    void PointerEntered() override;
    void PointerLeft() override;
    void PointerPressed(Vec2 position) override;
    void PointerReleased() override;
    void Selected() override;
    void Deselected() override;

    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;
    void StepFrame() override;

private:
    Colour Wanted() const;

    Ref<Graphic> m_target;
    Look m_look;
    bool m_isInteractable = true;
    bool m_isHovered = false;
    bool m_isPressed = false;
    bool m_isSelected = false;
    Colour m_shown;
};

/// The focus: at most one Selectable is selected.
namespace Selection
{
Ref<Selectable> Current();
/// Notifies the old selection, then the new one. Selecting the same again does nothing.
void Select(const Ref<Selectable>& selected);
/// Whether a pointer could click it: it isn't hidden, off the screen or behind something else. It may be scrolled out
/// of sight, since lists follow the focus.
bool IsInReach(const Selectable& selectable);
/// Moves the focus to the nearest interactable control in reach in that direction, unless the selected one uses the
/// move itself. Left undoes a move to the right, and the other way round.
void Move(Vec2 direction);

/// Arrow keys and gamepads move it; once a frame.
void Frame();
}
}
