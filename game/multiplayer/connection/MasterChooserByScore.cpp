/*
 * Rates room players by the sum of their factor scores and chooses a master among them. Choosing
 * from a list repeats the comparison of two players along it, and that comparison uses the sums.
 * The factors are fetched anew for each rating, so a changed set takes effect at the next call.
 */
#include "game/interfaces/multiplayer/MasterChooserByScore.h"

#include "engine/rooms/RoomPlayer.h"
#include "game/interfaces/multiplayer/IMasterChooseFactors.h"
#include "game/interfaces/multiplayer/MasterChooseFactor.h"

using namespace engine;

namespace KV::NET::Master
{
int MasterChooserByScore::GetScores(const RoomPlayer& player) const
{
    int scores = 0;
    for (const MasterChooseFactor& factor : m_factors->GetFactors())
        scores += factor.GetScores(player);
    return scores;
}

OrderedMap<std::string, int> MasterChooserByScore::GetFactorsValue(const RoomPlayer& player) const
{
    OrderedMap<std::string, int> values;
    for (const MasterChooseFactor& factor : m_factors->GetFactors())
        if (std::optional<int> value = factor.GetValueFactor(player))
            values.Set(factor.Key(), *value);
    return values;
}

int MasterChooserByScore::GetScores(const std::string& factor, const RoomPlayer& player) const
{
    const std::vector<MasterChooseFactor>& factors = m_factors->GetFactors();
    // The search runs from the back, so of several factors with the same key the last one gives
    // the score.
    auto last = std::ranges::find(factors.rbegin(), factors.rend(), factor, &MasterChooseFactor::Key);
    return last == factors.rend() ? 0 : last->GetScores(player);
}

MasterBest MasterChooserByScore::Choose(const RoomPlayer& player1, const RoomPlayer& player2) const
{
    int first = GetScores(player1);
    int second = GetScores(player2);
    if (first == second)
        return MasterBest::Both;
    return first > second ? MasterBest::First : MasterBest::Second;
}

int MasterChooserByScore::Choose(const std::vector<Ref<RoomPlayer>>& players) const
{
    // The first player stands in as the current master. An empty list gives -1.
    return players.empty() ? -1 : Choose(players, *players.front(), -1);
}

int MasterChooserByScore::Choose(
    const std::vector<Ref<RoomPlayer>>& players, const RoomPlayer& currentMaster, int ignoreId) const
{
    const RoomPlayer* best = &currentMaster;
    // Only a strictly higher score replaces the best, so the current master keeps its place on a
    // tie. With 30 for the master and 30, 50, 50 for the others, the first player with 50 wins.
    for (const Ref<RoomPlayer>& player : players)
        if (player->actor != ignoreId && Choose(*best, *player) == MasterBest::Second)
            best = &*player;
    return best->actor;
}
}
