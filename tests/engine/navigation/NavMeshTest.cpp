#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/physics/BoxShape.h"
#include "engine/scene/Scenes.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
/// A floor of 40 by 40 metres. A wall divides it at x = 0 but for a gap at its northern end, and an island lies 10
/// metres to the east. Agents are 1 metre wide.
class NavMeshTest : public EngineTest
{
protected:
    void SetUp() override
    {
        Write("project.json", R"({ "layers": ["Default", "Terrain", "Other"], "firstScene": "map" })");
        Write("scenes/map.scene.json", R"({
            "navigation": [{ "agent": "Car", "radius": 0.5, "height": 2, "slope": 35, "step": 0.3 },
                           { "agent": "Lorry", "radius": 3 }],
            "objects": [
                { "name": "Floor", "layer": "Terrain", "position": [0, -0.5, 0], "BoxShape": { "size": [40, 1, 40] } },
                { "name": "Wall", "position": [0, 1, -2], "BoxShape": { "size": [1, 2, 36] } },
                { "name": "Island", "layer": "Terrain", "position": [35, -0.5, 0], "BoxShape": { "size": [10, 1, 10] } },
                { "name": "Ghost", "layer": "Other", "position": [10, 1, 0], "BoxShape": { "size": [5, 2, 5] } },
                { "name": "Trigger", "position": [-10, 1, 0], "BoxShape": { "size": [5, 2, 5], "isTrigger": true } }
            ] })");
        Frame();
    }

    static std::vector<Vec3> Path(Vec3 from, Vec3 to, int areas, int type = 0)
    {
        NavAgent agent;
        agent.Type = type;
        agent.Areas = areas;
        return agent.Place(from) ? agent.PathTo(to) : std::vector<Vec3>();
    }
    static constexpr int ground = 1;
    static constexpr int nothing = 2;   // no part of the map is in this area
};

TEST_F(NavMeshTest, APathLeadsThroughTheGap)
{
    std::vector<Vec3> path = Path({-10, 0, 0}, {10, 0, 0}, ground);
    ASSERT_GE(path.size(), 3u);
    EXPECT_LT(Distance(path.front(), {-10, 0, 0}), 0.3f);
    EXPECT_LT(Distance(path.back(), {10, 0, 0}), 0.3f);
    EXPECT_GE(path[1].z, 16);
    EXPECT_EQ(Path({-10, 0, 0}, {-10, 0, 15}, ground).size(), 2u);   // straight through the trigger
    EXPECT_TRUE(Path({-10, 0, 0}, {10, 0, 0}, nothing).empty());
}

TEST_F(NavMeshTest, AnUnreachableGoalGivesTheWayToTheNearestPoint)
{
    std::vector<Vec3> path = Path({10, 0, 0}, {35, 0, 0}, ground);
    ASSERT_GE(path.size(), 2u);
    EXPECT_NEAR(path.back().x, 19.5f, 0.5f);
    std::vector<Vec3> lorry = Path({-10, 0, 0}, {10, 0, 0}, ground, 1);   // too wide for the gap
    ASSERT_GE(lorry.size(), 2u);
    EXPECT_LT(lorry.back().x, -3);
}

TEST_F(NavMeshTest, NearestMeasuresInSpaceAndBlockedStopsAtTheEdge)
{
    struct Case
    {
        Vec3 point;
        float radius;
        int areas;
        bool isFound;
        Vec3 nearest;
    };
    for (const Case& c : {
             Case{{5, 0.5f, 5}, 1, ground, true, {5, 0, 5}},
             Case{{5, 3, 5}, 2, ground, false, {}},
             Case{{22, 0, 5}, 3, ground, true, {19.5f, 0, 5}},
             Case{{25, 0, 5}, 3, ground, false, {}},
             Case{{5, 0, 5}, 1, nothing, false, {}},
         })
    {
        std::optional<Vec3> nearest = NavMesh::Nearest(c.point, c.radius, c.areas);
        EXPECT_EQ(bool(nearest), c.isFound) << c.point;
        EXPECT_LT(Distance(nearest.value_or(c.nearest), c.nearest), 0.3f);
    }

    Vec3 stop;
    EXPECT_TRUE(NavMesh::Blocked({-10, 0, 0}, {10, 0, 0}, ground, &stop));
    EXPECT_NEAR(stop.x, -1, 0.3f);
    EXPECT_FALSE(NavMesh::Blocked({-10, 0, 0}, {-10, 0, 15}, ground, &stop));
    EXPECT_LT(Distance(stop, {-10, 0, 15}), 0.3f);
    EXPECT_TRUE(NavMesh::Blocked({-10, 0, 0}, {-10, 0, 15}, nothing, &stop));
}

TEST_F(NavMeshTest, AnObstacleIsCutOutWhileItIsLive)
{
    SceneObject& wreck = MakeObject("Wreck");
    wreck.SetPosition({-10, 0.5f, 8});
    wreck.SetAngles({0, 45, 0});
    NavObstacle& obstacle = wreck.Add<NavObstacle>();
    obstacle.Size = {4, 1, 2};
    Run(0.2);
    EXPECT_FALSE(NavMesh::Blocked({-10, 0, 0}, {-10, 0, 15}, ground));
    obstacle.Carve = true;
    Run(0.2);
    EXPECT_TRUE(NavMesh::Blocked({-10, 0, 0}, {-10, 0, 15}, ground));
    EXPECT_GT(Path({-10, 0, 0}, {-10, 0, 15}, ground).size(), 2u);
    wreck.SetActive(false);
    Run(0.2);
    EXPECT_FALSE(NavMesh::Blocked({-10, 0, 0}, {-10, 0, 15}, ground));
}

TEST_F(NavMeshTest, AMapThatIsTooLargeOpensWithoutAMesh)
{
    Write("scenes/vast.scene.json", R"({ "navigation": {}, "objects": [{ "BoxShape": {} },
        { "name": "Far", "scale": [2000, 1, 2000], "children": [{ "position": [1e6, 0, 1e6], "BoxShape": {} }] }] })");
    Expect("the map is too large for a navigation mesh");
    Scenes::Load("vast");
    Frame();
    EXPECT_TRUE(FindObject("Far"));
    EXPECT_EQ(NavMesh::AgentTypeCount(), 0);
}

TEST_F(NavMeshTest, TheSceneListsTheAgentTypes)
{
    ASSERT_EQ(NavMesh::AgentTypeCount(), 2);
    EXPECT_EQ(NavMesh::AgentTypeAt(1).Name, "Lorry");
    EXPECT_EQ(NavMesh::AgentTypeAt(1).Id, 1);

    // One type may stand without a list. A scene without ground has a mesh without places.
    Write("scenes/sky.scene.json", R"({ "navigation": { "agent": "Bird" }, "objects": [] })");
    Write("scenes/room.scene.json", R"({ "objects": [] })");
    for (const char* scene : {"sky", "room"})
    {
        Scenes::Load(scene);
        Frame();
        EXPECT_EQ(NavMesh::AgentTypeCount(), scene == std::string("sky"));
        EXPECT_FALSE(NavMesh::Nearest({5, 0, 5}, 1, ground));
        EXPECT_TRUE(NavMesh::Blocked({5, 0, 5}, {6, 0, 6}, ground));
        EXPECT_TRUE(Path({5, 0, 5}, {6, 0, 6}, ground).empty());
    }
}
}
