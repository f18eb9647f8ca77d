/*
 * Reads JSON text into a tree of values and writes such a tree back as text. Parsing streams the
 * events of nlohmann's parser into a builder, which puts each value straight into its final place;
 * writing walks the tree recursively. Integers that fit int64_t are kept whole, while a parsed
 * fraction keeps its digits beside the double and is written as it was read. Reading a value as
 * the wrong type gives a fallback or something empty.
 */
#include "engine/base/Json.h"

#include "engine/base/Math.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

namespace engine
{
namespace
{
/// Takes the parser's events and builds the tree, each value in its place.
class Builder final : public nlohmann::json_sax<nlohmann::json>
{
public:
    Json result;
    std::string error;

    bool null() override { return Put(nullptr); }
    bool boolean(bool value) override { return Put(value); }
    bool number_integer(number_integer_t value) override { return Put(int64_t(value)); }
    bool number_unsigned(number_unsigned_t value) override
    {
        // Above INT64_MAX a number goes on as a double: 9223372036854775807 is still whole,
        // 9223372036854775808 is not.
        return value <= uint64_t(INT64_MAX) ? Put(int64_t(value)) : Put(double(value));
    }
    bool number_float(number_float_t, const string_t& digits) override { return Put(Json::NumberOf(digits)); }
    bool string(string_t& text) override { return Put(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool start_array(size_t) override { return Begin(Json::List()); }
    bool start_object(size_t) override { return Begin(Json::Object()); }
    bool key(string_t& name) override
    {
        m_key = std::move(name);
        return true;
    }
    bool end_array() override { return End(); }
    bool end_object() override { return End(); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& exception) override
    {
        error = exception.what();
        size_t quote = error.find("; last read"); // of the text itself, which may be nobody else's business
        if (quote != std::string::npos)
            error.erase(quote, error.find("; expected", quote) - quote);
        return false;
    }

private:
    // 200 lists and objects may be open at once; one more fails the parse. This also bounds the
    // recursion of Write over a tree as parsed.
    static constexpr size_t deepest = 200;

    // Stores the value where the parser stands: as the result, under the pending key of the
    // innermost open object, or at the end of the innermost open list. For {"a":[1]} the object
    // becomes the result, the list its member a, and 1 an item of that list. A repeated key adds a
    // second member.
    template <class T>
    Json& Place(T&& value)
    {
        if (m_open.empty())
            return result = Json(std::forward<T>(value));
        Json& open = *m_open.back();
        if (open.IsObject())
            return open.Members().emplace_back(std::move(m_key), std::forward<T>(value)).second;
        return open.Items().emplace_back(std::forward<T>(value));
    }
    template <class T>
    bool Put(T&& value)
    {
        Place(std::forward<T>(value));
        return true;
    }
    bool Begin(Json value)
    {
        if (m_open.size() >= deepest)
        {
            error = "nested too deeply";
            return false;
        }
        // An open value can't move: what holds it grows only after it has ended.
        m_open.push_back(&Place(std::move(value)));
        return true;
    }
    bool End()
    {
        m_open.pop_back();
        return true;
    }

    // The path from the root to the innermost open value. The pointers lead into result, which
    // must stay where it is while parsing.
    std::vector<Json*> m_open;
    std::string m_key; // of the next value
};

void WriteText(const std::string& text, std::string& out)
{
    static const char digits[] = "0123456789abcdef";
    out += '"';
    for (char c : text)
    {
        switch (c)
        {
        case '"': out += "\\\""; break;
        case '\\': out += "\\\\"; break;
        case '\n': out += "\\n"; break;
        case '\r': out += "\\r"; break;
        case '\t': out += "\\t"; break;
        default:
            if (uint8_t(c) < 0x20)
                out.append("\\u00").append(1, digits[c >> 4]).append(1, digits[c & 15]);
            else
                out += c;
        }
    }
    out += '"';
}

// A negative indent writes everything on one line without blanks, while 0 still breaks lines.
// Empty lists and objects stay [] and {} in either case.
void Write(const Json& value, int indent, int depth, std::string& out)
{
    auto newLine = [&](int level)
    {
        if (indent >= 0)
            out.append("\n").append(size_t(indent * level), ' ');
    };
    switch (value.Type())
    {
    case Json::Kind::Null: out += "null"; break;
    case Json::Kind::Bool: out += value.Bool() ? "true" : "false"; break;
    case Json::Kind::Whole:
    case Json::Kind::Number: out += value.NumberText(); break;
    case Json::Kind::Text: WriteText(value.Text(), out); break;
    case Json::Kind::List:
        out += '[';
        for (const Json& item : value.Items())
        {
            out += &item == &value.Items().front() ? "" : ",";
            newLine(depth + 1);
            Write(item, indent, depth + 1, out);
        }
        if (value.Count() > 0)
            newLine(depth);
        out += ']';
        break;
    case Json::Kind::Object:
        out += '{';
        for (const Json::Member& member : value.Members())
        {
            out += &member == &value.Members().front() ? "" : ",";
            newLine(depth + 1);
            WriteText(member.first, out);
            out += indent >= 0 ? ": " : ":";
            Write(member.second, indent, depth + 1, out);
        }
        if (value.Count() > 0)
            newLine(depth);
        out += '}';
        break;
    }
}

// The fewest digits that read back as the same Number, so the type matters: 0.1f gives 0.1, but
// widened to double it gives 0.10000000149011612.
template <class Number>
std::string Shortest(Number value)
{
    if (!std::isfinite(value))
        return "null"; // JSON has no such numbers
    char text[64];
    return std::string(text, std::to_chars(text, std::end(text), value).ptr);
}
} // namespace

// Out of line, or the compiler warns of moved values wherever one is inlined.
Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

Json::Json(float value) : m_value(Digits{value, Shortest(value)})
{
}

Json Json::List(std::vector<Json> items)
{
    Json json;
    json.m_value = std::move(items);
    return json;
}

Json Json::Object(std::vector<Member> members)
{
    Json json;
    json.m_value = std::move(members);
    return json;
}

Json Json::NumberOf(std::string digits)
{
    double value = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), value);
    Json json;
    json.m_value = Digits{value, std::move(digits)};
    return json;
}

std::optional<Json> Json::Parse(std::string_view text, std::string* error)
{
    Builder builder;
    // The last two arguments demand that nothing follows the value and let comments pass.
    bool isWhole = nlohmann::json::sax_parse(text, &builder, nlohmann::json::input_format_t::json, true, true);
    if (!isWhole && error)
        *error = builder.error;
    return isWhole ? std::optional<Json>(std::move(builder.result)) : std::nullopt;
}

std::string Json::Write(int indent) const
{
    std::string out;
    // Qualified, since the plain name would find this method and not the function above.
    engine::Write(*this, indent, 0, out);
    return out;
}

bool Json::Bool(bool fallback) const
{
    const bool* value = std::get_if<bool>(&m_value);
    return value ? *value : fallback;
}

int64_t Json::Whole(int64_t fallback) const
{
    if (const int64_t* value = std::get_if<int64_t>(&m_value))
        return *value;
    const Digits* digits = std::get_if<Digits>(&m_value);
    return digits ? CutLong(digits->value) : fallback;
}

int Json::Int(int fallback) const
{
    int64_t value = Whole(fallback);
    // Rejects what int can't hold: 4294967297 would be cut to 1, which differs, so the fallback is
    // returned.
    return value == int(value) ? int(value) : fallback;
}

double Json::Number(double fallback) const
{
    if (const int64_t* value = std::get_if<int64_t>(&m_value))
        return double(*value);
    const Digits* digits = std::get_if<Digits>(&m_value);
    return digits ? digits->value : fallback;
}

const std::string& Json::Text() const
{
    static const std::string none;
    const std::string* text = std::get_if<std::string>(&m_value);
    return text ? *text : none;
}

std::string Json::NumberText() const
{
    if (const int64_t* value = std::get_if<int64_t>(&m_value))
        return std::to_string(*value);
    const Digits* digits = std::get_if<Digits>(&m_value);
    if (!digits)
        return {};
    return digits->text.empty() ? Shortest(digits->value) : digits->text;
}

const std::vector<Json>& Json::Items() const
{
    static const std::vector<Json> none;
    const auto* items = std::get_if<std::vector<Json>>(&m_value);
    return items ? *items : none;
}

const std::vector<Json::Member>& Json::Members() const
{
    static const std::vector<Member> none;
    const auto* members = std::get_if<std::vector<Member>>(&m_value);
    return members ? *members : none;
}

// Anything but a list is replaced by an empty one and its former value is lost, so a null value
// can be filled at once.
std::vector<Json>& Json::Items()
{
    if (!IsList())
        m_value = std::vector<Json>();
    return std::get<std::vector<Json>>(m_value);
}

std::vector<Json::Member>& Json::Members()
{
    if (!IsObject())
        m_value = std::vector<Member>();
    return std::get<std::vector<Member>>(m_value);
}

const Json* Json::Find(std::string_view key) const
{
    // With repeated keys the first one counts. Other types show no members here, so the result is
    // null.
    for (const Member& member : Members())
        if (member.first == key)
            return &member.second;
    return nullptr;
}

const Json& Json::operator[](std::string_view key) const
{
    // Shared by all failed lookups, so that value["a"]["b"] reads null when a is missing.
    static const Json null;
    const Json* found = Find(key);
    return found ? *found : null;
}

// A missing key is added at the end with a null value. The reference holds only until members are
// added or removed, since they lie in a vector.
Json& Json::At(std::string_view key)
{
    Json* found = Find(key);
    return found ? *found : Members().emplace_back(std::string(key), Json()).second;
}

bool Json::Remove(std::string_view key)
{
    // The type check comes first because Members() would turn another value into an object.
    // Repeated keys all go.
    return IsObject() && std::erase_if(Members(), [&](const Member& member) { return member.first == key; }) > 0;
}

bool Json::operator==(const Json& other) const
{
    // Two whole numbers are compared exactly, as 9007199254740992 and 9007199254740993 are the
    // same double. Otherwise the values count and not the digits: 1 equals 1.0, and 1.5 equals
    // 1.50.
    if (IsNumber() && other.IsNumber())
        return Type() == Kind::Whole && other.Type() == Kind::Whole ? Whole() == other.Whole() : Number() == other.Number();
    // Accessors of a type that neither side holds give equal defaults. Members are compared in
    // order, so the same ones in another order are unequal.
    return Type() == other.Type() && Bool() == other.Bool() && Text() == other.Text() && Items() == other.Items() &&
        Members() == other.Members();
}
} // namespace engine
