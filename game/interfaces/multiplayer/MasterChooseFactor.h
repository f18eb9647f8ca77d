#pragma once

#include "engine/base/Enum.h"

#include <map>

namespace engine
{
struct RoomPlayer;
}

namespace KV::NET::Master
{
/// What the numbers of a factor are: lower ends of ranges, or single values.
ENGINE_ENUM(TypeFactor, Range = 0, SingleValue = 1)

/// One rule that scores a player as master, by one of the properties that the player publishes.
class MasterChooseFactor
{
public:
    using TypeFactor = Master::TypeFactor;

    MasterChooseFactor(std::string key, std::map<int, int> valuesScores, TypeFactor typeFactor);

    const std::string& Key() const { return m_key; }
    int GetScores(const engine::RoomPlayer& player) const;   // 0 without that property
    int GetScores(int value) const;
    std::optional<int> GetValueFactor(const engine::RoomPlayer& player) const;   // none without that property
    void PrintDebug() const;

private:
    std::string m_key;
    std::map<int, int> m_valuesScores;
    TypeFactor m_typeFactor;
};
}
