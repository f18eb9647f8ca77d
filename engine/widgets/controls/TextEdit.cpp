/*
 * Edits one line of text held as code points, so caret and selection positions are plain indexes
 * into m_letters, and UTF-8 appears only where text enters or leaves. The selection is the span
 * between m_markedFrom and m_caret, in either order. Take turns a key stroke into a caret move, an
 * insertion or a deletion; the last two also end in SetCaret, which empties the selection.
 */
#include "engine/widgets/controls/TextEdit.h"

#include "engine/base/maths/Math.h"
#include "engine/base/text/Text.h"
#include "engine/input/Keyboard.h"

namespace engine
{
std::string TextEdit::Content() const { return ToUtf8(m_letters); }

void TextEdit::SetContent(const std::string& text)
{
    m_letters = CodePoints(text);
    SetCaret(Length());
}

void TextEdit::SetCaret(int place, bool marks)
{
    m_caret = Limit(place, 0, Length());
    if (!marks)
        m_markedFrom = m_caret;
}

std::pair<int, int> TextEdit::Marked() const { return std::minmax(m_markedFrom, m_caret); }

void TextEdit::MarkAll()
{
    m_markedFrom = 0;
    m_caret = Length();
}

std::string TextEdit::MarkedText() const
{
    auto [first, end] = Marked();
    return ToUtf8(std::u32string_view(m_letters).substr(size_t(first), size_t(end - first)));
}

void TextEdit::Take(const KeyStroke& stroke)
{
    if (!stroke.text.empty())
        return Insert(stroke.text);
    auto [first, end] = Marked();
    bool hasMarked = first != end;
    switch (stroke.key)
    {
    case Key::Left:
    case Key::Right:
    {
        int direction = stroke.key == Key::Left ? -1 : 1;
        // Without Shift an arrow only collapses the selection: with 2 to 5 marked, Left goes to 2
        // and Right to 5.
        if (hasMarked && !stroke.withShift)
            return SetCaret(direction < 0 ? first : end);
        return SetCaret(Step(direction, stroke.withControl), stroke.withShift);
    }
    case Key::Home:
        return SetCaret(0, stroke.withShift);
    case Key::End:
        return SetCaret(Length(), stroke.withShift);
    case Key::Backspace:
        // At the start Step returns the caret's own place, so nothing is erased.
        return Delete(hasMarked ? m_markedFrom : Step(-1, stroke.withControl));
    case Key::Delete:
        return Delete(hasMarked ? m_markedFrom : Step(1, stroke.withControl));
    default:
        break;
    }
    if (!stroke.withControl)
        return;
    if (stroke.key == Key::A)
        MarkAll();
    else if (stroke.key == Key::V)
        Insert(Clipboard::Read());
    else if ((stroke.key == Key::C || stroke.key == Key::X) && hasMarked)
    {
        Clipboard::Write(MarkedText());
        if (stroke.key == Key::X)
            Delete(m_markedFrom);
    }
}

/// Replaces the selection with the text. Line ends and other control characters are dropped.
void TextEdit::Insert(const std::string& text)
{
    // Leaves the caret where the selection began. With none, m_markedFrom equals the caret and
    // nothing goes.
    Delete(m_markedFrom);
    std::u32string letters = CodePoints(text);
    std::erase_if(letters, [](char32_t letter) { return letter < U' ' || letter == 0x7F; });
    m_letters.insert(size_t(m_caret), letters);
    SetCaret(m_caret + int(letters.size()));
}

/// From the caret to another place.
void TextEdit::Delete(int to)
{
    auto [first, end] = std::minmax(m_caret, to);
    m_letters.erase(size_t(first), size_t(end - first));
    SetCaret(first);
}

/// Returns the position one character or one word away from the caret.
int TextEdit::Step(int direction, bool byWord) const
{
    auto isBlankAt = [&](int place) { return m_letters[size_t(place)] == U' '; };
    int place = Limit(m_caret + direction, 0, Length());
    // Stops at a word's first letter or at either end. In "ab cd" a step right from 0 passes 1 and
    // 2 and ends at 3; one left from 5 ends there too.
    while (byWord && place > 0 && place < Length() && (isBlankAt(place) || !isBlankAt(place - 1)))
        place += direction;
    return place;
}
}
