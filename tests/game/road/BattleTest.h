#pragma once

#include "engine/scene/inject/Services.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "tests/game/road/RoadTest.h"

/// A real battle: the whole game with its room service, physics, shipped maps and game server. The waits before the
/// battle are short, and all random numbers are seeded.
///
///     SetBots(1);
///     EnterBattle();
///     Park(*Enemies()[0], {0, 0, 60});
class BattleTest : public RoadTest
{
protected:
    using Unit = engine::Ref<KV::IUnitBehaviour>;

    /// The ready player's cars.
    static constexpr int Dustfinch = 1, Tinhorn = 2, Millstone = 3;

    BattleTest();
    ~BattleTest() override;

    // Set-up, before the game starts

    /// An odd number, since the teams are filled evenly: 3 gives two enemies and an ally. Else the shipped number
    /// holds.
    void SetBots(int count);
    void SetBotLives(int most);   // else three, but never more than the player has cars
    /// Sets a weight for every kind of bot.
    void SetWeight(const std::string& name, engine::Json value);
    void SetRoomTime(int seconds);   // for which the room is open
    /// Sets an entry of a section of the server's options, such as ("GameData", "battleDuration", 20).
    void SetOption(const std::string& section, const std::string& key, engine::Json value);
    /// Makes the server offer Deathmatch alone, so battles are on Dry Basin.
    void SetDeathmatch();
    /// Makes the server offer this map alone, in its own mode.
    void SetMap(const std::string& scene);

    uint64_t seed = 1;

    // The way in and out. These throw when a step doesn't come.

    /// Starts server and game, and leads the player into the hangar.
    void StartInHangar();
    /// Loads the map without the search for players, and waits for the choice of a car. Starts the game if needed.
    void LoadBattle();
    void ChooseCar(int unitId);
    /// LoadBattle and ChooseCar, then waits for the battle's start.
    void EnterBattle(int unitId = Dustfinch);
    /// Gives up as the settings window's box does, and waits for the battle's end.
    void QuitBattle();
    /// From an ended battle, as the end window's button does.
    void ReturnToHangar();
    void Await(const std::string& what, const std::function<bool()>& reached, double seconds = 30);
    /// Also gives it time to fade in.
    void AwaitWindow(KV::KELWindow window, double seconds = 40);

    // The battle

    template<class T> static T& Service() { return *engine::Services::Active().Get<T>(); }
    static KV::IBattleController& Battle() { return Service<KV::IBattleController>(); }
    static KV::IUnitBehaviour& Me() { return *Battle().CurrentUnit(); }
    /// The living vehicles, without the own one.
    static std::vector<Unit> Enemies();
    static std::vector<Unit> Allies();
    static int HitPoints(const KV::IUnitBehaviour& unit);

    /// Puts the vehicle on the ground at this place, at rest, and lets it drive from there.
    static void Place(KV::IUnitBehaviour& unit, engine::Vec3 position, float yaw = 0);
    /// Puts it there and holds it. It still aims and fires.
    static void Park(KV::IUnitBehaviour& unit, engine::Vec3 position, float yaw = 0);
    /// Parks every vehicle where it is and sets the bots' damage to 0. They still aim, fire and hit.
    static void Truce();
    /// Reports a hit to the master, as a shell does. It takes effect with the next batch of hits.
    static void Hit(KV::IUnitBehaviour& victim, KV::IUnitBehaviour& attacker, int damage);
    /// Hits the victim for all its hit points and waits for its death.
    void Kill(KV::IUnitBehaviour& victim, KV::IUnitBehaviour& attacker);

private:
    bool m_isStarted = false;
    int m_logFilter;
};
