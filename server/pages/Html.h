#pragma once

namespace engine
{
class Json;
}

namespace server
{

class Exchange;
struct Amount;

/// Builds a web page in the requesting player's language, unless another is given. Every text is escaped.
class Html
{
public:
    /// A page text. Literals are the site's English texts and are translated; strings are not.
    struct Words
    {
        Words(const char* english) : Text(english), IsTranslated(true) {}
        Words(std::string text) : Text(std::move(text)) {}

        std::string Text;
        bool IsTranslated = false;
    };
    struct Option
    {
        std::string Value;
        Words Label;
    };

    Html(Exchange& exchange, const Words& title, std::string_view language = "");

    std::string Translated(const Words& words) const;
    static std::string SumText(int64_t sum);   // "5 000", which no line break parts
    std::string PriceText(const Amount& amount) const;   // "5 000 silver"

    void Text(const Words& text);
    void Notice(const Words& text);   // the result of a posted form
    void Heading(const Words& text);
    void Emblem(std::string_view name);
    /// A line of a list. Until EndRow, emblems and forms go into it.
    void BeginRow();
    void Cell(const Words& text, const Words& below = "");
    void EndRow();
    void Row(const std::vector<Words>& cells);

    /// The form acts for the player of this page only.
    void BeginForm(std::string_view path, std::string_view method = "post");
    void Hidden(std::string_view name, std::string_view value);
    void Input(std::string_view name, const Words& label, std::string_view value, int shortest, int longest);
    void LongInput(std::string_view name, int longest);
    void Choice(std::string_view name, const std::vector<Option>& options, std::string_view chosen);
    void EmblemChoice(std::string_view name, const std::vector<std::string>& emblems, std::string_view chosen);
    void EndForm(const Words& button);
    /// Sends the page's first form as soon as it is loaded.
    void SendFormAtOnce();

    std::string Write() const;

private:
    std::string Shown(const Words& words) const;
    std::string AddressOf(std::string_view path) const;
    std::string Links() const;
    void Add(std::string_view markup);

    const Exchange& m_exchange;
    const engine::Json* m_language;   // an entry of the site's texts
    std::string m_title;
    std::string m_body;
};

}
