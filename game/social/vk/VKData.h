#pragma once

#include "engine/base/text/Text.h"

namespace KV
{
/// Who the player is at VK, in a browser build.
struct VKData
{
    std::string ViewerId;
    std::string FirstName;
    std::string LastName;
    std::string Photo;

    /// Returns the name, shortened to the length of a nickname.
    std::string FormatName() const
    {
        constexpr size_t longest = 20;
        constexpr std::string_view dots = "...";
        const std::string name = FirstName + " " + LastName;
        if (engine::CountCharacters(name) <= longest)
            return name;
        return engine::Characters(name, 0, longest - dots.size()).append(dots);
    }
};
}
