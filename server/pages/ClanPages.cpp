#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/clans/Entry.h"
#include "server/http/Form.h"
#include "server/pages/Html.h"
#include "server/pages/Pages.h"

using namespace engine;
using Http::Error;
using KV::ClanRank;

namespace server
{

namespace
{

constexpr const char* ClanPath = "/public/clan";
constexpr const char* SearchPath = "/public/clan/search";

std::vector<std::string> Emblems(const Books& books)
{
    std::vector<std::string> emblems;
    for (const Json& image : books.Content.Rules["clanImages"].Items())
        emblems.push_back(image.Text());
    return emblems;
}

/// The motto and the emblem that the form names.
std::pair<std::string, std::string> AskedLooks(Exchange& exchange)
{
    int longest = exchange.Books.Content.Options["ClanSettings"]["maxLengthClanDescription"].Int();
    const std::string& slogan = exchange.Text("slogan");
    const std::string& image = exchange.Text("image");
    Require(Length(slogan) <= longest, Error::CLAN_INVALID_DESCRIPTION);
    std::vector<std::string> emblems = Emblems(exchange.Books);
    Require(std::ranges::find(emblems, image) != emblems.end());
    return {slogan, image};
}

void Found(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    const Json& rules = books.Content.Options["ClanSettings"];
    const std::string& name = exchange.Text("name");
    bool isPlain = std::ranges::none_of(name, [](unsigned char c) { return c < ' ' || c == 127; });
    Require(
        isPlain && Length(name) >= rules["minLengthClanName"].Int() && Length(name) <= rules["maxLengthClanName"].Int(),
        Error::CLAN_INVALID_NAME);
    Require(!Clan::IsTaken(books, name), Error::CLAN_NAME_ALREADY_EXIST);
    Require(player.Level() >= rules["minLevelCreator"].Int(), Error::CLAN_LOW_LEVEL_FOR_CREATE_CLAN);
    Require(player["EndBanTimeForJoinClan"].Whole() <= books.Now, Error::CLAN_BAN_ON_ENTRY);
    auto [slogan, image] = AskedLooks(exchange);
    player.Pay(Amount(rules["createPrice"]));
    Clan::Create(books, player, name, slogan, image);
}

void ChangeLooks(Exchange& exchange, Clan& clan)
{
    Require(clan.Find(exchange.Player().Id())->Leads(), Error::CLAN_MEMBER_PERMISSION_DENIED);
    auto [slogan, image] = AskedLooks(exchange);
    clan.Set("slogan", slogan);
    clan.Set("image", image);
}

/// A new Commander takes the place of the old one.
void GiveRank(Exchange& exchange, Clan& clan)
{
    ClanMember& commander = *clan.Find(exchange.Player().Id());
    ClanMember* member = clan.Find(exchange.Whole("member"));
    std::optional<ClanRank> rank = Parse<ClanRank>(exchange.Text("rank"));
    Require(
        commander.Rank == ClanRank::Commander && member && member != &commander, Error::CLAN_MEMBER_PERMISSION_DENIED);
    Require(rank && *rank != ClanRank::None);
    if (*rank == ClanRank::Commander)
        commander.Rank = ClanRank::DepCommander;
    member->Rank = *rank;
}

void WorkOnForm(Exchange& exchange)
{
    std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id());
    if (!clan && exchange.Fields.Has("name"))
        return Found(exchange);
    if (!clan)
        return;
    if (exchange.Fields.Has("rank"))
        GiveRank(exchange, *clan);
    else if (exchange.Fields.Has("slogan"))
        ChangeLooks(exchange, *clan);
    else
        return;
    clan->Save();
}

std::string WriteFounding(Exchange& exchange)
{
    Amount price(exchange.Books.Content.Options["ClanSettings"]["createPrice"]);
    Html page("Found a clan");
    page.Text("It costs " + std::to_string(price.Value) + " " + NameOf(price.Currency) + ".");
    page.BeginForm(ClanPath, exchange.Fields["token"]);
    page.Input("name", "Name");
    page.Input("slogan", "Motto");
    page.Choice("image", Emblems(exchange.Books));
    page.EndForm("Found");
    return page.Write();
}

void WriteMembers(Html& page, const Clan& clan, const ClanMember& me, const std::string& token)
{
    const std::vector<std::string> ranks{"Commander", "DepCommander", "Officer", "Soldier"};
    page.Heading("Members");
    for (const ClanMember& member : clan.Members())
    {
        page.Row({member.Name, NameOf(member.Rank), std::to_string(member.WeekScore)});
        if (me.Rank != ClanRank::Commander || member.Player == me.Player)
            continue;
        page.BeginForm(ClanPath, token);
        page.Hidden("member", std::to_string(member.Player));
        page.Choice("rank", ranks, NameOf(member.Rank));
        page.EndForm("Give rank");
    }
}

std::string WriteClan(Exchange& exchange)
{
    if (exchange.IsPost)
        WorkOnForm(exchange);
    std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id());
    if (!clan)
        return WriteFounding(exchange);

    const std::string& token = exchange.Fields["token"];
    const ClanMember& me = *clan->Find(exchange.Player().Id());
    Html page((*clan)["name"].Text());
    page.Text((*clan)["slogan"].Text());
    WriteMembers(page, *clan, me, token);
    if (me.Leads())
    {
        page.Heading("Motto and emblem");
        page.BeginForm(ClanPath, token);
        page.Input("slogan", "Motto", (*clan)["slogan"].Text());
        page.Choice("image", Emblems(exchange.Books), (*clan)["image"].Text());
        page.EndForm("Change");
    }
    return page.Write();
}

/// All clans, or those whose name holds what follows in the path.
std::string WriteSearch(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    Html page("Clans");
    if (exchange.IsPost)
    {
        AskToJoin(books, player, exchange.Whole("clan"));
        page.Text("The clan has got your wish to join.");
    }
    Rows rows = books.Store.Query("SELECT id, state ->> 'name', state ->> 'slogan' FROM clans "
                                  "WHERE instr(name_key, ?) ORDER BY name_key LIMIT 100",
        NameKey(exchange.Rest));
    while (rows.Next())
    {
        page.Row({rows.Text(1), rows.Text(2)});
        page.BeginForm(SearchPath, exchange.Fields["token"]);
        page.Hidden("clan", rows.Text(0));
        page.EndForm("Ask to join");
    }
    return page.Write();
}

}

void AddClanPages(Pages& pages)
{
    pages.Add(ClanPath, WriteClan);
    pages.Add(SearchPath, WriteSearch);
    pages.Add(std::string(SearchPath) + "/", WriteSearch);
}

}
