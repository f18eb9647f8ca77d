#pragma once

#include <string>
#include <utility>

namespace engine
{
struct KeyStroke;

/// The editing state of one line: its characters, caret and selection. Positions are counted in characters.
class TextEdit
{
public:
    std::string Content() const;
    void SetContent(const std::string& text);   // puts the caret at its end
    int Length() const { return int(m_letters.size()); }

    int Caret() const { return m_caret; }
    void SetCaret(int place, bool marks = false);   // with `marks` it extends the selection
    std::pair<int, int> Marked() const;   // the selection's begin and end; equal when it is empty
    void MarkAll();

    /// Handles text, arrows, Home, End, Backspace, Delete, and Ctrl with A, C, X, V.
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
