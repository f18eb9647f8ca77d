#pragma once

#include "engine/base/objects/Object.h"

#include <deque>
#include <string>

namespace KV
{
class ILocalization;
class IMainData;
class JsonPrefs;

struct BotName
{
    std::string Name;
    std::string Country;   // a code in lower case
};

/// Hands out nicknames for bots, in turn.
class BotNames final : public engine::Object
{
public:
    /// The game server's list, shuffled.
    BotNames(const JsonPrefs& json, IMainData& mainData);
    BotNames(std::vector<BotName> names, IMainData& mainData, bool forTutor);
    static engine::Ref<BotNames> GetDummyNames(const ILocalization& localization, IMainData& mainData);

    /// uniqueForBattle passes over names that a player of the room has.
    BotName GetName(bool uniqueForBattle);
    bool CheckBotNameForUnique(const std::string& name) const;

private:
    std::deque<BotName> m_names;
    bool m_forTutor = false;   // every name counts as free
    engine::Ref<IMainData> m_mainData;
};
}
