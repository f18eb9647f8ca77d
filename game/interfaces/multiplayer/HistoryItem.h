#pragma once

namespace KV
{
/// The state of a vehicle that its owner streams besides the pose: 19 bytes on the wire.
struct HistoryItem
{
    float Turret = 0;   // degrees, as the next one
    float Cannon = 0;
    float WheelTurn = 0;
    int HP = 0;
    float RoF = 0;   // Setting::RPM
    float DefDmgAbsorp = 0;   // DefaultDamageAbsorption
    float DmgAbsorp = 0;   // DamageAbsorption
    float DmgAbsorpProb = 0;   // DamageAbsorptionProbability
    bool IsDestroyed = false;
    int Ping = 0;   // these two don't travel
    int SendRate = 0;

    std::vector<uint8_t> Serialize() const;
    /// Returns none for a record of another size and for numbers that are not finite.
    static std::optional<HistoryItem> Deserialize(std::span<const uint8_t> bytes);
};
}
