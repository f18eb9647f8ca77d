#include "server/pages/Pages.h"

#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/pages/Html.h"

using Http::Error;

namespace server
{

namespace
{

HttpAnswer ToAnswer(std::string page) { return {.Type = "text/html; charset=utf-8", .Body = std::move(page)}; }

/// Sends the ticket as a form, by itself. Programs that look at addresses, such as those that preview links, load a
/// page but send no forms. So they don't use up the ticket.
std::string WriteEntrance(Exchange& exchange)
{
    Html page(exchange, "One moment");
    page.BeginForm("");
    page.Hidden("token", exchange.Fields["token"]);
    page.EndForm("Continue");
    page.SendFormAtOnce();
    return page.Write();
}

/// Gives the browser the player's cookie and the address without the ticket. One that has the cookie may also come back
/// to the old address.
HttpAnswer LetIn(Exchange& exchange, PageTickets::Ticket& ticket)
{
    const int player = exchange.PlayerId();
    const bool wasUsed = std::exchange(ticket.IsUsed, true);
    HttpAnswer answer{.Status = 303, .Headers = {{"Location", "?player=" + std::to_string(player)}}};
    if (exchange.Browser->Find(player))
        return answer;
    Require(!wasUsed, Error::PLAYER_UNKNOWN_TOKEN);
    answer.Headers.emplace_back("Set-Cookie", exchange.Browser->NewCookie(player, ticket.PageKey));
    return answer;
}

/// Answers an address that the game has opened.
HttpAnswer Enter(Exchange& exchange)
{
    Books& books = exchange.Books;
    PageTickets::Ticket* ticket = books.Tickets.Find(exchange.Fields["token"], books.Now);
    std::optional<Session> session = ticket ? Session::FindByPageKey(books, ticket->PageKey) : std::nullopt;
    Require(session.has_value(), Error::PLAYER_UNKNOWN_TOKEN);
    exchange.Enter(std::move(*session));
    return exchange.IsPost ? LetIn(exchange, *ticket) : ToAnswer(WriteEntrance(exchange));
}

}

Pages::Pages()
{
    AddClanPages(*this);
    AddProfilePages(*this);
}

HttpAnswer Pages::Answer(Exchange& exchange, Writer writer)
{
    return exchange.Fields.Has("token") ? Enter(exchange) : ToAnswer(writer(exchange));
}

const char* Pages::TextOf(Error reason)
{
    static const std::map<Error, const char*> texts{
        {Error::PLAYER_UNKNOWN_TOKEN, "Please open this page from within the game."},
        {Error::SHOP_NOT_ENOUGH_MONEY, "You don't have enough money."},
        {Error::INTERNAL_INVALID_FEEDBACK_MESSAGE, "A message needs text, and has room for 4 000 characters."},
        {Error::INTERNAL_FEEDBACK_MESSAGES_LIMIT_EXCEEDED, "You have written enough for today."},
        {Error::INTERNAL_UNKNOWN_LETTERS, "The game can't show some of these letters."},
        {Error::CLAN_INVALID_NAME, "A clan can't have this name."},
        {Error::CLAN_INVALID_DESCRIPTION, "A clan can't have this motto."},
        {Error::CLAN_NAME_ALREADY_EXIST, "Another clan has this name."},
        {Error::CLAN_LOW_LEVEL_FOR_CREATE_CLAN, "Your rank is too low to found a clan."},
        {Error::CLAN_LOW_LEVEL_FOR_JOIN_CLAN, "Your rank is too low to join a clan."},
        {Error::CLAN_MEMBER_ALREADY_IN_CLAN, "You are in a clan already."},
        {Error::CLAN_IS_FULL, "This clan is full."},
        {Error::CLAN_BAN_ON_ENTRY, "You have left a clan a short time ago. Try again tomorrow."},
        {Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST, "You have asked this clan before."},
    };
    const auto text = texts.find(reason);
    return text == texts.end() ? "This can't be done now." : text->second;
}

HttpAnswer Pages::Refused(Exchange& exchange, Error reason)
{
    Html page(exchange, "Not possible");
    page.Notice(TextOf(reason));
    return ToAnswer(page.Write());
}

}
