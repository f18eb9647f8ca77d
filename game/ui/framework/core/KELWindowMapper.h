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
/// Maps a window to the path of its template. Files store only the path, whose last segment is the window's name.
struct KELWindowMapper
{
    KELWindow window = KELWindow::None;
    std::string path;
};

/// Maps an item type to the path of its template, stored in the same way.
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
