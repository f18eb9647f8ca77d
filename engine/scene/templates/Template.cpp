/*
 * Turns a JSON description into a tree of scene objects, in two stages. Merging works on JSON
 * alone: it replaces `extends` and `many` by what they stand for and keeps merged files in a
 * cache. TreeMaker then creates all objects and components, reads the components' fields and last
 * lets the TreeContext find the references queued meanwhile. The caller gets the root, and each
 * component with its list of what is to be injected.
 */
#include "engine/scene/templates/Template.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/resources/Extended.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/TreeContext.h"

namespace engine
{
namespace
{
bool IsPartName(const std::string& key) { return !key.empty() && key[0] >= 'A' && key[0] <= 'Z'; }

/// Turns relative paths, "./body", into absolute ones, because another file will extend this one.
void Anchor(Json& json, const std::string& folder)
{
    // With the folder "/a/", "./body" becomes "/a/body". This applies to every such text value,
    // whatever its key.
    if (json.IsText() && json.Text().starts_with("./"))
        json = Json(folder + json.Text().substr(2));
    else if (json.IsList())
        for (Json& item : json.Items())
            Anchor(item, folder);
    else if (json.IsObject())
        for (auto& [key, value] : json.Members())
            Anchor(value, folder);
}

const std::string templateEnding = ".object.json";

/// The length of a description, in values and letters.
size_t LengthOf(const Json& json)
{
    // Each value counts one and a text its letters too, but keys count nothing: {"name": "ab"}
    // gives 1 + (1 + 2) = 4.
    size_t length = 1 + json.Text().size();
    for (const Json& item : json.Items())
        length += LengthOf(item);
    for (const auto& [key, value] : json.Members())
        length += LengthOf(value);
    return length;
}

/// Merges a description with all that it extends. It counts what it copies, since a few lines can stand for billions of
/// objects.
class Merging
{
public:
    /// `depth`: of objects in each other and of files that extend each other.
    Json Merge(Json whole, const std::string& file, int depth = 0)
    {
        constexpr int deepest = 300;   // ten times as deep as any of the game's
        if (depth > deepest)
            throw std::runtime_error("a description grows too deep by what it extends");
        if (const Json* found = whole.Find("extends"))
        {
            // A copy, because `found` points into `whole`, from which the key is removed next.
            const Json extends = *found;
            whole.Remove("extends");
            Json base;   // later templates override earlier ones
            for (const Json& path : extends.IsList() ? extends.Items() : std::vector{extends})
                if (const Json* next = LoadExtended(path.Text(), file, depth))
                {
                    // Counted before the copy is made, so that the limit stops the growth in time.
                    // A path that didn't load is skipped, and the others are still merged.
                    Count(*next);
                    base = Extended(base, *next);
                }
            whole = Extended(base, whole);
        }
        // Has to stand between the two steps: an inherited `many` is present by now, and the
        // children made from it still get their own `extends` resolved below.
        AddMany(whole);
        for (auto& [key, value] : whole.Members())
            if (HoldsObjects(key))
                for (Json& child : value.Items())
                    child = Merge(std::move(child), file, depth + 1);
        return whole;
    }

private:
    /// The description of a template below the content folder, everything that it extends included.
    const Json* LoadExtended(const std::string& path, const std::string& asker, int depth)
    {
        // Shared by all mergings. A result holds as long as ReadJson returns the same pointer as
        // before. The entry keeps its source alive, so that a newly read file can't get the old
        // address.
        static Global<std::unordered_map<std::string, std::pair<std::shared_ptr<const Json>, Json>>> merged;

        for (const std::string& file :
            {path + templateEnding, path + ".scene.json", "resources/" + path + templateEnding})
        {
            if (!Files::Exists(file))
                continue;
            std::shared_ptr<const Json> json = Files::ReadJson(file);
            if (!json)
                return nullptr;
            auto& [source, result] = (*merged)[file];
            if (source == json)
                return &result;
            // If a extends b and b extends a, merging a opens b, then a, and meets b again here.
            // That inner `extends` is dropped, and the rest is still merged.
            if (std::ranges::find(m_open, file) != m_open.end())
            {
                Log::Error(file + ": it extends itself");
                return nullptr;
            }
            m_open.push_back(file);
            Json whole = Merge(*json, file, depth + 1);
            // Only this file's own "./" paths are left by now, since what it extends was anchored
            // to its own folder before.
            Anchor(whole, "/" + file.substr(0, file.rfind('/') + 1));
            m_open.pop_back();
            (*merged)[file] = {json, std::move(whole)};
            // The pointer stays valid when others are inserted, as an unordered_map doesn't move
            // its elements.
            return &(*merged)[file].second;
        }
        Log::Error(asker + ": there is no " + path + " to extend");
        return nullptr;
    }

    /// `many`: one child for each place, named by its number.
    void AddMany(Json& description)
    {
        Json many = description["many"];
        if (!many.IsObject())
            return;
        description.Remove("many");
        const Json places = many["at"];
        many.Remove("at");
        // Counted for all places before the first copy: a length of 50 at 1000 places adds 50,000.
        Count(many, places.Count());
        Json children = description["children"];
        for (const Json& at : places.Items())
        {
            Json child = many;
            child.Set("name", Json(std::to_string(children.Count())));
            std::vector<Json> place = at.Items();
            // Missing coordinates become 0, so [5] gives the position [5, 0, 0]. A fourth number
            // is the rotation's y: [1, 0, 2, 90] also sets [0, 90, 0]. Without it a rotation in
            // `many` stays.
            place.resize(std::max<size_t>(place.size(), 3), Json(0));
            child.Set("position", Json::List({place[0], place[1], place[2]}));
            if (place.size() > 3)
                child.Set("rotation", Json::List({Json(0), place[3], Json(0)}));
            children.Add(std::move(child));
        }
        description.Set("children", std::move(children));
    }

    void Count(const Json& copied, size_t times = 1)
    {
        constexpr size_t longest = 5'000'000;   // sixty times as much as any of the game's
        m_length += LengthOf(copied) * times;
        if (m_length > longest)
            throw std::runtime_error("a description grows too long by what it extends");
    }

    std::vector<std::string> m_open;   // the files being merged, to detect cycles
    size_t m_length = 0;   // of all copies
};

// The keys of an object that aren't components; others are refused. `many` is absent, as AddMany
// has taken it out.
constexpr std::string_view objectKeys[] = {
    "name", "extends", "active", "layer", "tag", "position", "rotation", "scale", "static", "children", "rect"};

/// Creates the whole tree before reading any fields, so that references can point forward in the file.
class TreeMaker
{
public:
    explicit TreeMaker(TreeContext& context) : m_context(context) {}

    Template::Made Make(const Json& description)
    {
        FieldSource& whole = m_sources.emplace_back(description, m_context, "");
        Template::Made made;
        made.root = MakeObject(whole, 0, false);
        m_context.root = *made.root;
        // `owner` must be set before the fields are read, since FindLater and BindLater remember
        // it as the start of their search.
        for (auto& [part, source] : m_reading)
        {
            m_context.owner = part->Here();
            FieldList fields(*source);
            part->Fields(fields);
            fields.CloseReading();
        }
        m_context.FindAll();
        made.parts = std::move(m_parts);
        return made;
    }

private:
    /// In the interface every object below a LayoutRect gets one too.
    Owned<SceneObject> MakeObject(const FieldSource& source, int layer, bool isInRect)
    {
        constexpr size_t mostSources = 200'000;   // objects and components: a hundred times those of a map
        if (m_sources.size() > mostSources)
            throw std::runtime_error("a description has too many objects");
        const Json& json = source.json;
        Owned<SceneObject> object = MakeOwned<SceneObject>(json["name"].Text());
        object->Layer = layer;
        Read(source, *object);
        // Passed on to the children, so that one `rect` or `Canvas` is enough for all below it.
        isInRect |= json.Find("rect") || json.Find("Canvas");
        if (isInRect)
            MakePart(*object, "LayoutRect", source, json["rect"]);
        for (const auto& [key, value] : json.Members())
        {
            if (!IsPartName(key))
            {
                if (std::ranges::find(objectKeys, key) == std::end(objectKeys))
                    source.Refuse("an object has no " + key);
                continue;
            }
            // A list attaches one component for each item, so [{}, {}] gives two and [] none.
            if (!value.IsList())
                MakePart(*object, key, source, value);
            for (const Json& one : value.Items())
                MakePart(*object, key, source, one);
        }
        // Children come after Read, which settles the layer they inherit, and after this object's
        // components, so that a parent's precede them in m_parts.
        for (const Json& child : json["children"].Items())
            object->AttachChild(
                MakeObject(m_sources.emplace_back(source.Part(child, child["name"].Text())), object->Layer, isInRect));
        return object;
    }

    static void Read(const FieldSource& source, SceneObject& object)
    {
        // `value` sets the type to read. `set` runs only if the key is there; otherwise the object
        // stays as it was.
        auto read = [&](const char* name, auto value, auto set) {
            if (const Json* json = source.json.Find(name))
            {
                ReadField(source.Part(*json, name), value);
                set(value);
            }
        };
        read("active", true, [&](bool active) { object.SetActive(active); });
        read("static", false, [&](bool isStatic) { object.SetStatic(isStatic); });
        read("tag", std::string(), [&](const std::string& tag) { object.Tag = tag; });
        read("position", Vec3(), [&](Vec3 position) { object.SetLocalPosition(position); });
        read("rotation", Vec3(), [&](Vec3 angles) { object.SetLocalAngles(angles); });
        read("scale", Vec3::One, [&](Vec3 scale) { object.SetLocalScale(scale); });
        read("layer", std::string(), [&](const std::string& name) {
            int layer = Layers::Number(name);
            if (layer < 0)
                source.Refuse("there is no layer " + name);
            else
                object.Layer = layer;
        });
    }

    void MakePart(SceneObject& object, const std::string& name, const FieldSource& source, const Json& json)
    {
        const Creatable* creatable = Creatable::Find(name);
        // Opened before make() and taken after it, so that its list of InjectedBase pointers goes
        // with this one component in m_parts.
        InjectionNotes notes;
        Owned<Object> made = creatable ? creatable->make() : nullptr;
        Component* part = Cast<Component>(made.get());
        if (!part)
            return source.Refuse("there is no component " + name);
        made.release();
        object.Attach(Owned<Component>(part), creatable->steps);
        m_parts.emplace_back(part, notes.Take());
        m_reading.emplace_back(part, &m_sources.emplace_back(source.Part(json, creatable->name)));
    }

    TreeContext& m_context;
    // A deque keeps references to its elements valid while it grows at the end. The pointers in
    // m_reading and the recursion in MakeObject rely on that.
    std::deque<FieldSource> m_sources;   // they refer to each other
    std::vector<std::pair<Component*, const FieldSource*>> m_reading;
    std::vector<std::pair<Component*, std::vector<InjectedBase*>>> m_parts;
};

// Takes what lies between the last slash and the next point: "a/door.object.json" gives "door".
std::string StemOf(const std::string& file)
{
    size_t begin = file.rfind('/') + 1;
    return file.substr(begin, file.find('.', begin) - begin);
}

// Runs when the program starts. templateEnding is defined above in the same file and is therefore
// initialised first.
const bool registered = [] {
    Resources::RegisterKind(templateEnding, [](const Json& description, const std::string& file, const std::string&) {
        return MakeOwned<Template>(std::make_shared<const Json>(WithExtensions(description, file)), file);
    });
    return true;
}();
}

Json WithExtensions(const Json& description, const std::string& file) { return Merging().Merge(description, file); }

Template::Template(std::shared_ptr<const Json> description, std::string file)
    : m_description(std::move(description)),
      m_file(std::move(file))
{
}

Template::Made Template::Make() const
{
    TreeContext context(m_file);
    Made made = Make(*m_description, context);
    if (made.root->Name.empty())
        made.root->Name = StemOf(m_file);
    return made;
}

// `description` must be merged already: TreeMaker passes over `extends` without resolving it and
// refuses a leftover `many`.
Template::Made Template::Make(const Json& description, TreeContext& context)
{
    return TreeMaker(context).Make(description);
}
}
