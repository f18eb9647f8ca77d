#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Json;
}

namespace KV
{
class IDataContainer;
class IProfile;
class Settings;
enum class GlobalMapTypeButton : int;
enum class Setting : int;

/// A production that sells a buff for some time. No relation of UnitsDB::Buff, which it switches on. Its ends are Unix
/// seconds, its lengths seconds.
class Buff final : public engine::Object
{
public:
    Buff(const engine::Json& entry, int id, IDataContainer& dataContainer, IProfile& profile);

    int64_t FirstPrice = 0;   // experience
    int64_t SecondPrice = 0;   // gold
    int64_t ThirdPrice = 0;   // silver
    int64_t Duration = 0;   // in a battle; 0 is all of it
    int64_t TimeOut = 0;
    int64_t TimeWork = 0;
    int64_t CoolDown = 0;   // end of the time in which it works
    int64_t DeathTime = 0;   // end of the wait after it
    int buffId = 0;
    float CountBuff = 0;   // its strength in percent
    std::string iconBuff;
    engine::Ref<Settings> VipSetting;
    Setting TypeBuff;
    GlobalMapTypeButton TypeButton;
    engine::OrderedMap<std::string, float> Localisations;   // text keys and the numbers for them
};
}
