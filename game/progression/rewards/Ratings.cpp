/*
 * Builds the weekly leaderboards for the world, country, region and friends. Create walks the
 * server's data, and WeekBoard joins each area's rows with its prizes and the time left.
 * Rating::GetList makes the rows themselves. The friends' board takes its rows from the friends
 * manager instead, so it can also be built alone through OfFriends.
 */
#include "game/interfaces/progression/ratings/Ratings.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Text.h"
#include "game/core/json/Extract.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/IUIRatings.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/progression/ratings/RatingPeriod.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/progression/rewards/Rating.h"

using namespace engine;

namespace KV
{
namespace
{
// Maps places to prizes for one area, whose name must be in lower case as the callers pass it. The
// map stays empty when no award settings are loaded, and the boards are then built without
// configured prizes.
Rating::Prizes PrizesOf(const std::string& area)
{
    Rating::Prizes prizes;
    if (const Ref<JsonPrefs>& awards = GameData::options->tournamentAwardsJSONPrefs)
        for (const Json& entry : awards->Value(area).Items())
            prizes.Set(ExtractOrDefault(entry, "place", 0), New<CurrencyValue>(entry["price"]));
    return prizes;
}

Ref<IUIRatings> WeekBoard(
    RatingArea area, const std::string& name, const Json& rows, const IProfile& profile, const IFriendsManager& friends)
{
    // The subtraction runs in 64 bits and only the difference is narrowed to int. The result is
    // negative once the end time has passed, as nothing clamps it here.
    const int duration =
        int(GameData::options->weeklyTournamentEndTime - int64_t(GameData::CorrectedCurrentTimeStamp()));
    const Ref<IFriendsManager> manager = const_cast<IFriendsManager&>(friends);   // rows only ask it
    auto list = Rating::GetList(PrizesOf(Lower(NameOf(area))), rows, area, profile, manager);
    return New<Ratings>(name, RatingPeriod::Week, area, std::move(list), duration);
}
}

Ratings::Ratings(std::string name, RatingPeriod period, RatingArea area, std::vector<Ref<IUIRating>> list, int duration)
    : m_name(std::move(name)),
      m_period(period),
      m_area(area),
      m_list(std::move(list)),
      m_duration(duration)
{
    Log::Warning(Format("Create ratings!\nPeriod: '{0}';\nArea: '{1}';\nDuration: '{2}';\nPlayers: '{3}';", period,
        area, duration, int(m_list.size())));
}

/// Only the week is ranked. The clan tab has standings of its own.
OrderedMap<RatingPeriod, std::vector<Ref<IUIRatings>>> Ratings::Create(
    const Json& data, const IProfile& profile, const IFriendsManager& friends)
{
    OrderedMap<RatingPeriod, std::vector<Ref<IUIRatings>>> boards;
    const Json& week = data["week"];
    if (!week.IsObject())
    {
        // Without the week no board is made at all, not even the one for friends, which needs
        // nothing from this data.
        Log::Error("Ratings does not contains 'week'");
        return boards;
    }
    for (RatingArea area : {RatingArea::World, RatingArea::Country, RatingArea::Region})
    {
        const std::string key = Lower(NameOf(area));
        const Json& board = week[key];
        if (!board.IsObject())
        {
            Log::Warning("Ratings in 'week' does not contains '" + key + "'");
            // A missing area costs only its own board, so the result may hold fewer than four and
            // its positions don't identify areas.
            continue;
        }
        if (!board["leaderBoard"].IsList())
            Log::Error("[Rating] Friends list is null!");
        boards[RatingPeriod::Week].push_back(
            WeekBoard(area, ExtractOrDefault(board, "name", ""), board["leaderBoard"], profile, friends));
    }
    // Added last, after whichever server areas were found.
    boards[RatingPeriod::Week].push_back(OfFriends(profile, friends));
    return boards;
}

/// Empty until the friends list has arrived.
Ref<IUIRatings> Ratings::OfFriends(const IProfile& profile, const IFriendsManager& friends)
{
    return WeekBoard(RatingArea::Friends, "UI_RatingArea_Friends", friends.FriendListFromServer(), profile, friends);
}

// Finds the player's own row by its IsMe mark, or gives null when the player isn't on this board.
Ref<IUIRating> Ratings::Me() const
{
    auto own = std::ranges::find_if(m_list, [](const Ref<IUIRating>& row) { return row->Player()->IsMe(); });
    return own == m_list.end() ? nullptr : *own;
}
}
