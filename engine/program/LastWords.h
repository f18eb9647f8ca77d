#pragma once

#include <string>
#include <vector>

namespace engine
{
/// What a program tells its user when it can't go on.
struct LastWords
{
    std::string text;   // for its error output
    std::vector<std::string> box;   // a program that shows the text, with its arguments; or nothing

    /// The box may be open for long, and keeps neither this program's memory nor its files, such as the lock of the
    /// data folder.
    void Say() const;
};
}
