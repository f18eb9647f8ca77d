#include "server/pages/Html.h"

namespace server
{

namespace
{

constexpr const char* Head = R"(<!doctype html>
<html lang="en"><head><meta charset="utf-8"><meta name="referrer" content="no-referrer"><title>Dustline</title>
<style>
body { max-width: 42em; margin: 2em auto; padding: 0 1em; font: 17px/1.5 sans-serif; color: #3a3129; background: #ecdcc0; }
td { padding: 0.2em 1.2em 0.2em 0; } form { margin: 0.6em 0; } input, select, button, textarea { font: inherit; }
</style></head><body>
)";

std::string Escaped(std::string_view text)
{
    std::string result;
    for (char c : text)
        switch (c)
        {
        case '&':
            result += "&amp;";
            break;
        case '<':
            result += "&lt;";
            break;
        case '>':
            result += "&gt;";
            break;
        case '"':
            result += "&quot;";
            break;
        case '\'':
            result += "&#39;";
            break;
        default:
            result += c;
        }
    return result;
}

std::string Attribute(std::string_view name, std::string_view value)
{
    return " " + std::string(name) + "=\"" + Escaped(value) + "\"";
}

}

Html::Html(std::string_view title) { Add("<h1>" + Escaped(title) + "</h1>"); }

void Html::Text(std::string_view text) { Add("<p>" + Escaped(text) + "</p>"); }

void Html::Heading(std::string_view text) { Add("<h2>" + Escaped(text) + "</h2>"); }

void Html::Row(const std::vector<std::string>& cells)
{
    if (!std::exchange(m_isInTable, true))
        m_body += "<table>\n";
    m_body += "<tr>";
    for (const std::string& cell : cells)
        m_body += "<td>" + Escaped(cell) + "</td>";
    m_body += "</tr>\n";
}

void Html::BeginForm(std::string_view path, std::string_view token)
{
    Add("<form method=\"post\"" + Attribute("action", path) + ">");
    Hidden("token", token);
}

void Html::Hidden(std::string_view name, std::string_view value)
{
    Add("<input type=\"hidden\"" + Attribute("name", name) + Attribute("value", value) + ">");
}

void Html::Input(std::string_view name, std::string_view label, std::string_view value)
{
    Add("<label>" + Escaped(label) + " <input" + Attribute("name", name) + Attribute("value", value) + "></label>");
}

void Html::LongInput(std::string_view name)
{
    Add("<textarea rows=\"8\" cols=\"60\"" + Attribute("name", name) + "></textarea><br>");
}

void Html::Choice(std::string_view name, const std::vector<std::string>& values, std::string_view chosen)
{
    Add("<select" + Attribute("name", name) + ">");
    for (const std::string& value : values)
        Add("<option" + std::string(value == chosen ? " selected" : "") + ">" + Escaped(value) + "</option>");
    Add("</select>");
}

void Html::EndForm(std::string_view button) { Add("<button>" + Escaped(button) + "</button></form>"); }

std::string Html::Write() const { return Head + m_body + (m_isInTable ? "</table>\n" : "") + "</body></html>\n"; }

void Html::Add(std::string_view markup)
{
    if (std::exchange(m_isInTable, false))
        m_body += "</table>\n";
    m_body.append(markup) += '\n';
}

}
