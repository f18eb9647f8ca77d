#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/data/IUnitData.h"

namespace KV
{
class Settings;
enum class Setting : int;
enum class SocialPlatform : int;

/// The spawn record of a player's or bot's vehicle, sent to all clients of the room. UnitBattle is not transmitted:
/// each client looks it up by unitId.
class TankData final : public engine::Object, public virtual IUnitData
{
public:
    TankData() = default;
    TankData(int playerLevel, bool newbie, SocialPlatform socialPlatform, std::string socialUID,
        const Settings& parameters, int patternId, int decalId, int innerId, int wheelId, int visualModuleId,
        engine::Ref<IUnitBattle> unitBattle);

    int playerLevel = 0;
    bool newbie = false;
    SocialPlatform socialPlatform = {};
    std::string socialUID;
    int patternId = 0;   // this and the next three are consumable ids; below 1 means none
    int decalId = 0;
    int wheelId = 0;
    int visualModuleId = 0;
    int maxArmor = 0;
    int armor = 0;
    int attack = 0;
    int unitId = 0;
    float movingSpeed = 0;
    float turretSpeed = 0;
    float rof = 0;
    float batteringDamage = 0;
    int innerId = 0;   // the owner's id at the game server; a bot's is negative

    int PlayerID() const override { return m_playerId; }   // in the room
    void SetPlayerID(int id) { m_playerId = id; }
    int PlayerLevel() const override { return playerLevel; }
    engine::Ref<IUnitBattle> UnitBattle() const override { return m_unitBattle; }
    void SetUnitBattle(engine::Ref<IUnitBattle> unit) { m_unitBattle = unit; }

    /// These three access the parameters of UnitBattle when it is set.
    float DamageAbsorption() const;
    void SetDamageAbsorption(float value);
    float DamageAbsorptionProbability() const;
    void SetDamageAbsorptionProbability(float value);
    float DebuffTimeCutter() const;
    void SetDebuffTimeCutter(float value);

    static std::vector<uint8_t> Serialize(const TankData& data);
    static engine::Ref<TankData> Deserialize(std::span<const uint8_t> bytes);   // null for malformed bytes

private:
    float Parameter(Setting name, float own) const;
    void SetParameter(Setting name, float value, float* own);

    int m_playerId = 0;
    float m_damageAbsorption = 0;
    float m_damageAbsorptionProbability = 0;
    engine::Ref<IUnitBattle> m_unitBattle;
};
}
