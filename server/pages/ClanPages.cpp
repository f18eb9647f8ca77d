/*
 * Writes two web pages: the player's own clan, and the search for one to join. A posted form is
 * carried out first and the page written afterwards, so it shows the result; only handing over the
 * command takes a question in between. On the clan page, the fields of the form choose the action:
 * founding, giving a rank or changing the looks. These actions check rights and values themselves,
 * whatever the page has offered. Changes to a loaded clan last only once WorkOnForm has saved it.
 */
#include "engine/base/Format.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/clans/Entry.h"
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
constexpr const char* BattleRule = "At most two members of a clan can play in the same battle.";

std::string MembersText(const Clan& clan) { return Format("{0} / {1}", int(clan.Members().size()), clan.Places()); }

const Json& ClanRules(const Exchange& exchange) { return exchange.Books.Content.Options["ClanSettings"]; }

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
    int longest = ClanRules(exchange)["maxLengthClanDescription"].Int();
    const std::string& slogan = exchange.Text("slogan");
    const std::string& image = exchange.Text("image");
    Require(IsInFont(slogan), Error::INTERNAL_UNKNOWN_LETTERS);
    // The form's maxlength binds only the browser's input field, so the limit is checked here
    // again. There is no shortest length.
    Require(Length(slogan) <= longest && StaysInLine(slogan), Error::CLAN_INVALID_DESCRIPTION);
    std::vector<std::string> emblems = Emblems(exchange.Books);
    Require(std::ranges::find(emblems, image) != emblems.end());
    return {slogan, image};
}

// Checks everything before it takes the money, so a refused player pays nothing. The order of the
// checks decides which reason he gets when several apply. Only for a player without a clan, which
// WorkOnForm makes sure of.
void Found(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    const Json& rules = ClanRules(exchange);
    Require(IsInFont(exchange.Text("name")), Error::INTERNAL_UNKNOWN_LETTERS);
    const std::optional<std::string> name =
        AcceptedName(exchange.Text("name"), rules["minLengthClanName"].Int(), rules["maxLengthClanName"].Int());
    Require(name.has_value(), Error::CLAN_INVALID_NAME);
    Require(!Clan::IsTaken(books, *name), Error::CLAN_NAME_ALREADY_EXIST);
    Require(player.Level() >= rules["minLevelCreator"].Int(), Error::CLAN_LOW_LEVEL_FOR_CREATE_CLAN);
    Require(player["EndBanTimeForJoinClan"].Whole() <= books.Now, Error::CLAN_BAN_ON_ENTRY);
    auto [slogan, image] = AskedLooks(exchange);
    player.Pay(Amount(rules["createPrice"]));
    Clan::Create(books, player, *name, slogan, image);
}

void ChangeLooks(Exchange& exchange, Clan& clan)
{
    Require(clan.Find(exchange.Player().Id())->Leads(), Error::CLAN_MEMBER_PERMISSION_DENIED);
    // Both values pass their checks before the first one is set. WorkOnForm saves the clan
    // afterwards.
    auto [slogan, image] = AskedLooks(exchange);
    clan.Set("slogan", slogan);
    clan.Set("image", image);
}

/// A Commander can't take his rank back, so the page asks him first.
bool WantsToHandOver(const Exchange& exchange)
{
    // The presence of "isSure" counts, not its value. Only the form of AskToHandOver has it.
    return exchange.IsPost && exchange.Fields["rank"] == NameOf(ClanRank::Commander) && !exchange.Fields.Has("isSure");
}

// Changes nothing. The second form repeats the fields of the one in WriteMembers and adds
// "isSure", so that its post gets past WantsToHandOver and reaches GiveRank, which checks the
// player's right.
std::string AskToHandOver(Exchange& exchange, Clan& clan)
{
    const ClanMember* successor = clan.Find(exchange.Whole("member"));
    Require(successor != nullptr, Error::CLAN_PLAYER_IS_NOT_IN_CLAN);
    Html page(exchange, "Hand over the clan?");
    const auto coffers = [&](KV::CurrencyType currency) { return page.PriceText({currency, clan.Coffers(currency)}); };
    // The pattern is translated while it still has its placeholders, because Format returns a
    // string, and Html translates only literals.
    page.Text(Format(page.Translated("{0} gets the command and the coffers with {1} and {2}, and can exclude you. You "
                                     "become a deputy. Only {0} can give the command back."),
        successor->Name, coffers(KV::CurrencyType::Silver), coffers(KV::CurrencyType::Gold)));
    page.BeginRow();
    page.BeginForm(ClanPath, "get");
    page.EndForm("Cancel");
    page.BeginForm(ClanPath);
    page.Hidden("member", std::to_string(successor->Player));
    page.Hidden("rank", NameOf(ClanRank::Commander));
    page.Hidden("isSure", "1");
    page.EndForm("Hand over");
    page.EndRow();
    return page.Write();
}

/// Changes a member's rank. A new Commander replaces the old one.
void GiveRank(Exchange& exchange, Clan& clan)
{
    // Both lead into the clan's own members, so the Save in WorkOnForm stores the new ranks.
    ClanMember& commander = *clan.Find(exchange.Player().Id());
    ClanMember* member = clan.Find(exchange.Whole("member"));
    std::optional<ClanRank> rank = Parse<ClanRank>(exchange.Text("rank"));
    // Only the Commander gives ranks, and not to himself: otherwise he could step down and leave
    // the clan without one.
    Require(
        commander.Rank == ClanRank::Commander && member && member != &commander, Error::CLAN_MEMBER_PERMISSION_DENIED);
    Require(rank && *rank != ClanRank::None);
    member->Rank = *rank;
    if (*rank == ClanRank::Commander)
    {
        // With this, the clan keeps a single Commander. When Commander A gives B this rank, A ends
        // as DepCommander and B as Commander.
        commander.Rank = ClanRank::DepCommander;
        clan.GiveCommand(*member);
    }
}

/// Handles a posted form. Returns the message for the player, or null when the form requests no action.
const char* WorkOnForm(Exchange& exchange)
{
    // The forms have no field for the action; their other fields tell it. "name" counts only
    // without a clan, "rank" and "slogan" only with one, and "rank" goes first.
    std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id());
    if (!clan && exchange.Fields.Has("name"))
    {
        // Returns before Save, because `clan` is still empty here.
        Found(exchange);
        return "Your clan is founded. Go back to the game and open Clans.";
    }
    if (clan && exchange.Fields.Has("rank"))
        GiveRank(exchange, *clan);
    else if (clan && exchange.Fields.Has("slogan"))
        ChangeLooks(exchange, *clan);
    else
        return nullptr;
    clan->Save();
    return "Saved.";
}

void WriteLooks(Html& page, const Exchange& exchange, const std::string& slogan, const std::string& image)
{
    page.Input("slogan", "Motto", slogan, 0, ClanRules(exchange)["maxLengthClanDescription"].Int());
    page.EmblemChoice("image", Emblems(exchange.Books), image);
}

std::string WriteFounding(Exchange& exchange)
{
    const Json& rules = ClanRules(exchange);
    Html page(exchange, "Found a clan");
    page.Text(Format(page.Translated("It takes rank {0} and costs {1}. The first 15 days of upkeep are free."),
        rules["minLevelCreator"].Int(), page.PriceText(Amount(rules["createPrice"]))));
    page.Text(BattleRule);
    page.BeginForm(ClanPath);
    page.Input("name", "Name", "", rules["minLengthClanName"].Int(), rules["maxLengthClanName"].Int());
    // The first emblem is chosen beforehand, so that the form sends one even if the player picks
    // none. at(0) throws when the rules list no emblem.
    WriteLooks(page, exchange, "", Emblems(exchange.Books).at(0));
    page.EndForm("Found the clan");
    return page.Write();
}

void WriteMembers(Html& page, const Clan& clan, const ClanMember& me)
{
    // Must be in the order of ClanRank, where Commander must have the value 1: a member of rank 3
    // gets the label at index 2, "Officer". The values must be names that Parse can read, since
    // GiveRank gets them back.
    const std::vector<Html::Option> ranks{
        {"Commander", "Commander"}, {"DepCommander", "Deputy"}, {"Officer", "Officer"}, {"Soldier", "Soldier"}};
    page.Heading("Members");
    for (const ClanMember& member : clan.Members())
    {
        page.BeginRow();
        page.Cell(member.Name, ranks.at(size_t(member.Rank) - 1).Label);
        if (me.Rank == ClanRank::Commander && member.Player != me.Player)
        {
            page.BeginForm(ClanPath);
            page.Hidden("member", std::to_string(member.Player));
            page.Choice("rank", ranks, NameOf(member.Rank));
            page.EndForm("Give rank");
        }
        page.Cell(Html::SumText(member.WeekScore), "Score this week");
        page.EndRow();
    }
}

std::string WriteClan(Exchange& exchange)
{
    std::optional<Clan> clan = Clan::Of(exchange.Books, exchange.Player().Id());
    // The question comes before WorkOnForm, so the first post changes nothing.
    if (clan && WantsToHandOver(exchange))
        return AskToHandOver(exchange, *clan);
    const char* notice = exchange.IsPost ? WorkOnForm(exchange) : nullptr;
    // Loaded anew, because the form may have founded the clan or changed it. `me`, `slogan` and
    // `image` refer into this object, so it must not be assigned again below.
    clan = Clan::Of(exchange.Books, exchange.Player().Id());
    if (!clan)
        return WriteFounding(exchange);

    const ClanMember& me = *clan->Find(exchange.Player().Id());
    const std::string &slogan = (*clan)["slogan"].Text(), &image = (*clan)["image"].Text();
    Html page(exchange, (*clan)["name"].Text());
    if (notice)
        page.Notice(notice);
    page.BeginRow();
    page.Emblem(image);
    page.Cell(slogan);
    page.Cell(MembersText(*clan), "Members");
    page.EndRow();
    WriteMembers(page, *clan, me);
    if (me.Leads())
    {
        page.Heading("Motto and emblem");
        page.BeginForm(ClanPath);
        WriteLooks(page, exchange, slogan, image);
        page.EndForm("Change");
    }
    return page.Write();
}

std::vector<int> FindClans(Books& books, const std::string& partOfName)
{
    std::vector<int> found;
    // The inner query takes the first 100 matches by key, and the outer one sorts just these by
    // the name as shown. Sorting by that name before the limit could choose other clans. Both
    // conditions must hold.
    for (Rows rows = books.Store.Query("SELECT id FROM (SELECT * FROM clans WHERE instr(name_key, ?) "
                                       "AND instr(name_letters(state ->> 'name'), ?) ORDER BY name_key LIMIT 100) "
                                       "ORDER BY state ->> 'name' COLLATE NOCASE",
             NameKey(partOfName), NameLetters(Trimmed(partOfName)));
         rows.Next();)
        found.push_back(rows.Int(0));
    return found;
}

/// A button to ask the clan, or why the player can't.
void WriteRequest(Html& page, Exchange& exchange, const Clan& clan, const std::string& partOfName)
{
    const int player = exchange.Player().Id();
    // The first that applies is shown: a full clan that the player has asked says "Asked".
    if (HasAsked(exchange.Books, player, clan.Id()))
        return page.Cell("Asked");
    if (WasRefused(exchange.Books, player, clan.Id(), Proposal::Request))
        return page.Cell("Refused", "for a week");
    if (clan.IsFull())
        return page.Cell("Full");
    page.BeginForm(SearchPath);
    page.Hidden("clan", std::to_string(clan.Id()));
    // Keeps the search, so the page after the post looks for the same name.
    page.Hidden("name", partOfName);
    page.EndForm("Ask to join");
}

/// A player whom any clan could take can ask each of them. Returns whether there are any.
bool WriteClans(Html& page, Exchange& exchange, const std::string& partOfName)
{
    Books& books = exchange.Books;
    // A member of a clan sees the list without buttons and without a reason.
    const bool isFree = !Clan::Of(books, exchange.Player().Id());
    const std::optional<Refusal> obstacle = ObstacleToEntry(books, exchange.Player());
    if (isFree && obstacle)
        page.Text(Pages::TextOf(obstacle->Reason));
    const std::vector<int> found = FindClans(books, partOfName);
    for (int id : found)
    {
        const std::optional<Clan> clan = Clan::Load(books, id);
        if (!clan)
            continue;
        page.BeginRow();
        page.Emblem((*clan)["image"].Text());
        page.Cell((*clan)["name"].Text(), (*clan)["slogan"].Text());
        page.Cell(std::to_string((*clan)["commonFee"].Int()) + "%", "Fee");
        page.Cell(MembersText(*clan), "Members");
        if (isFree && !obstacle)
            WriteRequest(page, exchange, *clan, partOfName);
        page.EndRow();
    }
    return !found.empty();
}

/// All clans, or those whose name holds the field "name", or else what follows in the path.
std::string WriteSearch(Exchange& exchange)
{
    const Player& player = exchange.Player();
    const int longest = ClanRules(exchange)["maxLengthClanName"].Int();
    const std::string wanted =
        Characters(exchange.Fields.Has("name") ? exchange.Fields["name"] : exchange.Rest, 0, longest);
    Html page(exchange, "Find a clan");
    if (exchange.IsPost)
    {
        // Before WriteClans, so that the list takes the new request into account.
        AskToJoin(exchange.Books, player, exchange.Whole("clan"));
        page.Notice("The clan has got your wish to join. When a leader accepts it, the game shows your clan.");
    }
    page.Text(BattleRule);
    page.BeginForm(SearchPath, "get");
    page.Input("name", "Name", wanted, 0, longest);
    page.EndForm("Search");
    if (!WriteClans(page, exchange, wanted))
        page.Row({"No clan was found. You can found one under \"My clan\"."});
    return page.Write();
}

}

void AddClanPages(Pages& pages)
{
    pages.Add(ClanPath, WriteClan);
    pages.Add(SearchPath, WriteSearch);
    // The final slash lets a name follow, as in /public/clan/search/Wolves. The path without it
    // needs its own entry.
    pages.Add(std::string(SearchPath) + "/", WriteSearch);
}

}
