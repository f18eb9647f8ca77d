/*
 * Takes a test into a real battle and lets it arrange what happens there. The set-up calls edit
 * the shipped content and the server's options, so they belong before StartInHangar, which starts
 * the server, then the game, and enters the hangar. From there on each step sends the message or
 * event that the game's own windows would send and then runs the game until a condition holds; a
 * step that doesn't come ends in an exception that names it. LoadBattle starts the game itself if
 * StartInHangar hasn't run. In the battle, vehicles are moved and hurt directly through their
 * interfaces.
 */
#include "tests/game/road/BattleTest.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Random.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Settings.h"
#include "game/devtools/trials/BattleFigures.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/data/GameMode.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ShellType.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr int noShell = -1;

// Units() is keyed by player id and may hold empty entries. Destroyed vehicles are left out, so a
// list taken before a kill can't be matched by index with one taken after it.
std::vector<Ref<IUnitBehaviour>> OtherUnits(bool areFriends)
{
    Ref<IPlayerListController> players = Services::Active().Get<IPlayerListController>();
    std::vector<Ref<IUnitBehaviour>> units;
    for (const auto& [id, unit] : Services::Active().Get<IBattleController>()->Units())
        if (unit && !unit->IsDestroyed() && !unit->IsMine() &&
            players->AreFriends(id, players->MyPlayerID()) == areFriends)
            units.push_back(unit);
    return units;
}
}

BattleTest::BattleTest()
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 0);   // no reward window over the hangar after a battle
    SetRoomTime(1);
    // A line reaches the other handlers if this one passes it to next; routine errors of bots end
    // here. The destructor has to remove the handler, or it would go on filtering the tests that
    // follow in the same process.
    m_logFilter = Log::AddHandler([](const Log::Line& line, const auto& next) {
        if (!Trials::IsRoutineBotError(line.text))
            next(line);
    });
}

BattleTest::~BattleTest() { Log::RemoveHandler(m_logFilter); }

void BattleTest::SetRoomTime(int seconds)
{
    EditContent("resources/_ProjectContext/MainData.object.json",
        [&](Json& data) { data.At("MainData").Set("timeToCloseRoom", seconds); });
}

void BattleTest::SetOption(const std::string& section, const std::string& key, Json value)
{
    EditTable("options", [&](Json& options) { options.At(section).Set(key, value); });
}

void BattleTest::SetBots(int count)
{
    // Equal limits make the number of bots exact, and 0 switches them off altogether.
    SetOption("BotSettings", "isBotsEnabled", count > 0);
    SetOption("BotSettings", "minBotCount", count);
    SetOption("BotSettings", "maxBotCount", count);
}

// The option counts respawns, and the first life isn't one: a single life is 0 respawns.
void BattleTest::SetBotLives(int most) { SetOption("BotSettings", "numberOfAllowedRespawnsBot", most - 1); }

void BattleTest::SetWeight(const std::string& name, Json value)
{
    EditContent("resources/BattleContext/BotDifficult.assets.json", [&](Json& table) {
        // These are keys of the table, so they must keep its spelling.
        for (const char* kind : {"Target", "Fighter", "Agressor"})
            table.At(kind).At("BotDifficultWeights").Set(name, value);
    });
}

void BattleTest::SetDeathmatch() { serverOptions.Deathmatch = true; }

void BattleTest::SetMap(const std::string& scene)
{
    EditTable("options", [&](Json& options) {
        std::vector<Json>& maps = options.At("Maps").Items();
        std::erase_if(maps, [&](const Json& map) { return NameOf(MapId(map["mapId"].Int())) != scene; });
        // The server's mode has to agree with that of the remaining map. If no map has this name
        // the list is empty, and at(0) throws instead of leaving the server without a map.
        serverOptions.Deathmatch = maps.at(0)["mode"].Text() == NameOf(GameMode::Deathmatch);
    });
}

void BattleTest::Await(const std::string& what, const std::function<bool()>& reached, double seconds)
{
    if (!RunUntil(reached, seconds))
        throw std::runtime_error("waited in vain for " + what);
}

void BattleTest::AwaitWindow(KELWindow window, double seconds)
{
    Await(
        NameOf(window), [=] { return KELGUI::WindowExists(window); }, seconds);
    Run(0.5);
}

void BattleTest::StartInHangar()
{
    StartServer();
    StartGame();
    // Seeding after the start makes the sequence independent of what start-up has drawn from the
    // generator.
    Random::Global().Seed(seed);
    EnterHangar();
    m_isStarted = true;
}

void BattleTest::LoadBattle()
{
    if (!m_isStarted)
        StartInHangar();
    ISceneManager& scenes = Service<ISceneManager>();
    Tell(scenes, Message::LoadMapRequest, {scenes.BattleMaps().at(0)->Path()});
    Await("the map", [&] { return scenes.InBattle(); });
    // The team is negative until the player has been given one, which may come later than the map.
    Await("a team", [] { return Service<IMainData>().PlayerListInfo().MyTeam() >= 0; });
    Run(0.1);
}

void BattleTest::ChooseCar(int unitId) { KELGUI::Event(KELEvent::UnitBattleSelected, {unitId}); }

void BattleTest::EnterBattle(int unitId)
{
    LoadBattle();
    ChooseCar(unitId);
    Await(
        "the battle's start", [] { return Battle().BattleStarted(); }, 60);
}

void BattleTest::QuitBattle()
{
    KELGUI::Event(KELEvent::MessageBoxResult, {MessageBoxType::QuitToHangar, true});
    Await("the battle's end", [] { return Battle().BattleEnded(); });
}

void BattleTest::ReturnToHangar()
{
    KELGUI::Event(KELEvent::QuitToHangar);
    Await("the hangar", [] { return Service<ISceneManager>().CurrentMap()->IsHangar(); });
    Run(2);
}

std::vector<BattleTest::Unit> BattleTest::Enemies() { return OtherUnits(false); }
std::vector<BattleTest::Unit> BattleTest::Allies() { return OtherUnits(true); }
int BattleTest::HitPoints(const IUnitBehaviour& unit) { return unit.HPSystem()->Armor(); }

void BattleTest::Place(IUnitBehaviour& unit, Vec3 position, float yaw)
{
    constexpr float highestGround = 20;
    // The ray covers heights from 20 down to -20. The given y counts from the ground: y 1 over
    // ground at 3 puts the vehicle at 4. Without a hit y stays as it is.
    if (engine::Hit ground; Physics::Ray(
            {position.x, highestGround, position.z}, -Vec3::Up, 2 * highestGround, Battle().TerrainLayerMask(), ground))
        position.y += ground.Point.y;
    unit.Transform()->SetPose(position, Rotation::FromAngles({0, yaw, 0}));
    Ref<RigidBody> body = unit.Transform()->Get<RigidBody>();
    body->SetVelocity({});
    body->SetAngularVelocity({});
    body->Frozen = Freeze::None;
}

void BattleTest::Park(IUnitBehaviour& unit, Vec3 position, float yaw)
{
    Place(unit, position, yaw);
    // This must follow Place, which lifts every freeze. Height stays free, so the vehicle can
    // still settle on the ground.
    unit.Transform()->Get<RigidBody>()->Frozen = Freeze::PositionX | Freeze::PositionZ | Freeze::Turn;
}

void BattleTest::Truce()
{
    for (const auto& [id, unit] : Battle().Units())
    {
        if (!unit || unit->IsDestroyed())
            continue;
        // Place adds the ground's height, so passing the vehicle's own y would count it twice.
        Park(*unit, {unit->Position().x, 0, unit->Position().z}, unit->Transform()->Angles().y);
        if (unit->IsBot())
            unit->Settings()[Setting::Damage]->Set(0, 0, 0);
    }
}

void BattleTest::Hit(IUnitBehaviour& victim, IUnitBehaviour& attacker, int damage)
{
    attacker.GiveDamage(victim, float(damage), noShell, {});
    victim.ChangeHitPoints(attacker.OwnerID(), damage, victim.Position(), ShellType::Usual, false);
}

void BattleTest::Kill(IUnitBehaviour& victim, IUnitBehaviour& attacker)
{
    Hit(victim, attacker, HitPoints(victim));
    // The reference may become empty when the vehicle is removed, which counts as dead too.
    Await(
        "the victim's death", [unit = Unit(victim)] { return !unit || unit->IsDestroyed(); }, 2);
}
