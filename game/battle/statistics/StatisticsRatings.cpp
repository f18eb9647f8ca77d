/*
 * Serves two needs of the hangar, the leaderboards and a player's card, by passing the interface's
 * requests on to the server and turning the JSON answers into objects it can show. OnRequest
 * leaves in members what the answer is for, and OnResponse reads them back. Scores go through
 * TakeRatings, which rebuilds the boards, and CalculatePlaces, which compares the player's weekly
 * places with those saved in the preferences; the page opens after that. MakePlayerCard builds the
 * card and takes its score from whatever boards are held at that moment.
 */
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/statistics/Statistics.h"
#include "game/core/json/Extract.h"
#include "game/core/values/LevelCalculator.h"
#include "game/interfaces/battle/statistics/StatisticItemFactory.h"
#include "game/interfaces/battle/statistics/StatisticItemType.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/PersonalStatistics.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/progression/ratings/RatingPeriod.h"
#include "game/interfaces/progression/ratings/Ratings.h"
#include "game/interfaces/progression/ratings/RatingsPlaces.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/RequestScoresType.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

// What the statistics service does in the hangar: leaderboards and player cards.

namespace KV
{
namespace
{
constexpr double onlineSeconds = 30;   // since a player's last request

// A missing board and a player who isn't listed both give 0, the same as a listed player without
// points.
int ScoreOnBoard(const Ref<IUIRatings>& board, int playerId)
{
    if (board)
        for (const Ref<IUIRating>& row : board->List())
            if (row->ID() == playerId)
                return row->Score();
    return 0;
}
}

void Statistics::OnRequest(const Params& parameters)
{
    if (PickByValue<DataType>(parameters) != DataType::UI)
        return;
    DataKey key = PickByValue<DataKey>(parameters);
    if (key == DataKey::PlayerStat)
    {
        // OnResponse builds the card under this ID, so it has to be stored before the request goes
        // out.
        m_requestPlayerId = PickByValue<int>(parameters);
        Event(Message::DataRequest,
            {DataType::Server, key, OrderedMap<std::string, int>{{"playerId", m_requestPlayerId}}});
    }
    else if (key == DataKey::GetScore && m_profile->HangarTutorialCompleted())
    {
        // Cleared so that OnResponse can tell by a non-null value that this answer brought usable
        // ratings.
        m_places = nullptr;
        // A refresh at the battle's end only adds to the flag, so it can't cancel the opening of
        // the page that an earlier request is still waiting for.
        m_opensRatings |= PickByValue<RequestScoresType>(parameters) != RequestScoresType::EndBattle;
        Event(Message::DataRequest,
            {DataType::Server, key, OrderedMap<std::string, std::string>{{"nickName", m_profile->PlayerName()}}});
    }
}

void Statistics::OnResponse(const Params& parameters)
{
    if (PickByValue<DataType>(parameters) != DataType::Server)
        return;
    constexpr bool atOnce = true;   // the card is asked for from within the ratings, for which requests would wait
    DataKey key = PickByValue<DataKey>(parameters);
    if (key == DataKey::GetScore)
    {
        // Must come before the flag is cleared below, since CalculatePlaces reads m_opensRatings
        // to decide whether the saved places move on.
        TakeRatings(PickByValue<Json>(parameters));
        const bool isWaitedFor = std::exchange(m_opensRatings, false);
        // The page opens only for someone waiting and only with places to show. An answer to an
        // end-of-battle refresh alone updates the data silently, and the message box needs the
        // answer's flag to be false as well.
        if (isWaitedFor && m_places)
            Event(Message::LayoutRequest, {VNPage::Rating, RequestScoresType::User});
        else if (isWaitedFor && !PickByValue<bool>(parameters))
            Event(Message::MessageBox,
                {MessageBoxType::Notification, "UI_MB_ApplicationErrorTitle", "UI_MB_NoAnswer", "UI_Ok"});
    }
    else if (key == DataKey::PlayerStat && PickByValue<bool>(parameters))
    {
        m_commonPlayerStatistics = MakePlayerCard(m_requestPlayerId, PickByValue<Json>(parameters)["player"]);
        Event(Message::LayoutRequest, {VNPage::Stat, m_commonPlayerStatistics, atOnce});
    }
    else if (key == DataKey::PlayerStat)
        Log::Error("Server error on 'PlayerStat'");
}

// Leaderboards

Ref<IUIRatings> Statistics::GetRatings(RatingArea area, RatingPeriod period) const
{
    // Friends come and go while the ratings are open.
    Ref<IFriendsManager> friends = Services::Active().Find<IFriendsManager>();
    // The friends' board is put together anew on each call, but only if the server has sent boards
    // for this period. Other areas come from the stored boards below.
    if (area == RatingArea::Friends && friends && m_ratingsByPeriod.Has(period))
        return Ratings::OfFriends(*m_profile, *friends);
    for (const Ref<IUIRatings>& board : m_ratingsByPeriod.Get(period))
        if (board->Area() == area)
            return board;
    return {};
}

// Leaving early, on a null answer or without a friends manager, keeps the old boards and leaves
// m_places as OnRequest cleared it, so no page opens.
void Statistics::TakeRatings(const Json& answer)
{
    if (answer.IsNull())
        return Log::Error(Here().Name + " data == null!");
    Ref<IFriendsManager> friends = Services::Active().Find<IFriendsManager>();
    if (!friends)
        return;   // the player has left the hangar meanwhile

    // Without stats the earlier boards stay, and the places are worked out from them again. A
    // missing clan tournament is only logged and doesn't hold up the boards.
    if (const Json& stats = answer["stats"]; stats.IsObject())
    {
        if (!stats["clanTournament"].IsObject())
            Log::Error(Here().Name + " tournament stats is null!");
        else if (GameData::options->clans)
            GameData::options->clans->SetLeagueData(stats["clanTournament"]);   // also moves the week's end on
        m_ratingsByPeriod = Ratings::Create(stats, *m_profile, *friends);
    }
    else
        Log::Error(Here().Name + " response stats is null!");
    m_places = CalculatePlaces();
}

/// A shift is positive when the player has climbed since he last looked at the ratings. Without points, players stand
/// in an order that means nothing.
Ref<IUIRatingsPlaces> Statistics::CalculatePlaces() const
{
    const auto* boards = m_ratingsByPeriod.Find(RatingPeriod::Week);
    if (boards)
        Log::Info(Format("Ratings by period '{0}' was found; count '{1}'", RatingPeriod::Week, int(boards->size())));
    else
        Log::Error(Format("Ratings by period '{0}' was not found", RatingPeriod::Week));

    RatingsPlaces::ByArea places, shifts;
    for (const Ref<IUIRatings>& board : m_ratingsByPeriod.Get(RatingPeriod::Week))
    {
        Ref<IUIRating> me = board->Me();
        // One row with points is enough for the board to count. If all have 0, the area gets
        // neither a place nor a shift, and its saved place isn't touched.
        const bool hasScores = std::ranges::any_of(board->List(), [](const auto& row) { return row->Score() > 0; });
        if (!me || !hasScores || !places.Add(board->Area(), me->Place()))
            continue;
        std::string key = Format("Ratings_{0}", board->Area());
        // With 12 saved and 9 now, the shift is 3. If nothing is saved yet, the current place is
        // the default and the shift is 0. It has to be read before the saved place is overwritten
        // below.
        if (me->Score() > 0)
            shifts.Set(board->Area(), Prefs::Int(key, me->Place()) - me->Place());
        // The saved place moves on only when the ratings are about to open, or when there is none.
        // A refresh after a battle therefore leaves the shift to grow until the player looks.
        if (m_opensRatings || !Prefs::Has(key))
            Prefs::Set(key, me->Place());
    }
    Prefs::Save();
    return New<RatingsPlaces>(places, shifts);
}

// Player cards

Ref<IUIStatistics> Statistics::MakePlayerCard(int playerId, const Json& player) const
{
    using Parameter = StatisticParameter;
    auto total = [&](const char* key) { return ExtractOrDefault(player["battleStats"], key, 0.f); };
    auto item = [&](Parameter parameter, float value) {
        return StatisticItemFactory(*m_mainData).Create(StatisticItemType::Simple, parameter, {value});
    };
    float damage = total("TotalGivenDamage");
    float battles = total("BattlesCount");
    // Guards the division for a player without battles. For example, 3000 damage in 4 battles
    // gives 750, and in 0 battles 0.
    auto perBattle = [&](float sum) { return battles < 1 ? 0 : sum / battles; };
    int experience = ExtractOrDefault(player, "experience", 0);
    LevelCalculator levels;
    levels.SetExperience(experience);
    // A missing time counts as 0, which makes the idle time huge and the player offline. Someone
    // last active 20 seconds ago is under the limit of 30 and shows as online.
    double idleSeconds = GameData::CorrectedCurrentTimeStamp() - ExtractOrDefault(player, "lastActiveTime", 0.0);

    return New<PersonalStatistics>(PersonalStatistics::Data{
        .top = {item(Parameter::Victories, total("Victories")), item(Parameter::Battles, battles),
            item(Parameter::AverageDamage, perBattle(damage)),
            item(Parameter::Experience, perBattle(float(experience)))},
        .lines = {item(Parameter::Damage, damage), item(Parameter::Accuracy, total("OverralAccuracy") / 100),
            item(Parameter::Kills, total("TotalFrags")), item(Parameter::Deaths, total("TotalDeaths"))},
        .me = playerId == m_profile->ID(),
        .level = levels.Level(),
        .isFriend = ExtractOrDefault(player, "isFriend", false),
        .name = ExtractOrDefault(player, "nickName", ""),
        .id = playerId,
        .isOnline = idleSeconds < onlineSeconds,
        .score = ScoreOnBoard(GetRatings(RatingArea::Region, RatingPeriod::Week), playerId),
        .clanID = ExtractOrDefault(player["clan"], "id", 0),
        .expa = levels.Clamper(),
    });
}
}
