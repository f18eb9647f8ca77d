#pragma once

#include "engine/input/InputPlayer.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/World.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "game/interfaces/vehicles/UnitOptions.h"
#include "game/vehicles/control/TankControllerVN.h"
#include "tests/fakes/FakeService.h"
#include "tests/game/road/BattleTest.h"

/// A real battle on a flat, empty map, with three enemy bots and two allied ones that wait far away and do nothing.
class ArenaTest : public BattleTest
{
public:
    static constexpr int Dustfinch = 1, Tinhorn = 2, Millstone = 3, Brushfox = 4, Kettle = 5, Twinfork = 6;
    static constexpr int Saltfox = 7, Hayfork = 8, Grindstone = 9, Goldpan = 10;

    /// An edit of the server's table "rules".
    static void OwnAllCars(engine::Json& rules);

protected:
    ArenaTest();

    /// Lays this description over the car's battle template. Call it before Begin.
    void ExtendCar(int unitId, const std::string& description);
    /// Leads the player into the battle with this car, up to its start.
    void Begin(int unitId);

    KV::TankControllerVN& Car() const { return *m_car; }
    KV::IUnitBehaviour& Enemy(int index = 0) const { return *m_enemies.at(index); }
    KV::IUnitBehaviour& Friend() const { return *m_friends.at(0); }
    float Speed() const { return Car().LocalVelocity().z; }
    static int DamageTaken(const KV::IUnitBehaviour& unit) { return unit.HPSystem()->MaxArmor() - HitPoints(unit); }
    static void MakeTough(KV::IUnitBehaviour& unit) { unit.HPSystem()->SetArmor(100'000, -1, 0, false); }

    /// Makes an object from a template's text.
    static engine::Ref<engine::SceneObject> Create(const std::string& description);
    static engine::Ref<engine::SceneObject> Wall(engine::Vec3 centre, engine::Vec3 size);
    static engine::Ref<FakeListener> Listen(KV::ISender& sender);
    /// Game time until the condition holds; 30 s when it never does.
    double SecondsUntil(const std::function<bool()>& reached);

private:
    engine::Ref<KV::TankControllerVN> m_car;
    std::vector<Unit> m_enemies, m_friends;
};
