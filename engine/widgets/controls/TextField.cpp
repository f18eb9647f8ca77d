/*
 * Connects a TextEdit to a label, the keyboard and the pointer. StepFrame hands typed strokes to
 * Take, which ends the typing on Enter or Esc and otherwise lets m_edit handle them; Show then
 * copies the text to the label and scrolls it. Selected turns typing on and EndTyping turns it
 * off. FieldMarks, added to the label's object, draws the caret and the selection at the same
 * PenAt positions that scrolling and pointer hits use.
 */
#include "engine/widgets/controls/TextField.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/drawing/Painter.h"

namespace engine
{
ENGINE_CLASS(TextField)

/// Draws the caret and the selection.
class FieldMarks final : public Graphic
{
public:
    void Paint(Painter& painter) const override
    {
        if (!Field || !Field->m_hasFocus || Field->m_label->Lines().empty())
            return;
        const TextLayout::Line& line = Field->m_label->Lines()[0];
        float bottom = Field->m_label->Origin(line).y - line.height;
        auto [first, end] = Field->m_edit.Marked();
        if (first != end)
            painter.Fill({Field->PenAt(first), bottom, Field->PenAt(end) - Field->PenAt(first), line.height},
                Field->m_markColour);
        constexpr double blink = 0.5;   // seconds
        constexpr float width = 3;
        // Counts half seconds since the last input and draws in the even ones: visible after 0.3
        // s, hidden after 0.7 s, visible again after 1.2 s.
        if (int64_t((Time().RealTime() - Field->m_typedAt) / blink) % 2 == 0)
            painter.Fill({Field->PenAt(Field->Caret()) - width / 2, bottom, width, line.height}, Field->m_caretColour);
    }

    Ref<TextField> Field;
};

void TextField::Fields(FieldList& fields)
{
    Selectable::Fields(fields);
    fields("text", m_start)("label", m_label)("hint", m_hint)("edge", m_edge)("secret", m_isSecret);
    fields("caretColor", m_caretColour)("selectionColor", m_markColour)("changed", Changed)("submitted", Submitted);
}

void TextField::StepCreate()
{
    Selectable::StepCreate();
    m_edit.SetContent(m_start);
    // Comes before the test for a label, so that the edge is hidden even in a field without one.
    SetTyping(false);
    if (!m_label)
        return;
    m_label->SetMarkup(false);
    m_label->SetFlow(TextFlow::RunsOn);
    // Has to be read before the first Show, which moves the label and measures its scrolling from
    // here.
    m_labelPlace = m_label->Rect().AnchoredPosition().x;
    FieldMarks& marks = m_label->Here().Add<FieldMarks>();
    marks.Field = *this;
    marks.SetTakesPointer(false);
    Show();
}

void TextField::SetContent(const std::string& text)
{
    // Setting the same text again neither moves the caret nor raises Changed.
    if (text == Content())
        return;
    m_edit.SetContent(text);
    Show();
    Changed(Content());
}

void TextField::SetSecret(bool isSecret)
{
    m_isSecret = isSecret;
    Show();
}

// Typing

void TextField::Focus()
{
    Selection::Select(*this);
    Selected();   // it may have been selected without typing
    Show();
}

void TextField::Selected()
{
    Selectable::Selected();
    if (!Interactable())
        return;
    m_typedAt = Time().RealTime();
    Keyboard::WantText(true);
    SetTyping(true);
}

void TextField::SetTyping(bool typing)
{
    m_hasFocus = typing;
    if (typing)
        m_focusFrame = Time().FrameCount();
    if (m_edge)
        m_edge->SetActive(typing);
}

/// The keyboard's left and right move the caret. A gamepad's lead on to the next control.
bool TextField::TakesMove(Vec2 direction)
{
    return m_hasFocus && direction.x != 0 && (Keyboard::Held(Key::Left) || Keyboard::Held(Key::Right));
}

void TextField::Deselected()
{
    Selectable::Deselected();
    EndTyping();
}

void TextField::EndTyping()
{
    // Deselected also comes here when typing has already ended. WantText is shared by all fields,
    // so only one that is being typed in may switch it off.
    if (!m_hasFocus)
        return;
    SetTyping(false);
    Keyboard::WantText(false);
    Show();
}

void TextField::StepFrame()
{
    Selectable::StepFrame();
    if (m_hasFocus && !Interactable())
        EndTyping();
    // Loops over a copy, because Changed and Submitted handlers run inside the loop. The focus is
    // tested for each stroke: those after an Enter are dropped, even if a handler focuses the
    // field again, as that sets m_focusFrame to this frame.
    for (const KeyStroke& stroke : std::vector(Keyboard::Typed()))
        if (m_hasFocus && m_focusFrame != Time().FrameCount())
            Take(stroke);
}

void TextField::Take(const KeyStroke& stroke)
{
    if (stroke.key == Key::Enter || stroke.key == Key::PadEnter || stroke.key == Key::Esc)
    {
        // Ends before Submitted is raised, so that a handler can call Focus again without having
        // it undone here.
        EndTyping();
        if (stroke.key != Key::Esc)
            Submitted(Content());
        return;
    }
    // A stroke may only move the caret, and TextEdit doesn't report what it did, so the text is
    // compared.
    std::string before = Content();
    m_edit.Take(stroke);
    m_typedAt = Time().RealTime();
    Show();
    if (Content() != before)
        Changed(Content());
}

void TextField::PointerPressed(Vec2 position)
{
    Selectable::PointerPressed(position);
    m_edit.SetCaret(PlaceAt(position));
    if (Interactable())
        Focus();   // also when it is still selected, but no longer typed in
}

void TextField::Dragged(Vec2, Vec2 to)
{
    m_edit.SetCaret(PlaceAt(to), true);
    Show();
}

// The label

/// Scrolls a long text so that the caret is visible while typing, and otherwise its beginning.
void TextField::Show()
{
    if (!m_label)
        return;
    std::string dots;
    // One dot for each letter keeps the label's indexes equal to those of m_edit, which PenAt and
    // PlaceAt rely on.
    for (int i = 0; m_isSecret && i < m_edit.Length(); ++i)
        dots += "•";
    m_label->SetContent(m_isSecret ? dots : Content());
    if (m_hint)
        m_hint->Here().SetActive(m_edit.Length() == 0);

    LayoutRect& rect = m_label->Rect();
    Rectangle place = rect.Rect();
    float hidden = m_labelPlace - rect.AnchoredPosition().x;
    float caret = PenAt(Caret()) - place.x;
    // Keeps the caret between the left and right edge. With a width of 100, a caret at 130 and
    // nothing hidden yet, the range is 30 to 130, so 30 are hidden.
    hidden = Limit(hidden, caret - place.width, caret);
    // Doesn't scroll past the text's end: if deleting shortens it to less than the width, the
    // limit is 0 and the label returns to its place.
    hidden = m_hasFocus ? Limit(hidden, 0.f, std::max(m_label->PreferredWidth() - place.width, 0.f)) : 0;
    rect.SetAnchoredPosition({m_labelPlace - hidden, rect.AnchoredPosition().y});
}

float TextField::PenAt(int place) const
{
    const std::vector<TextLayout::Line>& lines = m_label->Lines();
    if (lines.empty())
        return 0;
    float begin = m_label->Origin(lines[0]).x;
    const std::vector<TextLayout::Letter>& letters = lines[0].letters;
    if (place < int(letters.size()))
        return begin + letters[size_t(place)].x;
    // The place after the last letter has no entry of its own, so it is that letter's right edge.
    return letters.empty() ? begin : begin + letters.back().x + letters.back().advance;
}

int TextField::PlaceAt(Vec2 pixel) const
{
    Ref<Canvas> canvas = Rect().TheCanvas();
    if (!m_label || !canvas)
        return 0;
    float x = m_label->Rect().ToLocal(pixel * canvas->UnitsPerPixel()).x;
    int place = 0;
    // The nearer side of a letter wins. With letters 10 wide, a press at 14 gives place 1 and one
    // at 16 gives place 2; past the end it is the length.
    while (place < m_edit.Length() && (PenAt(place) + PenAt(place + 1)) / 2 < x)
        ++place;
    return place;
}
}
