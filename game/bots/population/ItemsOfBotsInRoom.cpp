/*
 * Stores bots' numbers and lists in the properties of the current room. Each change reads the
 * whole record, edits a local copy and writes the whole record back. ReadMap and ReadLists check
 * what they read, so the other methods can rely on counts that fit the array. Outside a room reads
 * give empty records and writes are dropped.
 */
#include "game/bots/population/ItemsOfBotsInRoom.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"

using namespace engine;

namespace KV::Bot::Photon
{
namespace
{
ValueMap AsProperty(const OrderedMap<int, int>& numbers)
{
    ValueMap map;
    for (const auto& [botId, number] : numbers)
        map.Set(botId, number);
    return map;
}

std::string LinesOf(const OrderedMap<int, int>& numbers)
{
    std::string text;
    for (const auto& [botId, number] : numbers)
        text += Format("  {0}: {1}\n", botId, number);
    return text;
}

void LogMalformed(const std::string& key)
{
    Log::Warning("The room property " + key + " is malformed and was skipped");
}
}

void ItemsOfBotsInRoom::Save(int botId, int value, const std::string& key)
{
    NumberByBot values = ReadMap(key);
    values.Set(botId, value);
    Write({{key, AsProperty(values)}});
}

std::optional<int> ItemsOfBotsInRoom::Get(int botId, const std::string& key) const
{
    NumberByBot values = ReadMap(key);
    return values.Has(botId) ? std::optional(values.At(botId)) : std::nullopt;
}

void ItemsOfBotsInRoom::Save(
    int botId, const std::vector<int>& items, const std::string& counterKey, const std::string& arrayKey)
{
    Lists lists = ReadLists(counterKey, arrayKey);
    // Creates the entry with 0 for a new bot, so SegmentOf finds its place in the map's order
    // before the items go in.
    int& count = lists.counts[botId];
    // Adding the count puts new items behind the bot's old ones. With counts 2 and 1 and items 7,
    // 8, 9, saving 5 for the first bot gives 7, 8, 5, 9 and counts 3 and 1.
    lists.items.insert(lists.SegmentOf(botId) + count, items.begin(), items.end());
    count += int(items.size());
    // Counts and items go out in one call because neither can be read without the other.
    Write({{counterKey, AsProperty(lists.counts)}, {arrayKey, lists.items}});
}

void ItemsOfBotsInRoom::Clear(int botId, const std::string& counterKey, const std::string& arrayKey)
{
    Lists lists = ReadLists(counterKey, arrayKey);
    auto segment = lists.SegmentOf(botId);
    // The exchange yields the old count for the erase and leaves 0 behind. The bot keeps its
    // entry, and a bot without one gains an empty entry.
    lists.items.erase(segment, segment + std::exchange(lists.counts[botId], 0));
    Write({{counterKey, AsProperty(lists.counts)}, {arrayKey, lists.items}});
}

std::optional<std::vector<int>> ItemsOfBotsInRoom::Get(
    int botId, const std::string& counterKey, const std::string& arrayKey) const
{
    Lists lists = ReadLists(counterKey, arrayKey);
    auto segment = lists.SegmentOf(botId);
    // An empty list with other bots' items behind it passes this check and comes back as an empty
    // vector.
    if (!lists.counts.Has(botId) || segment == lists.items.end())
        return std::nullopt;
    return std::vector(segment, segment + lists.counts.At(botId));
}

std::vector<int>::iterator ItemsOfBotsInRoom::Lists::SegmentOf(int botId)
{
    auto segment = items.begin();
    for (const auto& [id, count] : counts)
    {
        if (id == botId)
            break;
        segment += count;
    }
    return segment;
}

Value ItemsOfBotsInRoom::Property(const std::string& key) const
{
    Ref<Room> room = m_rooms->CurrentRoom();
    return room ? room->Properties().Get(key) : Value();
}

ItemsOfBotsInRoom::NumberByBot ItemsOfBotsInRoom::ReadMap(const std::string& key) const
{
    Value property = Property(key);
    // A missing property is a valid empty record. A wrong type, or a single entry that is not a
    // pair of ints, discards the whole map.
    bool isSound = property.IsEmpty() || property.Is<ValueMap>();
    NumberByBot numbers;
    for (const auto& [botId, number] : property.Or(ValueMap()))
    {
        isSound &= botId.Is<int>() && number.Is<int>();
        numbers.Set(botId.Or(0), number.Or(0));
    }
    if (isSound)
        return numbers;
    LogMalformed(key);
    return {};
}

ItemsOfBotsInRoom::Lists ItemsOfBotsInRoom::ReadLists(const std::string& counterKey, const std::string& arrayKey) const
{
    Lists lists{ReadMap(counterKey), Property(arrayKey).Or(std::vector<int>())};
    // 64 bits, so that large counts cannot overflow the sum.
    int64_t counted = 0;
    for (const auto& [botId, count] : lists.counts)
    {
        counted += count;
        // Counts 2 and 3 with 4 items fail at the second bot, as 5 exceeds 4. This keeps the
        // iterators of SegmentOf inside the array.
        if (count < 0 || counted > std::ssize(lists.items))
        {
            LogMalformed(arrayKey);
            return {};
        }
    }
    // Drops items that no count covers, so that the end of the counted items is the end of the
    // array.
    lists.items.resize(counted);
    return lists;
}

void ItemsOfBotsInRoom::Write(const ValueMap& changes)
{
    if (Ref<Room> room = m_rooms->CurrentRoom())
        room->SetProperties(changes);
}

void ItemsOfBotsInRoom::PrintDebug(
    const std::string& header, const std::string& counterKey, const std::string& arrayKey) const
{
    Lists lists = ReadLists(counterKey, arrayKey);
    std::string text = header + "\nCOUNT ITEMS FROM " + counterKey + "\n" + LinesOf(lists.counts) +
        "\nUSED ITEMS FROM " + arrayKey + ": ";
    for (int item : lists.items)
        text += std::to_string(item) + "; ";
    Log::Error(text);
}

void ItemsOfBotsInRoom::PrintDebug(const std::string& header, const std::string& key) const
{
    Log::Error(header + "\nITEMS FROM " + key + "\n" + LinesOf(ReadMap(key)));
}
}
