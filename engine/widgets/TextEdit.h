#pragma once

#include <string>
#include <utility>

namespace engine
{
struct KeyStroke;

/// One line that is being edited: its letters, the caret and what is marked. Places are counted in letters.
class TextEdit
{
public:
    std::string Content() const;
    void SetContent(const std::string& text);   // puts the caret at its end
    int Length() const { return int(m_letters.size()); }

    int Caret() const { return m_caret; }
    void SetCaret(int place, bool marks = false);   // or marks everything up to there
    std::pair<int, int> Marked() const;   // first and end; the same when nothing is marked
    void MarkAll();

    /// Text, arrows, Home, End, Backspace, Delete, Ctrl with A, C, X, V. Others do nothing.
    void Take(const KeyStroke& stroke);

private:
    void Insert(const std::string& text);
    void Delete(int to);
    int Step(int direction, bool byWord) const;
    std::string MarkedText() const;

    std::u32string m_letters;
    int m_caret = 0;
    int m_markedFrom = 0;
};
}
