/*
 * Collects the markup of a page piece by piece in m_body, until Write puts it into the site's
 * layout. Texts pass through Shown, which translates and then escapes them, and attribute values
 * through Attribute; Add takes markup as it is. Each call writes its tags at once, so the calls
 * must come in the order of the page, and BeginRow and BeginForm need their EndRow and EndForm.
 * The exchange must outlive the page, which keeps a reference to it.
 */
#include "server/pages/Html.h"

#include "engine/base/text/Groups.h"
#include "engine/base/text/Text.h"
#include "server/Exchange.h"

using namespace engine;

namespace server
{

namespace
{

std::string Escaped(std::string_view text)
{
    // The loop reads only the source text, so an ampersand that it writes isn't escaped a second
    // time. The quotes are here for Attribute, which encloses values in them.
    constexpr std::pair<char, const char*> entities[] = {
        {'&', "&amp;"}, {'<', "&lt;"}, {'>', "&gt;"}, {'"', "&quot;"}, {'\'', "&#39;"}};
    std::string result;
    for (char c : text)
        if (auto entity = std::ranges::find(entities, c, &std::pair<char, const char*>::first);
            entity != std::end(entities))
            result += entity->second;
        else
            result += c;
    return result;
}

std::string Attribute(std::string_view name, std::string_view value)
{
    return " " + std::string(name) + "=\"" + Escaped(value) + "\"";
}

/// The page's layout has a symbol for each emblem.
std::string EmblemPicture(std::string_view name)
{
    return "<svg class=\"emblem\"><use" + Attribute("href", "#" + std::string(name)) + "/></svg>";
}

/// Returns the language of that code, or without a code that of the player's last save, or else the first language.
const Json& LanguageOf(Exchange& exchange, std::string_view code)
{
    const std::vector<Json>& languages = exchange.Books.Content.PageTexts.Items();
    // Without a player or a saved index this is -1, which must match no language, so that the
    // first one is taken. An unknown code ends there too.
    const int saved = exchange.HasPlayer() ? exchange.Player()["LanguageIndex"].Int(-1) : -1;
    auto found = std::ranges::find_if(languages, [&](const Json& entry) {
        return code.empty() ? entry["languageIndex"].Int() == saved : entry["code"].Text() == code;
    });
    return found == languages.end() ? languages.at(0) : *found;
}

}

// Shown needs m_language, so that member must stay declared before m_title. The title is escaped
// here, and Write inserts it as it is.
Html::Html(Exchange& exchange, const Words& title, std::string_view language)
    : m_exchange(exchange),
      m_language(&LanguageOf(exchange, language)),
      m_title(Shown(title))
{
}

std::string Html::Translated(const Words& words) const
{
    // The English text is the key. Without a translation the player sees English.
    const Json* translation = words.IsTranslated ? (*m_language)["texts"].Find(words.Text) : nullptr;
    return translation ? translation->Text() : words.Text;
}

std::string Html::SumText(int64_t sum) { return Grouped(sum, "\u00A0"); }

std::string Html::PriceText(const Amount& amount) const
{
    // c_str() makes Words treat the currency's name as a literal, so it is translated; a
    // std::string wouldn't be.
    return SumText(amount.Value) + " " + Translated(Lower(NameOf(amount.Currency)).c_str());
}

std::string Html::Shown(const Words& words) const { return Escaped(Translated(words)); }

void Html::Text(const Words& text) { Add("<p>" + Shown(text) + "</p>"); }
void Html::Notice(const Words& text) { Add("<p class=\"notice\">" + Shown(text) + "</p>"); }
void Html::Heading(const Words& text) { Add("<h2>" + Shown(text) + "</h2>"); }
void Html::Emblem(std::string_view name) { Add(EmblemPicture(name)); }

void Html::BeginRow() { Add("<div class=\"row\">"); }

void Html::Cell(const Words& text, const Words& below)
{
    Add("<div>" + Shown(text) + "<small>" + Shown(below) + "</small></div>");
}

void Html::EndRow() { Add("</div>"); }

void Html::Row(const std::vector<Words>& cells)
{
    BeginRow();
    for (const Words& cell : cells)
        Cell(cell);
    EndRow();
}

void Html::BeginForm(std::string_view path, std::string_view method)
{
    Add("<form" + Attribute("method", method) + Attribute("action", AddressOf(path)) + ">");
    // For a get form, the browser replaces the query of the address with the fields, so the player
    // must be a field too.
    Hidden("player", std::to_string(m_exchange.PlayerId()));
    if (method == "post")   // the others show their fields in the address
        Hidden("form", m_exchange.Browser->FormKey(m_exchange.PlayerId()));
}

/// Names the player, since the browser may have cookies of several.
std::string Html::AddressOf(std::string_view path) const
{
    // An empty path gives "?player=7" for player 7, which leads to the current page without its
    // old query.
    return std::string(path) + "?player=" + std::to_string(m_exchange.PlayerId());
}

void Html::Hidden(std::string_view name, std::string_view value)
{
    Add("<input type=\"hidden\"" + Attribute("name", name) + Attribute("value", value) + ">");
}

void Html::Input(std::string_view name, const Words& label, std::string_view value, int shortest, int longest)
{
    // Browsers don't apply minlength to an empty field, so a shortest length above 0 also needs
    // "required".
    Add("<label>" + Shown(label) + "<input" + Attribute("name", name) + Attribute("value", value) +
        Attribute("minlength", std::to_string(shortest)) + Attribute("maxlength", std::to_string(longest)) +
        (shortest > 0 ? " required" : "") + "></label>");
}

void Html::LongInput(std::string_view name, int longest)
{
    Add("<textarea rows=\"8\" required" + Attribute("name", name) + Attribute("maxlength", std::to_string(longest)) +
        "></textarea>");
}

void Html::Choice(std::string_view name, const std::vector<Option>& options, std::string_view chosen)
{
    Add("<select" + Attribute("name", name) + ">");
    for (const Option& option : options)
        Add("<option" + Attribute("value", option.Value) + (option.Value == chosen ? " selected>" : ">") +
            Shown(option.Label) + "</option>");
    Add("</select>");
}

void Html::EmblemChoice(std::string_view name, const std::vector<std::string>& emblems, std::string_view chosen)
{
    Add("<fieldset><legend>" + Shown("Emblem") + "</legend>");
    // The radio buttons share a name, so one excludes the others. The picture has no text, hence
    // the label for screen readers.
    for (const std::string& emblem : emblems)
        Add("<label><input type=\"radio\"" + Attribute("name", name) + Attribute("value", emblem) +
            Attribute("aria-label", emblem) + (emblem == chosen ? " checked>" : ">") + EmblemPicture(emblem) +
            "</label>");
    Add("</fieldset>");
}

void Html::EndForm(const Words& button) { Add("<button>" + Shown(button) + "</button></form>"); }

// The script runs as soon as the browser reads it, so it must come after EndForm. The form's
// button still works where scripts are off.
void Html::SendFormAtOnce() { Add("<script>document.forms[0].submit()</script>"); }

/// The navigation links to the other pages. They need a session.
std::string Html::Links() const
{
    constexpr std::pair<const char*, const char*> pages[] = {
        {"/public/clan", "My clan"}, {"/public/clan/search", "Find a clan"}, {"/public/profile/", "Profile"}};
    std::string links;
    if (m_exchange.HasPlayer())
        for (const auto& [path, label] : pages)
            links += "<a" + Attribute("href", AddressOf(path)) + ">" + Shown(label) + "</a>";
    return links;
}

std::string Html::Write() const
{
    // The body goes in last, so that placeholders in a player's text stay as they are: a motto
    // "{language}" isn't replaced.
    std::string page = Replaced(m_exchange.Books.Content.PageLayout, "{language}", (*m_language)["code"].Text());
    page = Replaced(page, "<!--links-->", Links());
    return Replaced(page, "<!--page-->", "<h1>" + m_title + "</h1>\n" + m_body);
}

void Html::Add(std::string_view markup) { m_body.append(markup) += '\n'; }

}
