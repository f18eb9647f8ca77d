// check-content CONTENT: reads every file of the content folder as the game would, and fails when one gives an error
// line.
#include "engine/audio/SoundClip.h"
#include "engine/base/Log.h"
#include "engine/program/Program.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "engine/scene/templates/TreeContext.h"
#include "engine/widgets/Sprite.h"

#include <cstdio>
#include <fnmatch.h>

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

using Names = std::set<std::string>;

Names sprites, clips, templates;   // of all assets that were loaded

void CheckAssets(const std::string& folder)
{
    for (const Ref<Asset>& asset : Resources::LoadFolder(folder))
        if (Ref<Template> made = asset.As<Template>())
        {
            made->Make();
            templates.insert(asset->AssetName);
        }
        else if (asset.As<Sprite>())
            sprites.insert(asset->AssetName);
        else if (asset.As<SoundClip>())
            clips.insert(asset->AssetName);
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

/// Things that the game looks for only when it shows or plays them.
struct Kind
{
    const char* what;
    Names known;
    std::vector<const char*> fields;   // that name one: patterns of "parent.field"
    bool isNumber = false;
};

/// The ids of a table's rows.
Kind Numbered(const char* what, const std::string& file, const char* component, std::vector<const char*> fields)
{
    Kind kind{what, {"-1"}, std::move(fields), true};   // -1: none
    if (const std::shared_ptr<const Json> table = Files::ReadJson(file))
        for (const Json& row : (*table)[component][Lower(component)].Items())
            kind.known.insert(row["id"].NumberText());
    return kind;
}

std::vector<Kind> Kinds()
{
    return {
        {"sprite", sprites,
            {"[a-z]*.icon*", "*Entity.icon", "VehicleHangar.icon", "DonateCatalog.image", "*.spriteName",
                "*.clanImages"}},
        {"effect", templates, {"effects.resource"}},
        {"sound", clips, {"sounds.resource"}},
        Numbered("effect", "/resources/_ProjectContext/Effects.object.json", "Effects",
            {"effect.id", "m_materialBinders.id"}),
        Numbered("sound", "/bundles/sound_settings/Sounds.object.json", "Sounds", {"*.*[sS]ound*", "*.clips"}),
    };
}

/// What is named must exist. What looks like the key of a text must be one.
void CheckNames(const Json& json, const std::string& field, const std::string& file, const LanguagesOfKey& texts,
    const std::vector<Kind>& kinds)
{
    const std::string name = json.IsWhole() ? json.NumberText() : json.Text();
    const auto expect = [&](bool exists, const char* what) {
        if (!exists)
            Log::Error(file + ": there is no " + what + " " + name);
    };
    if (name.starts_with("UI_") || name.starts_with("Unit_"))
        expect(texts.contains(name), "text");
    for (const Kind& kind : kinds)
        if (!name.empty() && json.IsWhole() == kind.isNumber &&
            std::ranges::any_of(kind.fields, [&](const char* one) { return fnmatch(one, field.c_str(), 0) == 0; }))
            expect(kind.known.contains(name), kind.what);
    for (const Json& item : json.Items())
        CheckNames(item, field, file, texts, kinds);
    for (const auto& [key, member] : json.Members())
        CheckNames(member, field.substr(field.rfind('.') + 1) + "." + key, file, texts, kinds);
}

void CheckNamesBelow(const std::string& folder, const LanguagesOfKey& texts, const std::vector<Kind>& kinds)
{
    for (const std::string& file : Files::List(folder))
    {
        const std::string path = folder + "/" + file;
        if (file.ends_with('/'))
            CheckNamesBelow(path.substr(0, path.size() - 1), texts, kinds);
        else if (std::shared_ptr<const Json> json = file.ends_with(".json") ? Files::ReadJson(path) : nullptr)
            CheckNames(*json, "", path, texts, kinds);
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
    const char* const folders[] = {"/resources", "/bundles", "/scenes", "/styles", "/texts", "/server"};
    for (const char* folder : folders)
        CheckFolder(folder);
    const std::vector<Kind> kinds = Kinds();
    for (const char* folder : folders)
        CheckNamesBelow(folder, texts, kinds);
    CheckBuffs();
    std::printf("%zu errors in the content\n", errors.size());
    return !errors.empty();
}
