/*
 * Brings the console's widgets up to date with the text and hints it is given. It doesn't decide
 * what they show, so it can be called again in each frame.
 */
#include "game/devtools/console/ConsoleWindow.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/text/TextTools.h"
#include "game/devtools/aids/PushButton.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ConsoleWindow)

void ConsoleWindow::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("title", title)("history", history)("line", line)("send", send)("close", close);
    fields("hintBox", m_hintBox)("hints", m_hints);
}

void ConsoleWindow::ShowLine(const std::string& text)
{
    if (!line->HasFocus())
        line->Focus();
    // Unchanged text is left alone, so the caret stays where the user has moved it.
    if (line->Content() == text)
        return;
    line->SetContent(text);
    // The caret's place is counted in characters, not in bytes.
    line->SetCaret(int(CountCharacters(text)));
}

void ConsoleWindow::ShowHints(const std::vector<std::string>& hints, int selected, float height)
{
    std::string text;
    // A selection of -1 matches no index, so no hint is yellow.
    for (int i = 0; i < int(hints.size()); ++i)
        text += (i == selected ? FormatString(hints[i], "color:yellow") : hints[i]) + "\n";
    m_hints->SetContent(text);
    m_hintBox->Here().SetActive(!hints.empty());
    m_hintBox->SetSizeDelta({m_hintBox->SizeDelta().x, height});
}
}
