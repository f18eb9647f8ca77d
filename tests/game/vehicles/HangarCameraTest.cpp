/*
 * Tests the hangar's orbiting camera against fake services: how it circles, follows a finger,
 * flies to a module of the shown car and comes back. The rig turns around the car with the camera
 * as its child, and messages sent through the fake UI tell it which page, tab or window is open.
 * Those messages build on one another, so their order within a test matters. SetUp writes the
 * templates, then makes the car, then the rig.
 */
#include "engine/input/Pointer.h"
#include "engine/render/Screen.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/vehicles/hangar/HangarCameraController.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeModelsDispatcher.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeUI.h"

using namespace engine;
using namespace KV;

namespace
{
class HangarCameraTest : public GameTest
{
protected:
    void SetUp() override
    {
        Write("resources/Rig.object.json", R"({ "position": [0, 1, 0], "rotation": [10, 0, 0],
            "HangarCameraController": { "cam": "Camera", "maxXAndle": 30 },
            "children": [{ "name": "Camera", "position": [0, 0, -5], "Camera": {} }] })");
        std::string points;
        // All five modules share one look point at (3, 2, 0), turned by 270 degrees so that it
        // faces along negative x. Its pivot, 2 ahead, ends up at (1, 2, 0). Close-ups can thus be
        // checked without regard to which module is chosen.
        for (const char* name : {"Cannon", "Tracks", "Armor", "Engine", "Reloader"})
            points += std::string(points.empty() ? "" : ",") + R"({ "name": ")" + name +
                R"(", "position": [3, 2, 0], "rotation": [0, 270, 0], "children": [{ "name": "pivot", "position": [0, 0, 2] }] })";
        Write("resources/Car.object.json",
            R"({ "BodykitController": {}, "Model": {}, "HangarVehicleCamParams": {},
            "children": [{ "name": "CamLookPoints", "children": [)" +
                points + "] }] }");
        GameTest::SetUp();
        Screen::SetSize({1000, 500});
        // The car is selected before the rig exists, so the controller has a model from the start.
        showroom->selectedModel = Services::Active().Create("Car")->Get<IModel>();
        rig = Services::Active().Create("Rig");
        camera = rig->Find("Camera");
        Frame();
    }
    // Turns the angle into a signed one, so that 350 reads as -10 and turns to the left can be
    // compared with a simple less-than.
    float Yaw() const { return AngleDifference(0, rig->Angles().y); }
    // The finger stays down at the end; lifting it is up to the caller.
    void Drag(Vec2 from, Vec2 by)
    {
        Touches::Set(1, from);
        Frame();
        Touches::Set(1, from + by);
        Frame();
    }
    void OpenUpgrades()
    {
        // The new page comes first in the parameters and the one being left second. The tab counts
        // only after the shop is open, so the order of the two messages matters.
        ui->Event(Message::Page, {VNPage::Shop, VNPage::Hangar});
        ui->Event(Message::ShopTab, {ConsumableSlotType::Upgrade});
    }

    // These members are created before SetUp runs, so the fakes are already in place when the game
    // and the rig start.
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeModelsDispatcher> showroom = Fake<FakeModelsDispatcher>();
    Ref<FakeMainData> mainData = Fake<FakeMainData>();
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<SceneObject> rig, camera;
};
}

TEST_F(HangarCameraTest, CirclesByItselfAndAfterAFinger)
{
    Run(4);
    EXPECT_NEAR(Yaw(), 30, 6);   // it speeds up to 10 degrees a second

    float before = Yaw();
    Drag({500, 250}, {-20, 0});
    Touches::Lift(1);
    Frame();
    EXPECT_LT(Yaw(), before - 5);
    Run(8);
    before = Yaw();
    Run(1);
    EXPECT_NEAR(AngleDifference(before, Yaw()), -10, 0.5f);   // the way of the last swipe

    // The rig starts at a tilt of 10 degrees, and this long drag would take it past the maximum of
    // 30 set in its template.
    Drag({500, 250}, {0, -100});
    EXPECT_EQ(rig->Angles().x, 30);   // no further

    before = Yaw();
    Drag({60, 250}, {40, 0});   // where the windows are
    EXPECT_NEAR(Yaw(), before, 1);
    ui->isCameraLocked = true;
    before = Yaw();
    Run(1);
    EXPECT_EQ(Yaw(), before);
}

TEST_F(HangarCameraTest, FliesToAModuleAndBack)
{
    Vec3 orbit = rig->Position();
    // A module is named while the hangar page is still open, so the rig must not leave its orbit.
    ui->Event(Message::ModuleTypeSelected, {0, ModuleType::Armor});   // nobody has asked for modules yet
    Run(0.5);
    EXPECT_EQ(rig->Position(), orbit);

    OpenUpgrades();
    Run(3.2);
    EXPECT_LT(Distance(camera->Position(), {3, 2, 0}), 0.05f);
    // At the look point the camera faces along negative x, the direction in which the point itself
    // was turned.
    EXPECT_LT(Angle(camera->Forward(), -Vec3::Right), 1);
    float yaw = Yaw();
    Run(1);
    EXPECT_EQ(Yaw(), yaw);   // the orbit rests

    ui->Event(Message::ShopTab, {ConsumableSlotType::Camouflages});
    Run(0.5);
    // The second request arrives in the middle of the return flight and must still end exactly at
    // the look point, not somewhere between the two paths.
    OpenUpgrades();   // while it is still on its way back
    Run(3.2);
    EXPECT_LT(Distance(camera->Position(), {3, 2, 0}), 0.05f);

    ui->Event(Message::Page, {VNPage::Hangar, VNPage::Shop});
    Run(2.5);
    // Both parts have to be restored: the rig to its orbit position and the camera to its distance
    // of 5 behind it.
    EXPECT_LT(Distance(rig->Position(), orbit), 0.001f);
    EXPECT_NEAR(camera->LocalPosition().z, -5, 0.05f);
}

TEST_F(HangarCameraTest, ACloseUpThatIsLeftAtOnceGivesTheCameraFree)
{
    const Vec3 orbit = rig->Position();
    const std::pair<Message, Params> waysOut[] = {
        {Message::ShopTab, {ConsumableSlotType::Camouflages}},
        {Message::Page, {VNPage::Hangar, VNPage::Shop}},
    };
    for (const auto& [message, parameters] : waysOut)
    {
        OpenUpgrades();
        Run(0.5);
        // Makes sure that the flight has really begun; otherwise the return below would be proved
        // by a camera that never moved.
        EXPECT_GT(Distance(rig->Position(), orbit), 0.3f);
        ui->Event(message, parameters);
        Run(2.2);
        EXPECT_LT(Distance(rig->Position(), orbit), 0.001f) << NameOf(message);
        EXPECT_NEAR(camera->LocalPosition().z, -5, 0.05f) << NameOf(message);
        // A right vector without height means that the rig has no roll left over from the
        // interrupted flight.
        EXPECT_NEAR(rig->Right().y, 0, 0.01f) << "tilted after " << NameOf(message);
    }
}

TEST_F(HangarCameraTest, TouchesCountWhereTheCarIsWhatMatters)
{
    struct Case
    {
        Message message;
        Params parameters;
        bool canMove;
    };
    // The cases run in this order on the same rig, and each starts from the state the previous one
    // left. The shop page, for instance, blocks touches until the wheels tab allows them again,
    // and the ammunition tab then takes that back.
    const Case cases[] = {
        {Message::Page, {VNPage::Tasks, VNPage::Hangar}, false},
        {Message::WindowAppeared, {KELWindow::Equipment}, true},
        {Message::WindowAppeared, {KELWindow::DailyBonus}, false},
        {Message::WindowInited, {KELWindow::Hangar}, true},
        {Message::Page, {VNPage::Shop, VNPage::Hangar}, false},
        {Message::ShopTab, {ConsumableSlotType::Wheels}, true},
        {Message::ShopTab, {ConsumableSlotType::Ammunition}, false},
        {Message::TankTreePreview, {true}, true},
        {Message::Page, {VNPage::Hangar, VNPage::Shop}, true},
    };
    for (const Case& c : cases)
    {
        ui->Event(c.message, c.parameters);
        EXPECT_EQ(HangarCameraController::CanMoveOnTouch(), c.canMove)
            << NameOf(c.message) << " " << c.parameters[0].Text();
    }
}

TEST_F(HangarCameraTest, AListOfLookPointsTakesThePlaceOfTheChildren)
{
    // Both paths start at the object that holds the list: the look point is its child Spot, the
    // pivot is Spot's child Back.
    const std::string point = R"({ "LookPoint": "Spot", "Pivot": "Spot/Back" })";
    std::vector<std::string> points;
    for (std::string name : {"Cannon", "Tracks", "Armor", "Engine", "Reloader"})
        points.push_back('"' + name + "\": " + point);
    Write("resources/Listed.object.json",
        R"({ "BodykitController": {}, "Model": {}, "HangarVehicleCamParams": {},
        "children": [{ "name": "CamLookPoints", "CameraLookPoints": {)" +
            Join(points, ",") + R"(}, "children": [
          { "name": "Spot", "position": [-4, 1, 0], "children": [{ "name": "Back", "position": [0, 0, 2] }] }] }] })");
    // The rig from SetUp belongs to the first car, so it is replaced once the new model is
    // selected.
    Destroy(rig);
    showroom->selectedModel = Services::Active().Create("Listed")->Get<IModel>();
    rig = Services::Active().Create("Rig");
    Frame();
    OpenUpgrades();
    Run(3.2);
    // The camera is looked up anew, since the fixture's own reference still points into the
    // destroyed rig.
    EXPECT_LT(Distance(rig->Find("Camera")->Position(), {-4, 1, 0}), 0.05f);
}
