/*
 * Writes the HTML pages for a player's profile, the offers, his clan gifts and his feedback, and
 * the two legal texts. AddProfilePages ties each address to a writer, which gets the Exchange of
 * one request, fills an Html object piece by piece and returns what its Write gives. The player's
 * own pages read him from the exchange, while the legal ones are told a language instead. Feedback
 * is the one page here that also takes a posted form, and it checks the message before storing it.
 */
#include "engine/base/Format.h"
#include "engine/base/text/Printable.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/books/Offers.h"
#include "server/pages/Html.h"
#include "server/pages/Pages.h"

using namespace engine;

namespace server
{

namespace
{

/// Counters that the game saves, and their labels.
constexpr std::pair<const char*, const char*> Counters[]{{"BattlesCount", "Battles"}, {"Victories", "Victories"},
    {"TotalFrags", "Cars wrecked"}, {"MaxKillsInARow", "Cars wrecked in a row"}, {"TotalDeaths", "Cars lost"},
    {"TotalGivenDamage", "Damage"}, {"TotalShoots", "Shots"}, {"TotalHits", "Hits"}, {"OverralAccuracy", "Accuracy, %"},
    {"TotalMileage", "Metres driven"}};

std::string WriteProfile(Exchange& exchange)
{
    const Player& player = exchange.Player();
    Html page(exchange, player["NickName"].Text());
    page.Row({"Level", std::to_string(player.Level())});
    // Each name is both the key in the player's record and the label of the row.
    for (const char* sum : {"Experience", "Silver", "Gold"})
        page.Row({sum, Html::SumText(player[sum].Whole())});
    // BattleTotal takes one off the battles and victories, so these two rows can differ from the
    // saved numbers.
    for (const auto& [name, label] : Counters)
        page.Row({label, Html::SumText(player.BattleTotal(name))});
    return page.Write();
}

std::string WriteShop(Exchange& exchange)
{
    const Offers offers(exchange.Books, exchange.Player());
    Html page(exchange, "Offers");
    page.Text("You can buy these in the game's bank.");
    for (const Json& product : exchange.Books.Content.Options["DonateCatalog"].Items())
    {
        if (product["forCash"].Bool() || !product["isActive"].Bool())
            continue;
        // The division drops a started hour: an hour and a half counts as 1, and less than an hour
        // gives 0, which leaves premium out of the row.
        const int64_t hours = offers.PremiumSeconds(product) / Hour;
        std::string goods = hours > 0 ? Format(page.Translated("{0} hours of premium"), hours) : "";
        // The comma is added only after something else, so a product without premium begins with
        // its first amount.
        for (const Amount& amount : offers.ContentOf(product))
            goods += (goods.empty() ? "" : ", ") + page.PriceText(amount);
        page.Row({goods, page.PriceText(Amount(product["price"]))});
    }
    return page.Write();
}

std::string WriteContributions(Exchange& exchange)
{
    const int player = exchange.Player().Id();
    Html page(exchange, "What you gave to your clan");
    constexpr int latest = 100;
    // The day is a count since 1970, so times 86400 it gives the seconds that 'unixepoch' expects:
    // day 1 becomes 02.01.1970. The sum shown includes the fee.
    Rows rows = exchange.Books.Store.Query(
        "SELECT strftime('%d.%m.%Y', day * 86400, 'unixepoch'), value + fee, currency FROM clan_gifts WHERE player = ? "
        "ORDER BY day DESC LIMIT ?",
        player, latest);
    bool isEmpty = true;
    // The flag is cleared after the first row, so it stays true only when there was none. The
    // currency must be a name that Parse knows, or value() throws.
    for (; rows.Next(); isEmpty = false)
        page.Row({rows.Text(0), page.PriceText({Parse<KV::CurrencyType>(rows.Text(2)).value(), rows.Long(1)})});
    if (isEmpty)
        page.Row({"Nothing so far."});
    return page.Write();
}

/// The host reads the messages in a terminal, where control characters would act.
std::string WithoutControls(std::string_view text)
{
    // Filters code points and not bytes, so a letter of several bytes can't be cut apart.
    std::u32string kept = CodePoints(text);
    // Line breaks stay, but a carriage return goes, so a browser's "\r\n" ends up as "\n".
    std::erase_if(kept, [](char32_t c) { return c != U'\n' && IsControl(c); });
    return ToUtf8(kept);
}

// The form is written after a post too, below the thanks, so the player can send another message.
std::string WriteFeedback(Exchange& exchange)
{
    constexpr int longest = 4000, mostInADay = 10;
    Books& books = exchange.Books;
    int player = exchange.Player().Id();
    Html page(exchange, "Tell us");
    if (exchange.IsPost)
    {
        // Cleaned before the checks, so a text of nothing but control characters counts as empty,
        // and the length is that of the stored text.
        const std::string text = WithoutControls(exchange.Text("text"));
        Require(!text.empty() && Length(text) <= longest, Http::Error::INTERNAL_INVALID_FEEDBACK_MESSAGE);
        // The window slides with the clock and doesn't start at midnight. With nine messages in
        // the last 24 hours a tenth is taken, and with ten the next is refused.
        Require(books.Store.Number("SELECT count(*) FROM feedback WHERE player = ? AND time > ?", player,
                    books.Now - Day) < mostInADay,
            Http::Error::INTERNAL_FEEDBACK_MESSAGES_LIMIT_EXCEEDED);
        books.Store.Run("INSERT INTO feedback (time, player, text) VALUES (?, ?, ?)", books.Now, player, text);
        page.Notice("Thank you, we have got your message.");
    }
    page.BeginForm("/public/profile/feedback");
    page.LongInput("text", longest);
    page.EndForm("Send");
    return page.Write();
}

std::string WriteAgreement(Exchange& exchange, const char* language)
{
    Html page(exchange, "User agreement", language);
    page.Text("Dustline is played on this server as it is. Be fair to the others, and don't use their names or words "
              "to hurt them. Whoever does can be kept out of the chat.");
    page.Text("Silver, gold and everything that they buy belong to the game and have no value outside it. Don't sell "
              "your account.");
    return page.Write();
}

std::string WritePrivacy(Exchange& exchange, const char* language)
{
    Html page(exchange, "Privacy", language);
    page.Text("This server keeps your progress, what you write in the chat, and reports about errors. If you register, "
              "it also keeps your e-mail address, and a hash of your password in place of the password.");
    page.Text("Other players see your name, your level and your results. Nothing is passed on to anybody else.");
    return page.Write();
}

}

void AddProfilePages(Pages& pages)
{
    pages.Add("/public/profile/", WriteProfile);
    pages.Add("/public/profile/shop", WriteShop);
    pages.Add("/public/profile/contribution", WriteContributions);
    pages.Add("/public/profile/feedback", WriteFeedback);
    // These are read before the player has saved a language, so the address tells it.
    pages.Add("/eula", [](Exchange& exchange) { return WriteAgreement(exchange, "ru"); });
    // The table holds plain functions of an Exchange, so a lambda adds the language. It must
    // capture nothing, or it wouldn't convert to a function pointer.
    pages.Add("/en/eula", [](Exchange& exchange) { return WriteAgreement(exchange, "en"); });
    pages.Add("/privacy", [](Exchange& exchange) { return WritePrivacy(exchange, "ru"); });
    pages.Add("/en/privacy", [](Exchange& exchange) { return WritePrivacy(exchange, "en"); });
}

}
