/*
 * Checks the records that describe a vehicle outside the garage: the binary spawn record, the
 * upgrades from a player's profile and the catalogue entry. Spawn records are built by Example(),
 * turned into bytes and read back, and damaged bytes must give no record at all. The two JSON
 * records are read leniently where a key is missing or unknown, which these tests pin down case by
 * case.
 */
#include "engine/base/text/Json.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/VehicleInfo.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class VehicleRecordsTest : public EngineTest
{
protected:
    static Json Parsed(const char* text) { return *Json::Parse(text); }
};

// Gives the fields mostly different values, so that two of them swapped on the way through the
// bytes would show. No vehicle is attached, so the absorption values are kept in the record
// itself.
TankData Example()
{
    TankData data;
    data.SetPlayerID(1);
    data.playerLevel = 7;
    data.newbie = true;
    data.socialPlatform = SocialPlatform::Odnoklassniki;
    data.socialUID = "Я1";
    data.maxArmor = 1234;
    data.armor = 1200;
    data.attack = 20;
    data.unitId = 3;
    data.movingSpeed = 1;
    data.turretSpeed = 90;
    data.rof = 300;
    data.SetDamageAbsorption(0.25f);
    data.SetDamageAbsorptionProbability(0.5f);
    data.patternId = 20;
    data.decalId = 30;
    data.wheelId = 40;
    data.visualModuleId = 50;
    data.innerId = -901;
    data.batteringDamage = 120;
    return data;
}
}

TEST_F(VehicleRecordsTest, ASpawnRecordTravelsWhole)
{
    std::vector<uint8_t> bytes = TankData::Serialize(Example());
    // The default record below takes 76 bytes with an empty social id; "Я1" adds three, two for
    // the letter in UTF-8 and one for the digit.
    ASSERT_EQ(bytes.size(), 79u);
    auto at = [&](size_t place) { return std::vector<uint8_t>(bytes.begin() + place, bytes.begin() + place + 4); };
    EXPECT_EQ(at(0), (std::vector<uint8_t>{0, 0, 0, 1}));
    // Numbers are written with the high byte first; 3F 80 00 00 is 1.0f, the moving speed.
    EXPECT_EQ(at(24), (std::vector<uint8_t>{0x3F, 0x80, 0, 0}));
    EXPECT_EQ(at(44), (std::vector<uint8_t>{0, 1, 0, 3}));
    // The length of the social id counts bytes, not letters. Its text fills places 52 to 54, so
    // the next field starts at 55.
    EXPECT_EQ(at(48), (std::vector<uint8_t>{0, 0, 0, 3}));
    EXPECT_EQ(at(55), (std::vector<uint8_t>{0, 0, 0, 20}));   // patternId, after the three bytes of the social id

    Ref<TankData> copy = TankData::Deserialize(bytes);
    ASSERT_TRUE(copy);
    EXPECT_EQ(TankData::Serialize(*copy), bytes);
    EXPECT_EQ(copy->socialUID, "Я1");
    EXPECT_EQ(copy->innerId, -901);
    EXPECT_EQ(copy->DamageAbsorption(), 0.25f);
    EXPECT_EQ(TankData::Serialize(TankData()).size(), 76u);
}

TEST_F(VehicleRecordsTest, ABadSpawnRecordIsDroppedWhole)
{
    std::vector<uint8_t> bytes = TankData::Serialize(Example());
    // Every shorter prefix is tried, from no bytes up to 78, so a cut inside any field is met.
    for (size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(TankData::Deserialize({bytes.data(), size})) << size;

    std::vector<uint8_t> longer = bytes;
    longer.push_back(0);
    EXPECT_FALSE(TankData::Deserialize(longer));
    for (uint8_t first : {0x7F, 0xFF})   // an oversized and a negative length
    {
        // Only the high byte of the length changes: 0x7F000003 is far beyond the record's end, and
        // 0xFF000003 is negative as a signed number.
        bytes[48] = first;
        EXPECT_FALSE(TankData::Deserialize(bytes));
    }
}

TEST_F(VehicleRecordsTest, DamageTimesOfAVehicleThatNobodyDescribedAreZero)
{
    TankData data;
    // Without a vehicle the set value is not kept, unlike the damage absorption, which the record
    // carries itself.
    data.SetDebuffTimeCutter(5);
    EXPECT_EQ(data.DebuffTimeCutter(), 0);
}

TEST_F(VehicleRecordsTest, UpgradesAreReadFromTheProfile)
{
    // Level keys match in any case. "wings" is no module and "many" is no number, so both are
    // dropped and two levels remain; asking for a missing one gives 0.
    Ref<VehicleUpgrades> upgrades = VehicleUpgrades::FromDictionary(Parsed(
        R"({"tankId": 12, "status": 3, "awaitedModule": "Cannon", "moduleReadyTime": 1.7e9, "moduleLevels": {"cannon": 3, "ARMOR": 1, "wings": 2, "Tracks": "many"}})"));
    EXPECT_EQ(upgrades->vehicleId, 12);
    EXPECT_EQ(upgrades->Status(), Status::Bought);
    EXPECT_EQ(upgrades->awaitedModule, ModuleType::Cannon);
    EXPECT_EQ(upgrades->moduleReadyTime, 1.7e9);
    EXPECT_EQ(upgrades->GetModuleLevel(ModuleType::Cannon), 3);
    EXPECT_EQ(upgrades->GetModuleLevel(ModuleType::Armor), 1);
    EXPECT_EQ(upgrades->GetModuleLevel(ModuleType::Tracks), 0);
    EXPECT_EQ(upgrades->ModuleLevels().Count(), 2u);

    upgrades = VehicleUpgrades::FromDictionary(Parsed(R"({"awaitedModule": "cannon"})"));
    EXPECT_EQ(upgrades->awaitedModule, ModuleType::None);   // case-sensitive, unlike the level keys
    EXPECT_EQ(upgrades->Status(), Status::Locked);
}

TEST_F(VehicleRecordsTest, ACatalogueRecordIsWrittenAsItWasRead)
{
    VehicleInfo info;
    info.LoadFromDictionary(Parsed(
        R"({"id": 4, "hidden": 2, "vip": 0, "baseArmor": 125, "price": {"currency": "Gold", "value": 7}, "cannonUpgrades": [{"primaryGain": 2.5}, {"primaryGain": 5, "secondaryGain": 1}]})"));
    // Flags arrive as numbers, and 2 counts as true just like 1.
    EXPECT_TRUE(info.isHidden);
    EXPECT_FALSE(info.isVip);
    // The highest level is the number of listed upgrades, so a module without a list has 0.
    EXPECT_EQ(info.GetMaxUpgradeLevel(ModuleType::Cannon), 2);
    EXPECT_EQ(info.GetMaxUpgradeLevel(ModuleType::Tracks), 0);

    // The fraction is cut off when written, not rounded, which would give 126.
    info.baseArmor = 125.7f;
    Json written = info.ToDictionary();
    EXPECT_EQ(written["baseArmor"].Int(), 125);
    EXPECT_EQ(written["price"]["value"].Int(), 7);
    EXPECT_EQ(written["cannonUpgrades"].Items()[1]["secondaryGain"].Number(), 1);
    EXPECT_EQ(written["tracksUpgrades"].Count(), 0u);

    Json source = Parsed(R"({"armorUpgrades": [{"primaryGain": 2, "price": 9}]})");
    // Loading changes the dictionary it is given, so a caller who still needs the source must keep
    // a copy.
    info.LoadFromDictionary(source);
    EXPECT_EQ(source["armorUpgrades"], info.ToDictionary()["armorUpgrades"]);   // rewritten without "price"
    EXPECT_THROW(info.LoadFromDictionary(Parsed(R"({"armorUpgrades": [5]})")), std::invalid_argument);
}
