// check-content CONTENT: reads every file of the content folder as the game would, and fails when one gives an error
// line.
#include "engine/base/Log.h"
#include "engine/program/Program.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "engine/scene/templates/TreeContext.h"

#include <cstdio>

using namespace engine;

namespace
{
/// Creates the scene's objects and reads their fields, without running any steps.
void CheckScene(const std::string& file)
{
    std::shared_ptr<const Json> json = Files::ReadJson(file);
    if (!json)
        return;
    Json scene = WithExtensions(*json, file);
    TreeContext context(file);
    Template::Make(Json::Object({{"name", "Scene"}, {"children", scene["objects"]}}), context);
}

void CheckAssets(const std::string& folder)
{
    for (const Ref<Asset>& asset : Resources::LoadFolder(folder))
        if (Ref<Template> made = asset.As<Template>())
            made->Make();
}

/// Tables stand beside the folder that they fill, which need not exist.
std::string TableFolder(const std::string& folder, const std::string& file)
{
    return folder + "/" + file.substr(0, file.find_first_of(".+"));
}

void CheckFolder(const std::string& folder)
{
    CheckAssets(folder);
    for (const std::string& file : Files::List(folder))
    {
        if (file.ends_with('/'))
            CheckFolder(folder + "/" + file.substr(0, file.size() - 1));
        else if (file.ends_with(".scene.json"))
            CheckScene(folder + "/" + file);
        else if (file.ends_with("s.json"))
            CheckAssets(TableFolder(folder, file));
        else if (file.ends_with(".json"))
            Files::ReadJson(folder + "/" + file);
    }
}

using LanguagesOfKey = std::map<std::string, std::multiset<std::string>>;

/// Every key must stand exactly once in English and Russian. Other languages may lack some, which the game shows in
/// English. "English.json" and "English.battle.json" are one language.
LanguagesOfKey CheckTexts()
{
    std::map<std::string, int> languages = {{"English", 0}, {"Russian", 0}};   // with the number of missing texts
    LanguagesOfKey languagesOfKey;
    for (const std::string& file : Files::List("/texts"))
    {
        std::shared_ptr<const Json> texts = file.ends_with(".json") ? Files::ReadJson("/texts/" + file) : nullptr;
        if (!texts)
            continue;
        const std::string language = file.substr(0, file.find('.'));
        languages.try_emplace(language, 0);
        for (const auto& [key, text] : texts->Members())
            languagesOfKey[key].insert(language);
    }
    for (const auto& [key, found] : languagesOfKey)
        for (auto& [language, missing] : languages)
            if (size_t count = found.count(language); count > 1)
                Log::Error("the text " + key + " stands twice in " + language);
            else if (count == 0 && (language == "English" || language == "Russian"))
                Log::Error("the text " + key + " is missing in " + language);
            else if (count == 0)
                ++missing;
    for (const auto& [language, missing] : languages)
        if (missing > 0)
            Log::Info(language + " lacks " + std::to_string(missing) + " texts, which the game shows in English");
    return languagesOfKey;
}

/// What looks like the key of a text must be one.
void CheckKeys(const Json& json, const std::string& file, const LanguagesOfKey& texts)
{
    const bool isKey = json.Text().starts_with("UI_") || json.Text().starts_with("Unit_");
    if (isKey && !texts.contains(json.Text()))
        Log::Error(file + ": there is no text " + json.Text());
    for (const Json& item : json.Items())
        CheckKeys(item, file, texts);
    for (const auto& [name, member] : json.Members())
        CheckKeys(member, file, texts);
}

void CheckKeysBelow(const std::string& folder, const LanguagesOfKey& texts)
{
    for (const std::string& file : Files::List(folder))
    {
        const std::string path = folder + "/" + file;
        if (file.ends_with('/'))
            CheckKeysBelow(path.substr(0, path.size() - 1), texts);
        else if (std::shared_ptr<const Json> json = file.ends_with(".json") ? Files::ReadJson(path) : nullptr)
            CheckKeys(*json, path, texts);
    }
}

std::set<int> IdsOf(const Json& entries, const char* key)
{
    std::set<int> ids;
    for (const Json& entry : entries.Items())
        ids.insert(entry[key].Int());
    for (const auto& [name, entry] : entries.Members())
        ids.insert(entry[key].Int());
    return ids;
}

/// A buff has its numbers in the server's options, and what it shows and sounds like in the cars' template.
void CheckBuffs()
{
    const char* const options = "/server/options.json";
    const char* const effects = "/styles/fx/car.object.json";
    const std::shared_ptr<const Json> numbers = Files::ReadJson(options), cars = Files::ReadJson(effects);
    if (!numbers || !cars)
        return;
    const std::set<int> described = IdsOf((*numbers)["TavroData"]["buffs"], "id");
    const std::set<int> shown = IdsOf((*cars)["BuffEffects"]["buffs"], "buffId");
    for (int id : shown)
        if (!described.contains(id))
            Log::Error(
                std::string(options) + ": there is no buff " + std::to_string(id) + ", which " + effects + " shows");
    for (int id : described)
        if (!shown.contains(id))
            Log::Error(std::string(effects) + ": nothing shows the buff " + std::to_string(id));
}
}

int main(int argc, char** argv)
{
    if (argc != 2)
    {
        std::fprintf(stderr, "usage: check-content CONTENT\n");
        return 2;
    }
    std::set<std::string> errors;   // a file that can't be parsed gives the same one each time
    Log::AddHandler([&](const Log::Line& line, const auto& next) {
        if (line.kind != LogKind::Error || errors.insert(line.text).second)
            next({line.kind, line.text});   // the stack says nothing about the content
    });
    Program program({.Name = "check-content", .Install = {}}, {"--headless", "--content", argv[1], "--scene", "none"});
    const LanguagesOfKey texts = CheckTexts();
    for (const char* folder : {"/resources", "/bundles", "/scenes", "/styles", "/texts", "/server"})
    {
        CheckFolder(folder);
        CheckKeysBelow(folder, texts);
    }
    CheckBuffs();
    std::printf("%zu errors in the content\n", errors.size());
    return !errors.empty();
}
