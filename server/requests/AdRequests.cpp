#include "game/interfaces/progression/RewardType.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/battles/AdRewards.h"
#include "server/requests/Routes.h"

using namespace engine;
using Http::Error;
using KV::DataKey;
using KV::RewardType;

namespace server
{

namespace
{

void StartWatching(Exchange& exchange)
{
    const int reward = exchange.Whole("rewardId");
    AdRewards::With(exchange.Books, exchange.Player(), reward).StartWatching(reward);
}

void EndWatching(Exchange& exchange)
{
    const int reward = exchange.Whole("rewardId");
    AdRewards::With(exchange.Books, exchange.Player(), reward).EndWatching(reward);
}

void ShortenUpgrade(Vehicle vehicle, int64_t seconds)
{
    Json& record = vehicle.Edit();
    record.Set("moduleReadyTime", record["moduleReadyTime"].Whole() - seconds);
}

void Give(Exchange& exchange, const Json& reward, const AdRewards& rewards)
{
    const Books& books = exchange.Books;
    Player& player = exchange.Player();
    int value = reward["value"].Int();
    const RewardType type = Parse<RewardType>(reward["type"].Text()).value_or(RewardType::None);

    /// The vehicle that the request names, for rewards that improve one.
    auto vehicle = [&] {
        const int id = exchange.Whole("tankId");
        Require(player.Owns(id), Error::ADVERTISIGN_NEED_TANK);
        Require(rewards.Suits(id, type), Error::ADVERTISIGN_DATA_DONT_ACCESS);
        return player.VehicleToChange(id);
    };
    switch (type)
    {
    case RewardType::Money:
        return player.Earn(Amount(Json::Object({{"currency", reward["entity"]}, {"value", value}})));
    case RewardType::LastBattleExtraValue:
        player.Earn({KV::CurrencyType::Silver, reward["calculated"]["silver"].Whole()});
        return player.EarnExperience(reward["calculated"]["exp"].Whole());
    case RewardType::Vip:
        return player.AddPremium(value, books.Now);
    case RewardType::Delivery:
        return ShortenUpgrade(vehicle(), value);
    case RewardType::Ammunition:
        return vehicle().AddShells(books.Content.Goods, Item::GoldShells, value);
    case RewardType::Camouflage:
        return vehicle().ProlongItems(KV::ConsumableSlotType::Camouflages, value);
    case RewardType::Decal:
        return vehicle().ProlongItems(KV::ConsumableSlotType::BodyKits, value);
    default:
        throw Refusal{Error::ADVERTISIGN_AWARD_RECEIVED_OR_INTERNET};
    }
}

void GetReward(Exchange& exchange)
{
    const int reward = exchange.Whole("rewardId");
    AdRewards rewards = AdRewards::With(exchange.Books, exchange.Player(), reward);
    Give(exchange, rewards.Take(reward), rewards);
    exchange.Answer.Set("adsWatches", rewards.WatchesLeft());
}

}

void AddAdRequests(Routes& routes)
{
    routes.Add(DataKey::AdsWatchingStart, StartWatching);
    routes.Add(DataKey::AdsWatchingEnd, EndWatching);
    routes.Add(DataKey::AdsGetReward, GetReward);
}

}
