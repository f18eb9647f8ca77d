/*
 * Checks the flat geometry under the bots' obstacle handling, from segments, lines and circles up
 * to polygons and the wraps that join several vehicles. Box builds the rectangles that the polygon
 * tests combine, move and merge. The last test groups three vehicles into one wrap and lets it
 * fall apart again, so its steps build on each other.
 */
#include "game/bots/obstacles/ObstacleWrap.h"
#include "game/bots/obstacles/Section2D.h"
#include "game/core/tools/Circle.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeBotMovable.h"

using namespace engine;
using namespace Navigation;

namespace
{
struct ObstaclesTest : EngineTest
{
    void SetUp() override { Start(); }

    static Ref<ObstaclePolygon> Box(Vec3 center, float halfWidth, float halfLength)
    {
        std::vector<Vec3> corners;
        // The corners go round the box, so neighbours in the list share an edge.
        for (Vec2 sign : {Vec2{1, 1}, {1, -1}, {-1, -1}, {-1, 1}})
            corners.push_back(center + Vec3{sign.x * halfWidth, 0, sign.y * halfLength});
        return New<ObstaclePolygon>(corners, Vec3::Forward);
    }
};

TEST_F(ObstaclesTest, SegmentsIntersectOnlyWithinTheirEnds)
{
    const std::tuple<Section2D, Section2D, bool> cases[] = {
        {{{0, 0}, {2, 2}, false}, {{0, 2}, {2, 0}, false}, true},
        {{{0, 0}, {1, 1}, false}, {{1, 1}, {2, 0}, false}, true},   // touching
        {{{0, 0}, {1, 1}, false}, {{0, 4}, {4, 0}, false}, false},   // only their lines cross
        {{{0, 0}, {2, 0}, false}, {{1, 0}, {3, 0}, false}, false},   // collinear
        {{{1, 1}, {1, 1}, false}, {{0, 2}, {2, 0}, false}, false},   // degenerate
    };
    for (const auto& [one, other, intersect] : cases)
        EXPECT_EQ(one.IntersectSection(other), intersect) << one.Point2() << other.Point2();
}

TEST_F(ObstaclesTest, CombiningMakesANewOutlineAroundAll)
{
    Ref<ObstaclePolygon> box = Box({}, 1, 1);
    Ref<IObstacle> east = Box({6, 0, 0}, 1, 1), north = Box({0, 0, 6}, 1, 1);
    // The outline now spans x from -1 to 7 and takes in the gap between the boxes, where this
    // point lies.
    EXPECT_TRUE(box->Combine(*east)->Check(Vec3{3, 0, 0.5f}));
    EXPECT_FALSE(box->Combine(*east)->Check(Vec3{3, 0, 4}));
    // With the northern box the outline's slanted edge runs along x + z = 8, and 3 + 4 = 7 is
    // within it.
    EXPECT_TRUE(box->Combine(std::vector{east, north})->Check(Vec3{3, 0, 4}));
    EXPECT_FALSE(box->Check(Vec3{3, 0, 0.5f}));
    EXPECT_EQ(box->Clone()->Points(), box->Points());
}

TEST_F(ObstaclesTest, ALineMeetsACircle)
{
    const Circle circle{{3, 4}, 1};
    // The line is y = 4, straight through the centre, so it meets the circle one radius to either
    // side of x = 3.
    EXPECT_EQ(Line2D(0, 1, -4).GetPointsIntersectCircle(circle), (std::vector<Vec2>{{4, 4}, {2, 4}}));
    // At y = 4.99 the line all but touches the circle, and a single point is returned.
    EXPECT_EQ(Line2D(0, 1, -4.99f).GetPointsIntersectCircle(circle).size(), 1u);
    EXPECT_TRUE(Line2D(0, 1, -6).GetPointsIntersectCircle(circle).empty());
    EXPECT_TRUE(Line2D({1, 1}, {1, 1}).GetPointsIntersectCircle(circle).empty());

    const Line2D through(0, 1, -4);
    // On this line the circle covers x from 2 to 4. The segments run right across it, start inside
    // it and start beyond it.
    EXPECT_TRUE(through.SegmentLineInCircle(circle, {0, 4}, {9, 4}));
    EXPECT_TRUE(through.SegmentLineInCircle(circle, {3, 4}, {9, 4}));
    EXPECT_FALSE(through.SegmentLineInCircle(circle, {5, 4}, {9, 4}));
    Expect("Точка 2 не лежит");
    EXPECT_FALSE(through.SegmentLineInCircle(circle, {3, 4}, {9, 5}));
}

TEST_F(ObstaclesTest, ABoxAlongTheAxesFarFromTheOriginContainsItsPoints)
{
    const Vec3 center{71.3f, 0, -63.7f};
    Ref<ObstaclePolygon> box = Box(center, 2, 1);
    // The grid reaches past the box on every side, so it probes points within and without.
    for (float x = -2.93f; x < 3; x += 0.31f)
        for (float z = -1.87f; z < 2; z += 0.23f)
            EXPECT_EQ(box->Check(center + Vec3{x, 0, z}), std::abs(x) < 2 && std::abs(z) < 1) << x << " " << z;
}

TEST_F(ObstaclesTest, APolygonFollowsItsVehicleUntilItIsMerged)
{
    Ref<ObstaclePolygon> box = Box({}, 1, 3);
    box->Move({10, 0, 0}, Vec3::Right);
    EXPECT_TRUE(box->Check({12.5f, 0, 0.2f}));
    // Facing right, the long side lies along x, from 7 to 13. Had the box only been shifted, this
    // point would still be inside.
    EXPECT_FALSE(box->Check({10.2f, 0, 2.5f}));

    ASSERT_TRUE(box->ToMerge(*Box({}, 1, 1)));
    EXPECT_EQ(box->Points(), (std::vector<Vec3>{{13, 0, 1}, {13, 0, -1}, {-1, 0, -1}, {-1, 0, 1}}));
    Expect("слитое препятствие");
    box->Move({}, Vec3::Forward);
    // The merged outline runs from x = -1 to 13, so its centre is 6. The refused move leaves it
    // there.
    EXPECT_EQ(box->Center(), (Vec3{6, 0, 0}));

    Expect("Минимальное количество точек");
    EXPECT_FALSE(New<ObstaclePolygon>(std::vector<Vec3>(2), Vec3::Forward)->Check(Vec3::Zero));
}

TEST_F(ObstaclesTest, AJointWrapNeverContainsTheAskingUnitAndFallsApartWithDistance)
{
    std::vector<Ref<FakeBotMovable>> units;
    ObstacleWrap::Wraps wraps;
    for (float x : {0, 3, 9})
    {
        units.push_back(New<FakeBotMovable>(Vec3{x, 0, 0}));
        wraps.push_back(New<ObstacleWrap>(4, int(wraps.size())));
        wraps.back()->SetAsDynamic(units.back());
    }
    EXPECT_TRUE(wraps[0]->ObstaclesIgnoreUnit(*units[0]).empty());

    wraps[0]->SetAsJoint({wraps[1], wraps[2]});
    ASSERT_TRUE(wraps[0]->UpdateJoint());
    EXPECT_EQ(wraps[0]->JointObstacle()->Center().x, 4.5f);
    // The asking unit is left out before the outline is made: 3 and 9 give 6, and below 0 and 3
    // give 1.5.
    EXPECT_EQ(wraps[0]->ObstaclesIgnoreUnit(*units[0]).at(0)->Center().x, 6);
    EXPECT_EQ(wraps[0]->ObstaclesIgnoreUnit(*units[2]).at(0)->Center().x, 1.5f);

    // The last vehicle is 6 from its nearest neighbour and leaves, while the first two, 3 apart,
    // stay together.
    EXPECT_EQ(wraps[0]->ToSeparateWrapsByDistance(), ObstacleWrap::Wraps{wraps[2]});
    wraps[1]->Obstacle()->Move({30, 0, 0}, Vec3::Forward);
    EXPECT_EQ(wraps[0]->ToSeparateWrapsByDistance(), ObstacleWrap::Wraps{wraps[1]});
    EXPECT_TRUE(wraps[0]->IsDynamic());
}
}
