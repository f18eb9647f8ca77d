#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace server
{

/// A small web page in the making. Every text that goes in is escaped.
class Html
{
public:
    explicit Html(std::string_view title);

    void Text(std::string_view text);
    void Heading(std::string_view text);
    void Row(const std::vector<std::string>& cells);   // rows in a row make one table

    /// A form for the page's own address. The token names the player's session.
    void BeginForm(std::string_view path, std::string_view token);
    void Hidden(std::string_view name, std::string_view value);
    void Input(std::string_view name, std::string_view label, std::string_view value = "");
    void LongInput(std::string_view name);
    void Choice(std::string_view name, const std::vector<std::string>& values, std::string_view chosen = "");
    void EndForm(std::string_view button);

    std::string Write() const;

private:
    void Add(std::string_view markup);

    std::string m_body;
    bool m_isInTable = false;
};

}
