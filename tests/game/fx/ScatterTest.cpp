/*
 * Checks the scattering of points over a mesh and what is made of them, then the drawing of
 * plants, cards, combined meshes and dilated textures. Cloud gives the scatter tests one flat
 * square, so the expected counts follow from its area and the spacing. Settings are plain fields
 * that count from the next CalculatePoints, Replicate or ConvertToBatches, which is why the tests
 * set them first and calculate again after a change. Where a count depends on how the points fall,
 * it has a tolerance.
 */
#include "engine/meshes/Mesh.h"
#include "engine/physics/Collider.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "game/fx/authoring/CardBaker.h"
#include "game/fx/authoring/ContentFiles.h"
#include "game/fx/authoring/SmartCombineUtilities.h"
#include "game/fx/authoring/TextureDilation.h"
#include "game/fx/distance/BillboardsSO.h"
#include "game/fx/distance/SOInstancesBatches.h"
#include "game/fx/scatter/GPUReplicator.h"
#include "game/fx/scatter/PointCloud.h"
#include "game/fx/scatter/Replicator.h"
#include "tests/game/fx/FxTest.h"

using namespace engine;
using namespace KV;

namespace
{
class ScatterTest : public FxTest
{
protected:
    /// On a flat red square of 40 m.
    PointCloud& Cloud(ScatterType type, float spacing)
    {
        MeshData square{.Indices = {0, 1, 2, 0, 2, 3}};
        for (Vec3 corner : {Vec3{-20, 0, -20}, Vec3{-20, 0, 20}, Vec3{20, 0, 20}, Vec3{20, 0, -20}})
            square.Vertices.push_back({corner, Vec3::Up, 255, 0, 0});
        // U grows with x and v with z. A map of two pixels by one is therefore split at x = 0: its
        // left pixel lies on negative x and its right pixel on positive x. The density map and the
        // splatmap below rely on this.
        square.Uv[0] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        PointCloud& cloud = Make<PointCloud>();
        cloud.Here().Add<DrawnMesh>().SetMesh(New<Mesh>(square));
        // The cloud's own object is its one source, so the points fall on the square added above.
        cloud.sources = {cloud.Here()};
        cloud.scatterType = type;
        cloud.averageSpacing = spacing;
        cloud.CalculatePoints();
        return cloud;
    }
    // Weights of 100, 0 and 300 give a quarter of the points to bush, three quarters to grass and
    // none to stone.
    static std::vector<Prototype> OneToThree()
    {
        auto load = [](const char* path) { return Resources::Load<Template>(path); };
        return {
            {load("/styles/plants/bush"), 100}, {load("/styles/plants/stone"), 0}, {load("/styles/plants/grass"), 300}};
    }
};
}

TEST_F(ScatterTest, EachKindCoversTheMesh)
{
    // Vertices gives the 4 corners and Tris one point for each of the 2 triangles, both exactly.
    // The square has 1600 square metres, so at a spacing of 2 Surface gives about 1600 / (2 * 2) =
    // 400, and Array is expected to give four times that.
    const std::tuple<ScatterType, int, int> cases[] = {{ScatterType::Vertices, 4, 0}, {ScatterType::Tris, 2, 0},
        {ScatterType::Array, 1600, 60}, {ScatterType::Surface, 400, 15}};
    for (auto [type, count, tolerance] : cases)
    {
        PointCloud& cloud = Cloud(type, 2);
        EXPECT_NEAR(cloud.allCount, count, tolerance) << NameOf(type);
        for (const Point& point : cloud.points)
            ASSERT_TRUE(point.position.y == 0 && point.color.r > 0.99f && point.normal.y > 0.99f) << NameOf(type);
    }
}

TEST_F(ScatterTest, ACloudCanBeCutToTheInsideOfColliders)
{
    PointCloud& cloud = Cloud(ScatterType::Surface, 1);
    cloud.colliders = {Build(R"({ "position": [10, 0, 10], "SphereShape": { "radius": 5 } })").Get<Collider>()};
    Frame();
    cloud.CalculatePoints();
    // At one point to a square metre, the count is the area of a circle of radius 5: 25 * 3.14,
    // about 78.
    EXPECT_NEAR(double(cloud.points.size()), 78, 15);
    for (const Point& point : cloud.points)
        EXPECT_LE(Distance(point.position, {10, 0, 10}), 5.01f);
}

TEST_F(ScatterTest, FiltersThinTheCloud)
{
    PointCloud& cloud = Cloud(ScatterType::Surface, 1);
    Build(R"({ "position": [10, 0, 10], "SphereShape": { "radius": 3 } })");
    Build(R"({ "position": [10, 0, -10], "tag": "Enemy" })");
    // Black on the half with negative x and red on the other, so the points that stay have an x of
    // 0 or more.
    cloud.densityMap = New<Texture>(2, 1, std::vector<uint8_t>{0, 0, 0, 255, 255, 0, 0, 255});
    cloud.collidersMask = Layers::Mask({"Default"});
    cloud.avoidTags = "Friend,Enemy";
    cloud.avoidTagsRadius = 4;
    cloud.minSpace = 1;
    cloud.maxReplicas = 200;
    cloud.CalculatePoints();

    ASSERT_EQ(cloud.points.size(), 200u);
    // allCount still includes the points dropped for standing too close and those over
    // maxReplicas. Taking both off leaves the 200 that stay.
    EXPECT_EQ(cloud.allCount - cloud.delClose - cloud.delExtra, 200);
    for (const Point& point : cloud.points)
    {
        EXPECT_GE(point.position.x, 0);
        // The absolute value folds the square along z, so one check covers both the sphere at z =
        // 10 and the tagged object at z = -10. Points must keep 3.9 m away even from the sphere,
        // whose own radius is 3.
        EXPECT_GT(Distance(Vec2{point.position.x, std::abs(point.position.z)}, Vec2{10, 10}), 3.9f);
        // A point counts itself, so 1 means that no neighbour is nearer than minSpace.
        EXPECT_EQ(std::ranges::count_if(
                      cloud.points, [&](const Point& other) { return Distance(other.position, point.position) < 1; }),
            1);
    }
    Vec3 first = cloud.points[0].position;
    // The same settings must give the same cloud again, point for point as far as the first one
    // shows.
    cloud.CalculatePoints();
    EXPECT_EQ(cloud.points[0].position, first);
}

TEST_F(ScatterTest, ClonesStandOnlyWhereAColourTestShowsThem)
{
    Replicator& replicator = Make<Replicator>();
    replicator.clouds = {Cloud(ScatterType::Surface, 8)};
    replicator.prototypes = OneToThree();
    replicator.placingTo = MakeObject();
    // Without a splatmap there is no colour to pass a prototype's test, so nothing is placed.
    replicator.Replicate();
    EXPECT_EQ(replicator.placingTo->ChildCount(), 0);

    // The left pixel covers negative x and must hide what stands there; the right one must show
    // it. A spacing of 8 gives about 1600 / 64 = 25 points, roughly half of them hidden, so more
    // than 5 is a loose bound.
    replicator.splatmap = New<Texture>(2, 1, std::vector<uint8_t>{178, 255, 255, 255, 217, 230, 255, 255});
    replicator.rndParams.scale = Vec3::One * 2;
    // Clones left over from the first run would spoil the count of children below.
    for (int run = 0; run < 2; ++run)
        replicator.Replicate();
    EXPECT_GT(replicator.hidden, 5);
    EXPECT_EQ(replicator.placingTo->ChildCount(), int(replicator.replicas.size()) - replicator.hidden);
    for (const Ref<SceneObject>& clone : replicator.placingTo->Children())
        EXPECT_TRUE(clone->Position().x >= 0 && clone->LocalScale().y == 2);
}

TEST_F(ScatterTest, BatchesHoldOnePrototypeOfOneCell)
{
    GPUReplicator& replicator = Make<GPUReplicator>();
    replicator.cloud = Cloud(ScatterType::Surface, 1);
    replicator.prototypes = OneToThree();
    // Cells of 20 m cut the square into four. Two prototypes have a weight above 0, which makes 4
    // * 2 = 8 batches. A cell holds about 400 points: 100 of bush and 300 of grass.
    replicator.cellSize = 20;
    replicator.instances = New<SOInstancesBatches>();
    replicator.UpdateReplicas();
    replicator.ConvertToBatches();

    EXPECT_EQ(replicator.instances->replicasCount(), replicator.cloud->allCount);
    ASSERT_EQ(replicator.instances->batchesCount(), 8);
    for (const InstancesBatch& batch : replicator.instances->batches)
    {
        EXPECT_NEAR(double(batch.matrices.size()), batch.mesh->AssetName == "bush" ? 100 : 300, 35);
        // The 1.1 m over the cell's width leaves room for plants that stand at its edge and reach
        // across.
        EXPECT_LT(batch.bound.Size().x, 21.1f);
    }
    // The bush batches, with about 100 each, fall below this minimum and drop out. The four of
    // grass stay.
    replicator.minPerBatch = 200;
    replicator.ConvertToBatches();
    EXPECT_EQ(replicator.instances->batchesCount(), 4);
}

TEST_F(ScatterTest, ShippedPlantsAreCulledAndThinnedByZoom)
{
    Build(R"({ "GPUInstancing": { "instParams": "Scatter/Settings", "instances": "Scatter/SaltYardGrass" } })");
    // Counts the instances drawn for each batch under the serial of its instances, so that two
    // views can be compared batch by batch.
    auto drawn = [&](float fieldOfView, Vec3 target) {
        camera->FieldOfView = fieldOfView;
        std::map<uint64_t, int> counts;
        for (const DrawCall& call : LookFrom({0, 34, -24}, target))
            counts[call.Instances->Serial()] = call.InstanceCount;
        return counts;
    };
    std::map<uint64_t, int> wide = drawn(55, {});
    EXPECT_GT(wide.size(), 3u);
    // Zooming in keeps about 0.7 of each batch, which agrees with tan 20° / tan 27.5° = 0.364 /
    // 0.521, the tangents of the half angles. A batch that the wide view lacked would read as 0
    // here.
    for (auto [batch, count] : drawn(40, {}))
        EXPECT_NEAR(count, wide[batch] * 0.7, 1);
    // From a height of 34 this target is far overhead, so the grass is out of view and no batch
    // may be drawn.
    EXPECT_TRUE(drawn(55, {0, 500, 0}).empty());
}

/// Billboards and impostors count their views differently, and must still show the same picture.
TEST_F(ScatterTest, CardsShowTheirEightViewsRoundAbout)
{
    SceneObject& cards = Build(R"({ "children": [
        { "name": "Billboard", "BillboardRender": { "billboardsContainer": "Cards/Plants" } },
        { "name": "Impostor", "ImpostorRenderer": { "impostor": "Cards/Plants_deadTree" } }] })");
    for (int view = 0; view < 8; ++view)
    {
        // The views are 45 degrees apart. The extra 10 keeps the eye off the exact multiples of
        // 45.
        Vec3 eye = Rotation::About(Vec3::Up, float(view) * 45 + 10) * Vec3{0, 20, 30};
        // The cards get five frames at each place to turn and to change their view.
        for (int frame = 0; frame < 5; ++frame, Frame())
            LookFrom(eye);
        for (const Ref<DrawnMesh>& card : cards.AllBelow<DrawnMesh>(Inactive::Skip))
        {
            const MeshData& mesh = card->TheMesh()->Data();
            // The views lie side by side in the texture: view 3 starts at 3 / 8 = 0.375 of its
            // width.
            EXPECT_NEAR(mesh.Uv[0][0].x, float(view) / 8, 0.001) << card->Here().Name;
            // Flattened to the ground, the direction of the first corner must be the camera's
            // left, so the card is square to the eye and not mirrored.
            Vec3 firstCorner = Normalised(OnPlane(card->Here().ToWorld(mesh.Vertices[0].Position), Vec3::Up));
            EXPECT_LT(Angle(firstCorner, -camera->Here().Right()), 1) << card->Here().Name;
        }
    }
}

TEST_F(ScatterTest, PlantsShareABendableCopyUntilTheLastOneGoes)
{
    Ref<DrawnMesh> first = Build(R"({ "extends": "styles/things/agave" })").Get<DrawnMesh>();
    Ref<DrawnMesh> second = Build(R"({ "extends": "styles/things/agave" })").Get<DrawnMesh>();
    EXPECT_EQ(first->TheMesh(), second->TheMesh());
    // Switching one plant off gives it the shipped mesh back, while the other keeps the bent copy,
    // which is read below.
    first->Here().SetActive(false);
    EXPECT_EQ(first->TheMesh()->AssetName, "agave");
    const MeshData& bent = second->TheMesh()->Data();
    // The strongest blue must be 0.1 times the square of the plant's height: at 2 m that would be
    // 0.4.
    EXPECT_NEAR(std::ranges::max(bent.Colours, {}, &Colour::b).b, 0.1f * bent.Box.Max.y * bent.Box.Max.y, 0.001);
}

TEST_F(ScatterTest, CombiningGivesOneSubMeshForEachMaterial)
{
    Ref<Mesh> crate = Resources::Load<Mesh>("Models/World/crate");
    Ref<Material> a = New<Material>(), b = New<Material>();
    Mesh mesh;
    // The materials come back in the order they are first met, and that order numbers the
    // submeshes. Crates one and three share a, so submesh 0 holds two crates and submesh 1 holds
    // one. The extra a on the second crate adds nothing.
    EXPECT_EQ(
        SmartCombineUtilities::CombineMeshesSmart(mesh, {{crate, {a}}, {crate, {b, a}}, {crate, {a}, {{5, 0, 0}}}}),
        std::vector({a, b}));
    EXPECT_EQ(mesh.Data().SubMesh(0).size(), crate->Data().Indices.size() * 2);
    EXPECT_EQ(mesh.Data().SubMesh(1).size(), crate->Data().Indices.size());
    // The third crate is moved by 5 along x, and the bounds must grow with it.
    EXPECT_FLOAT_EQ(mesh.Bounds().Max.x, crate->Bounds().Max.x + 5);
}

TEST_F(ScatterTest, DilationSpreadsColourOnePixelAPass)
{
    Texture texture(7, 7, {});
    texture.SetPixel(3, 3, Colour::Red);
    // Two passes reach two pixels, diagonals included: (1, 5) turns red but keeps its alpha of 0,
    // while (0, 3), three pixels away, stays clear.
    TextureDilation::Apply(texture, 2, false);
    EXPECT_EQ(texture.Pixel(1, 5), (Colour{1, 0, 0, 0}));
    EXPECT_EQ(texture.Pixel(0, 3), Colour::Clear);

    for (bool tiled : {false, true})
    {
        // One pass takes red from pixel 3 to pixel 2. When the row is tiled its ends touch, so
        // pixel 0 turns red as well.
        std::vector<Colour> row{Colour::Clear, Colour::Clear, Colour::Clear, Colour::Red};
        TextureDilation::Dilation(row, 4, 1, tiled);
        EXPECT_EQ(row, std::vector({tiled ? Colour::Red : Colour::Clear, Colour::Clear, Colour::Red, Colour::Red}));
    }
}
