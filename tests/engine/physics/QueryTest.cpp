/*
 * Checks rays, ray lists, sphere sweeps and sphere searches against small scenes whose answers can
 * be worked out by hand. A test builds its objects with the helpers of PhysicsTest, asks through
 * the static functions of Physics and compares name, distance, point or normal in the Hit that
 * comes back. Scenes often change between two questions without a Frame, so the queries themselves
 * have to take up moves, new parents, switched-off shapes and destroyed objects. Boxes are given
 * by centre and full size, which puts the faces of a unit box half a metre from its place.
 */
#include "engine/base/maths/Random.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/CapsuleShape.h"
#include "engine/physics/MeshShape.h"
#include "tests/engine/physics/PhysicsTest.h"

using namespace engine;

namespace
{
class QueryTest : public PhysicsTest
{
protected:
    /// Two triangles, 4 metres wide, to be seen from above.
    static Ref<Mesh> Plate()
    {
        // The static owns the mesh past the return, so the Ref has something to point at. Each
        // call builds a new mesh and lets go of the last.
        static Owned<Mesh> plate;
        MeshData data;
        for (Vec3 corner : {Vec3{-2, 0, -2}, Vec3{-2, 0, 2}, Vec3{2, 0, 2}, Vec3{2, 0, -2}})
            data.Vertices.push_back({.Position = corner});
        // Both triangles run the same way round, with the front upwards: for the first, (0, 0, 4)
        // x (4, 0, 4) = (0, 16, 0). The other way round they would let rays from above through.
        data.Indices = {0, 1, 2, 0, 2, 3};
        plate = MakeOwned<Mesh>(data);
        return *plate;
    }
};

TEST_F(QueryTest, ARayMeetsABoxWhereItsNewParentHasTakenIt)
{
    SceneObject& box = Box("Box", {5, 0, 0}, Vec3::One);
    SceneObject& crane = MakeObject("Crane");
    box.SetParent(crane);
    Hit hit;
    for (float place : {0.f, 10.f})
    {
        // No frame runs before the ray. With the crane at 10 the box has its centre at 15 and its
        // near face at 14.5, which is place + 4.5.
        crane.SetPosition({place, 0, 0});
        EXPECT_TRUE(Physics::Ray({}, {1, 0, 0}, 100, Layers::All, hit));
        EXPECT_NEAR(hit.Distance, place + 4.5f, 1e-3f);
    }
}

TEST_F(QueryTest, ARayHitsWhatItsMaskAndTheTriggersAllow)
{
    // On the way along x: a ghost at 5, a trigger at 10, and a car whose child at 20 lies on "Default".
    Box("Ghost", {5, 0, 0}, Vec3::One).Layer = Layers::Number("Ghost");
    Box("Trigger", {10, 0, 0}, Vec3::One).Get<BoxShape>()->SetTrigger(true);
    SceneObject& car = Box("Car", {15, 0, 0}, Vec3::One);
    car.Layer = Layers::Number("Car");
    car.Add<RigidBody>().Falls = false;
    Box("Child", {5, 0, 0}, Vec3::One, car);

    struct Case
    {
        float from;
        std::initializer_list<std::string_view> layers;
        Triggers triggers;
        const char* what;
        float distance;
    };
    // A ray passes over the collider it starts in: from 10 it leaves out the trigger, though
    // triggers count, and meets the child at 20 - 0.5 - 10 = 9.5.
    for (const Case& c : {
             Case{0, {"Default", "Car", "Ghost"}, Triggers::Hit, "Ghost", 4.5f},
             Case{0, {"Default", "Car"}, Triggers::Hit, "Trigger", 9.5f},
             Case{0, {"Default", "Car"}, Triggers::Ignore, "Car", 14.5f},
             Case{0, {"Default"}, Triggers::Ignore, "Child", 19.5f},
             Case{0, {}, Triggers::Hit, "", 0},
             Case{5, {"Ghost"}, Triggers::Hit, "", 0},   // starts inside
             Case{10, {"Default"}, Triggers::Hit, "Child", 9.5f},
         })
    {
        Hit hit;
        LayerMask mask = c.layers.size() ? Layers::Mask(c.layers) : LayerMask();
        // The direction is 2 long, yet the expected distances are in metres: its length must not
        // scale them.
        bool found = Physics::Ray({c.from, 0, 0}, {2, 0, 0}, 100, mask, hit, c.triggers);
        EXPECT_EQ(found, *c.what != 0);
        EXPECT_EQ(hit.What ? hit.What->Here().Name : "", c.what);
        EXPECT_NEAR(hit.Distance, c.distance, 1e-3f);
        EXPECT_NEAR(Distance(hit.Normal, {found ? -1.f : 0.f, 0, 0}), 0, 1e-3f);
    }

    // Ghost, trigger and child are left on the way. The buffer has room for two, and the count
    // returned is that of the hits written, not of those met.
    car.Get<BoxShape>()->SwitchOn(false);
    Hit hits[2];
    EXPECT_EQ(Physics::RayAll({0, 0, 0}, {1, 0, 0}, 100, Layers::All, hits), 2);
    EXPECT_EQ(hits[0].What->Here().Name, "Ghost");   // a full buffer keeps the nearest
    EXPECT_EQ(hits[1].What->Here().Name, "Trigger");
    Destroy(hits[1].What->Here());
    EXPECT_EQ(Physics::RayAll({0, 0, 0}, {1, 0, 0}, 100, Layers::All, hits), 2);
    EXPECT_EQ(hits[1].What->Here().Name, "Child");
}

TEST_F(QueryTest, EveryShapeIsHitWhereItIs)
{
    SceneObject& place = MakeObject("Place");
    place.SetPose({0, 10, 0}, Rotation::About(Vec3::Up, 90));
    place.SetLocalScale({2, 2, 2});
    struct Case
    {
        const char* what;
        std::function<Collider&()> make;
        // Holds before the centre is moved. At height 10 and scale 2, half a metre of box or
        // sphere becomes 1, and the capsule's half height of 1 becomes 2.
        float top;   // in the world
    };
    for (const Case& c : {
             Case{"box", [&]() -> Collider& { return place.Add<BoxShape>(); }, 11},
             Case{"sphere", [&]() -> Collider& { return place.Add<SphereShape>(); }, 11},
             Case{"capsule", [&]() -> Collider& { return place.Add<CapsuleShape>(); }, 12},
             Case{"mesh",
                 [&]() -> Collider& {
                     MeshShape& shape = place.Add<MeshShape>();
                     shape.SetMesh(Plate());
                     return shape;
                 },
                 10},
         })
    {
        Collider& collider = c.make();
        // One metre in the object's own space is 2 in the world, hence the c.top + 2 below.
        collider.SetCentre({0, 1, 0});
        Hit hit;
        // The ray passes 0.36 beside the middle. On the scaled sphere, of radius 1, it lands 0.07
        // below the top where the normal has y = 0.93, so both limits still hold.
        EXPECT_TRUE(Physics::Ray({0.3f, 50, 0.2f}, {0, -1, 0}, 100, Layers::All, hit)) << c.what;
        EXPECT_NEAR(hit.Point.y, c.top + 2, 0.1f) << c.what;
        EXPECT_GT(hit.Normal.y, 0.9f) << c.what;
        EXPECT_NEAR(collider.WorldBounds().Max.y, c.top + 2, 0.1f) << c.what;
        Vec3 above = {0, 30, 0};
        EXPECT_NEAR(Distance(collider.ClosestPoint(above), {0, c.top + 2, 0}), 0, 0.01f) << c.what;
        Destroy(collider);
        Frame();
    }
}

/// Short rays find their triangles through the mesh's grid, long ones through its tree.
TEST_F(QueryTest, ShortAndLongRaysAgreeOnUnevenGround)
{
    constexpr uint32_t side = 21;
    // The fixed seed gives the same ground and rays in each run, so a failing i can be repeated.
    Random random(1);
    MeshData data;
    for (uint32_t z = 0; z < side; ++z)
        for (uint32_t x = 0; x < side; ++x)
        {
            data.Vertices.push_back(
                {.Position = {x + random.Range(-0.2f, 0.2f), random.Range(0.f, 0.5f), z + random.Range(-0.2f, 0.2f)}});
            // The first row and column only add corners, since at - side - 1 would wrap below zero
            // there. At x = 1, z = 1, at is 22 and the cell gets the triangles 0, 21, 22 and 0,
            // 22, 1, fronts upwards.
            if (const uint32_t at = z * side + x; x > 0 && z > 0)
                data.Indices.insert(data.Indices.end(), {at - side - 1, at - 1, at, at - side - 1, at, at - side});
        }
    const Owned<Mesh> mesh = MakeOwned<Mesh>(data);
    SceneObject& ground = MakeObject("Ground");
    ground.SetPose({5, 0, -3}, Rotation::FromAngles({0, 30, 0}));
    ground.Add<MeshShape>().SetMesh(*mesh);

    for (int i = 0; i < 500; ++i)
    {
        // Falling 2 m, a ray drifts at most 1.42 m sideways, so from 2 to 18 it stays on the
        // ground, whose edges lie near 0 and 20.
        const Vec3 from = ground.ToWorld({random.Range(2.f, 18.f), 2, random.Range(2.f, 18.f)});
        const Vec3 down{random.Range(-0.5f, 0.5f), -1, random.Range(-0.5f, 0.5f)};
        Hit byGrid, byTree;
        // The longest way down to height 0 is 2 * sqrt(1.5) = 2.45, so a reach of 3 is enough for
        // each ray.
        ASSERT_TRUE(Physics::Ray(from, down, 3, Layers::All, byGrid)) << i;
        ASSERT_TRUE(Physics::Ray(from, down, 100, Layers::All, byTree)) << i;
        ASSERT_NEAR(byGrid.Distance, byTree.Distance, near) << i;
        ASSERT_GT(byGrid.Normal.y, 0.5f) << i;
    }
}

TEST_F(QueryTest, ATriangleHasNoBackForARay)
{
    SceneObject& plate = MakeObject("Plate");
    plate.Add<MeshShape>().SetMesh(Plate());
    Hit hit;
    EXPECT_TRUE(Physics::Ray({1, 1, 1}, {0, -1, 0}, 5, Layers::All, hit));
    EXPECT_FALSE(Physics::Ray({1, -1, 1}, {0, 1, 0}, 5, Layers::All, hit));
    // The same Hit was filled by the ray from above; a miss has to empty it.
    EXPECT_FALSE(hit.What);
}

TEST_F(QueryTest, BelowABodyAMeshCountsAsItsHull)
{
    MeshData data;   // two triangles with a gap between them
    // The ray at x = 0 falls between the triangles, which end at -1 and begin at 1. The hull
    // closes the gap with a flat top at 0, as its four outer corners have that height.
    for (Vec3 corner : {Vec3{-2, 0, -1}, Vec3{-2, 0, 1}, Vec3{-1, 0, 0}, Vec3{2, 0, 1}, Vec3{2, 0, -1}, Vec3{1, -1, 0}})
        data.Vertices.push_back({.Position = corner});
    data.Indices = {0, 1, 2, 3, 4, 5};
    Owned<Mesh> mesh = MakeOwned<Mesh>(data);
    SceneObject& object = MakeObject("Object");
    object.Add<MeshShape>().SetMesh(*mesh);
    Hit hit;
    EXPECT_FALSE(Physics::Ray({0, 5, 0}, {0, -1, 0}, 10, Layers::All, hit));
    object.Add<RigidBody>();
    EXPECT_TRUE(Physics::Ray({0, 5, 0}, {0, -1, 0}, 10, Layers::All, hit));
    EXPECT_NEAR(hit.Point.y, 0, 0.03f);
    Destroy(object);
    Frame();
}

TEST_F(QueryTest, ASweptSphereTouchesEachColliderOnce)
{
    Box("Far", {10, 0, 0}, {1, 10, 10});
    Box("Near", {5, 1.2f, 0}, {1, 2, 10});   // touched by the upper half of the sphere, at an edge
    Box("Here", {0, 0, 0}, {3, 3, 3});
    std::vector<Hit> hits;
    ASSERT_EQ(Physics::SweepSphere({0, 0, 0}, 0.5f, {1, 0, 0}, 20, Layers::All, hits), 3);
    EXPECT_EQ(hits[0].What->Here().Name, "Here");
    // A sphere that starts inside a collider reports distance 0, its own starting point, and a
    // normal against the direction of travel.
    EXPECT_EQ(hits[0].Distance, 0);
    EXPECT_EQ(hits[0].Point, Vec3(0, 0, 0));
    EXPECT_EQ(hits[0].Normal, Vec3(-1, 0, 0));
    EXPECT_EQ(hits[1].What->Here().Name, "Near");
    // The edge is at x = 4.5, y = 0.2. A sphere of radius 0.5 touches it when its centre is
    // sqrt(0.25 - 0.04) = 0.46 before it, at about 4.04.
    EXPECT_NEAR(hits[1].Distance, 4.5f - std::sqrt(0.25f - 0.04f), 0.02f);   // Bullet rounds edges off
    EXPECT_NEAR(Distance(hits[1].Point, {4.5f, 0.2f, 0}), 0, 0.03f);
    EXPECT_EQ(hits[2].What->Here().Name, "Far");
    EXPECT_NEAR(hits[2].Distance, 9, 0.01f);
    // The far box is touched at 9.5 - 0.5 = 9, beyond a sweep of 8.
    EXPECT_EQ(Physics::SweepSphere({0, 0, 0}, 0.5f, {1, 0, 0}, 8, Layers::All, hits), 2);
}

TEST_F(QueryTest, QueriesSeeThePresentMoment)
{
    SceneObject& car = Box("Car", {0, 0, 0}, Vec3::One);
    RigidBody& body = car.Add<RigidBody>();
    body.Falls = false;
    SceneObject& turret = Box("Turret", {0, 1, 0}, {0.2f, 0.2f, 3}, car);
    Ref<Collider> found[4];
    // Each call writes into the same four places, so found shows the latest search.
    auto isAt = [&](Vec3 place) { return Physics::FindInSphere(place, 0.1f, Layers::All, found); };

    EXPECT_EQ(isAt({0, 1, 1.4f}), 1);
    EXPECT_EQ(found[0], turret.Get<Collider>());
    turret.SetLocalAngles({0, 90, 0});
    EXPECT_EQ(isAt({0, 1, 1.4f}), 0);
    EXPECT_EQ(isAt({1.4f, 1, 0}), 1);
    body.SetPosition({20, 0, 0});
    EXPECT_EQ(isAt({1.4f, 1, 0}), 0);
    EXPECT_EQ(isAt({21.4f, 1, 0}), 1);
    EXPECT_EQ(Physics::FindInSphere({20, 0, 0}, 5, Layers::All, found), 2);
    // The turret's offset and size double too: its place is now (20, 2, 0) and its half length 3,
    // so it ends at x = 23.
    car.SetLocalScale({2, 2, 2});
    EXPECT_NEAR(turret.Get<Collider>()->WorldBounds().Max.x, 23, 0.1f);
    EXPECT_EQ(isAt({22.8f, 2, 0}), 1);
    car.SetActive(false);
    EXPECT_EQ(isAt({20, 0, 0}), 0);
}
}
