/*
 * Fetches one player's record from the server and turns it into a card of statistic items for the
 * interface. Request remembers the id and sends the query; OnAnswer builds the card, keeps it for
 * Last and asks for its page. The weekly score is looked up in the leaderboards instead of the
 * answer, so it depends on what they hold at that moment.
 */
#include "game/battle/statistics/PlayerCards.h"

#include "engine/base/Log.h"
#include "game/battle/statistics/Leaderboards.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/values/LevelCalculator.h"
#include "game/interfaces/battle/statistics/StatisticItemFactory.h"
#include "game/interfaces/battle/statistics/StatisticItemType.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/PersonalStatistics.h"
#include "game/interfaces/progression/ratings/IUIRating.h"
#include "game/interfaces/progression/ratings/IUIRatings.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/progression/ratings/RatingPeriod.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr double onlineSeconds = 30;   // since a player's last request

// The result 0 stands both for a missing board and for a player who is not listed on it.
int ScoreOnBoard(const Ref<IUIRatings>& board, int playerId)
{
    if (board)
        for (const Ref<IUIRating>& row : board->List())
            if (row->ID() == playerId)
                return row->Score();
    return 0;
}
}

PlayerCards::PlayerCards(ISender& statistics, Leaderboards& leaderboards)
    : m_statistics(statistics),
      m_leaderboards(leaderboards)
{
}

void PlayerCards::Request(int playerId)
{
    // MakeCard takes the id from here, for the card as well as for the search on the board.
    m_playerId = playerId;
    m_statistics->Event(Message::DataRequest,
        {DataType::Server, DataKey::PlayerStat, OrderedMap<std::string, int>{{"playerId", playerId}}});
}

void PlayerCards::OnAnswer(const Json& answer, bool isSuccess)
{
    // After a failure the former card stays in m_last and no page is opened.
    if (!isSuccess)
        return Log::Error("Server error on 'PlayerStat'");
    constexpr bool atOnce = true;   // the card is asked for from within the ratings, for which requests would wait
    // Stored before the page is requested, so that Last already gives the new card to whoever
    // handles the request.
    m_last = MakeCard(answer["player"]);
    m_statistics->Event(Message::LayoutRequest, {VNPage::Stat, m_last, atOnce});
}

Ref<IUIStatistics> PlayerCards::MakeCard(const Json& player) const
{
    using Parameter = StatisticParameter;
    auto total = [&](const char* key) { return ExtractOrDefault(player["battleStats"], key, 0.f); };
    // The Simple kind reads just a float, so the list needs no unit id.
    auto item = [&](Parameter parameter, float value) {
        return StatisticItemFactory(*m_mainData).Create(StatisticItemType::Simple, parameter, {value});
    };
    float damage = total("TotalGivenDamage");
    float battles = total("BattlesCount");
    // Keeps a newcomer from causing a division by zero: 12000 damage in 8 battles gives 1500, no
    // battles give 0.
    auto perBattle = [&](float sum) { return battles < 1 ? 0 : sum / battles; };
    int experience = ExtractOrDefault(player, "experience", 0);
    LevelCalculator levels;
    levels.SetExperience(experience);
    // Without lastActiveTime the default of 0 makes the idle time huge, so the player counts as
    // offline.
    double idleSeconds = GameData::CorrectedCurrentTimeStamp() - ExtractOrDefault(player, "lastActiveTime", 0.0);

    // Accuracy is divided by 100 because items hold it as a fraction: 45 becomes 0.45, which
    // StatisticItem::ValueStr multiplies by 100 again. Designated initializers must keep the order
    // in which Data declares its fields.
    return New<PersonalStatistics>(PersonalStatistics::Data{
        .top = {item(Parameter::Victories, total("Victories")), item(Parameter::Battles, battles),
            item(Parameter::AverageDamage, perBattle(damage)),
            item(Parameter::Experience, perBattle(total("Experience")))},
        .lines = {item(Parameter::Damage, damage), item(Parameter::Accuracy, total("OverralAccuracy") / 100),
            item(Parameter::Kills, total("TotalFrags")), item(Parameter::Deaths, total("TotalDeaths"))},
        .me = m_playerId == m_profile->ID(),
        .level = levels.Level(),
        .isFriend = ExtractOrDefault(player, "isFriend", false),
        .name = ExtractOrDefault(player, "nickName", ""),
        .id = m_playerId,
        .isOnline = idleSeconds < onlineSeconds,
        .score = ScoreOnBoard(m_leaderboards->Board(RatingArea::Region, RatingPeriod::Week), m_playerId),
        .clanID = ExtractOrDefault(player["clan"], "id", 0),
        .expa = levels.Clamper(),
    });
}
}
