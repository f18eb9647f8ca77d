#include "game/interfaces/bots/BotNames.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"
#include "game/core/collections/ListTools.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/text/ShownName.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/ILocalization.h"

using namespace engine;

namespace KV
{
namespace
{
/// Returns the names in random order. A malformed entry ends the list, which then keeps its order.
std::deque<BotName> ReadNames(const JsonPrefs& json)
{
    std::deque<BotName> names;
    const Json& list = json.Value("bots/names");
    if (!json.Contains("bots"))
        Log::Error("There is no 'bots' section in parsed data");
    else if (!json.Contains("bots/names"))
        Log::Error("There is no 'names' section in parsed data");
    else if (!list.IsList())
        Log::Error("Invalid bot names format!");
    for (const Json& entry : list.Items())
    {
        if (!entry["name"].IsText() || !entry["countryCode"].IsText())
        {
            Log::Error("Error while parsing separate bot name");
            return names;
        }
        names.push_back({entry["name"].Text(), Lower(entry["countryCode"].Text())});
    }
    ListTools::Shuffle(names);
    return names;
}
}

BotNames::BotNames(const JsonPrefs& json, IMainData& mainData) : m_names(ReadNames(json)), m_mainData(mainData) {}

BotNames::BotNames(std::vector<BotName> names, IMainData& mainData, bool forTutor)
    : m_names(names.begin(), names.end()),
      m_forTutor(forTutor),
      m_mainData(mainData)
{
}

Ref<BotNames> BotNames::GetDummyNames(const ILocalization& localization, IMainData& mainData)
{
    std::string name = localization.TryLocalize("tutorialBotName").value_or("");
    std::vector<BotName> names;
    for (const char* number : {" 1", " 2", " 3", " 4"})
        names.push_back({name + number, "xx"});
    return New<BotNames>(std::move(names), mainData, true);
}

bool BotNames::CheckBotNameForUnique(const std::string& name) const
{
    return m_forTutor ||
        std::ranges::none_of(m_mainData->PlayerListInfo().PlayersData(),
            [&](const Ref<IUIPlayer>& player) { return ShownName(player->Name()) == name; });
}

/// Returns the first free name and moves it to the end of the queue. When none is free, the name is a taken one.
BotName BotNames::GetName(bool uniqueForBattle)
{
    for (size_t tries = m_names.size(); tries > 0; --tries)
    {
        m_names.push_back(std::move(m_names.front()));
        m_names.pop_front();
        if (!uniqueForBattle || CheckBotNameForUnique(m_names.back().Name))
            break;
    }
    return m_names.empty() ? BotName() : m_names.back();
}
}
