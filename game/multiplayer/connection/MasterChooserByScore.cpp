#include "game/interfaces/multiplayer/MasterChooserByScore.h"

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
        values.Set(factor.Key(), factor.GetValueFactor(player));
    return values;
}
}
