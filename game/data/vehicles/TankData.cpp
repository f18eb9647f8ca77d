/*
 * Describes a vehicle as it enters battle and turns that description into bytes and back. The
 * constructor takes its numbers from the settings, and Serialize and Deserialize have to agree on
 * the order and width of every value. Some parameters live in the attached unit's settings when
 * there is one, and in the record's own fields otherwise. Deserialize fills those own fields
 * directly, and the getters read them when no unit is attached.
 */
#include "game/interfaces/data/TankData.h"

#include "engine/base/Log.h"
#include "engine/roomservice/RoomCodec.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/social/SocialPlatform.h"

using namespace engine;

namespace KV
{
// Takes the maximum of each setting, not the current value, so the vehicle starts with full armor.
// The unit must not be null, and parameters must hold every setting read here. Since armor is
// initialised from maxArmor, maxArmor has to stay declared before armor in the class.
TankData::TankData(int playerLevel, bool newbie, KV::SocialPlatform socialPlatform, std::string socialUID,
    const Settings& parameters, int patternId, int decalId, int innerId, int wheelId, int visualModuleId,
    Ref<IUnitBattle> unitBattle)
    : playerLevel(playerLevel),
      newbie(newbie),
      socialPlatform(socialPlatform),
      socialUID(std::move(socialUID)),
      patternId(patternId),
      decalId(decalId),
      wheelId(wheelId),
      visualModuleId(visualModuleId),
      maxArmor(Cut(parameters[Setting::HP]->Max())),
      armor(maxArmor),
      attack(Cut(parameters[Setting::Damage]->Max())),
      unitId(unitBattle->ID()),
      movingSpeed(parameters[Setting::MovingSpeed]->Max()),
      turretSpeed(parameters[Setting::TurretSpeed]->Max()),
      rof(parameters[Setting::RPM]->Max()),
      batteringDamage(parameters[Setting::BatteringDamage]->Max()),
      innerId(innerId),
      m_unitBattle(unitBattle)
{
}

// The unit's setting takes precedence, and own is used only without a unit.
float TankData::Parameter(Setting name, float own) const
{
    return m_unitBattle ? m_unitBattle->Settings()[name]->Current() : own;
}

// With a unit, own is left untouched. Without a unit and with a null own, the value is dropped.
void TankData::SetParameter(Setting name, float value, float* own)
{
    if (m_unitBattle)
        m_unitBattle->Settings().Set(name, New<Clamper>(value));
    else if (own)
        *own = value;
}

float TankData::DamageAbsorption() const { return Parameter(Setting::DamageAbsorption, m_damageAbsorption); }

void TankData::SetDamageAbsorption(float value) { SetParameter(Setting::DamageAbsorption, value, &m_damageAbsorption); }

float TankData::DamageAbsorptionProbability() const
{
    return Parameter(Setting::DamageAbsorptionProbability, m_damageAbsorptionProbability);
}

void TankData::SetDamageAbsorptionProbability(float value)
{
    SetParameter(Setting::DamageAbsorptionProbability, value, &m_damageAbsorptionProbability);
}

// There is no own field behind this parameter: without a unit it reads as 0, even after
// SetDebuffTimeCutter(0.5).
float TankData::DebuffTimeCutter() const { return Parameter(Setting::DebuffTimeCutter, 0); }

void TankData::SetDebuffTimeCutter(float value) { SetParameter(Setting::DebuffTimeCutter, value, nullptr); }

// The order of the writes is the format, so any change here needs the same change in Deserialize.
std::vector<uint8_t> TankData::Serialize(const TankData& data)
{
    FrameWriter to;
    for (int number : {data.m_playerId, data.playerLevel, data.maxArmor, data.armor, data.attack, data.unitId})
        to.Int(number);
    // The two absorption values go through their getters, so an attached unit's current values are
    // the ones written.
    for (float number :
        {data.movingSpeed, data.turretSpeed, data.rof, data.DamageAbsorption(), data.DamageAbsorptionProbability()})
        to.Float(number);
    to.Short(data.newbie);
    to.Short(uint16_t(data.socialPlatform));
    // The length in bytes precedes the text, so the reader knows where the text ends.
    to.Int(int(data.socialUID.size()));
    to.Raw(data.socialUID);
    for (int number : {data.patternId, data.decalId, data.innerId, data.wheelId, data.visualModuleId})
        to.Int(number);
    to.Float(data.batteringDamage);
    return {to.Bytes().begin(), to.Bytes().end()};
}

Ref<TankData> TankData::Deserialize(std::span<const uint8_t> bytes)
{
    FrameReader from({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    Ref<TankData> data = New<TankData>();
    for (int* number :
        {&data->m_playerId, &data->playerLevel, &data->maxArmor, &data->armor, &data->attack, &data->unitId})
        *number = from.Int();
    for (float* number : {&data->movingSpeed, &data->turretSpeed, &data->rof, &data->m_damageAbsorption,
             &data->m_damageAbsorptionProbability})
        *number = from.Float();
    // Only 1 is read as true; any other number gives false.
    data->newbie = from.Short() == 1;
    // Goes through int16_t to restore the sign: -1 is written as 65535 and comes back as -1.
    data->socialPlatform = SocialPlatform(int16_t(from.Short()));
    data->socialUID = from.Raw(size_t(from.Int()));   // a negative length wraps and fails the read
    for (int* number : {&data->patternId, &data->decalId, &data->innerId, &data->wheelId, &data->visualModuleId})
        *number = from.Int();
    data->batteringDamage = from.Float();

    // Checked once, after all the reads, so a partly filled record is never returned. A malformed
    // one is logged with its size and gives an empty reference.
    if (from.HasEndedWell())
        return data;
    Log::Warning("a vehicle's spawn record of " + std::to_string(bytes.size()) + " bytes is malformed");
    return {};
}
}
