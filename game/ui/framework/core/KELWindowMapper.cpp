/*
 * Reading derives the enumeration member from the path, while writing gives back the path alone,
 * so a member that is set without its path is lost on saving.
 */
#include "game/ui/framework/core/KELWindowMapper.h"

#include "engine/resources/Fields.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
namespace
{
/// Reads a path such as "UI/Windows/Hangar", whose last segment names the enumeration member.
template<class E> void ReadMapper(const FieldSource& from, E& what, std::string& path)
{
    const std::string& text = from.json.Text();
    // Without a slash, rfind returns npos, and adding 1 wraps to 0, so the whole text is the name.
    std::optional<E> named = Parse<E>(text.substr(text.rfind('/') + 1));
    if (!named)
        return from.Refuse("no path of a window or item: " + text);
    // Set only after parsing succeeds, so a refused text leaves both fields as they were.
    what = *named;
    path = text;
}
}

void ReadField(const FieldSource& from, KELWindowMapper& to) { ReadMapper(from, to.window, to.path); }

void ReadField(const FieldSource& from, KELItemMapper& to) { ReadMapper(from, to.item, to.path); }

Json WriteField(const KELWindowMapper& value) { return Json(value.path); }

Json WriteField(const KELItemMapper& value) { return Json(value.path); }
}
