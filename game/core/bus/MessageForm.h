#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

namespace KV
{
/// One of the forms in which a message may be sent, as its vocabulary writes it: `IUnit victim, int damage, [bool
/// isRam]`. It is read while the game runs, to check messages, and by the compiler, to find a parameter by its name.
struct MessageForm
{
    struct Parameter
    {
        std::string_view type;
        std::string_view name;   // may be missing
        int group;   // which [brackets] are around it; 0 for none: then it is never missing
    };

    constexpr explicit MessageForm(std::string_view text)
    {
        int group = 0, groups = 0;
        size_t begin = 0;
        int depth = 0;   // of <angle brackets>
        for (size_t end = 0; end <= text.size(); ++end)
        {
            const char c = end < text.size() ? text[end] : ',';
            depth += (c == '<') - (c == '>');
            if (depth > 0 || (c != ',' && c != '[' && c != ']'))
                continue;
            Add(text.substr(begin, end - begin), group);
            if (c != ',')
                group = c == '[' ? ++groups : 0;
            begin = end + 1;
        }
    }

    std::vector<Parameter> parameters;
    bool isOpen = false;   // may carry anything more

private:
    constexpr void Add(std::string_view words, int group)
    {
        words.remove_prefix(std::min(words.find_first_not_of(' '), words.size()));
        if (words == "...")
            isOpen = true;
        else if (!words.empty())
        {
            const size_t end =
                std::min(words.find(' ', words.rfind('>') + 1), words.size());   // a type may hold spaces
            parameters.push_back({words.substr(0, end), words.substr(std::min(end + 1, words.size())), group});
        }
    }
};

/// Calls the function with the text of each form among the notes behind a member: `CARRIES(int damage) CARRIES()`.
template<class F> constexpr void ForEachForm(std::string_view notes, F function)
{
    constexpr std::string_view opening = "CARRIES(";
    for (size_t begin = notes.find(opening); begin != std::string_view::npos; begin = notes.find(opening, begin))
    {
        begin += opening.size();
        function(notes.substr(begin, notes.find(')', begin) - begin));
    }
}
}
