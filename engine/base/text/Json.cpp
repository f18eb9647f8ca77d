/*
 * Reads JSON into a tree of values and writes such a tree back as text. Parsing is recursive
 * descent over one moving pointer: the reader of a value starts at its first character and leaves
 * the pointer behind its last. A refusal is thrown from any depth to the entry point, which turns
 * it into a position and a reason. Numbers that aren't stored as 64-bit integers carry a double
 * for calculating and, when read from a document, their digits for writing. Const accessors answer
 * for a wrong kind with a fallback or a shared empty value, while the mutable ones replace the
 * value with an empty container.
 */
#include "engine/base/text/Json.h"

#include "engine/base/maths/Math.h"
#include "engine/base/text/Text.h"

#include <algorithm>
#include <charconv>

namespace engine
{
namespace
{
bool IsUtf8(std::string_view text)
{
    bool isPlain = std::ranges::all_of(text, [](char c) { return uint8_t(c) < 0x80; });
    return isPlain || ToUtf8(CodePoints(text)) == text;   // invalid UTF-8 doesn't survive the round trip
}

/// Reads a document in one pass.
class Parser final
{
public:
    explicit Parser(std::string_view text) : m_begin(text.data()), m_at(m_begin), m_end(m_begin + text.size()) {}

    // Thrown by the readers and caught in Json::Parse. `why` points to a string literal, so it
    // outlives the parser.
    struct Refusal
    {
        const char* why;
    };

    Json Document()
    {
        Json document = Value(0);
        // Peek also returns 0 for a zero byte in the text, so the pointer must tell whether the
        // end is really reached.
        if (Peek() || m_at != m_end)
            throw Refusal{"something stands behind the end"};
        return document;
    }
    /// The position for error messages: "line 3, column 14".
    std::string Place() const
    {
        std::string_view read(m_begin, m_at - m_begin);
        size_t line = std::ranges::count(read, '\n') + 1;
        // Columns count bytes. On the first line rfind gives npos, and npos + 1 wraps to 0. After
        // a brace, a line end and two blanks the column is 4 - 2 + 1 = 3.
        return "line " + std::to_string(line) + ", column " + std::to_string(read.size() - (read.rfind('\n') + 1) + 1);
    }

private:
    // Bounds the recursion, and so the stack that a document can use up. The outermost value has
    // depth 0.
    static constexpr int deepest = 200;

    /// Returns the next significant character without consuming it, or 0 at the end.
    char Peek()
    {
        // Blanks and comments can alternate, hence the loop. A comment ends before its line end,
        // which the next turn skips.
        while (m_at != m_end)
        {
            if (*m_at == ' ' || *m_at == '\n' || *m_at == '\r' || *m_at == '\t')
                ++m_at;
            else if (*m_at == '/' && m_at + 1 != m_end && m_at[1] == '/')
                m_at = std::find(m_at, m_end, '\n');
            else
                return *m_at;
        }
        return 0;
    }
    bool Take(char wanted)
    {
        if (Peek() != wanted)
            return false;
        ++m_at;
        return true;
    }
    void Expect(char wanted, const char* why)
    {
        if (!Take(wanted))
            throw Refusal{why};
    }

    Json Value(int depth)
    {
        if (depth > deepest)
            throw Refusal{"nested too deeply"};
        switch (Peek())
        {
        case '{':
            return Object(depth);
        case '[':
            return List(depth);
        case '"':
            return Text();
        case 't':
            return Word("true", true);
        case 'f':
            return Word("false", false);
        case 'n':
            return Word("null", nullptr);
        default:
            return Number();
        }
    }

    Json Object(int depth)
    {
        std::vector<Json::Member> members;
        ++m_at;
        if (Take('}'))
            return Json::Object();
        do
        {
            // Also refuses a comma before the closing brace, since a name must follow each comma.
            if (Peek() != '"')
                throw Refusal{"a name in quotes is expected"};
            std::string name = Text();
            Expect(':', "':' is expected");
            members.emplace_back(std::move(name), Value(depth + 1));
        } while (Take(','));
        Expect('}', "',' or '}' is expected");
        return Json::Object(std::move(members));
    }

    Json List(int depth)
    {
        std::vector<Json> items;
        ++m_at;
        if (Take(']'))
            return Json::List();
        // After a comma a value must follow: in "[1,]" the bracket reaches Number, which refuses
        // it for lack of digits.
        do
            items.push_back(Value(depth + 1));
        while (Take(','));
        Expect(']', "',' or ']' is expected");
        return Json::List(std::move(items));
    }

    // Checks only the beginning. For "trueish" the refusal comes from the caller, which finds no
    // comma, bracket or end behind the word.
    Json Word(std::string_view word, Json value)
    {
        if (!std::string_view(m_at, m_end - m_at).starts_with(word))
            throw Refusal{"a value is expected"};
        m_at += word.size();
        return value;
    }

    Json Number()
    {
        const char* begin = m_at;
        TakeNow('-');
        bool startsWithZero = m_at != m_end && *m_at == '0';
        std::ptrdiff_t whole = Digits();
        bool isWhole = true;
        // A leading zero is good only on its own: "0" and "-0.5" pass, "012" and "-" don't.
        bool isGood = whole == 1 || (whole > 1 && !startsWithZero);
        if (isGood && TakeNow('.'))
        {
            isWhole = false;
            isGood = Digits() > 0;
        }
        if (isGood && (TakeNow('e') || TakeNow('E')))
        {
            isWhole = false;
            TakeNow('-') || TakeNow('+');
            isGood = Digits() > 0;
        }
        if (!isGood)
            throw Refusal{"a value is expected"};
        int64_t value = 0;
        // A whole number beyond 64 bits fails here and keeps its digits instead:
        // 9223372036854775808 becomes a Number, not a Whole.
        if (isWhole && std::from_chars(begin, m_at, value).ec == std::errc())
            return value;
        return Json::NumberOf(std::string(begin, m_at));
    }
    // Unlike Take, this skips no blanks, so "1 .5" isn't read as one number.
    bool TakeNow(char wanted)
    {
        bool isThere = m_at != m_end && *m_at == wanted;
        m_at += isThere;
        return isThere;
    }
    std::ptrdiff_t Digits()
    {
        const char* first = m_at;
        while (m_at != m_end && *m_at >= '0' && *m_at <= '9')
            ++m_at;
        return m_at - first;
    }

    std::string Text()
    {
        std::string text;
        ++m_at;
        while (true)
        {
            // Copies unescaped characters as one run, up to a quote, a backslash, a raw control
            // character or the end of the document. The last two are refused, so a line break
            // inside a text must be escaped.
            const char* plain = m_at;
            while (m_at != m_end && *m_at != '"' && *m_at != '\\' && uint8_t(*m_at) >= 0x20)
                ++m_at;
            text.append(plain, m_at);
            if (m_at == m_end || uint8_t(*m_at) < 0x20)
                throw Refusal{"a text does not end"};
            if (*m_at++ == '"')
                break;
            Escape(text);
        }
        if (!IsUtf8(text))
            throw Refusal{"a text is no UTF-8"};
        return text;
    }

    void Escape(std::string& text)
    {
        // The two strings match place by place: 'n' and the line feed are both at 5.
        constexpr std::string_view letters = "\"\\/bfnrt";
        constexpr std::string_view meanings = "\"\\/\b\f\n\r\t";
        char letter = m_at == m_end ? 0 : *m_at++;
        size_t known = letters.find(letter);
        if (known != std::string_view::npos)
            text += meanings[known];
        else if (letter == 'u')
            text += ToUtf8(std::u32string(1, EscapedCodePoint()));
        else
            throw Refusal{"there is no such escape"};
    }

    /// Reads a \u escape, including surrogate pairs.
    char32_t EscapedCodePoint()
    {
        char32_t high = FourDigits();
        if (high < 0xD800 || high > 0xDFFF)
            return high;
        // A lower half can't come first. Without a second escape `low` becomes 0 and fails the
        // range check below.
        bool hasSecond = high < 0xDC00 && m_end - m_at >= 2 && m_at[0] == '\\' && m_at[1] == 'u';
        m_at += hasSecond ? 2 : 0;
        char32_t low = hasSecond ? FourDigits() : 0;
        if (low < 0xDC00 || low > 0xDFFF)
            throw Refusal{"half a character is escaped"};
        // Each half carries ten bits: D83D and DE00 give 0x10000 + 0xF400 + 0x200 = 0x1F600.
        return 0x10000 + ((high - 0xD800) << 10) + (low - 0xDC00);
    }

    char32_t FourDigits()
    {
        uint32_t value = 0;
        // Near the end fewer than four characters are offered, so from_chars can't get far enough
        // and the escape is refused. The unsigned target makes it refuse a minus sign too.
        const char* end = m_at + std::min<std::ptrdiff_t>(4, m_end - m_at);
        if (std::from_chars(m_at, end, value, 16).ptr != m_at + 4)
            throw Refusal{"four digits are expected"};
        m_at += 4;
        return value;
    }

    const char* m_begin;
    // Stays where a refusal arose, which is what Place reports.
    const char* m_at;
    const char* m_end;
};

void WriteText(const std::string& text, std::string& out)
{
    // Recurses once at most, as the replaced text is valid.
    if (!IsUtf8(text))
        return WriteText(ToUtf8(CodePoints(text)), out);   // replaces invalid UTF-8, which no parser would accept
    static const char digits[] = "0123456789abcdef";
    out += '"';
    for (char c : text)
    {
        switch (c)
        {
        case '"':
            out += "\\\"";
            break;
        case '\\':
            out += "\\\\";
            break;
        case '\n':
            out += "\\n";
            break;
        case '\r':
            out += "\\r";
            break;
        case '\t':
            out += "\\t";
            break;
        default:
            // Below 0x20 the first digit is 0 or 1: 0x1f is written as 001f behind the "u".
            if (uint8_t(c) < 0x20)
                out.append("\\u00").append(1, digits[c >> 4]).append(1, digits[c & 15]);
            else
                out += c;
        }
    }
    out += '"';
}

void Write(const Json& value, int indent, int depth, std::string& out)
{
    // A negative indent keeps everything on one line; 0 breaks lines but adds no blanks.
    auto newLine = [&](int level) {
        if (indent >= 0)
            out.append("\n").append(size_t(indent * level), ' ');
    };
    switch (value.Type())
    {
    case Json::Kind::Null:
        out += "null";
        break;
    case Json::Kind::Bool:
        out += value.Bool() ? "true" : "false";
        break;
    case Json::Kind::Whole:
    case Json::Kind::Number:
        out += value.NumberText();
        break;
    case Json::Kind::Text:
        WriteText(value.Text(), out);
        break;
    case Json::Kind::List:
        out += '[';
        for (const Json& item : value.Items())
        {
            // Only the first item has the address of front(), so each later one gets a comma
            // before it.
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

template<class Number> std::string ShortestDigits(Number value)
{
    if (!std::isfinite(value))
        return "null";   // JSON has no such numbers
    char text[64];
    return std::string(text, std::to_chars(text, std::end(text), value).ptr);
}
}

// Defined out of line; inlined, they cause compiler warnings about moved values.
Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

Json::Json(bool value) : m_value(value) {}
Json::Json(int64_t value) : m_value(value) {}
Json::Json(double value) : m_value(Digits{value, {}}) {}
// The digits are made from the float before it is widened; as a double, 0.1f would be written as
// 0.10000000149011612.
Json::Json(float value) : m_value(Digits{value, ShortestDigits(value)}) {}
Json::Json(std::string text) : m_value(std::move(text)) {}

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

// The digits aren't checked and are later written as they stand, so the caller must pass a valid
// JSON number.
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
    // Stands outside the try block so that the handler can still ask it for the place. On success
    // `error` is left untouched.
    Parser parser(text);
    try
    {
        return parser.Document();
    }
    catch (const Parser::Refusal& refusal)
    {
        if (error)
            *error = parser.Place() + ": " + refusal.why;
        return std::nullopt;
    }
}

std::string Json::Write(int indent) const
{
    std::string out;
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
    // 5000000000 turns into 705032704 as an int, which differs from the value, so the fallback is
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
    // Static, so that the returned reference stays valid after the call.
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
    return digits->text.empty() ? ShortestDigits(digits->value) : digits->text;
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

// Searches in document order, so the first of several duplicate keys wins. A value that isn't an
// object has no members and gives nullptr.
const Json* Json::Find(std::string_view key) const
{
    for (const Member& member : Members())
        if (member.first == key)
            return &member.second;
    return nullptr;
}

const Json& Json::operator[](std::string_view key) const
{
    static const Json null;
    const Json* found = Find(key);
    return found ? *found : null;
}

Json& Json::At(std::string_view key)
{
    Json* found = Find(key);
    // Find leaves a value of another kind alone, but Members then replaces it with an object.
    // Adding a member can move the others, so references from earlier calls may end here.
    return found ? *found : Members().emplace_back(std::string(key), Json()).second;
}

bool Json::Remove(std::string_view key)
{
    // IsObject comes first because the mutable Members would turn another kind into an object.
    // Duplicates of the key are all removed.
    return IsObject() && std::erase_if(Members(), [&](const Member& member) { return member.first == key; }) > 0;
}

bool Json::operator==(const Json& other) const
{
    // Two whole numbers are compared exactly, any other pair as doubles, so 5 equals 5.00 whatever
    // the digits.
    if (IsNumber() && other.IsNumber())
        return Type() == Kind::Whole && other.Type() == Kind::Whole ? Whole() == other.Whole()
                                                                    : Number() == other.Number();
    // Accessors that don't fit the common kind return equal defaults on both sides, so only the
    // fitting one decides. Members are compared in order: objects with the same members in another
    // order differ.
    return Type() == other.Type() && Bool() == other.Bool() && Text() == other.Text() && Items() == other.Items() &&
        Members() == other.Members();
}
}
