/*
 * Keeps one shared Surface for each name in a global map, so that equal names in content files
 * give the same object.
 */
#include "engine/physics/Surface.h"

#include "engine/base/Global.h"
#include "engine/resources/Fields.h"

namespace engine
{
namespace
{
Global<std::map<std::string, Ref<Surface>>> surfaces;
}

Ref<Surface> Surface::Named(const std::string& name)
{
    if (name.empty())
        return {};
    // For a new name this adds an empty entry, which is filled below.
    Ref<Surface>& surface = (*surfaces)[name];
    if (!surface)
        surface = New<Surface>(name);
    return surface;
}

void detail::Fielded<Ref<Surface>>::Read(const FieldSource& from, Ref<Surface>& to)
{
    std::string name;
    ReadField(from, name);
    to = Surface::Named(name);
}

Json detail::Fielded<Ref<Surface>>::Write(const Ref<Surface>& value) { return value ? Json(value->Name) : Json(); }
}
