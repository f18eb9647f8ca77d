#include "server/battles/AdRewards.h"

#include "game/interfaces/progression/RewardType.h"
#include "server/Refusal.h"
#include "server/books/Time.h"

using namespace engine;
using Http::Error;

namespace server
{

namespace
{

constexpr int ForcedVideo = -1;   // covers all rewards of its battle
constexpr int64_t ShortestWatch = 5;

int64_t ValueOf(const Json& amounts, KV::CurrencyType currency)
{
    for (const Json& amount : amounts.Items())
        if (Amount(amount).Currency == currency)
            return Amount(amount).Value;
    return 0;
}

}

AdRewards::AdRewards(Books& books, int player) : m_books(books), m_player(player)
{
    Rows row = books.Store.Query(
        "SELECT id, rewards FROM battles WHERE player = ? AND rewards <> '{}' ORDER BY id DESC LIMIT 1", player);
    if (!row.Next())
        return;
    m_battle = row.Int(0);
    m_state = Json::Parse(row.Text(1)).value();
}

Json AdRewards::Offer(const Json& award)
{
    if (!m_books.Content.Options["AdsVideoSettings"].IsObject())
        return {};
    if (WatchesLeft() == 0)
        return Json::Object({{"rewardsData", Json::List()}, {"adsWatches", 0}});
    const Json& rules = m_books.Content.Rules["advertising"];
    Json rewards = Json::List();
    for (Json reward : rules["rewards"].Items())
    {
        reward.Set("id", int(rewards.Count()) + 1);
        if (reward["type"].Text() == NameOf(KV::RewardType::LastBattleExtraValue))
        {
            int64_t percent = reward["value"].Whole();
            reward.Set("calculated",
                Json::Object({{"silver", ValueOf(award, KV::CurrencyType::Silver) * percent / 100},
                    {"exp", ValueOf(award, KV::CurrencyType::Exp) * percent / 100}}));
        }
        rewards.Add(std::move(reward));
    }
    m_state = Json::Object({{"rewards", rewards}});
    Save();
    return Json::Object(
        {{"rewardsData", std::move(rewards)}, {"adsWatches", WatchesLeft()}, {"isForceAds", rules["isForced"].Bool()}});
}

Json AdRewards::Take(int id)
{
    std::vector<Json>& rewards = m_state.At("rewards").Items();
    auto reward = std::ranges::find_if(rewards, [id](const Json& offered) { return offered["id"].Int() == id; });
    Require(reward != rewards.end() && !(*reward)["taken"].Bool(), Error::ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET);
    const Json& watch = WatchedFor(id);
    Require(watch["end"].IsNumber() && WatchesLeft() > 0, Error::ADVERTISIGN_DATA_DONT_ACCESS);
    Require(watch["end"].Whole() - watch["start"].Whole() >= ShortestWatch, Error::ADVERTISIGN_MIN_TIME_SCAN);
    reward->Set("taken", true);
    Save();
    return *reward;
}

int AdRewards::WatchesLeft() const
{
    int64_t taken = m_books.Store.Number("SELECT count(*) FROM battles, json_each(rewards, '$.rewards') "
                                         "WHERE player = ? AND started >= ? AND value ->> 'taken'",
        m_player, EndOfDay(m_books.Now) - Day);
    return std::max(m_books.Content.Options["AdsVideoSettings"]["maxAdsWatches"].Int() - int(taken), 0);
}

void AdRewards::Note(int reward, const char* moment)
{
    Json& watch = m_state.At("watches").At(std::to_string(reward));
    if (moment == std::string_view("end") && !watch["start"].IsNumber())
        return;
    watch.Set(moment, m_books.Now);
    Save();
}

const Json& AdRewards::WatchedFor(int reward) const
{
    const Json& watches = m_state["watches"];
    const Json& forced = watches[std::to_string(ForcedVideo)];
    return forced["end"].IsNumber() ? forced : watches[std::to_string(reward)];
}

void AdRewards::Save() { m_books.Store.Run("UPDATE battles SET rewards = ? WHERE id = ?", m_state.Write(), m_battle); }

}
