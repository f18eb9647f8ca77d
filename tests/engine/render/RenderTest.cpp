/*
 * Checks the parts of rendering that can be judged without looking at a picture: camera
 * projection, materials, the choice of lamps, bounds, particles and ground heights. Each
 * RenderTest starts the engine on a tiny project with a two-colour palette and one car mesh, then
 * builds objects and compares what they report with numbers worked out by hand. Add feeds a part
 * its fields from JSON text, which lets lamps and particles be set up as resource files would do
 * it.
 */
#include "engine/meshes/Mesh.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraView.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Lamps.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Screen.h"
#include "engine/render/Surroundings.h"
#include "engine/render/ground/GroundShape.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
class RenderTest : public EngineTest
{
protected:
    void SetUp() override
    {
        // The files are written before Start, so the engine finds the palette and the mesh when it
        // comes up.
        Write("project.json", R"({ "palette": { "teal": "#204060", "red": "#FF0000" } })");
        Write("resources/Car.mesh.json",
            R"({ "paint": "teal", "parts": [{ "box": [2, 1, 4], "at": [0, 0.5, 0], "color": "paint" }] })");
        Start();
    }

    /// Sets the fields as a file would.
    template<class T> static T& Add(SceneObject& object, const std::string& fields)
    {
        T& part = object.Add<T>();
        // The object is off while the fields are read, so switching it on again makes the part
        // begin with its values in place. Other parts of the same object go off and on with it.
        object.SetActive(false);
        Json json = *Json::Parse(fields);
        FieldContext context("test");
        FieldSource source(json, context, "");
        FieldList list(source);
        part.Fields(list);
        list.CloseReading();
        object.SetActive(true);
        return part;
    }
};

testing::AssertionResult AreNear(Vec3 a, Vec3 b, float tolerance)
{
    return Distance(a, b) <= tolerance ? testing::AssertionSuccess() : testing::AssertionFailure() << a << " and " << b;
}
}

TEST_F(RenderTest, CamerasSeePointsAndShootRaysThroughThem)
{
    SceneObject& eye = MakeObject("Camera");
    eye.SetPose({10, 5, -3}, Rotation::FromAngles({20, 90, 0}));
    Camera& camera = eye.Add<Camera>();
    // At 90 degrees half the picture's height equals the distance: 7 m ahead, 7 m up is the upper
    // edge. 7 m to the right is 360 pixels from the middle, at 640 + 360 = 1000.
    camera.FieldOfView = 90;

    Vec3 ahead = eye.Position() + eye.Forward() * 7;
    EXPECT_TRUE(AreNear(camera.ToScreen(ahead), Vec3{640, 360, 7}, 0.01f));
    EXPECT_TRUE(AreNear(camera.ToViewport(ahead + eye.Up() * 7), Vec3{0.5f, 1, 7}, 0.001f));
    EXPECT_TRUE(AreNear(camera.ToScreen(ahead + eye.Right() * 7), Vec3{1000, 360, 7}, 0.01f));   // 16:9
    // A negative depth is how a caller can tell that a point lies behind the camera.
    EXPECT_LT(camera.ToScreen(eye.Position() - eye.Forward()).z, 0);

    Screen::SetSize({500, 1000});
    for (Vec3 point : {ahead, eye.ToWorld({3, -2, 11}), eye.ToWorld({-1, 4, 5})})
    {
        Vec3 pixel = camera.ToScreen(point);
        // There and back: the ray through a point's pixel must pass through the point itself, also
        // on this upright screen.
        Ray ray = camera.RayThrough({pixel.x, pixel.y});
        EXPECT_TRUE(AreNear(ray.Origin + ray.Direction * Distance(ray.Origin, point), point, 0.001f));
    }
    // Now 10 is half the height seen, and half the width is 5 on a screen of 500 x 1000. So (2.5,
    // 5) lies three quarters across and up, at pixel (375, 750), and its ray starts beside the eye
    // instead of in it.
    camera.OrthographicSize = 10;
    Vec3 side = eye.ToWorld({2.5f, 5, 8});
    EXPECT_TRUE(AreNear(camera.ToViewport(side), Vec3{0.75f, 0.75f, 8}, 0.001f));
    EXPECT_TRUE(AreNear(camera.RayThrough({375, 750}).Origin, eye.ToWorld({2.5f, 5, 0}), 0.001f));
}

TEST_F(RenderTest, ThePlayerLooksThroughTheLastLiveCamera)
{
    EXPECT_FALSE(Camera::Main());
    Camera& first = MakeObject("First").Add<Camera>();
    Camera& second = MakeObject("Second").Add<Camera>();
    // Made last, but Main passes over it because it is orthographic.
    MakeObject("Interface").Add<Camera>().OrthographicSize = 5;
    EXPECT_EQ(Camera::Main(), Ref<Camera>(second));
    second.Here().SetActive(false);
    EXPECT_EQ(Camera::Main(), Ref<Camera>(first));
}

TEST_F(RenderTest, MaterialsKeepOnlyWhatTheirShaderKnows)
{
    Ref<Material> car = New<Material>("Dustline/Car shader");
    car->SetColour("_CamColor", Colour::Red);
    // Expect comes before the call that causes the message. One stands for both calls of SetFloat,
    // as the second is not to complain again.
    Expect("the shader Dustline/Car shader has no property _Progress");
    car->SetFloat("_Progress", 3);
    car->SetFloat("_Progress", 4);
    Expect("there is no shader Chrome");
    New<Material>()->SetShader("Chrome");
    EXPECT_TRUE(car->Has("_CamColor"));
    EXPECT_FALSE(car->Has("_Progress"));
    EXPECT_EQ(car->GetFloat("_Progress"), 0);

    Ref<Material> copy = car->Copy();
    copy->SetColour("_CamColor", Colour::Blue);
    EXPECT_EQ(car->GetColour("_CamColor"), Colour::Red);
}

TEST_F(RenderTest, AnOwnMaterialBeginsWithThePaintOfTheMesh)
{
    DrawnMesh& one = MakeObject("One").Add<DrawnMesh>();
    DrawnMesh& other = MakeObject("Other").Add<DrawnMesh>();
    for (DrawnMesh* drawn : {&one, &other})
        drawn->SetMesh(Resources::Load<Mesh>("Car"));
    // Both objects draw with the very same material until one asks for its own.
    EXPECT_EQ(&one.SharedMaterial(), &other.SharedMaterial());
    EXPECT_EQ(one.SharedMaterial().ShaderName(), "Dustline/Car shader");

    EXPECT_EQ(one.OwnMaterial().GetColour("_CamColor"), *Palette::Find("teal"));
    one.OwnMaterial().SetColour("_CamColor", Colour::Red);
    // After OwnMaterial the object draws with its own copy, and SharedMaterial gives that one too.
    // The other car keeps its teal.
    EXPECT_EQ(&one.SharedMaterial(), &one.OwnMaterial());
    EXPECT_EQ(other.OwnMaterial().GetColour("_CamColor"), *Palette::Find("teal"));
}

TEST_F(RenderTest, LampsShineOnlyAsFarAsTheyReach)
{
    SceneObject& eye = MakeObject("Camera");
    eye.SetPose({0, 100, 0}, Rotation::FromAngles({90, 0, 0}));
    const CameraView view(eye.Add<Camera>(), 1);
    for (float x : {20.f, -20.f, 0.f, 5000.f})   // the last one is out of sight
    {
        SceneObject& lamp = MakeObject("Lamp");
        lamp.SetPose({x, 2, 0}, {});
        Add<Light>(lamp, R"({ "reach": 1 })");
    }
    SceneObject& headlight = MakeObject("Headlight");
    // Lights cars and not the world, so the lists below leave it out.
    Add<Light>(headlight, R"({ "lights": "Cars" })");

    const Lamps lamps(view, LitThings::World, false);
    EXPECT_EQ(lamps.List().size(), 3U);
    auto shining = [](const Lamps& on, float from, float to) {
        // First is in the range and End is not; equal numbers mean that no lamp reaches the box.
        const Lamps::Range range = on.Reaching({{from, 0, -1}, {to, 1, 1}});
        return std::pair(range.First, range.End);
    };
    EXPECT_EQ(shining(lamps, -21, -19), std::pair(0, 1));
    // A range may hold more than the lamps that truly reach: the one at 0 shines only to 1, yet it
    // is in here with the one at 20.
    EXPECT_EQ(shining(lamps, 4, 19), std::pair(1, 3));
    EXPECT_EQ(shining(lamps, 8, 9), std::pair(0, 0));
    // With true, the lamp out of sight is listed too, and the answer is the whole list even for a
    // box that none of them reaches.
    EXPECT_EQ(shining(Lamps(view, LitThings::World, true), 8, 9), std::pair(0, 4));

    // Adds 51 lamps at heights from -47 up to 3. The camera looks down from 100, so the one at 3
    // is the nearest and must be listed although it was made last.
    for (int i = 50; i >= 0; --i)   // the last one is the nearest
    {
        SceneObject& lamp = MakeObject("Lamp");
        lamp.SetPose({0, float(3 - i), 0}, {});
        Add<Light>(lamp, "{}");
    }
    EXPECT_EQ(
        std::ranges::count(Lamps(view, LitThings::World, false).List(), 3, [](auto& lamp) { return lamp.Place.y; }), 1);
}

TEST_F(RenderTest, BoundsFollowTheObject)
{
    SceneObject& car = MakeObject("Car");
    DrawnMesh& drawn = car.Add<DrawnMesh>();
    drawn.SetMesh(Resources::Load<Mesh>("Car"));
    car.SetPose({10, 1, 0}, Rotation::FromAngles({0, 90, 0}));
    // The mesh is 2 x 1 x 4 and stands on its origin. Turned by 90 degrees its length lies along
    // x, 2 to either side of 10, and its height runs from 1 to 2.
    EXPECT_TRUE(AreNear(drawn.WorldBounds().Min, Vec3{8, 1, -1}, 0.01f));
    EXPECT_TRUE(AreNear(drawn.WorldBounds().Max, Vec3{12, 2, 1}, 0.01f));
    car.SetLocalScale({1, 2, 1});
    EXPECT_TRUE(AreNear(drawn.WorldBounds().Max, Vec3{12, 3, 1}, 0.01f));
}

TEST_F(RenderTest, ParticlesPlayAndFade)
{
    SceneObject& effect = MakeObject("Effect");
    Particles& root = Add<Particles>(effect, R"({ "burst": 5, "life": 0.5, "duration": 0.2 })");
    EXPECT_TRUE(root.IsPlaying());
    Run(0.6f);
    EXPECT_FALSE(root.IsPlaying());

    SceneObject& child = MakeObject("Child", effect);
    // Does not start by itself, so the root stays finished until its Play reaches the child as
    // well.
    Particles& below = Add<Particles>(child, R"({ "rate": 100, "life": [0.3, 0.3], "loop": true, "plays": false })");
    EXPECT_FALSE(root.IsPlaying());
    root.Play();
    Run(2);
    EXPECT_TRUE(root.IsPlaying());   // for the one below, which loops
    BillboardList sprites;
    below.AddSprites(sprites);
    // 100 a second, each living 0.3 s, make about 30 alive at a time.
    EXPECT_NEAR(double(sprites.size()), 30, 4);

    // Stop ends the supply, but living particles see out their 0.3 s: some are left after 0.1 s
    // and none after 0.4.
    root.Stop();
    Run(0.1f);
    EXPECT_TRUE(root.IsPlaying());
    Run(0.3f);
    EXPECT_FALSE(root.IsPlaying());

    root.Restart();
    root.Clear();
    sprites.clear();
    root.AddSprites(sprites);
    EXPECT_TRUE(sprites.empty());
}

TEST_F(RenderTest, AGroundKnowsItsHeightAtEveryPlace)
{
    MeshData slope;
    // Rises along x from 0 to 5 over 20 m, so the height is (x + 10) / 4; at x = 3 that is 3.25,
    // whatever z is.
    for (Vec3 corner : {Vec3{-10, 0, -10}, Vec3{-10, 0, 10}, Vec3{10, 5, 10}, Vec3{10, 5, -10}})
        slope.Vertices.push_back({corner, Vec3::Up, 255, 0, 0});
    slope.Indices = {0, 1, 2, 0, 2, 3};
    slope.Box = {{-10, 0, -10}, {10, 5, 10}};
    GroundShape ground(slope);
    // Two of the places are corners of the ground, and the middle lies on the edge that both
    // triangles share; these have to count as ground as well.
    for (Vec2 place : {Vec2{-10, -10}, Vec2{10, 10}, Vec2{0, 0}, Vec2{3, -7.5f}, Vec2{-9.9f, 9.9f}})
    {
        ASSERT_TRUE(ground.At(place)) << place;
        EXPECT_NEAR(ground.At(place)->height, (place.x + 10) / 4, 0.001f) << place;
    }
    EXPECT_FALSE(ground.At({10.1f, 0}));
}
