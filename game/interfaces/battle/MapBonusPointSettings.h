#pragma once

#include "engine/base/objects/Object.h"

#include <vector>

namespace engine
{
class Json;
}

namespace KV::Dustline
{
struct BuffGenerateProbability
{
    int BuffId = 0;
    int Weight = 0;
};

/// What a group of bonus points gives, and how often.
class MapBonusPointSettings final : public engine::Object
{
public:
    explicit MapBonusPointSettings(const engine::Json& json);
    /// One buff, for the tutorial.
    explicit MapBonusPointSettings(int buffId);

    /// A buff id, drawn by weight. Returns nothing when no buff has a weight.
    std::optional<int> DrawBuff() const;

    int Id = -1;   // of the group, from 1
    float Cd = 0;   // seconds from a pick-up to the next bonus
    std::vector<BuffGenerateProbability> BuffProbabilitys;
};
}
