/*
 * Turns asset paths into objects and keeps them, so that a path leads to the same object until its
 * folder is unloaded or the cache ends. A path that isn't cached is tried as a class file, then as
 * a file of a registered JSON kind, then as a raw file and last as an entry of the tables that
 * fill its folder. Makers are registered by file ending in a store of their own, which outlives
 * the cache. An asset of a class file is cached before its fields are read, so assets can name
 * each other in a circle. The palette at the end is separate and turns names or hex texts into
 * colours.
 */
#include "engine/resources/Resources.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Stack.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/resources/Extended.h"
#include "engine/resources/Fields.h"

#include <charconv>

namespace engine
{
namespace
{
using Resources::Maker;
using Resources::RawMaker;

constexpr std::string_view resourceFolder = "/resources/";

struct Kinds
{
    // Sorted by ending, so if one path has files of several kinds, the alphabetically first ending
    // wins, whatever the order of registration.
    std::map<std::string, Maker> makers;
    std::map<std::string, RawMaker> rawMakers;
};

Kinds& TheKinds()
{
    // Built on the first call, since the order in which source files initialise their statics is
    // undefined: a plain global could be used before its construction.
    static Kinds kinds;   // filled during static initialisation
    return kinds;
}

struct Split
{
    std::string folder;   // with a slash at its end
    std::string name;
};

// Splits at the last slash: "/resources/UI/Loader" gives "/resources/UI/" and "Loader". Without a
// slash the folder is empty.
Split SplitPath(const std::string& path)
{
    size_t slash = path.rfind('/');
    return slash == std::string::npos ? Split{"", path} : Split{path.substr(0, slash + 1), path.substr(slash + 1)};
}

/// The part of a file name before its ending: "Maps" of "Maps.assets.json".
std::string Stem(const std::string& file) { return file.substr(0, file.find('.')); }

/// "Maps.assets.json" holds many assets, "crate.mesh.json" is one.
bool IsTable(const std::string& ending) { return ending.ends_with("s.json"); }

/// Substitutes numbers for "{n}" and "{i}", also where the placeholder is the whole text.
Json Numbered(const Json& json, int number, int place)
{
    auto replaced = [&](std::string text) {
        // Searches again after each replacement until no mark is left. That ends, since the
        // inserted digits can't form a new mark. The length 3 below holds for both marks.
        for (auto [mark, value] : {std::pair("{n}", number), std::pair("{i}", place)})
            for (size_t at; (at = text.find(mark)) != std::string::npos;)
                text.replace(at, 3, std::to_string(value));
        return text;
    };
    if (json.IsText())
    {
        // A text that is nothing but a mark becomes a JSON number, so that it can fill a numeric
        // field. With the number 3, "{n}" gives 3, but "Day {n}" gives the text "Day 3".
        if (json.Text() == "{n}" || json.Text() == "{i}")
            return Json(json.Text() == "{n}" ? number : place);
        return Json(replaced(json.Text()));
    }
    if (json.IsList())
    {
        Json list = Json::List();
        for (const Json& item : json.Items())
            list.Add(Numbered(item, number, place));
        return list;
    }
    if (!json.IsObject())
        return json;
    Json object = Json::Object();
    for (const auto& [key, value] : json.Members())
        object.Members().emplace_back(replaced(key), Numbered(value, number, place));
    return object;
}

constexpr size_t mostEntries = 10'000;   // of a folder's tables: one in a bundle could fill the memory

struct Entry
{
    std::string name;
    std::string file;
    std::string ending;
    // Shared, because `own` points into this parsed file and has to stay valid for as long as the
    // entry exists.
    std::shared_ptr<const Json> table;
    const Json* own;   // what the table says of it
    std::optional<std::pair<int, int>> number = {};   // of one that "Daily_{0-6}" stands for, and its place

    /// With what stands under "*" merged in.
    Json Description() const
    {
        // Merged before numbering, so marks in the part under "*" are replaced for each entry too.
        const Json whole = Extended((*table)["*"], *own);
        return number ? Numbered(whole, number->first, number->second) : whole;
    }
};

/// "Daily_{0-6}" stands for seven entries.
void AddEntries(const Entry& entry, std::vector<Entry>& entries)
{
    const std::string& name = entry.name;
    size_t open = name.find('{');
    size_t dash = name.find('-', open);
    size_t close = name.find('}', open);
    // A name without a complete range is an ordinary entry. If the opening brace is missing, the
    // other searches start at npos and fail as well.
    if (open == std::string::npos || dash == std::string::npos || close == std::string::npos || dash > close)
        return entries.push_back(entry);
    // atoi stops at the dash or the brace. 64 bits let the counter go past the largest int, so the
    // loop also ends there. A backward range such as "{5-2}" adds nothing.
    const int64_t first = std::atoi(name.c_str() + open + 1);
    const int64_t last = std::atoi(name.c_str() + dash + 1);
    for (int64_t number = first; number <= last && entries.size() < mostEntries; ++number)
    {
        Entry& one = entries.emplace_back(entry);
        one.name = name.substr(0, open) + std::to_string(number) + name.substr(close + 1);
        // The place counts from 1: "Daily_{3-5}" gives the pairs (3, 1), (4, 2) and (5, 3), whose
        // halves replace "{n}" and "{i}".
        one.number.emplace(number, number - first + 1);
    }
}
}

/// The loaded assets, by path.
class AssetCache
{
public:
    Ref<Asset> Load(std::string path)
    {
        // The key keeps what follows a "#", so each variant of a file is cached as an asset of its
        // own.
        path = Key(path);
        if (auto found = m_assets.find(path); found != m_assets.end())
            return found->second.get();
        CheckStack();   // an asset may name the next one, and so on
        // A failed load leaves nothing in the cache, so the next call for the path tries again.
        return Make(path);
    }

    // Files come first and table entries after them. A name that occurs in both counts once, and
    // the file wins, just as in Make.
    std::vector<Ref<Asset>> LoadFolder(std::string folder)
    {
        folder = Key(folder);
        while (folder.ends_with('/'))
            folder.pop_back();
        std::vector<Ref<Asset>> all;
        std::unordered_set<std::string> names;
        // Drops the nulls that come from files of unknown kinds or from failed loads.
        auto add = [&](const Ref<Asset>& asset) {
            if (asset)
                all.push_back(asset);
        };
        for (const std::string& file : Files::List(folder))
            if (!file.ends_with('/') && names.insert(Stem(file)).second)
                add(Load(folder + "/" + Stem(file)));
        // Making an entry may load assets of other folders and so add tables. The list stays valid
        // meanwhile, since an unordered_map doesn't move its elements when it grows.
        for (const Entry& entry : Table(folder))   // a table entry: no file lookup is needed
            if (names.insert(entry.name).second)
            {
                std::string path = folder + "/" + entry.name;
                auto found = m_assets.find(path);
                add(found != m_assets.end() ? found->second.get() : MakeEntry(path, entry, ""));
            }
        return all;
    }

    void UnloadFolder(const std::string& folder)
    {
        // The added slash spares siblings with the same beginning: "UI" frees
        // "/resources/UI/Loader" but not "/resources/UIOld/Loader". The folder is therefore given
        // without a slash at its end. Its table list stays known.
        std::erase_if(
            m_assets, [start = Key(folder) + "/"](const auto& asset) { return asset.first.starts_with(start); });
    }

    // Ranges are already expanded: "Daily_{0-6}" yields "Daily_0" to "Daily_6".
    std::vector<std::string> TableNames(const std::string& folder)
    {
        std::vector<std::string> names;
        for (const Entry& entry : Table(Key(folder)))
            names.push_back(entry.name);
        return names;
    }

    Ref<Asset> Copy(const Ref<Asset>& asset)
    {
        // Looks up the class by the object's dynamic type, so a reference to a base class still
        // copies the whole derived asset.
        const Creatable* creatable = asset ? Creatable::Find(Class::Of(typeid(*asset)).Name()) : nullptr;
        if (!creatable)
            return {};
        FieldList written;
        // The copy goes through the stored form: the original writes its fields, and the new
        // object reads them back below.
        asset->Fields(written);
        Owned<Asset> copy = New(*creatable);
        copy->AssetName = asset->AssetName;
        Asset& kept = *copy;
        m_copies.push_back(std::move(copy));
        Read(kept, written.Written(), asset->m_assetPath);
        return kept;
    }

private:
    /// A path from the root. Resource paths may be written without their folder.
    static std::string Key(const std::string& path)
    {
        return path.starts_with('/') ? path : std::string(resourceFolder) + path;
    }

    // The order of the steps decides which source wins when a path has several. A JSON file that
    // exists but can't be parsed ends the search with null, and no later source takes its place.
    Ref<Asset> Make(const std::string& path)
    {
        size_t mark = path.find('#');
        std::string plain = path.substr(0, mark);
        std::string variant = mark == std::string::npos ? "" : path.substr(mark + 1);

        if (Files::Exists(plain + ".asset.json"))
        {
            std::shared_ptr<const Json> json = Files::ReadJson(plain + ".asset.json");
            return json ? MakeOfClass(path, *json, plain + ".asset.json") : nullptr;
        }
        // Table endings are passed over, since "Maps.sprites.json" describes the contents of the
        // folder "Maps" and not an asset called "Maps".
        for (const auto& [ending, maker] : TheKinds().makers)
            if (std::string file = plain + ending; !IsTable(ending) && Files::Exists(file))
            {
                std::shared_ptr<const Json> json = Files::ReadJson(file);
                return json ? Keep(path, maker(*json, file, variant)) : nullptr;
            }
        // If reading fails, the maker receives empty bytes.
        for (const auto& [ending, maker] : TheKinds().rawMakers)
            if (std::string file = plain + ending; Files::Exists(file))
                return Keep(path, maker(Files::Read(file).value_or(""), file));

        auto [folder, name] = SplitPath(plain);
        // Table knows folders without their last slash: "/resources/Maps/" becomes
        // "/resources/Maps".
        if (!folder.empty())
            folder.pop_back();
        for (const Entry& entry : Table(folder))
            if (entry.name == name)
                return MakeEntry(path, entry, variant);
        return {};
    }

    Ref<Asset> MakeEntry(const std::string& path, const Entry& entry, const std::string& variant)
    {
        std::string where = entry.file + ": " + entry.name;
        // In an ".assets.json" table the description names the class itself. For another ending
        // `at` finds a maker, since Table lets in registered endings only and kinds are never
        // removed.
        return entry.ending == ".assets.json"
            ? MakeOfClass(path, entry.Description(), where)
            : Keep(path, TheKinds().makers.at(entry.ending)(entry.Description(), where, variant));
    }

    // Takes ownership and files the asset under its path. Without a name from its maker it gets
    // the last part of the path, including a variant: "Icons#left" for "/resources/UI/Icons#left".
    Ref<Asset> Keep(const std::string& path, Owned<Asset> asset)
    {
        if (!asset)
            return {};
        asset->m_assetPath = path;
        if (asset->AssetName.empty())
            asset->AssetName = SplitPath(path).name;
        return (m_assets[path] = std::move(asset)).get();
    }

    /// `{ "ClassName": { fields } }`
    Ref<Asset> MakeOfClass(const std::string& path, const Json& json, const std::string& file)
    {
        const Creatable* creatable = json.Count() == 1 ? Creatable::Find(json.Members()[0].first) : nullptr;
        Owned<Asset> made = creatable ? New(*creatable) : nullptr;
        if (!made)
        {
            Log::Error(file + ": it does not hold exactly one known asset class");
            return {};
        }
        Ref<Asset> asset = Keep(path, std::move(made));   // cached first, since assets may refer to each other
        Read(*asset, json.Members()[0].second, file);
        return asset;
    }

    static Owned<Asset> New(const Creatable& creatable)
    {
        InjectionNotes notes;
        Owned<Object> made = creatable.make();
        Asset* asset = Cast<Asset>(made.get());
        if (!asset)
            return nullptr;
        // Released only after the cast has succeeded, so an object that is no asset is still freed
        // by `made`.
        made.release();
        asset->m_injected = notes.Take();
        return Owned<Asset>(asset);
    }

    // Runs the asset's Fields in reading mode, the reverse of the writing in Copy. StepLoad comes
    // last, so it finds the fields filled in.
    static void Read(Asset& asset, const Json& json, const std::string& file)
    {
        FieldContext context(file);
        FieldSource source(json, context, "");
        FieldList fields(source);
        asset.Fields(fields);
        fields.CloseReading();
        asset.StepLoad();
    }

    /// The tables that fill a folder: "Maps.assets.json" and "Maps+more.assets.json" beside the folder "Maps".
    const std::vector<Entry>& Table(const std::string& folder)
    {
        // Each folder is read once. An empty list is remembered too, and tables that are mounted
        // later count only for folders not asked for yet.
        auto [known, isNew] = m_tables.try_emplace(folder);
        if (!isNew)
            return known->second;
        std::vector<Entry> entries;
        auto [above, name] = SplitPath(folder);
        for (const std::string& file : Files::List(above))
        {
            std::string stem = Stem(file);
            // Compares what stands before a "+": "Maps" and "Maps+more" both fill "Maps", while
            // "Maps2" doesn't.
            if (stem.substr(0, stem.find('+')) != name || file.ends_with('/'))
                continue;
            std::string ending = file.substr(stem.size());
            bool isKnown = ending == ".assets.json" || TheKinds().makers.contains(ending);
            // A table that can't be read is skipped, and the folder's other tables still count.
            if (std::shared_ptr<const Json> json = isKnown && IsTable(ending) ? Files::ReadJson(above + file) : nullptr)
                for (const auto& [entry, description] : json->Members())
                    if (entry != "*" && entries.size() < mostEntries)
                        AddEntries({entry, above + file, ending, json, &description}, entries);
        }
        if (entries.size() == mostEntries)
            Log::Error(
                "the tables of " + folder + " have " + std::to_string(mostEntries) + " entries: no more are read");
        return m_tables[folder] = std::move(entries);
    }

    std::unordered_map<std::string, Owned<Asset>> m_assets;
    // Copies have no path, so neither Load nor UnloadFolder reaches them. They live until End.
    std::vector<Owned<Asset>> m_copies;
    std::unordered_map<std::string, std::vector<Entry>> m_tables;
};

namespace
{
std::unique_ptr<AssetCache> cache;

AssetCache& TheCache()
{
    // Made on first use, so a load after End starts with an empty cache.
    if (!cache)
        cache = std::make_unique<AssetCache>();
    return *cache;
}
}

Ref<Asset> Resources::LoadAsset(std::string_view path) { return TheCache().Load(std::string(path)); }

std::vector<Ref<Asset>> Resources::LoadFolder(std::string_view folder)
{
    return TheCache().LoadFolder(std::string(folder));
}

std::vector<std::string> Resources::TableNames(const std::string& folder) { return TheCache().TableNames(folder); }

Ref<Asset> Resources::CopyAsset(const Ref<Asset>& asset) { return TheCache().Copy(asset); }

// Registering an ending again replaces its maker.
void Resources::RegisterKind(const std::string& ending, Maker maker) { TheKinds().makers[ending] = std::move(maker); }

void Resources::RegisterRawKind(const std::string& ending, RawMaker maker)
{
    TheKinds().rawMakers[ending] = std::move(maker);
}

void Resources::UnloadFolder(const std::string& folder) { TheCache().UnloadFolder(folder); }

void Resources::End() { cache.reset(); }

// Colours

namespace Palette
{
namespace
{
Global<std::unordered_map<std::string, Colour>> colours;
}

// Replaces the whole palette. Values go through Find, so one may be a hex text or the name of a
// colour listed before it. If a name comes twice, the first one stays, since emplace doesn't
// overwrite.
void Set(const Json& json)
{
    colours->clear();
    for (const auto& [name, value] : json.Members())
        if (std::optional<Colour> colour = Find(value.Text()))
            colours->emplace(name, *colour);
        else
            Log::Error("the palette's " + name + " is no colour: " + value.Text());
}

std::optional<Colour> Find(std::string_view name)
{
    if (!name.starts_with('#'))
    {
        auto found = colours->find(std::string(name));
        return found == colours->end() ? std::nullopt : std::optional(found->second);
    }
    uint32_t bits = 0;
    const char* end = name.data() + name.size();
    // Accepts "#" with 6 or 8 hex digits, which fit into 32 bits. Comparing with the end refuses
    // texts such as "#12345G", where the parsing stops early.
    if ((name.size() != 7 && name.size() != 9) || std::from_chars(name.data() + 1, end, bits, 16).ptr != end)
        return std::nullopt;
    // Six digits get a last byte of 255: "#FF8000" becomes 0xFF8000FF, and its bytes give 1, about
    // 0.5, 0 and 1.
    if (name.size() == 7)
        bits = bits << 8 | 0xFF;
    auto part = [&](int shift) { return float(bits >> shift & 0xFF) / 255; };
    return Colour{part(24), part(16), part(8), part(0)};
}
}
}
