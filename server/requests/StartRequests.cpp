#include "game/interfaces/data/GameMode.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Text.h"
#include "server/battles/AdRewards.h"
#include "server/books/Offers.h"
#include "server/books/Time.h"
#include "server/players/GameDay.h"
#include "server/players/Logins.h"
#include "server/players/Players.h"
#include "server/players/SpecialOffer.h"
#include "server/requests/Routes.h"

using namespace engine;

namespace server
{

namespace
{

/// Returns the player of a starting client: a new one when its device is unknown here.
int Recognise(Exchange& exchange)
{
    Books& books = exchange.Books;
    std::optional<int> device = Logins::FindDevice(books, exchange.Fields["device"]);
    std::optional<int> social = Logins::FindSocial(books, exchange.Fields);
    Require(social || device || exchange.Host.empty() || books.PlayersOfHost.Allows(exchange.Host, books.Now));
    int player = social ? *social : device ? *device : Players::Create(books).Id();
    if (!device)
        exchange.Answer.Set(
            "device", Logins::LinkDevice(books, exchange.Fields["device"], player, Logins::DeviceOrigin::Start));
    Logins::LinkSocial(books, exchange.Fields, player);
    return player;
}

/// The client picks among all enabled maps, so those of other modes are disabled for this player.
void CloseMapsOfOtherModes(Json& maps, KV::GameMode mode)
{
    for (Json& map : maps.Items())
        if (map.Find("mode") && map["mode"].Text() != NameOf(mode))
            map.Set("isEnabled", false);
}

/// The player's own mode while it is on offer, else the first that is. The client chooses in the same way.
KV::GameMode ModeOf(const Player& player, const Json& offered)
{
    auto own = KV::GameMode(player["GameMode"].Int());
    if (offered[NameOf(own)].Bool())
        return own;
    for (const auto& [name, isOffered] : offered.Members())
        if (std::optional<KV::GameMode> mode = engine::Parse<KV::GameMode>(name); mode && isOffered.Bool())
            return *mode;
    return KV::GameMode::Team;
}

Json OptionsFor(const Books& books, Player& player)
{
    Json options = books.Content.Options;
    options.At("TournamentAwards").Set("endTime", books.WeekEnd);
    options.Set("DiscountOfferItems", Offers::Announce(books, player));
    CloseMapsOfOtherModes(options.At("Maps"), ModeOf(player, options["GameData"]["gameModes"]));
    player.Take("HadResearchedAll") = player.HasResearchedAll(books.Content.Goods);
    for (Json& day : options.At("DailyBonus").Items())
        day.Set("price", Json(GameDay::BonusOf(day, player)));
    return options;
}

void LoadOptions(Exchange& exchange)
{
    Books& books = exchange.Books;
    auto [session, token] = Session::Open(books, Recognise(exchange));
    exchange.Enter(std::move(session));
    Player& player = exchange.Player();

    Rows row = books.Store.Query("SELECT moderator, last_active FROM players WHERE id = ?", player.Id());
    row.Next();
    player.Edit("LastVisit") = std::max<int64_t>(0, GameTime(row.Long(1)));

    SpecialOffer(books).Renew(player);
    AdRewards::TakeLeftOver(books, player);

    Json& answer = exchange.Answer;
    // Client and server come from one build, so there is never a newer version to offer.
    answer.Set("version",
        Json::Object({{"version", Characters(exchange.Fields["version"], 0, 64)}, {"important", 0}, {"market", ""}}));
    answer.Set("time", books.Now);
    answer.Set("location", Json::Object({{"country_code", books.Country}}));
    answer.Set("playerId", player.Id());
    answer.Set("playerPrivilege", row.Int(0));
    answer.Set("token", token);
    answer.Set("eula", player["eula"]);
    answer.Set("options", OptionsFor(books, player));
    exchange.KeepChangesBack();   // the whole profile follows
}

/// Before the game starts, a guest checks version and address, and looks for the data folder with his login. It creates
/// no player.
void Introduce(Exchange& exchange)
{
    Books& books = exchange.Books;
    exchange.Answer.Set("version", books.Content.Version);
    exchange.Answer.Set("address", books.Url);
    exchange.Answer.Set("proof", Logins::Prove(books, exchange.Fields["logins"], exchange.Fields["random"]));
}

/// True for the fields that every request carries, and for secrets.
bool IsLeftOutOfLog(const std::string& field)
{
    static const std::set<std::string> names{"location", "action", "timestamp", "application", "version", "device",
        "nickname", "googleplus", "mailrugcid", "mailrugcotp", "steamid", "platform", "market", "token", "requestnum",
        "password", "receipt", "email"};
    return names.contains(Lower(field)) || Logins::IsSocial(Lower(field));
}

void StoreLine(Exchange& exchange, const std::string& location, const std::string& action)
{
    Books& books = exchange.Books;
    constexpr size_t longestName = 64, longestValue = 1000, mostBytes = 4 << 10;
    constexpr int keptLines = 5'000;   // so strangers can fill 20 MiB
    Json pairs = Json::Object();
    size_t bytes = 0;
    for (const auto& [name, value] : exchange.Fields.Fields())
    {
        if (name.size() > longestName || IsLeftOutOfLog(name))
            continue;
        Json shown = Characters(value, 0, longestValue);
        bytes += name.size() + shown.Write().size();
        if (bytes > mostBytes)
            break;
        pairs.Set(name, std::move(shown));
    }
    std::optional<Session> session = Session::Find(books, exchange.Fields["token"]);
    books.Store.Run("INSERT INTO log (time, player, location, action, pairs) VALUES (?, ?, ?, ?, ?)", books.Now,
        session ? session->Player() : 0, Characters(location, 0, longestName), Characters(action, 0, longestName),
        pairs.Write());
    books.Store.Run("DELETE FROM log WHERE rowid <= ?", books.Store.LastId() - keptLines);
}

/// Stores a client's report, even one without a session.
void StoreReport(Exchange& exchange) { StoreLine(exchange, exchange.Fields["location"], exchange.Fields["action"]); }

void StoreConversion(Exchange& exchange) { StoreLine(exchange, "AppsFlyer", "conversion"); }

}

void AddStartRequests(Routes& routes)
{
    routes.Add("/options/load", LoadOptions);
    routes.Add("/options/version", Introduce);
    routes.Add("/player/log", StoreReport);
    routes.Add("/appsflyer/conversion", StoreConversion);
}

}
