/*
 * Offers video rewards after a battle, records when their videos start and end, and pays them. The
 * state is JSON in the battle's row: Offer writes it, and later requests load it through With,
 * which finds the battle by the reward's id. Take checks the watch and marks the reward before
 * Give changes the player. TakeLeftOver sends unclaimed rewards through the same Take when the
 * player comes back.
 */
#include "server/battles/AdRewards.h"

#include "engine/base/Log.h"
#include "server/Refusal.h"

using namespace engine;
using Http::Error;
using KV::ConsumableSlotType;
using KV::RewardType;

namespace server
{

namespace
{

constexpr int ForcedVideo = -1;   // covers all rewards of its battle
constexpr int MostRewards = 100;   // of a battle
// The highest id is 19'999'999 * 100 + 99 = 1'999'999'999, below the limit of a 32-bit int.
constexpr int NumberedBattles = 20'000'000;   // their numbers begin anew in the rewards' ids, which fit an int
constexpr int64_t ShortestWatch = 5;
constexpr const char* TakenToday = "AdRewardsTaken";   // of the player's record; each game day begins with none

int64_t ValueOf(const Json& amounts, KV::CurrencyType currency)
{
    for (const Json& amount : amounts.Items())
        if (Amount(amount).Currency == currency)
            return Amount(amount).Value;
    return 0;
}

RewardType TypeOf(const Json& reward) { return Parse<RewardType>(reward["type"].Text()).value_or(RewardType::None); }

void ShortenUpgrade(Vehicle vehicle, int64_t seconds)
{
    Json& record = vehicle.Edit();
    record.Set("moduleReadyTime", record["moduleReadyTime"].Whole() - seconds);
}

}

AdRewards AdRewards::With(Books& books, Player& player, int reward)
{
    // Undoes the numbering of Offer: battle 20'000'123 gives its third reward the id 12302, and
    // 12302 / 100 = 123 is that battle's number again.
    const int battle = reward == ForcedVideo ? ForcedVideo : reward / MostRewards;
    // The -1 in the list matches every row when the forced video is asked for, so the player's
    // latest battle with rewards is taken. The descending order also picks the newest of battles
    // that share a number.
    Rows row = books.Store.Query("SELECT id, rewards FROM battles WHERE player = ?1 AND rewards <> '{}' "
                                 "AND ?2 IN (id % ?3, -1) ORDER BY id DESC LIMIT 1",
        player.Id(), battle, NumberedBattles);
    // Without such a battle the state stays empty, so Take finds no reward in it and refuses.
    if (!row.Next())
        return AdRewards(books, player, 0);
    AdRewards rewards(books, player, row.Int(0));
    rewards.m_state = Json::Parse(row.Text(1)).value();
    return rewards;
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
        // Counts only the rewards offered so far, so those left out below leave no gaps in the
        // ids.
        reward.Set("id", m_battle % NumberedBattles * MostRewards + int(rewards.Count()));
        if (TypeOf(reward) == RewardType::LastBattleExtraValue)
        {
            int64_t percent = reward["value"].Whole();
            // Fixed now, because Give has only the stored reward and not the battle's award. With
            // 1500 silver and 50 percent it is 750; fractions are dropped.
            reward.Set("calculated",
                Json::Object({{"silver", ValueOf(award, KV::CurrencyType::Silver) * percent / 100},
                    {"exp", ValueOf(award, KV::CurrencyType::Exp) * percent / 100}}));
        }
        if (IsOfUse(reward))
            rewards.Add(std::move(reward));
    }
    // Stores a copy, since the list itself is moved into the answer below.
    m_state = Json::Object({{"rewards", rewards}});
    Save();
    return Json::Object(
        {{"rewardsData", std::move(rewards)}, {"adsWatches", WatchesLeft()}, {"isForceAds", rules["isForced"].Bool()}});
}

void AdRewards::Take(int id, int vehicle)
{
    std::vector<Json>& rewards = m_state.At("rewards").Items();
    auto reward = std::ranges::find_if(rewards, [id](const Json& offered) { return offered["id"].Int() == id; });
    Require(reward != rewards.end() && !(*reward)["taken"].Bool(), Error::ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET);
    const Json& watch = WatchedFor(id);
    Require(watch["end"].IsNumber() && WatchesLeft() > 0, Error::ADVERTISIGN_DATA_DONT_ACCESS);
    Require(watch["end"].Whole() - watch["start"].Whole() >= ShortestWatch, Error::ADVERTISIGN_MIN_TIME_SCAN);
    // Marked and saved before it is paid. Give can still refuse, for instance when the vehicle
    // isn't the player's, so the caller must then roll back the store and drop the changed player,
    // as TakeLeftOver does.
    reward->Set("taken", true);
    // Counts rewards, not videos: three rewards paid for one forced video use up three of the
    // day's watches.
    m_player.Take(TakenToday) = m_player[TakenToday].Int() + 1;
    Save();
    Give(*reward, vehicle);
}

/// A corrupt record, or one made by wrong rules, only costs the player these rewards. He still gets into the game.
void AdRewards::TakeLeftOver(Books& books, Player& player)
try
{
    Savepoint savepoint(books.Store);
    // Works on a copy that replaces the player only after the savepoint is kept. If one reward
    // fails, neither the store nor the player in memory keeps any of them.
    Player paid = player;
    AdRewards rewards = With(books, paid, ForcedVideo);
    // A copy, because Take changes the list in m_state during the loop.
    const Json offered = rewards.m_state["rewards"];
    for (const Json& reward : offered.Items())
        if (std::optional<int> vehicle = rewards.FirstSuited(TypeOf(reward)); vehicle && rewards.IsLeftOver(reward))
            rewards.Take(reward["id"].Int(), *vehicle);
    savepoint.Keep();
    player = std::move(paid);
}
catch (...)
{
    Log::Exception("Left out: the video rewards of player " + std::to_string(player.Id()));
}

/// Says no wherever Take would refuse.
bool AdRewards::IsLeftOver(const Json& reward) const
{
    const Json& watch = WatchedFor(reward["id"].Int());
    // A reward of unknown type is passed over here, since Give would throw and undo the others
    // too.
    return TypeOf(reward) != RewardType::None && !reward["taken"].Bool() && watch["isComplete"].Bool() &&
        WatchesLeft() > 0 && watch["end"].Whole() - watch["start"].Whole() >= ShortestWatch;
}

void AdRewards::Give(const Json& reward, int vehicle)
{
    const int value = reward["value"].Int();
    const RewardType type = TypeOf(reward);
    switch (type)
    {
    case RewardType::Money:
        return m_player.Earn(Amount(Json::Object({{"currency", reward["entity"]}, {"value", value}})));
    case RewardType::LastBattleExtraValue:
        m_player.Earn({KV::CurrencyType::Silver, reward["calculated"]["silver"].Whole()});
        return m_player.EarnExperience(reward["calculated"]["exp"].Whole());
    case RewardType::Vip:
        return m_player.AddPremium(value, m_books.Now);
    case RewardType::Delivery:
        // The value is in seconds. An upgrade that is ready at 10'000 and shortened by 1800 is
        // ready at 8200; if that is past, the next call ends it at once.
        ShortenUpgrade(Improved(vehicle, type), value);
        return m_player.EndWhatIsOver(m_books.Now);   // the answer already tells it
    case RewardType::Ammunition:
        return Improved(vehicle, type).AddShells(m_books.Content.Goods, Item::GoldShells, value);
    case RewardType::Camouflage:
        return Improved(vehicle, type).ProlongItems(ConsumableSlotType::Camouflages, value);
    case RewardType::Decal:
        return Improved(vehicle, type).ProlongItems(ConsumableSlotType::BodyKits, value);
    default:
        throw Refusal{Error::ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET};
    }
}

Vehicle AdRewards::Improved(int vehicle, RewardType type)
{
    Require(m_player.Owns(vehicle), Error::ADVERTISIGN_NEED_TANK);
    // Checked again, as the vehicle may have changed since the offer, and the client names it.
    Require(Suits(vehicle, type), Error::ADVERTISIGN_DATA_DONT_ACCESS);
    return m_player.VehicleToChange(vehicle);
}

int AdRewards::WatchesLeft() const
{
    // Never below 0, even if the limit is lowered to 3 when 4 were already taken.
    return std::max(m_books.Content.Options["AdsVideoSettings"]["maxAdsWatches"].Int() - m_player[TakenToday].Int(), 0);
}

bool AdRewards::Suits(int vehicle, RewardType type) const
{
    const Json& record = m_player["Tavro"][std::to_string(vehicle)];
    const VehicleModel* model = m_books.Content.Goods.FindVehicle(vehicle);
    switch (type)
    {
    case RewardType::Delivery:
        return Vehicle::IsUpgrading(record);
    case RewardType::Ammunition:
        // A vehicle that the goods don't know has no limit to compare with, so it isn't suited.
        return model && m_player.StockOf(vehicle, Item::GoldShells) < model->MaxGoldShells;
    case RewardType::Camouflage:
        return Vehicle::HasExpiring(record, ConsumableSlotType::Camouflages);
    case RewardType::Decal:
        return Vehicle::HasExpiring(record, ConsumableSlotType::BodyKits);
    default:
        // The other rewards go to the player himself, so the vehicle doesn't matter.
        return true;
    }
}

bool AdRewards::IsOfUse(const Json& reward) const
{
    const RewardType type = TypeOf(reward);
    // Needs the amounts that Offer has just calculated. A battle that brought neither silver nor
    // experience has nothing to add to.
    if (type == RewardType::LastBattleExtraValue)
        return reward["calculated"]["silver"].Whole() > 0 || reward["calculated"]["exp"].Whole() > 0;
    return FirstSuited(type).has_value();
}

std::optional<int> AdRewards::FirstSuited(RewardType type) const
{
    const std::vector<int> own = m_player.OwnVehicles();
    const auto suited = std::ranges::find_if(own, [=, this](int vehicle) { return Suits(vehicle, type); });
    return suited != own.end() ? std::optional(*suited) : std::nullopt;
}

void AdRewards::StartWatching(int reward)
{
    // An earlier end stays. After a watch from 100 to 130, a new start at 200 makes the length
    // -70, so Take refuses until the video has ended again.
    WatchOf(reward).Set("start", m_books.Now);
    Save();
}

void AdRewards::EndWatching(int reward, bool isComplete)
{
    Json& watch = WatchOf(reward);
    // An end without a start is ignored and not saved.
    if (!watch["start"].IsNumber())
        return;
    watch.Set("end", m_books.Now);
    watch.Set("isComplete", isComplete);
    Save();
}

Json& AdRewards::WatchOf(int reward) { return m_state.At("watches").At(std::to_string(reward)); }

const Json& AdRewards::WatchedFor(int reward) const
{
    const Json& watches = m_state["watches"];
    const Json& forced = watches[std::to_string(ForcedVideo)];
    // Once the forced video has ended, its times count for each reward of the battle, before those
    // of the reward's own video.
    return forced["end"].IsNumber() ? forced : watches[std::to_string(reward)];
}

void AdRewards::Save() { m_books.Store.Run("UPDATE battles SET rewards = ? WHERE id = ?", m_state.Write(), m_battle); }

}
