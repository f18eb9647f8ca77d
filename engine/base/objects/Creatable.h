#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/objects/TypeName.h"

#include <string_view>

namespace engine
{
/// A class that content files can instantiate by name.
struct Creatable
{
    std::string_view name;   // without its namespace
    Owned<Object> (*make)();
    uint8_t steps;   // of a component, see detail::Steps

    static const Creatable* Find(std::string_view name);
};

namespace detail
{
struct CreatableEntry
{
    explicit CreatableEntry(const Creatable& creatable);
};

template<class T> constexpr uint8_t StepsOf();   // defined where components are

template<class T> constexpr uint8_t StepsOfAny()
{
    if constexpr (requires(T & part) { part.SwitchedOn(); })
        return StepsOf<T>();
    else
        return 0;
}

#define ENGINE_JOINED_(a, b) a##b
#define ENGINE_JOINED(a, b) ENGINE_JOINED_(a, b)
}
}

/// Registers a class for templates, scenes and data files. Put it once into the class's source file.
#define ENGINE_CLASS(T)                                                                                           \
    static const ::engine::detail::CreatableEntry ENGINE_JOINED(creatable, __COUNTER__)({::engine::TypeName<T>(), \
        [] { return ::engine::Owned<::engine::Object>(new T()); }, ::engine::detail::StepsOfAny<T>()});
