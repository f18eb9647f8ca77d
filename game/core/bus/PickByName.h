#pragma once

#include "engine/base/Value.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/MessageForm.h"

#include <algorithm>

namespace KV
{
namespace detail
{
/// The notes behind a member in the source of its enumeration.
consteval std::string_view NotesBehind(std::string_view member, std::string_view source)
{
    size_t begin = source.find(member);
    while ((begin > 0 && source[begin - 1] != ' ') || !source.substr(begin + member.size()).starts_with(" = "))
        begin = source.find(member, begin + 1);   // a type or another member that begins or ends so
    int depth = 0;
    size_t end = begin;
    for (; end < source.size() && (depth > 0 || source[end] != ','); ++end)
        depth += (source[end] == '(') - (source[end] == ')');
    return source.substr(begin, end - begin);
}

consteval std::string_view LastName(std::string_view path) { return path.substr(path.rfind(':') + 1); }

template<auto member> consteval std::string_view NotesOf()
{
    constexpr std::string_view signature = __PRETTY_FUNCTION__;   // "… [member = KV::Message::Hit]"
    return NotesBehind(LastName(signature.substr(0, signature.size() - 1)), EnumSource(member));
}

template<class T>
inline constexpr std::string_view writtenType = std::is_same_v<T, std::string> ? "string" : engine::TypeName<T>();

/// The place of a named parameter among those of its type. Whatever keeps it from being one place doesn't compile.
template<class T> consteval int PlaceOf(std::string_view name, std::string_view notes)
{
    int place = -1;
    ForEachForm(notes, [&](std::string_view text) {
        if (text.starts_with("Message::"))
        {
            place = PlaceOf<T>(name, NotesBehind(LastName(text), EnumSource(Message())));
            return;
        }
        const MessageForm form(text);
        const auto named = std::ranges::find(form.parameters, name, &MessageForm::Parameter::name);
        if (named == form.parameters.end())
            return;
        if (named->type != writtenType<T>)
            throw "the vocabulary gives this parameter another type";

        int before = 0;
        for (auto other = form.parameters.begin(); other != named; ++other)
        {
            if (other->type != named->type)
                continue;
            if (other->group != 0 && other->group != named->group)
                throw "this parameter's place depends on what else the message carries";
            ++before;
        }
        if (place >= 0 && place != before)
            throw "this parameter's place depends on the message's form";
        place = before;
    });
    if (place < 0)
        throw "the vocabulary gives this message no parameter of this name";
    return place;
}

template<auto member, class T> struct NamedPlace
{
    consteval NamedPlace(const char* name) : index(PlaceOf<T>(name, NotesOf<member>())) {}

    int index;
};
}

/// Reads a parameter by the name that the message's vocabulary gives it:
/// `PickByName<Message::Hit, int>(parameters, "damage")`. A wrong name or type doesn't compile.
template<auto member, class T, class Parameters>
auto PickByName(const Parameters& parameters, std::type_identity_t<detail::NamedPlace<member, T>> place)
{
    if constexpr (std::is_same_v<Parameters, engine::ValueList>)
        return engine::PickByValue<T>(parameters, place.index);
    else
        return parameters.template Get<T>(place.index);
}
}
