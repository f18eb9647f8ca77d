#include "game/interfaces/data/GameMode.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/books/Time.h"
#include "server/clans/Clan.h"
#include "server/clans/ClanNews.h"
#include "server/players/GameDay.h"
#include "server/requests/Routes.h"

using namespace engine;

namespace server
{

namespace
{

// Two to three times what the game ever sends, so that a changed client can't make a record long.
constexpr size_t MostTutorials = 32;
constexpr size_t MostCounters = 32;
constexpr size_t LongestCounterName = 32;
constexpr size_t MostAchievementBytes = 6 << 10;

/// Merges the client-owned entries of a save into the record. Everything else that the client sends is ignored.
class Merge
{
public:
    Merge(Player& player, const Json& sent) : m_player(player), m_sent(sent) {}

    void All()
    {
        AddNumbers("CompletedTutorials");
        Raise("TutorialIndex", 2);
        for (const char* step : {"ClanTutorial1", "ClanTutorial2", "ClanTutorial3", "ClanTutorial4", "ClanTutorial5"})
            Raise(step, 1);
        Raise("LaunchesCount", std::numeric_limits<int>::max());
        if (m_sent["LanguageIndex"].IsWhole())
            Put("LanguageIndex", m_sent["LanguageIndex"]);
        if (auto mode = KV::GameMode(m_sent["GameMode"].Int()); IsMember(mode) && mode != KV::GameMode::Unknown)
            Put("GameMode", int(mode));
        if (m_sent["Achievements"].IsObject() && m_sent["Achievements"].Write().size() <= MostAchievementBytes)
            Put("Achievements", m_sent["Achievements"]);
        TakeStatistics();
    }

private:
    void Put(const char* key, Json value)
    {
        if (m_player[key] != value)
            m_player.Take(key) = std::move(value);
    }

    void Raise(const char* key, int highest)
    {
        Put(key, std::max(m_player[key].Int(), std::min(m_sent[key].Int(), highest)));
    }

    void AddNumbers(const char* key)
    {
        Json numbers = m_player[key];
        for (const Json& number : m_sent[key].Items())
            if (number.IsWhole() && numbers.Count() < MostTutorials &&
                std::ranges::find(numbers.Items(), number) == numbers.Items().end())
                numbers.Add(number);
        Put(key, std::move(numbers));
    }

    void TakeStatistics()
    {
        std::optional<Json> sent = Json::Parse(m_sent["OverallBattleStatisticsJson"].Text());
        if (!sent)
            return;
        Json statistics = m_player["OverallBattleStatistics"];
        const int64_t battles = (*sent)["BattlesCount"].Whole(-1);
        if (battles >= 0 && battles < statistics["BattlesCount"].Whole())
            return;   // the player has fought on another device since this one loaded the profile
        for (const auto& [name, count] : std::as_const(*sent).Members())
        {
            bool hasPlace =
                statistics.Find(name) || (statistics.Count() < MostCounters && name.size() <= LongestCounterName);
            if (hasPlace && count.IsWhole() && count.Whole() >= 0)
                statistics.Set(name, count);
        }
        Put("OverallBattleStatistics", std::move(statistics));
    }

    Player& m_player;
    const Json& m_sent;
};

/// Returns the player's record together with the player's clan and clan invitations.
Json CompleteRecord(Exchange& exchange)
{
    Books& books = exchange.Books;
    Player& player = exchange.Player();
    Json record = player.Record();
    std::optional<Clan> clan = Clan::Of(books, player.Id());
    record.Set("ClanInfo", clan ? clan->Describe() : Json::Object());
    record.Set("Notifications", player["OwnNotifications"]);
    record.Set("NextDayServerTime", GameDay::EndOf(books, player));
    ClanNews::AddTo(record, books, player, clan);
    player.TellOnce("weeklyAwards");
    return record;
}

void SaveProfile(Exchange& exchange)
{
    Player& player = exchange.Player();
    Json sent = exchange.Document("data");
    Require(sent.IsObject());
    int64_t clientsVersion = exchange.LongWhole("lastTimestamp");

    // Until it has a profile, a client uploads empty start values or another player's data.
    bool needsProfile = clientsVersion == 0 || exchange.Session().NeedsProfile();
    if (!needsProfile)
        Merge(player, sent).All();
    int64_t newsTime = std::max(player.NewsTime(), Clan::NewsTime(exchange.Books, player.Id()));
    // The server may have been restarted in another zone, in which the day ends later than the client knows.
    const int64_t dayEnd = GameDay::EndOf(exchange.Books, player);
    const bool knowsDay = sent["NextDayServerTime"].Whole(dayEnd) == dayEnd;
    const bool isUpToDate = knowsDay && GameTime(newsTime) < clientsVersion &&
        clientsVersion <= GameTime(exchange.Books.Now) &&
        ClanNews::Latest(exchange.Books, player.Id()) <= sent["ClanNews"].Whole();
    if (!needsProfile && !player.HasNews() && isUpToDate)
        return;

    exchange.Answer.Set("profile",
        Json::Object({
            {"data", CompleteRecord(exchange)},
            {"timestamp", GameTime(exchange.Books.Now)},
            {"playerId", player.Id()},
        }));
    exchange.Session().ProfileSent(exchange.Books);
    exchange.KeepChangesBack();
}

}

void AddSaveRequests(Routes& routes) { routes.Add("/player/save", SaveProfile); }

}
