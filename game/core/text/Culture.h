#pragma once

#include "engine/base/Global.h"

#include <optional>
#include <string>

namespace KV
{
/// The number format of a locale, for texts that ask for it. Parsing and all other formatting ignore the locale.
struct Culture
{
    std::string name = "en-US";
    std::string groupSeparator = ",";

    /// Looks a name such as "de-DE" up by its language. Returns nothing for an unknown language.
    static std::optional<Culture> Find(const std::string& name);
    std::string Grouped(int number) const;   // "1,500"
};

/// The device's culture. GameData sets it at start-up.
inline engine::Global<Culture> gameCulture;
}
