#pragma once

#include "engine/widgets/Selectable.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextEdit.h"

namespace engine
{
/// A single-line text input.
class TextField final : public Selectable, public virtual IDragTarget
{
public:
    std::string Content() const { return m_edit.Content(); }
    void SetContent(const std::string& text);

    /// Takes the keyboard's focus and selects the field. Selecting something else ends the input.
    void Focus();
    bool HasFocus() const { return m_hasFocus; }
    /// Whether dots stand for the letters.
    void SetSecret(bool isSecret);
    void SelectAll() { m_edit.MarkAll(); }
    int Caret() const { return m_edit.Caret(); }   // in letters
    void SetCaret(int place) { m_edit.SetCaret(place); }
    float SelectionAlpha() const { return m_markColour.a; }
    void SetSelectionAlpha(float alpha) { m_markColour.a = Limit01(alpha); }

    /// Raised synchronously when the text changes, also by code.
    Action<std::string> Changed;
    /// Raised for Enter, but not when the focus is lost.
    Action<std::string> Submitted;

    void Selected() override;
    void Deselected() override;
    void PointerEntered() override {}   // no hover state: it is highlighted only while editing
    bool TakesMove(Vec2 direction) override;
    void PointerPressed(Vec2 position) override;
    bool TakesDrag(Vec2 way) const override { return m_hasFocus && std::abs(way.x) > std::abs(way.y); }
    void Dragged(Vec2 from, Vec2 to) override;

    void Fields(FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;

private:
    friend class FieldMarks;

    void Take(const KeyStroke& stroke);
    void EndTyping();
    void SetTyping(bool typing);
    void Show();
    int PlaceAt(Vec2 pixel) const;
    float PenAt(int place) const;   // from the pivot of the label

    TextEdit m_edit;
    std::string m_start;   // the initial text from the template
    Ref<Text> m_label;
    Ref<SceneObject> m_edge;   // visible while editing
    Ref<Graphic> m_hint;   // seen while there is no text
    bool m_isSecret = false;
    bool m_hasFocus = false;
    Colour m_caretColour;
    Colour m_markColour{1, 1, 1, 0.35f};
    float m_labelPlace = 0;   // of the label, when its beginning is seen
    int m_focusFrame = -1;   // the key that led to the focus is not for the text
    double m_typedAt = 0;   // the caret doesn't blink while it moves
};
}
