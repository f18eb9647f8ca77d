#pragma once

#include <string_view>

namespace engine
{
/// Extracts the type from a function template's signature: "… [with T = KV::IProfile]" gives "KV::IProfile".
constexpr std::string_view FullTypeIn(std::string_view signature)
{
    size_t begin = signature.find("T = ");
    if (begin == std::string_view::npos)
        return signature;
    begin += 4;
    int depth = 0;
    size_t end = begin;
    for (; end < signature.size(); ++end)
    {
        char c = signature[end];
        if (c == '<' || c == '(')
            ++depth;
        else if (c == '>' || c == ')')
            --depth;
        else if (depth == 0 && (c == ';' || c == ']'))
            break;
    }
    return signature.substr(begin, end - begin);
}

constexpr std::string_view WithoutNamespace(std::string_view name)
{
    size_t arguments = name.find('<');
    size_t colon = name.substr(0, arguments).rfind("::");
    return colon == std::string_view::npos ? name : name.substr(colon + 2);
}

constexpr std::string_view TypeIn(std::string_view signature) { return WithoutNamespace(FullTypeIn(signature)); }

/// The name of a type, with its namespace. T needs only be declared.
template<class T> constexpr std::string_view FullTypeName() { return FullTypeIn(__PRETTY_FUNCTION__); }

template<class T> constexpr std::string_view TypeName() { return TypeIn(__PRETTY_FUNCTION__); }
}
