/*
 * Turns the server's ratings answer into boards and into the player's own places for the week, and
 * keeps both until a later answer. Request notes whether the player is waiting and drops the old
 * places; OnAnswer lets Take rebuild boards and places, then opens the ratings or reports the
 * failure. CalculatePlaces compares each place with the one stored in Prefs, so a shift can span
 * several requests. The waiting flag ties these steps together and must still be set while the
 * places are calculated.
 */
#include "game/battle/statistics/Leaderboards.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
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

namespace KV
{
Leaderboards::Leaderboards(ISender& statistics) : m_statistics(statistics) {}

void Leaderboards::Request(RequestScoresType reason)
{
    // Until the hangar tutorial is done nothing is sent, and the waiting flag and the old places
    // stay as they are.
    if (!m_profile->HangarTutorialCompleted())
        return;
    m_places = nullptr;
    // The flag is or-ed so that a request at the end of a battle cannot cancel the window the
    // player is still waiting for.
    m_isWaitedFor |= reason != RequestScoresType::EndBattle;
    m_statistics->Event(Message::DataRequest,
        {DataType::Server, DataKey::GetScore,
            OrderedMap<std::string, std::string>{{"nickName", m_profile->PlayerName()}}});
}

void Leaderboards::OnAnswer(const Json& answer, bool isSuccess)
{
    // Has to run before the flag is reset, because CalculatePlaces reads m_isWaitedFor to decide
    // whether the stored places are renewed.
    Take(answer);
    const bool isWaitedFor = std::exchange(m_isWaitedFor, false);
    if (isWaitedFor && m_places)
        m_statistics->Event(Message::LayoutRequest, {VNPage::Rating, RequestScoresType::User});
    else if (isWaitedFor && !isSuccess)
        m_statistics->Event(Message::MessageBox,
            {MessageBoxType::Notification, "UI_MB_ApplicationErrorTitle", "UI_MB_NoAnswer", "UI_Ok"});
}

Ref<IUIRatings> Leaderboards::Board(RatingArea area, RatingPeriod period) const
{
    // Friends come and go while the ratings are open.
    Ref<IFriendsManager> friends = Services::Active().Find<IFriendsManager>();
    // The friends' board is built at each call, but only for a period that the server has
    // answered.
    if (area == RatingArea::Friends && friends && m_boards.Has(period))
        return Ratings::OfFriends(*m_profile, *friends);
    for (const Ref<IUIRatings>& board : m_boards.Get(period))
        if (board->Area() == area)
            return board;
    return {};
}

void Leaderboards::Take(const Json& answer)
{
    if (answer.IsNull())
        return Log::Error("Statistics data == null!");
    Ref<IFriendsManager> friends = Services::Active().Find<IFriendsManager>();
    if (!friends)
        return;   // the player has left the hangar meanwhile

    if (const Json& stats = answer["stats"]; stats.IsObject())
    {
        if (!stats["clanTournament"].IsObject())
            Log::Error("Statistics tournament stats is null!");
        else if (GameData::options->clans)
            GameData::options->clans->SetLeagueData(stats["clanTournament"]);   // also moves the week's end on
        m_boards = Ratings::Create(stats, *m_profile, *friends);
    }
    else
        Log::Error("Statistics response stats is null!");
    m_places = CalculatePlaces();
}

/// A shift is positive when the player has climbed since he last looked at the ratings. Without points, players stand
/// in an order that means nothing.
Ref<IUIRatingsPlaces> Leaderboards::CalculatePlaces() const
{
    const auto* boards = m_boards.Find(RatingPeriod::Week);
    if (boards)
        Log::Info(Format("Ratings by period '{0}' was found; count '{1}'", RatingPeriod::Week, int(boards->size())));
    else
        Log::Error(Format("Ratings by period '{0}' was not found", RatingPeriod::Week));

    RatingsPlaces::ByArea places, shifts;
    for (const Ref<IUIRatings>& board : m_boards.Get(RatingPeriod::Week))
    {
        Ref<IUIRating> me = board->Me();
        const bool hasScores = std::ranges::any_of(board->List(), [](const auto& row) { return row->Score() > 0; });
        if (!me || !hasScores || !places.Add(board->Area(), me->Place()))
            continue;
        std::string key = Format("Ratings_{0}", board->Area());
        // Place 7 now and 10 in Prefs give a shift of 3; place 12 would give -2. With nothing
        // stored, the default is the present place and the shift is 0.
        if (me->Score() > 0)
            shifts.Set(board->Area(), Prefs::Int(key, me->Place()) - me->Place());
        // The stored place is renewed only when the player is waiting to see the ratings, or when
        // there was none. Requests after battles leave it alone, so the shift adds up until he
        // looks.
        if (m_isWaitedFor || !Prefs::Has(key))
            Prefs::Set(key, me->Place());
    }
    Prefs::Save();
    return New<RatingsPlaces>(places, shifts);
}
}
