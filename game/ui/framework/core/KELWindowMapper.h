#pragma once

#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"

namespace engine
{
class FieldSource;
class Json;
}

namespace KV
{
/// Where a window's template lies. Files name only the path: its last part is the window.
struct KELWindowMapper
{
    KELWindow window = KELWindow::None;
    std::string path;
};

/// The same for items.
struct KELItemMapper
{
    KELItem item = KELItem::None;
    std::string path;
};

void ReadField(const engine::FieldSource& from, KELWindowMapper& to);
void ReadField(const engine::FieldSource& from, KELItemMapper& to);
engine::Json WriteField(const KELWindowMapper& value);
engine::Json WriteField(const KELItemMapper& value);
}
