#pragma once

namespace KV
{
/// Returns a player's name without the suffix that makes it unique: "Ace#12" is shown as "Ace". A leading "#" is kept.
inline std::string ShownName(const std::string& name)
{
    const size_t mark = name.rfind('#');
    return mark == std::string::npos || mark == 0 ? name : name.substr(0, mark);
}
}
