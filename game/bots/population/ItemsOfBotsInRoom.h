#pragma once

#include "engine/base/Value.h"
#include "engine/base/objects/Injected.h"

namespace engine
{
class RoomClient;
}

namespace KV::Bot::Photon
{
/// Keeps the choices of bots in the room's properties, so that the next master can take the bots over.
///
/// A single value per bot is a map from bot id to int. A list per bot is a map from bot id to a count, under the
/// counter key, and one flat array with the items of all bots in the order of that map. A record that is missing or
/// malformed reads as empty, and the next write replaces it.
class ItemsOfBotsInRoom final : public engine::Object
{
public:
    void Save(int botId, int value, const std::string& key);
    std::optional<int> Get(int botId, const std::string& key) const;

    /// Appends to the bot's list.
    void Save(int botId, const std::vector<int>& items, const std::string& counterKey, const std::string& arrayKey);
    void Clear(int botId, const std::string& counterKey, const std::string& arrayKey);
    /// None for a bot without an entry, and for an empty list at the end of the array.
    std::optional<std::vector<int>> Get(int botId, const std::string& counterKey, const std::string& arrayKey) const;

    void PrintDebug(const std::string& header, const std::string& counterKey, const std::string& arrayKey) const;
    void PrintDebug(const std::string& header, const std::string& key) const;

private:
    using NumberByBot = engine::OrderedMap<int, int>;

    struct Lists
    {
        NumberByBot counts;
        std::vector<int> items;

        /// Where the bot's items begin; the end of all counted items for a bot without an entry.
        std::vector<int>::iterator SegmentOf(int botId);
    };

    engine::Value Property(const std::string& key) const;
    NumberByBot ReadMap(const std::string& key) const;
    Lists ReadLists(const std::string& counterKey, const std::string& arrayKey) const;
    void Write(const engine::ValueMap& changes);

    engine::Injected<engine::RoomClient> m_rooms;
};
}
