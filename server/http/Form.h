#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace server
{

/// The fields of a posted form, percent-decoded. Of a repeated field the last value counts.
class Form
{
public:
    using Field = std::pair<std::string, std::string>;

    Form() = default;
    explicit Form(std::string_view body);

    /// Whether the form exceeded the field limit. Fields beyond it are not parsed.
    bool HasTooManyFields() const;
    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    const std::string& operator[](std::string_view name) const;   // "" when it is missing
    const std::vector<Field>& Fields() const { return m_fields; }

private:
    const std::string* Find(std::string_view name) const;

    std::vector<Field> m_fields;
};

}
