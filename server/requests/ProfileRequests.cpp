/*
 * Handles what concerns the player himself: his name, his first choices, daily and level awards,
 * daily tasks, and the statistics shown of others. Awards are guarded by marks in the player's
 * record, such as the last level paid, so a request sent twice doesn't pay twice. Where there is
 * nothing to pay, the award handlers return without an error. The day's bonus and tasks rely on
 * GameDay to tell which day the player is on.
 */
#include "engine/base/text/Digest.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/books/Level.h"
#include "server/players/GameDay.h"
#include "server/players/Players.h"
#include "server/requests/Routes.h"

using namespace engine;
using KV::CurrencyType;
using KV::DataKey;

namespace server
{

namespace
{

void ChangeNickName(Exchange& exchange)
{
    constexpr int shortest = 4, longest = 20;
    Player& player = exchange.Player();
    const std::string& typed = exchange.Text("nick");
    // A repeated name skips the checks and the price, so a player isn't charged twice for one
    // change.
    if (Trimmed(typed) != player["NickName"].Text())   // it is when the first answer was lost
    {
        Require(IsInFont(typed), Http::Error::INTERNAL_UNKNOWN_LETTERS);
        const std::optional<std::string> name = AcceptedName(typed, shortest, longest);
        // The player's own id is passed along with the name for the test whether it is taken.
        Require(name && !Players::IsTaken(exchange.Books, *name, player.Id()), Http::Error::INTERNAL_INVALID_NICKNAME);
        // The first name is free: the mark is set only at the end of this method, after this test.
        if (player["NickEntered"].Bool())
            player.Pay(Amount(exchange.Books.Content.Options["GameData"]["changeNickPrice"]));
        Players::Rename(exchange.Books, player, *name);
    }
    player.Change("NickName");   // whose name it is already gets it again
    player.Change("NickEntered") = true;
}

void SkipNickName(Exchange& exchange) { exchange.Player().Change("NickRejected") = true; }

void PickParty(Exchange& exchange)
{
    constexpr int onlySide = 0;
    // The choice has a single valid value; any other is refused.
    Require(exchange.Whole("blocId") == onlySide);
    exchange.Player().Change("BlocId") = onlySide;
}

void AcceptAgreement(Exchange& exchange) { exchange.Player().Take("eula") = true; }

/// Sent each time the window is closed; a day is paid once. One left open over the day's end pays the day it shows.
void GetDailyBonus(Exchange& exchange)
{
    Player& player = exchange.Player();
    const std::vector<Json>& days = exchange.Books.Content.Options["DailyBonus"].Items();
    // "day" is the bonus the player was last shown, "today" the one that is due now.
    const int day = player["DailyBonusIndex"].Int(), today = GameDay::IndexOfBonus(exchange.Books, player);
    if (player["DailyBonusIsObtained"].Bool() || day >= int(days.size()))
        return;
    player.Earn(Amount(GameDay::BonusOf(days[day], player)));
    player.Edit("DailyBonusIndex") = today;
    // If day 3 was shown and it is now day 4, day 3 is paid, the index moves to 4 and the mark
    // stays false, so day 4 can still be fetched. If both are the same, the mark ends the matter
    // for today.
    player.Change("DailyBonusIsObtained") = day == today;
}

/// Pays one level, as the client opens one window for each.
void GetLevelUpAward(Exchange& exchange)
{
    Player& player = exchange.Player();
    const Json& rules = exchange.Books.Content.Options["GameData"];
    // Without an entry the count begins at 1, as the first level earns no award. A player at level
    // 4 then gets three awards, for 1, 2 and 3, in three requests.
    int paid = player["LastLevelUpAward"].Int(1);
    if (player.Level() <= paid)
        return;
    player.Earn({CurrencyType::Silver, paid * rules["levelUpAwardCoeffSilver"].Whole()});
    // Computed in float and then rounded up: a coefficient of 0.5 at 3 gives 1.5, so 2 gold. In
    // double, a product close to a whole number could round up differently.
    float gold = float(rules["levelUpAwardCoeffGold"].Number()) * float(paid);
    player.Earn({CurrencyType::Gold, int64_t(std::ceil(gold))});
    player.Change("LastLevelUpAward") = paid + 1;
}

void ConfirmRating(Exchange& exchange)
{
    Player& player = exchange.Player();
    const Json& rule = exchange.Books.Content.Options["GameData"]["rateGame"];
    if (rule["enabled"].Bool() && !player["IsGameRated"].Bool())
        player.Earn(Amount(rule["price"]));
    // Set even when the reward is switched off, so a player who rated then isn't paid later.
    player.Change("IsGameRated") = true;
}

/// Pays a completed task, or replaces an unfinished one. The first request after the day's end concerns a task of
/// the old day: it is still paid, but not replaced, since the new day replaces all tasks.
void UpdateTask(Exchange& exchange)
{
    Player& player = exchange.PlayerOfShownDay();
    std::string slot = std::to_string(exchange.Whole("slot"));
    // The slot is tested before the tasks are opened for change, so an unknown one is refused
    // first.
    Require(player["DailyTasks"]["tasks"].Find(slot));
    Json& day = player.Change("DailyTasks");
    Json& task = day.At("tasks").At(slot);

    const Json& reward = task["reward"];
    // Read before PayTask, to tell a task paid earlier from one paid by this request.
    const bool wasPaid = task["isRewardReceived"].Bool();
    const bool isPaidNow = GameDay::PayTask(player, task);
    // Renew must stand first. Behind isPaidNow it would be skipped whenever a task was just paid,
    // and the new day wouldn't begin. After a renewal the old task must not be touched.
    if (GameDay::Renew(exchange.Books, player) || isPaidNow)
        return;

    // A task paid earlier has its own price and leaves the free replaces alone. An unfinished one
    // uses them up first: with 1 left, the first replacement is free and the next costs the active
    // price.
    int freeReplaces = day["freeReplaces"].Int();
    if (wasPaid)
        player.Pay(Amount(reward["replaceFinishedPrice"]));
    else if (freeReplaces > 0)
        day.Set("freeReplaces", freeReplaces - 1);
    else
        player.Pay(Amount(reward["replaceActivePrice"]));
    // The old task is overwritten, and "reward" pointed into it, so the price has to be taken
    // before.
    task = GameDay::DrawOtherTask(exchange.Books, task);
}

void TellPlayerStatistics(Exchange& exchange)
{
    Books& books = exchange.Books;
    int me = exchange.Player().Id();
    Player other = Players::Load(books, exchange.Whole("playerId"));
    // One row holds all three answers. The clan is NULL for a player without one, which is sent as
    // -1 below.
    Rows row = books.Store.Query("SELECT last_active, EXISTS (SELECT 1 FROM friends WHERE player = ? AND other = ?), "
                                 "(SELECT clan FROM clan_members WHERE player = ?) FROM players WHERE id = ?",
        me, other.Id(), other.Id(), other.Id());
    row.Next();

    Json statistics = Json::Object();
    for (const char* name :
        {"TotalGivenDamage", "BattlesCount", "Victories", "OverralAccuracy", "TotalFrags", "TotalDeaths"})
        statistics.Set(name, other.BattleTotal(name));
    // Nobody has earned what a new player begins with.
    const int64_t atFirst = books.Content.Rules["newPlayer"]["record"]["Experience"].Whole();
    // With 500 at the start, 800 shows as 300, and anything below 500 as 0. The "experience" field
    // below still holds the full figure.
    statistics.Set("Experience", std::max<int64_t>(other["Experience"].Whole() - atFirst, 0));
    exchange.Answer.Set("player",
        Json::Object({
            {"battleStats", std::move(statistics)},
            {"experience", other["Experience"]},
            {"nickName", other["NickName"]},
            {"lastActiveTime", row.Long(0)},
            {"isFriend", row.Int(1) != 0},
            {"clan", Json::Object({{"id", row.IsNull(2) ? -1 : row.Int(2)}})},
        }));
}

/// The game is about to open a web page in the browser.
void IssuePageTicket(Exchange& exchange)
{
    exchange.Player();
    // The ticket is issued for the digest of the token; the token itself isn't handed on.
    exchange.Answer.Set("ticket", exchange.Books.Tickets.Issue(Sha512(exchange.Fields["token"]), exchange.Books.Now));
}

}

void AddProfileRequests(Routes& routes)
{
    routes.Add(DataKey::ChangeNickName, ChangeNickName);
    routes.Add(DataKey::SkipNickName, SkipNickName);
    routes.Add(DataKey::PickParty, PickParty);
    routes.Add(DataKey::Eula, AcceptAgreement);
    routes.Add(DataKey::GetDaily, GetDailyBonus);
    routes.Add(DataKey::GetLevelUpAward, GetLevelUpAward);
    routes.Add(DataKey::RateGameConfirm, ConfirmRating);
    routes.Add(DataKey::TaskUpdate, UpdateTask);
    routes.Add(DataKey::PlayerStat, TellPlayerStatistics);
    // This one is added by its path, while the others go by their key.
    routes.Add("/player/pageTicket", IssuePageTicket);
}

}
