/*
 * Builds sample command lines, one for each value, with the command's name in front; without
 * values the list is empty.
 */
#pragma once

#include "game/interfaces/devtools/Cheat.h"

namespace KV
{
/// A command with sample values.
struct Hint
{
    Cheat cheat = Cheat::None;
    std::vector<std::string> values;

    std::vector<std::string> List() const
    {
        std::vector<std::string> lines;
        for (const std::string& value : values)
            lines.push_back(engine::NameOf(cheat) + " " + value);
        return lines;
    }
};
}
