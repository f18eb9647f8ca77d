#pragma once

#include "engine/base/objects/Object.h"

#include <string>

namespace engine
{
class FieldSource;
class Json;

/// What a collider is made of, such as "Sand". There is one for each name, so it can be the key of a map.
class Surface final : public Object
{
public:
    static Ref<Surface> Named(const std::string& name);   // none for an empty one

    explicit Surface(std::string name) : Name(std::move(name)) {}

    const std::string Name;
};

namespace detail
{
template<class T> struct Fielded;

/// Content files refer to a surface by its name.
template<> struct Fielded<Ref<Surface>>
{
    static void Read(const FieldSource& from, Ref<Surface>& to);
    static Json Write(const Ref<Surface>& value);
};
}
}
