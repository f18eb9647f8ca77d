/*
 * Converts between JSON and the typed fields of objects. A FieldSource joins a JSON value with its
 * place in the file, and the ReadField overload for the target's type checks and stores it. Unfit
 * input is logged through Refuse rather than thrown, and in most cases the target keeps the value
 * it had, which serves as the default. A FieldList hands out members by name and remembers which
 * were asked for, so that CloseReading can report the others. The WriteField overloads go the
 * other way.
 */
#include "engine/resources/Fields.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Curve.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/maths/Gradient.h"
#include "engine/resources/Resources.h"

namespace engine
{
// Contexts and sources

FieldContext::FieldContext(std::string file) : m_file(std::move(file)) {}

std::string FieldContext::Resolve(const std::string& path) const
{
    // Only paths with "./" are relative to the file's folder: in "maps/town/a.json", "./b.png"
    // becomes "maps/town/b.png". Slashes after a colon in the file's name don't count as folders.
    // Without a slash rfind returns npos, and adding 1 makes that 0, an empty folder.
    if (!path.starts_with("./"))
        return path;
    return m_file.substr(0, m_file.rfind('/', m_file.find(':')) + 1) + path.substr(2);
}

void FieldContext::FindLater(const FieldSource& path, Taker) { path.Refuse("this file has no objects to refer to"); }

void FieldContext::BindLater(const FieldSource& operations, Subscriber)
{
    // An empty list asks for nothing, so it passes even where nothing could be bound.
    if (operations.json.Count() > 0)
        operations.Refuse("this file has no objects whose operations could be called");
}

std::string FieldSource::Place() const
{
    // Builds the place from the outermost source inwards. A colon follows the file and dots join
    // the names after it, as in "a.json: size.x"; a source without a name adds nothing.
    std::string above = m_above ? m_above->Place() : context.File();
    return m_name.empty() ? above : above + (m_above && !m_above->m_name.empty() ? "." : ": ") + std::string(m_name);
}

void FieldSource::Refuse(std::string_view why) const { Log::Error(Place() + ": " + std::string(why)); }

// Field lists

namespace
{
constexpr size_t mostMembers = 64;   // m_taken has a bit for each
}

FieldList::FieldList(const FieldSource& source) : m_source(&source)
{
    if (source.json.Members().size() > mostMembers)
        source.Refuse("it has more than 64 fields, so unknown ones may go unnoticed");
    // Null passes as an object without fields, so everything keeps its default.
    if (!source.json.IsObject() && !source.json.IsNull())
        source.Refuse("an object is expected");
}

const Json* FieldList::Take(std::string_view name)
{
    const auto& members = m_source->json.Members();
    for (size_t place = 0; place < members.size(); ++place)
        if (members[place].first == name)
        {
            // The remainder keeps the shift below 64, beyond which it would be undefined. The 65th
            // member thus shares its bit with the first, and taking one hides that the other is
            // unknown.
            m_taken |= uint64_t(1) << (place % mostMembers);
            return &members[place].second;
        }
    return nullptr;
}

// To be called after all fields were asked for, since a member that wasn't taken yet is reported
// as unknown.
void FieldList::CloseReading()
{
    const auto& members = m_source->json.Members();
    for (size_t place = 0; place < members.size(); ++place)
        if (!(m_taken >> (place % mostMembers) & 1))
            m_source->Refuse("there is no field " + members[place].first);
}

// Kinds of values

namespace
{
/// No length, time or amount of the content comes near this. What is computed from larger numbers soon isn't finite,
/// and what is counted by them fills the memory. Fields of 64 bits, which hold no such numbers, take larger ones.
constexpr double largestNumber = 1e6;

// A NaN fails this comparison too and so is refused.
bool IsInRange(const Json& number) { return std::abs(number.Number()) <= largestNumber; }

template<class T> void ReadNumber(const FieldSource& from, T& to)
{
    if (!from.json.IsNumber())
        return from.Refuse("a number is expected");
    // 2000000 is thus refused for an int or a float but accepted for an int64_t.
    bool fits = std::is_same_v<T, int64_t> || IsInRange(from.json);
    // Catches what the cast below would wrap around, such as 300 for a uint8_t or -1 for a
    // uint32_t.
    if constexpr (std::is_integral_v<T>)
        fits = fits && std::in_range<T>(from.json.Whole());
    if (!fits)
        return from.Refuse("the number is out of range: " + from.json.NumberText());
    if constexpr (std::is_integral_v<T>)
        to = T(from.json.Whole());
    else
        to = T(from.json.Number());
}

/// Reads a vector's components. Missing trailing ones are 0.
template<size_t n> std::optional<std::array<float, n>> ReadNumbers(const FieldSource& from)
{
    std::array<float, n> numbers{};
    const std::vector<Json>& items = from.json.Items();
    // One wrong item refuses the whole vector, so a target is never half overwritten.
    if (!from.json.IsList() || items.size() > n || !std::ranges::all_of(items, &Json::IsNumber))
    {
        from.Refuse("up to " + std::to_string(n) + " numbers are expected");
        return std::nullopt;
    }
    if (!std::ranges::all_of(items, IsInRange))
    {
        from.Refuse("a number is out of range: " + from.json.Write());
        return std::nullopt;
    }
    for (size_t i = 0; i < items.size(); ++i)
        numbers[i] = float(items[i].Number());
    return numbers;
}
}

void ReadField(const FieldSource& from, bool& to)
{
    if (from.json.IsBool())
        to = from.json.Bool();
    else
        from.Refuse("true or false is expected");
}

void ReadField(const FieldSource& from, uint8_t& to) { ReadNumber(from, to); }
void ReadField(const FieldSource& from, int& to) { ReadNumber(from, to); }
void ReadField(const FieldSource& from, int64_t& to) { ReadNumber(from, to); }
void ReadField(const FieldSource& from, uint32_t& to) { ReadNumber(from, to); }
void ReadField(const FieldSource& from, float& to) { ReadNumber(from, to); }
void ReadField(const FieldSource& from, double& to) { ReadNumber(from, to); }

void ReadField(const FieldSource& from, Decimal& to)
{
    // Parsed from the number's text and not from its double, which can't hold a value like 0.1
    // exactly. A quoted number is accepted as well.
    std::optional<Decimal> number = Decimal::Parse(from.json.IsText() ? from.json.Text() : from.json.NumberText());
    if (number)
        to = *number;
    else
        from.Refuse("a decimal number is expected");
}

void ReadField(const FieldSource& from, std::string& to)
{
    if (from.json.IsText())
        to = from.json.Text();
    else
        from.Refuse("a text is expected");
}

void ReadField(const FieldSource& from, Vec2& to)
{
    if (auto n = ReadNumbers<2>(from))
        to = {(*n)[0], (*n)[1]};
}

void ReadField(const FieldSource& from, Vec3& to)
{
    if (auto n = ReadNumbers<3>(from))
        to = {(*n)[0], (*n)[1], (*n)[2]};
}

void ReadField(const FieldSource& from, Vec4& to)
{
    if (auto n = ReadNumbers<4>(from))
        to = {(*n)[0], (*n)[1], (*n)[2], (*n)[3]};
}

void ReadField(const FieldSource& from, Rotation& to)
{
    // Starting from the present angles means that refused input gives the same rotation back.
    Vec3 angles = to.Angles();
    ReadField(from, angles);
    to = Rotation::FromAngles(angles);
}

void ReadField(const FieldSource& from, Colour& to)
{
    if (std::optional<Colour> colour = Palette::Find(from.json.Text()))
        to = *colour;
    else
        from.Refuse("no colour: " + from.json.Write());
}

void ReadField(const FieldSource& from, LayerMask& to)
{
    if (!from.json.IsList())
        return from.Refuse("a list of layers is expected");
    // The list replaces the old mask instead of adding to it. An unknown name is reported and
    // skipped, and the other layers still count.
    uint32_t bits = 0;
    for (const Json& name : from.json.Items())
    {
        int layer = Layers::Number(name.Text());
        if (layer < 0)
            from.Refuse("there is no layer " + name.Text());
        else
            bits |= 1u << layer;
    }
    to = bits;
}

/// [[place, value], …]
void ReadField(const FieldSource& from, Curve& to)
{
    if (!from.json.IsList())
        return from.Refuse("a list of places and values is expected");
    std::vector<Curve::Key> keys;
    // A faulty key is reported and left out, and the curve is made from the rest. ReadNumbers
    // fills up short lists, so [0.5] is a key at 0.5 with the value 0.
    for (const Json& item : from.json.Items())
        if (auto key = ReadNumbers<2>(from.Part(item, "[]")))
            keys.push_back({(*key)[0], (*key)[1]});
    to = Curve(std::move(keys));
}

/// [[place, colour], …]
void ReadField(const FieldSource& from, Gradient& to)
{
    if (!from.json.IsList())
        return from.Refuse("a list of places and colours is expected");
    std::vector<Gradient::Key> keys;
    for (const Json& item : from.json.Items())
    {
        // Unlike in a curve, an item that is no pair ends the reading and leaves the old gradient
        // in place. A wrong place or colour within a pair is only reported, and the key keeps its
        // default for it.
        if (item.Count() != 2)
            return from.Refuse("pairs of place and colour are expected");
        Gradient::Key& key = keys.emplace_back();
        ReadField(from.Part(item.Items()[0], "[]"), key.at);
        ReadField(from.Part(item.Items()[1], "[]"), key.colour);
    }
    to = Gradient(std::move(keys));
}

void ReadField(const FieldSource& from, Json& to) { to = from.json; }

Json WriteField(bool value) { return value; }
Json WriteField(uint8_t value) { return int(value); }
Json WriteField(int value) { return value; }
Json WriteField(int64_t value) { return value; }
// Widened because the upper half of the range, such as 4000000000, doesn't fit an int.
Json WriteField(uint32_t value) { return int64_t(value); }
Json WriteField(float value) { return value; }
Json WriteField(double value) { return value; }
Json WriteField(const Decimal& value) { return Json::NumberOf(value.ToText()); }
Json WriteField(const std::string& value) { return value; }
Json WriteField(Vec2 value) { return Json::List({value.x, value.y}); }
Json WriteField(Vec3 value) { return Json::List({value.x, value.y, value.z}); }
Json WriteField(Vec4 value) { return Json::List({value.x, value.y, value.z, value.w}); }
// Written as three angles, the form in which ReadField takes a rotation.
Json WriteField(Rotation value) { return WriteField(value.Angles()); }
Json WriteField(const Json& value) { return value; }

Json WriteField(const Curve& value)
{
    Json keys = Json::List();
    for (const Curve::Key& key : value.Keys())
        keys.Add(Json::List({key.at, key.value}));
    return keys;
}

Json WriteField(const Gradient& value)
{
    Json keys = Json::List();
    for (const Gradient::Key& key : value.Keys())
        keys.Add(Json::List({key.at, WriteField(key.colour)}));
    return keys;
}

Json WriteField(Colour value)
{
    // Room for the #, eight digits and the closing zero. Limiting each part to 0..255 keeps it at
    // two digits: red 1, green 0.2, blue 0 and alpha 1 give "#FF3300FF".
    char text[10];
    auto part = [](float share) { return Rounded(Limit01(share) * 255); };
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", part(value.r), part(value.g), part(value.b), part(value.a));
    return text;
}

Json WriteField(LayerMask value)
{
    Json names = Json::List();
    for (int layer = 0; layer < 31; ++layer)
        if (value.Has(layer) && !Layers::Name(layer).empty())
            names.Add(Layers::Name(layer));
    return names;
}

namespace detail
{
std::optional<int> ReadEnum(const FieldSource& from, const EnumTable& table)
{
    // A number is taken as it is, without a look at the table.
    if (from.json.IsNumber())
        return int(from.json.Whole());
    if (from.json.IsText())
    {
        std::optional<int> value = table.Parse(from.json.Text(), ParseRules::Exact);
        if (!value)
            from.Refuse("unknown name: " + from.json.Text());
        return value;
    }
    if (!from.json.IsList())
    {
        from.Refuse("a name or a list of names is expected");
        return std::nullopt;
    }
    // Names in a list are combined bit by bit, so flags of 1 and 4 give 5. Unknown ones are
    // reported and skipped, and an empty list gives 0.
    int flags = 0;
    for (const Json& name : from.json.Items())
        if (std::optional<int> flag = ReadEnum(from.Part(name, "[]"), table))
            flags |= *flag;
    return flags;
}

// References

std::string PathOf(const Object& object)
{
    // Cast takes a pointer to a mutable object, hence the const_cast; the object is only read.
    // What is no asset has an empty path, like an asset made by code.
    const Asset* asset = Cast<Asset>(const_cast<Object*>(&object));
    return asset ? asset->AssetPath() : "";
}

Ref<Asset> LoadFor(const FieldSource& from, const Class& wanted)
{
    const std::string& path = from.json.Text();
    if (!from.json.IsText())
        from.Refuse("a path is expected");
    // An empty path means that no asset is wanted, so it gives null without an error.
    if (path.empty())
        return {};
    Ref<Asset> asset = Resources::LoadAsset(from.context.Resolve(path));
    // The class is compared only for the message. An asset of another class is returned as well,
    // so a caller has to check the type before using it as the wanted one.
    if (!asset)
        from.Refuse("there is no " + path);
    else if (!Class::Of(typeid(*asset)).IsA(wanted))
        from.Refuse(path + " is no " + wanted.Name());
    return asset;
}

std::vector<Ref<Asset>> LoadListFor(const FieldSource& from)
{
    std::string folder = from.context.Resolve(from.json.Text());
    folder.erase(folder.find_last_not_of("/*") + 1);
    return Resources::LoadFolder(folder);
}
}
}
