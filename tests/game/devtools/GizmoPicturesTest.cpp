/*
 * Reads back the debug lines that gizmos draw in a development battle and compares their starts,
 * directions and colours with the objects they stand for. The fixture switches gizmos on in the
 * server's settings before a battle begins, and LinesNear picks the lines of one object by the
 * place where they start.
 */
#include "engine/base/Files.h"
#include "engine/physics/Collider.h"
#include "engine/render/DebugDraw.h"
#include "tests/game/vehicles/ArenaTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A development run with the setting "debug.gizmos". Debug lines are kept only while there is a renderer.
class GizmoPicturesTest : public ArenaTest
{
protected:
    void SetUp() override
    {
        if (!Screenshots::AreWanted())
            GTEST_SKIP() << "needs PICTURES and a display";
        ArenaTest::SetUp();
        screenSize = {960, 540};
        gameOptions.push_back("--development");
        Json settings = Json::Parse(ReadFile(serverOptions.Settings).value()).value();
        settings.Set("debug", Json::Object({{"gizmos", "on"}}));
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before a battle starts.
        std::ofstream(serverOptions.Settings) << settings.Write();
    }

    /// Returns the debug lines of the next frame that begin within this distance of the place.
    BillboardList LinesNear(Vec3 place, float distance)
    {
        // The lines gathered so far are fetched and thrown away first. What the second call
        // returns then comes from the one frame between them, and no line is counted twice.
        BillboardList lines;
        DebugDraw::AddSprites(lines);
        lines.clear();
        Frame();
        DebugDraw::AddSprites(lines);
        std::erase_if(lines, [&](const Billboard& line) { return Distance(line.From, place) > distance; });
        return lines;
    }
};
}

TEST_F(GizmoPicturesTest, RampsStartPointsAndCritZonesShowWhereTheyAre)
{
    ExtendCar(Dustfinch, R"({ "CritZoneController": { "critZones": [
        { "type": "Tower", "collider": "Body/Turret", "parameters": { "HP": 100 } }] } })");
    Begin(Dustfinch);
    Park(Car(), {20, 0, 20});
    Create(R"({ "position": [5, 1, 20], "rotation": [0, 90, 0], "Springboard": {} })");
    Create(R"({ "CreatorStartPoints": { "ShowGizmos": true, "ColorsPoints": ["#00FF00", "#FF0000"] }, "children": [
        { "name": "A", "position": [0, 1, 32] }, { "name": "B", "position": [4, 1, 32] },
        { "name": "C", "position": [8, 1, 32] }] })");
    Run(2);
    Picture("gizmos");

    std::vector<int> rampAngles;
    // The ramp is turned by 90 degrees about the vertical, so its forward direction is the x axis.
    // The angles are measured from there: one line lies flat along it and two leave it by 25 and
    // 40 degrees, in this order.
    for (const Billboard& line : LinesNear({5, 1, 20}, 0.1f))
        rampAngles.push_back(Rounded(Angle(line.To - line.From, Vec3::Right)));
    EXPECT_EQ(rampAngles, (std::vector{0, 25, 40}));

    // Two colours serve three points, so they are used in turn and the third point is green again.
    // The points are 4 apart, which keeps a neighbour's lines out of the radius of 1.1.
    for (auto [x, colour] : {std::pair(0.f, Colour{0, 1, 0}), {4.f, Colour::Red}, {8.f, Colour{0, 1, 0}}})
    {
        const BillboardList sphere = LinesNear({x, 1, 32}, 1.1f);
        ASSERT_FALSE(sphere.empty()) << x;
        EXPECT_EQ(sphere.front().Tint, colour) << x;
    }

    const Bounds turret = Car().Body()->Find("Turret")->Get<Collider>()->WorldBounds();
    EXPECT_EQ(LinesNear(turret.Min, 0.02f).size(), 3u) << "three edges of the box begin at its corner";
}
