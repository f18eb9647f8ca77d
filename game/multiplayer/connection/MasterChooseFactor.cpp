/*
 * Turns one integer property of a room player into a score through a table of values and scores.
 * The factor's type decides whether the table is matched exactly or read as a row of thresholds. A
 * player without an int under the key scores 0.
 */
#include "game/interfaces/multiplayer/MasterChooseFactor.h"

#include "engine/base/Log.h"
#include "engine/rooms/RoomPlayer.h"

using namespace engine;

namespace KV::NET::Master
{
MasterChooseFactor::MasterChooseFactor(std::string key, std::map<int, int> valuesScores, TypeFactor typeFactor)
    : m_key(std::move(key)),
      m_valuesScores(std::move(valuesScores)),
      m_typeFactor(typeFactor)
{
}

int MasterChooseFactor::GetScores(const RoomPlayer& player) const
{
    std::optional<int> value = GetValueFactor(player);
    return value ? GetScores(*value) : 0;
}

int MasterChooseFactor::GetScores(int value) const
{
    if (m_typeFactor == TypeFactor::SingleValue)
    {
        auto found = m_valuesScores.find(value);
        return found == m_valuesScores.end() ? 0 : found->second;
    }
    // Takes the last threshold that is not above the value. With {0, 0}, {256, 10}, {512, 20} a
    // value of 300 finds 512 and steps back to 256, which gives 10.
    auto above = m_valuesScores.upper_bound(value);
    return above == m_valuesScores.begin() ? 0 : std::prev(above)->second;
}

std::optional<int> MasterChooseFactor::GetValueFactor(const RoomPlayer& player) const
{
    Value value = player.properties.Get(m_key);
    return value.Is<int>() ? std::optional(value.As<int>()) : std::nullopt;
}

void MasterChooseFactor::PrintDebug() const
{
    std::string text = m_key + "\n" + NameOf(m_typeFactor) + "\n";
    for (auto [value, score] : m_valuesScores)
        text += std::to_string(value) + " " + std::to_string(score) + "\n";
    Log::Error(text);
}
}
