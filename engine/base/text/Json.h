#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine
{
/// A JSON value. Objects keep their members in document order, and duplicate keys are allowed.
class Json
{
public:
    enum class Kind
    {
        Null,
        Bool,
        Whole,   // a whole number that fits 64 bits
        Number,   // any other
        Text,
        List,
        Object,
    };
    using Member = std::pair<std::string, Json>;

    Json();
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();
    Json(std::nullptr_t) : Json() {}
    Json(bool value);
    Json(int value) : Json(int64_t(value)) {}
    Json(int64_t value);
    Json(double value);
    Json(float value);   // by its shortest text
    Json(const char* text) : Json(std::string(text)) {}
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(std::string text);
    static Json List(std::vector<Json> items = {});
    static Json Object(std::vector<Member> members = {});
    /// A number that is written with just these digits, such as 5.00.
    static Json NumberOf(std::string digits);

    /// Returns none for invalid JSON and sets `error` to the position and reason. Comments with // are allowed.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
    /// On one line, or indented by so many blanks.
    std::string Write(int indent = -1) const;

    Kind Type() const { return Kind(m_value.index()); }
    bool IsNull() const { return Type() == Kind::Null; }
    bool IsBool() const { return Type() == Kind::Bool; }
    bool IsWhole() const { return Type() == Kind::Whole; }
    bool IsNumber() const { return Type() == Kind::Whole || Type() == Kind::Number; }
    bool IsText() const { return Type() == Kind::Text; }
    bool IsList() const { return Type() == Kind::List; }
    bool IsObject() const { return Type() == Kind::Object; }

    // These return the fallback when the value is of another kind.
    bool Bool(bool fallback = false) const;
    int64_t Whole(int64_t fallback = 0) const;   // cut towards zero
    int Int(int fallback = 0) const;   // the fallback too for one that doesn't fit
    double Number(double fallback = 0) const;
    const std::string& Text() const;   // another kind: empty
    /// A number as it stood in the document, so that decimal numbers stay exact.
    std::string NumberText() const;

    // What these return ends with the value. The attribute makes `for (const Json& item : Make().Items())` an error.

    // Empty for a value of another kind.
    const std::vector<Json>& Items() const [[clang::lifetimebound]];
    const std::vector<Member>& Members() const [[clang::lifetimebound]];
    std::vector<Json>& Items() [[clang::lifetimebound]];   // converts any other kind to an empty list
    std::vector<Member>& Members() [[clang::lifetimebound]];   // converts any other kind to an empty object
    size_t Count() const { return IsObject() ? Members().size() : Items().size(); }

    const Json* Find(std::string_view key) const;
    Json* Find(std::string_view key) { return const_cast<Json*>(std::as_const(*this).Find(key)); }
    const Json& operator[](std::string_view key) const [[clang::lifetimebound]];   // Null when the key is missing
    Json& At(std::string_view key) [[clang::lifetimebound]];   // adds a Null when the key is missing
    void Set(std::string_view key, Json value) { At(key) = std::move(value); }
    bool Remove(std::string_view key);
    void Add(Json item) { Items().push_back(std::move(item)); }

    bool operator==(const Json& other) const;

private:
    struct Digits
    {
        double value;
        std::string text;   // empty: the shortest one
    };

    // in the order of Kind
    std::variant<std::monostate, bool, int64_t, Digits, std::string, std::vector<Json>, std::vector<Member>> m_value;
};
}
