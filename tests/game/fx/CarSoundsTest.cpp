/*
 * Plays one battle for each listed car and waits to hear, by clip name, its engine, its shot and
 * the wreck it makes. The test cuts the starting vehicles down to one entry that holds the car,
 * parks both sides under a truce and then changes one thing at a time, so each clip has its own
 * cause.
 */
#include "engine/audio/SoundClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/text/Json.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct CarSounds
{
    int car;
    const char *engine, *shot, *wreck;
};

class CarSoundsTest : public BattleTest, public testing::WithParamInterface<CarSounds>
{
protected:
    void AwaitSound(const std::string& clip)
    {
        // A source that plays at volume 0 isn't heard, so a muted loop can't satisfy the wait.
        const auto isHeard = [&](const Ref<SoundSource>& source) {
            return source->IsPlaying() && source->Volume > 0 && source->Clip->AssetName == clip;
        };
        Await(
            clip, [&] { return std::ranges::any_of(FindAll<SoundSource>(Inactive::Skip), isHeard); }, 8);
    }
};
}

INSTANTIATE_TEST_SUITE_P(, CarSoundsTest,
    testing::Values(CarSounds{7, "Racer", "RacerShot", "RacerExplosion"},
        CarSounds{8, "Turbine", "HeavyRailShot", "RailExplosion"},
        CarSounds{9, "Diesel", "HeavyLongShot", "TruckExplosion"},
        CarSounds{10, "Tuned", "WhistlingRocket", "RocketsExplosion"}));

TEST_P(CarSoundsTest, EngineShotAndWreckAreHeardInABattle)
{
    const CarSounds& expected = GetParam();
    EditTable("rules", [&](Json& rules) {
        std::vector<Json>& vehicles = rules.At("readyPlayer").At("vehicles").Items();
        vehicles.resize(1);   // the bought ones
        vehicles.front().Set("ids", Json::List({Dustfinch, expected.car}));
    });
    SetBots(1);
    EnterBattle(expected.car);
    Truce();
    const Unit enemy = Enemies().at(0);
    Park(Me(), {-6, 0, -2}, 90);
    Park(*enemy, {10, 0, 0});
    // The table holds just the prefix: car 7 waits for RacerIdle here, then for RacerMid and
    // RacerHigh.
    AwaitSound(expected.engine + std::string("Idle"));
    Pointer::Set(0, true);
    AwaitSound(expected.shot);
    Pointer::Set(0, false);

    Place(Me(), {-6, 0, -2}, 0);
    AwaitSound(expected.engine + std::string("Mid"));
    AwaitSound(expected.engine + std::string("High"));
    Kill(Me(), *enemy);
    AwaitSound(expected.wreck);
    Run(1.5);
    Picture("wreck-" + std::to_string(expected.car));
}
