/*
 * Loads the content folder into memory and checks it on the way, so that a faulty file stops the
 * loading with an exception that names the file. Plain tables are only parsed; options and rules
 * also pass through a function that checks their names and may change the table. The other members
 * are then derived from the prepared options.
 */
#include "server/books/GameContent.h"

#include "engine/base/Files.h"
#include "engine/base/text/Digest.h"
#include "game/core/values/WrittenSettings.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/progression/Difficulty.h"
#include "game/interfaces/progression/TaskAction.h"
#include "game/interfaces/progression/TaskCondition.h"

using namespace engine;

namespace server
{

namespace
{

std::string ReadContentFile(const std::filesystem::path& file)
{
    std::optional<std::string> text = ReadFile(file);
    if (!text)
        throw std::runtime_error("Can't read " + file.string());
    return *text;
}

Json ReadTable(const std::filesystem::path& file)
{
    std::string error;
    std::optional<Json> table = Json::Parse(ReadContentFile(file), &error);
    if (!table)
        throw std::runtime_error("Can't read " + file.string() + ": " + error);
    return *table;
}

/// Throws for a misspelt name, which would else act as the enumeration's first member.
template<NamedEnum E>
void CheckNames(const Json& entries, const std::string& field, ParseRules rules = ParseRules::Exact)
{
    for (const Json& entry : entries.Items())
        if (const std::string& name = entry[field].Text(); !name.empty() && !Parse<E>(name, rules))
            throw std::runtime_error("there is no " + field + " \"" + name + "\"");
}

void PrepareOptions(Json& options)
{
    // The names are checked before the settings are written, so a wrong one is reported before the
    // table changes.
    const Json& buffs = options["TavroData"]["buffs"];
    CheckNames<KV::Setting>(buffs, "buffType", ParseRules::AnyCase);
    CheckNames<KV::ImpactType>(buffs, "impactType", ParseRules::AnyCase);
    KV::WriteSettingsForClients(options.At("TavroData"));
}

// Changes nothing; the parameter isn't const only because the signature has to match `prepare`.
// Names must match in case too, as AdvanceDailyTasks compares a condition's text exactly.
void CheckRules(Json& rules)
{
    const Json& tasks = rules["dailyTasks"];
    CheckNames<KV::TaskAction>(tasks, "action");
    CheckNames<KV::TaskCondition>(tasks, "condition");
    CheckNames<KV::Difficulty>(tasks, "difficulty");
}

/// Names the file in the errors of `prepare`.
Json ReadTable(const std::filesystem::path& file, void (*prepare)(Json& table))
{
    // Outside the try block, since errors in reading already name the file and would otherwise
    // name it twice.
    Json table = ReadTable(file);
    try
    {
        prepare(table);
    }
    catch (const std::exception& error)
    {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
    return table;
}

}

// Options must be initialised before PriceList and Goods, which read it, so it has to be declared
// before them in the class. The digest covers the options as prepared, so a change anywhere in
// them changes it, not only one in a price.
GameContent::GameContent(const std::filesystem::path& contentFolder)
    : Version(ReadTable(contentFolder / "project.json")["version"].Text()),
      Options(ReadTable(contentFolder / "server/options.json", PrepareOptions)),
      PriceList(Md5(Options.Write())),
      Rules(ReadTable(contentFolder / "server/rules.json", CheckRules)),
      PageLayout(ReadContentFile(contentFolder / "server/page.html")),
      PageTexts(ReadTable(contentFolder / "server/pageTexts.json")),
      Goods(Options["TavroData"])
{
}

}
