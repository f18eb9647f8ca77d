/*
 * Handles the requests around a rewarded ad: its start, its end and the taking of the reward. Each
 * handler reads the reward's id, gets the matching AdRewards from RewardsWith and leaves the rules
 * to it.
 */
#include "server/Exchange.h"
#include "server/battles/AdRewards.h"
#include "server/requests/Routes.h"

using KV::DataKey;

namespace server
{

namespace
{

AdRewards RewardsWith(Exchange& exchange, int reward)
{
    return AdRewards::With(exchange.Books, exchange.Player(), reward);
}

void StartWatching(Exchange& exchange)
{
    const int reward = exchange.Whole("rewardId");
    RewardsWith(exchange, reward).StartWatching(reward);
}

void EndWatching(Exchange& exchange)
{
    const int reward = exchange.Whole("rewardId");
    // Only the exact text 1 counts as a completed view.
    RewardsWith(exchange, reward).EndWatching(reward, exchange.Fields["isComplete"] == "1");
}

void GetReward(Exchange& exchange)
{
    const int reward = exchange.Whole("rewardId");
    AdRewards rewards = RewardsWith(exchange, reward);
    rewards.Take(reward, exchange.Whole("tankId"));
    // Asked of the same object after Take, so the count is the one that holds once the reward is
    // taken.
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
