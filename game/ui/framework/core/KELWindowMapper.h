#pragma once

namespace engine
{
class FieldSource;
class Json;
}

namespace KV
{
enum class KELItem : int;
enum class KELWindow : int;

/// Maps a window to the path of its template. Files store only the path, whose last segment is the window's name.
struct KELWindowMapper
{
    KELWindow window{-1};   // None
    std::string path;
};

/// Maps an item type to the path of its template, stored in the same way.
struct KELItemMapper
{
    KELItem item{};   // None
    std::string path;
};

void ReadField(const engine::FieldSource& from, KELWindowMapper& to);
void ReadField(const engine::FieldSource& from, KELItemMapper& to);
engine::Json WriteField(const KELWindowMapper& value);
engine::Json WriteField(const KELItemMapper& value);
}
