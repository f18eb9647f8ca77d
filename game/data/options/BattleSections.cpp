/*
 * Fills the battle part of GameOptions from Json sections, except for the matchmaker rules, which
 * go straight to m_matchMaker. The readers differ in strictness: a bot or map entry that is no
 * object throws, a malformed condition group is logged and skipped, and unknown regions or
 * protocols are dropped silently. Reading bots or maps replaces the earlier lists, whereas regions
 * are added to those already available.
 */
#include "engine/base/Format.h"
#include "game/core/log/ILogger.h"
#include "game/data/catalogue/ReadList.h"
#include "game/data/options/OptionsReader.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/interfaces/multiplayer/RegionCode.h"

using namespace engine;

// The sections for bots, matchmaking, maps and the room service
namespace KV
{
namespace
{
// Returns the entry itself, so the check can stand inside the expression that uses it. The
// exception carries the list's name and the offending Json.
const Json& Checked(const Json& entry, const char* list)
{
    if (!entry.IsObject())
        throw std::invalid_argument(Format("the list \"{0}\" contains {1}", list, entry.Write()));
    return entry;
}

/// Reads the module upgrade offsets of each vehicle class.
OrderedMap<UnitClass, std::vector<int>> ReadUpgrades(const Json& entry)
{
    OrderedMap<UnitClass, std::vector<int>> upgrades;
    for (const auto& [name, offsets] : entry.Members())
    {
        // The level sits beside the class names in the same object; ReadBots uses it as the key
        // for the whole entry.
        if (name == "level")
            continue;
        // One unknown class or one value that is no list rejects the whole section, since the
        // exception leaves ReadBots as well.
        std::optional<UnitClass> unitClass = Parse<UnitClass>(name);
        if (!unitClass || !offsets.IsList())
            throw std::invalid_argument(Format("an upgrade of bots has \"{0}\": {1}", name, offsets.Write()));
        upgrades.Set(*unitClass, ReadIds(offsets));
    }
    return upgrades;
}
}

void OptionsReader::ReadBots(const Json& section, GameOptions& options)
{
    options.isBotsEnabled = ExtractOrDefault(section, "isBotsEnabled", false);
    options.numberOfAllowedRespawnsBot = ExtractOrDefault(section, "numberOfAllowedRespawnsBot", 0);
    options.respawnBotIfCountBattleMore = ExtractOrDefault(section, "respawnBotIfCountBattleMore", uint64_t(5));
    options.shellDefaultIdForBots = ExtractOrDefault(section, "defaultShellId", 1);
    options.minBotCount = ExtractOrDefault(section, "minBotCount", 0);
    options.maxBotCount = ExtractOrDefault(section, "maxBotCount", 0);

    // Without this, levels from an earlier reading would win over the new ones, because the loop
    // keeps whatever is already there.
    options.botUpgrades.Clear();
    for (const Json& entry : section["upgrades"].Items())
    {
        int level = ExtractOrDefault(Checked(entry, "upgrades"), "level", -1);
        // The first entry for a level wins, and later ones aren't parsed. Entries without a level
        // share the key -1, so only the first of them counts.
        if (!options.botUpgrades.Has(level))
            options.botUpgrades.Set(level, ReadUpgrades(entry));
    }
    ReadBotConsumables(section["scenariosConsumables"], options);
}

void OptionsReader::ReadBotConsumables(const Json& list, GameOptions& options) const
{
    options.weightsOfChoiceConsumablesBots.Clear();
    options.useConsumablesBotsModel.Clear();
    for (const Json& entry : list.Items())
    {
        int id = ExtractOrDefault(Checked(entry, "scenariosConsumables"), "consumableId", -1);
        // Without an id there is no key to store conditions or a weight under.
        if (id == -1)
            continue;
        for (const Json& group : entry["conditions"].Items())
        {
            if (!group.IsList())
            {
                m_logger->Error("Skipped a condition for consumable {0}: {1} is not a list", id, group.Write());
                continue;
            }
            // This access creates the entry, so even an empty group leaves the consumable with an
            // empty list of conditions.
            auto& conditions = options.useConsumablesBotsModel[id];   // all groups end up in one list
            for (const Json& condition : group.Items())
                conditions.push_back({ExtractOrDefault(condition, "type", ""),
                    ExtractOrDefault(condition, "operator", "="), ExtractOrDefault(condition, "value", 0)});
        }
        int weight = ExtractOrDefault(entry, "weight", 0);
        // A weight below 1, which includes a missing one, keeps the consumable out of the weights,
        // but its conditions remain. Add fails for an id that already has a weight, and that is
        // logged.
        if (weight >= 1 && !options.weightsOfChoiceConsumablesBots.Add(id, weight))
            m_logger->Error("Scenario for consumable {0} set several times", id);
    }
}

void OptionsReader::ReadMatchmaker(const Json& section, GameOptions&)
{
    m_matchMaker->SetMatchmakerRules(section["rules"]);
}

void OptionsReader::ReadMaps(const Json& section, GameOptions& options)
{
    // The list exists from here on, so an empty section gives an empty list and not an unset one.
    options.mapsList.emplace();
    for (const Json& entry : section.Items())
        options.mapsList->emplace_back(Checked(entry, "Maps"));
}

/// Unknown protocols and regions are ignored.
void OptionsReader::ReadRooms(const Json& section, GameOptions& options)
{
    constexpr std::string_view protocols[] = {"Udp", "Tcp", "WebSocket", "WebSocketSecure"};
    // The comparison is case-sensitive, so "udp" leaves photonProtocol unchanged, just as a
    // missing value does.
    if (std::string protocol = ExtractOrDefault(section, "protocol", ""); std::ranges::count(protocols, protocol) > 0)
        options.photonProtocol = protocol;

    const Json defaultRegionsPreset = Json::List({"asia", "eu", "jp", "ru", "us", "usw"});
    const Json& listed = section["additionalRegions"];
    // The preset is used only when the section lists no regions. The count prevents duplicates: if
    // "eu" is already available, a list of "eu" and "us" adds at most "us".
    for (const Json& region : (listed.Items().empty() ? defaultRegionsPreset : listed).Items())
        if (Parse<RegionCode>(region.Text()) && std::ranges::count(options.availablePhotonRegions, region.Text()) == 0)
            options.availablePhotonRegions.push_back(region.Text());
}
}
