#include "game/interfaces/battle/BattleResult.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/battles/AdRewards.h"
#include "server/battles/Battle.h"
#include "server/battles/BattleAward.h"
#include "server/battles/DailyTasks.h"
#include "server/battles/Supplies.h"
#include "server/clans/Clan.h"
#include "server/clans/Leagues.h"
#include "server/players/GameDay.h"
#include "server/requests/Routes.h"

using namespace engine;
using KV::CurrencyType;

namespace server
{

namespace
{

constexpr size_t LongestRoomName = 100;
constexpr size_t LargestReport = 1 << 20;   // holds all events of a battle, if no batch got through

/// What the player's clan takes of a battle now, in percent.
int ClanFeeOf(Books& books, int player)
{
    std::optional<Clan> clan = Clan::Of(books, player);
    return clan ? clan->PresentFeeOf(*clan->Find(player)) : 0;
}

void StartBattle(Exchange& exchange)
{
    Books& books = exchange.Books;
    Require(exchange.Document("json").IsObject());
    AdRewards::TakeLeftOver(books, exchange.Player());
    exchange.Player().LeaveOutOfChanges("Tavro");   // the battle needs its vehicles as they are
    int battle = Battle::Begin(
        books, exchange.Player(), exchange.Text("roomName", LongestRoomName), ClanFeeOf(books, exchange.PlayerId()));

    const Json& rules = books.Content.Rules;
    std::vector<Json> names = rules["botNames"].Items();
    std::ranges::shuffle(names, books.Random);
    exchange.Answer.Set("battleId", battle);
    exchange.Answer.Set(
        "options", Json::Object({{"BonusDispatcher", Json::Object({{"bonusPoints", rules["bonusPoints"]}})}}));
    exchange.Answer.Set("bots", Json::Object({{"names", Json::List(std::move(names))}}));
}

/// The client would resend a refused batch forever, so events of a finished battle are silently dropped.
void ReceiveEvents(Exchange& exchange)
{
    exchange.KeepChangesBack();
    Player& player = exchange.PlayerOfShownDay();   // it is told of a new day after the battle
    std::optional<Battle> battle = Battle::Find(exchange.Books, player, exchange.Whole("battleId"));
    if (!battle || !battle->Answer().empty())
        return;
    battle->Add(exchange.Document("json", LargestReport).Items());
    battle->Save(exchange.Books);
}

Json ToJson(const std::vector<Amount>& amounts)
{
    Json list = Json::List();
    for (const Amount& amount : amounts)
        list.Add(amount.ToJson());
    return list;
}

Json ToJson(const Spending::Bill& bill)
{
    Json list = Json::List();
    for (const auto& [currency, value] : bill)
        list.Add(Amount(currency, value).ToJson());
    return list;
}

void Earn(Player& player, const std::vector<Amount>& award)
{
    for (const Amount& amount : award)
        if (amount.Currency == CurrencyType::Exp)
            player.EarnExperience(amount.Value);
        else
            player.Earn(amount);
}

/// Increments each used vehicle's battle count.
void CountVehicles(Player& player, const BattleTotals& totals)
{
    for (int id : totals.Vehicles())
    {
        Json& record = player.VehicleToChange(id).Edit();
        record.Set("battlesCount", record["battlesCount"].Int() + 1);
    }
    if (player.Owns(totals.LastVehicle()))
        player.Change("CurrentTank") = totals.LastVehicle();
}

int64_t RatingOf(const std::vector<Amount>& award)
{
    auto experience = std::ranges::find(award, CurrencyType::Exp, &Amount::Currency);
    return experience == award.end() ? 0 : experience->Value;
}

/// Consumes the day's double reward of the vehicles and returns them. One that has earned no experience keeps it, so
/// that nobody loses it with a battle that he leaves at once.
Json UseDoubleRewards(Player& player, const BattleAward& rules, const BattleTotals& totals, int64_t experience)
{
    Json doubled = Json::List();
    for (int id : totals.Vehicles())
        if (experience > 0 && player.EarnsDouble(id) && !rules.PointsOf(totals, id)[CurrencyType::Exp].IsZero())
            doubled.Add(id);
    for (const Json& id : std::as_const(doubled).Items())
        std::erase(player.Change("DoubleExpTavro").Items(), id);
    return doubled;
}

/// A player who has left his clan is told so with his next profile.
void SendOwnClan(Exchange& exchange)
{
    Player& player = exchange.Player();
    if (std::optional<Clan> clan = Clan::Of(exchange.Books, player.Id()))
        player.SendAs("ClanInfo", clan->Describe());
    else
        player.LeaveOutOfChanges("ClanInfo");
}

/// The clan takes its share of what is left after the costs, at most the one that counted when the battle began.
/// Returns it in percent.
int PayClanFee(Exchange& exchange, const Battle& battle, const std::vector<Amount>& award, const Spending& spending)
{
    Player& player = exchange.Player();
    std::optional<Clan> clan = Clan::Of(exchange.Books, player.Id());
    if (!clan)
        return 0;
    const int percent = std::min(clan->PresentFeeOf(*clan->Find(player.Id())), battle.ClanFee());
    for (CurrencyType currency : {CurrencyType::Silver, CurrencyType::Gold})
    {
        int64_t left = -spending.Shells.at(currency) - spending.Consumables.at(currency);
        for (const Amount& amount : award)
            left += amount.Currency == currency ? amount.Value : 0;
        const Amount fee{currency, std::max<int64_t>(left, 0) * percent / 100};
        if (fee.Value == 0)
            continue;
        player.Pay(fee);
        clan->Receive(player.Id(), fee, true);
    }
    clan->Save();
    player.SendAs("ClanInfo", clan->Describe());
    return percent;
}

/// A late report counts for the week of its battle, and no longer once that week's prizes are paid.
void CountRating(Books& books, int player, const Battle& battle, int64_t rating)
{
    const int64_t week = books.Store.Number("SELECT week FROM this_week");
    if (rating <= 0 || battle.EndTime() < week - Week)
        return;
    books.Store.Run("DELETE FROM scores WHERE player = ? AND week < ?", player, week - Week);
    books.Store.Run("INSERT INTO scores (player, week, score) VALUES (?1, ?2, ?3) "
                    "ON CONFLICT DO UPDATE SET score = score + ?3",
        player, week, rating);
    Leagues::AddScore(books, int(books.Store.Number("SELECT clan FROM clan_members WHERE player = ?", player)), rating);
    books.Store.Run("UPDATE clan_members SET week_score = week_score + ?1, total_score = total_score + ?1 "
                    "WHERE player = ?2",
        rating, player);
}

/// Sends the notifications that the player hasn't answered yet. Some wait for a later battle than his first.
void ShowNotifications(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    const int64_t battles = 1 +   // this one, whose answer isn't kept yet. Some others never began
        books.Store.Number("SELECT count(*) FROM battles WHERE player = ? AND answer IS NOT NULL", player.Id());
    Json open = player["OwnNotifications"];
    for (const Json& notification : books.Content.Rules["notifications"].Items())
    {
        if (battles < notification["fromBattle"].Whole())
            continue;
        Rows answered = books.Store.Query("SELECT 1 FROM answered_notifications WHERE player = ? AND notification = ?",
            player.Id(), notification["id"].Int());
        if (!answered.Next())
            open.Add(notification);
    }
    if (open.Count() > 0)
        player.SendAs("Notifications", std::move(open));
}

/// Pays the player and everyone who has a share, and returns the "result" of the answer.
Json Settle(Exchange& exchange, const Battle& battle, const Json& report)
{
    const BattleTotals& totals = battle.Totals();
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    bool isVictory = KV::BattleResult(report["battleResult"].Int()) == KV::BattleResult::Victory;
    bool hasProperEnd = report["isProperBattleEnd"].Int() != 0;
    BattleAward rules(books.Content.Options["Awards"], books.Content.Goods);
    std::vector<Amount> normal = rules.Normal(totals, player, isVictory && hasProperEnd);
    std::vector<Amount> award = battle.IsPremium() ? rules.Premium(normal) : normal;
    Json doubled = UseDoubleRewards(player, rules, totals, RatingOf(normal));

    Earn(player, award);
    Spending spending = Resupply(books, player, totals);
    CountVehicles(player, totals);
    AdvanceDailyTasks(player, totals, isVictory);
    CountRating(books, player.Id(), battle, RatingOf(normal));
    const int clanFee = PayClanFee(exchange, battle, award, spending);

    Json spend = Json::Object({{"ammo", ToJson(spending.Shells)}, {"consumables", ToJson(spending.Consumables)}});
    return Json::Object({
        {"award", ToJson(award)},
        {"doubled", std::move(doubled)},
        {"spend", std::move(spend)},
        {"clanFee", clanFee},
        {"rating", RatingOf(normal)},
        {"place", 0},
        {"isProperBattleEnd", hasProperEnd},
        {"isEnoughPlayers", report["isEnoughPlayers"].Bool()},
    });
}

void EndBattle(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    std::optional<Battle> battle = Battle::Find(books, player, exchange.Whole("battleId"));
    Require(battle.has_value(), Http::Error::BATTLE_NOT_FOUND);
    if (!battle->Answer().empty())
    {
        exchange.Repeat(battle->Answer());
        return SendOwnClan(exchange);
    }

    const Json report = exchange.Document("json", LargestReport);
    battle->Add(report["events"].Items());
    battle->Save(books);
    Json result = Settle(exchange, *battle, report);
    GameDay::Renew(books, player);
    if (Json ads = AdRewards(books, player, battle->Id()).Offer(result["award"]); ads.IsObject())
        exchange.Answer.Set("adsData", std::move(ads));
    exchange.Answer.Set("result", std::move(result));
    ShowNotifications(exchange);
    exchange.Finish();
    battle->End(books, exchange.Answer.Write());
}

}

void AddBattleRequests(Routes& routes)
{
    routes.Add("/battle/start", StartBattle);
    routes.Add("/battle/end", EndBattle);
    routes.Add(KV::DataKey::BattleEvents, ReceiveEvents);
}

}
