/*
 * Packs a vehicle's state into a fixed-length little-endian record and unpacks it again. Both
 * directions visit the fields in the same order, so a change to one needs the same change in the
 * other and in the record size.
 */
#include "game/interfaces/multiplayer/HistoryItem.h"

#include "game/multiplayer/connection/HalfFloat.h"
#include "game/multiplayer/events/WireBytes.h"

namespace KV
{
namespace
{
// Seven half floats of 2 bytes, the 4-byte HP and one byte for the flag: 14 + 4 + 1 = 19.
constexpr size_t stateRecordSize = 19;
constexpr float absorptionScale = 1000;   // keeps small fractions precise in a half float
}

std::vector<uint8_t> HistoryItem::Serialize() const
{
    WireWriter to;
    auto putHalf = [&](float value) { to.Put(ToHalf(value), std::endian::little); };
    for (float value : {Turret, Cannon, WheelTurn})
        putHalf(value);
    to.Put(HP, std::endian::little);
    putHalf(RoF);
    for (float fraction : {DefDmgAbsorp, DmgAbsorp, DmgAbsorpProb})
        putHalf(fraction * absorptionScale);
    to.PutByte(IsDestroyed);
    return to.Take();
}

std::optional<HistoryItem> HistoryItem::Deserialize(std::span<const uint8_t> bytes)
{
    WireReader from(bytes);
    auto takeHalf = [&] {
        float value = FromHalf(from.Take<uint16_t>(std::endian::little));
        // A half float can hold infinity or NaN. One such value spoils the whole record, so none
        // reaches the angles or the settings.
        if (!std::isfinite(value))
            from.Refuse();
        return value;
    };
    HistoryItem item;
    for (float* value : {&item.Turret, &item.Cannon, &item.WheelTurn})
        *value = takeHalf();
    item.HP = from.Take<int>(std::endian::little);
    item.RoF = takeHalf();
    for (float* fraction : {&item.DefDmgAbsorp, &item.DmgAbsorp, &item.DmgAbsorpProb})
        *fraction = takeHalf() / absorptionScale;
    item.IsDestroyed = from.TakeByte() != 0;
    // The length is compared as well, because the reads above would not touch surplus bytes at the
    // end.
    return from.IsBad() || bytes.size() != stateRecordSize ? std::nullopt : std::optional(item);
}
}
