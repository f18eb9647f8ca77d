#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class LayoutRect;
class Text;
class TextField;
}

namespace KV
{
class PushButton;

/// The widgets of the console's window.
class ConsoleWindow final : public engine::Component
{
public:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Text> history;
    engine::Ref<engine::TextField> line;
    engine::Ref<PushButton> send;
    engine::Ref<PushButton> close;

    /// Keeps the keyboard in the command line, and shows this text there with the caret at its end.
    void ShowLine(const std::string& text);
    void ShowHints(const std::vector<std::string>& hints, int selected, float height);

    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::LayoutRect> m_hintBox;
    engine::Ref<engine::Text> m_hints;
};
}
