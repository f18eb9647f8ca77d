/*
 * Checks the maps named in the server options, save scnb_tutor, one test instance for each map.
 * The fixture sets the map in its constructor, then the test body loads the battle and examines
 * its scene. One test looks at the spawn, bot and bonus points, one creates the battle's services,
 * and one probes the walls and the deadly zone behind them. A map that is added to the options is
 * tested without a change here.
 */
#include "engine/base/Format.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Physics.h"
#include "game/battle/bonuses/BonusSpawnPoint.h"
#include "game/battle/teams/SpawnPoints.h"
#include "game/interfaces/data/maps/MapId.h"
#include "tests/game/data/ServerOptions.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// The parameter is the map's scene.
struct MapsTest : BattleTest, testing::WithParamInterface<std::string>
{
    MapsTest() { SetMap(GetParam()); }
};

/// Those that players can fight each other on.
std::vector<std::string> ShippedMaps()
{
    const Json options = ServerOptions();
    std::vector<std::string> scenes;
    for (const Json& map : options["Maps"].Items())
        if (MapId id = MapId(map["mapId"].Int()); id != MapId::scnb_tutor)
            scenes.push_back(NameOf(id));
    return scenes;
}

TEST_P(MapsTest, AllPointsLieOnTheGroundAndCanBeReached)
{
    LoadBattle();

    std::vector<Ref<SceneObject>> points = FindAllByTag("BotPoint0");
    std::ranges::copy(FindAllByTag("BotPoint1"), std::back_inserter(points));
    for (const Ref<Dustline::BonusSpawnPoint>& bonus : FindAll<Dustline::BonusSpawnPoint>(Inactive::Skip))
        points.push_back(bonus->Here());
    // Inactive holders are searched too, while the bonus points above are taken from active ones.
    for (const Ref<SpawnPoints>& holder : FindAll<SpawnPoints>(Inactive::Include))
        for (const Ref<SceneObject>& side : holder->Here().Children())
            for (const Ref<SceneObject>& point : side->Children())
            {
                points.push_back(point);
                // A point is at distance 0 from itself, so it is excused from the 8 metres that
                // keep it apart from the others of its side.
                for (const Ref<SceneObject>& other : side->Children())
                    EXPECT_TRUE(other == point || Distance(point->Position(), other->Position()) > 8)
                        << "one wreck would close two points at " << point->Position();
            }
    // Without this a search that finds nothing would let the loop below pass unnoticed.
    ASSERT_GT(points.size(), 40u);

    NavAgent agent;
    // The paths below start at the last point gathered, so the loop asks whether each point is
    // connected with that one.
    ASSERT_TRUE(agent.Place(points.back()->Position()));
    for (const Ref<SceneObject>& point : points)
    {
        Vec3 place = point->Position();
        SCOPED_TRACE(Format("{0} of {1} at {2},{3}", point->Name, point->Parent()->Name, place.x, place.z));
        engine::Hit hit;
        // The ray starts 9 metres above the point and is 20 long, so it finds ground down to 11
        // metres below it.
        ASSERT_TRUE(Physics::Ray(place + Vec3::Up * 9, -Vec3::Up, 20, Layers::Mask({"Terrain"}), hit));
        EXPECT_NEAR(place.y, hit.Point.y, 0.03);
        std::vector<Vec3> path = agent.PathTo(place);
        // A path can be there and still stop short of the goal, so its last corner is compared as
        // well.
        EXPECT_TRUE(!path.empty() && Distance(path.back(), place) < 0.6f);
    }
}

TEST_P(MapsTest, EveryServiceOfTheBattleCanBeMade)
{
    LoadBattle();
    Services::Active().MakeAll();
}

TEST_P(MapsTest, ACarThatIsThrownOverTheWallsDies)
{
    constexpr float height = 15;   // above what stands on the maps, below the top of the walls
    SetBots(1);
    EnterBattle();
    const LayerMask walls = Layers::Mask({"IgnoreCameraCollision"}), deadly = Layers::Mask({"OutOfMap"});
    for (int yaw = 0; yaw < 360; yaw += 3)
    {
        SCOPED_TRACE(yaw);
        const Vec3 way = Rotation::FromAngles({0, float(yaw), 0}) * Vec3::Forward;
        engine::Hit wall;
        ASSERT_TRUE(Physics::Ray(Vec3::Up * height, way, 200, walls, wall));
        // One metre before the wall must be harmless, while 4, 8 and 12 metres behind it must be
        // deadly.
        for (float behind : {-1.f, 4.f, 8.f, 12.f})
        {
            Ref<Collider> found;
            // One slot for a collider is enough, since the test asks just whether there is a hit.
            const int count = Physics::FindInSphere(wall.Point + way * behind, 0.5f, deadly, {&found, 1});
            EXPECT_EQ(count > 0, behind > 0) << behind;
        }
    }
    // The walls were found within 200 metres of the centre, so 400 lies well outside them.
    constexpr Vec3 farAway{400, 60, 0};
    Place(Me(), farAway);
    Await(
        "its death", [car = Unit(Me())] { return !car || car->IsDestroyed(); }, 10);
}

// The scene's name becomes part of the test's name, so it must be unique and made of letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(, MapsTest, testing::ValuesIn(ShippedMaps()), [](const auto& map) { return map.param; });
}
