/*
 * Builds the factors for choosing a master from a JSON list, and hands out those of another source
 * while it has none of its own.
 */
#include "game/interfaces/multiplayer/MasterChooseFactorsFromJson.h"

#include "game/core/json/Extract.h"
#include "game/multiplayer/connection/MasterChooseFactorsTest.h"

using namespace engine;

namespace KV::NET::Master
{
namespace
{
std::map<int, int> ReadScores(const Json& list)
{
    std::map<int, int> scores;
    for (const Json& entry : list.Items())
    {
        int value = 0;
        int score = 0;
        // An entry counts only with both numbers. A repeated value keeps its last score.
        if (Extract(entry, "value", value, true) && Extract(entry, "score", score, true))
            scores[value] = score;
    }
    return scores;
}
}

void MasterChooseFactorsFromJson::SetFactors(const Json& list)
{
    // An empty list leaves the earlier factors in force.
    if (list.Items().empty())
        return;
    m_factors.clear();
    for (const Json& entry : list.Items())
    {
        std::optional<TypeFactor> type = Parse<TypeFactor>(entry["type"].Text());
        if (type && entry["factor"].IsText() && ExtractOrDefault(entry, "isActive", false))
            m_factors.emplace_back(entry["factor"].Text(), ReadScores(entry["valuesScores"]), *type);
    }
}

const std::vector<MasterChooseFactor>& MasterChooseFactorsFromJson::GetFactors()
{
    // This also covers a list without a usable entry, as SetFactors has cleared the old factors by
    // then.
    return m_factors.empty() ? m_altFactors->GetFactors() : m_factors;
}
}
