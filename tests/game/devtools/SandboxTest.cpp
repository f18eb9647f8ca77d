/*
 * Runs the sandbox scene without a server and checks the tester's drive, the bots, the keys of the
 * developer aids and the substitutes that stand in for the game's services. Most tests begin with
 * AwaitTester, which lets frames pass until the main camera follows a vehicle; before that there
 * is nothing to steer or ask. Input goes through the simulated keyboard and pointer, with frames
 * between the changes. Waiting is done with RunUntil on a condition, while Run lets a fixed span
 * pass.
 */
#include "engine/base/Background.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/devtools/sandbox/TDDBotDispatcher.h"
#include "game/devtools/substitutes/TDDBattleConnectManager.h"
#include "game/devtools/substitutes/TDDMainData.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/IGameManager.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/bots/IAttackTactic.h"
#include "game/interfaces/bots/ITargetManager.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/wiring/ProjectInstaller.h"
#include "tests/EngineTest.h"
#include "tests/Screenshots.h"
#include "tests/fakes/FakeService.h"

using namespace engine;
using namespace KV;

namespace
{
/// The sandbox as its program starts it: shipped content, an empty data folder, no server.
class SandboxTest : public EngineTest
{
protected:
    void SetUp() override
    {
        content = "content";
        Start({.Name = "sandbox", .Install = InstallSandboxProject}, {"--scene", "sandbox", "--development"});
        Screen::SetSize({1280, 720});
        screenshots.Open();
    }
    void TearDown() override { screenshots.Close(); }

    // The condition is asked before each frame and once more at the end, so one that is met in the
    // very last frame still counts. Before a frame it waits for the background jobs to finish, so
    // loading doesn't depend on how many frames happen to pass meanwhile. The limit is in real
    // time, which goes on even if a test has stopped the game's clock.
    bool RunUntil(const std::function<bool()>& reached, double seconds = 10)
    {
        for (const double end = Time().RealTime() + seconds; !reached() && Time().RealTime() < end; Frame())
            while (backgroundJobs > 0)
                std::this_thread::yield();
        return reached();
    }
    // The camera is looked for first, because its service is dereferenced to ask for the target.
    // The reference returned is good only as long as the scene keeps that vehicle; after a new
    // load it has to be fetched again.
    IUnitBehaviour& AwaitTester()
    {
        EXPECT_TRUE(
            RunUntil([] { return FindFirst<IMainCamera>(Inactive::Skip) && Service<IMainCamera>().CurrentTarget(); }));
        return *Service<IMainCamera>().CurrentTarget();
    }
    void Press(Key key)
    {
        // Down and up get a frame each. Without the frame between them the press would be over
        // before the game had looked at the keyboard.
        for (bool isDown : {true, false})
        {
            Keyboard::Set(key, isDown);
            Frame();
        }
    }
    void ClickSpawn()
    {
        // A fixed place on the screen of 1280 by 720 that SetUp chooses; it has to follow if the
        // layout moves the button. The first click brings the bots, later ones put them back.
        Pointer::MoveTo({310, 42});
        for (bool isDown : {true, false})
        {
            Pointer::Set(0, isDown);
            Frame();
        }
    }

    template<class T> static T& Service() { return *Services::Active().Get<T>(); }
    // Each step is dereferenced, so the root, the path and the text must exist. A condition that
    // may run earlier has to ask for the root first, as the first test does.
    static Text& TextAt(const char* root, const char* path) { return *FindObject(root)->Find(path)->Get<Text>(); }

    Screenshots screenshots;
};
}

TEST_F(SandboxTest, TheTesterGetsARoomAndACarThatSteers)
{
    ASSERT_TRUE(RunUntil([] {
        return FindObject("UIRoot") && TextAt("UIRoot", "Connection/Text").Content() == "Wait for joining the room";
    }));
    EXPECT_EQ(FindObject("UIRoot")->Find("Connection")->Get<Image>()->Tint(), Colour::Green);
    screenshots.Save("sandbox-lobby");

    IUnitBehaviour& car = AwaitTester();
    EXPECT_FALSE(FindObject("UIRoot")->Find("Connection")->IsActive());
    EXPECT_EQ(Service<RoomClient>().Me().name, "Tester#999");
    EXPECT_EQ(Services::Active().All<IAttackTactic>().size(), 3u);
    // The second child in the list, as the index counts from 0.
    const Vec3 pointOne = FindObject("SpawnPoints_T")->Find("0")->Children()[1]->Position();
    EXPECT_LT(Distance(car.Position(), pointOne), 1);

    Run(0.1);
    // Taken before the car moves off. After the turn the camera may differ from this offset by
    // less than 8, which shows that it has travelled along with the car.
    const Vec3 cameraOffset = Camera::Main()->Here().Position() - car.Position();
    screenshots.Save("sandbox-start");
    Run(1.5);
    // No key has been pressed so far: the car drives forward by itself, and the test only steers
    // it.
    EXPECT_GT(car.Position().x, pointOne.x + 3);
    Keyboard::Set(Key::A, true);
    Run(0.8);
    EXPECT_GT(car.Transform()->Forward().z, 0.7f) << "from east to north";
    EXPECT_LT(Distance(Camera::Main()->Here().Position() - car.Position(), cameraOffset), 8);
    screenshots.Save("sandbox-steered");

    // Once more in the same program
    Keyboard::Set(Key::A, false);
    Service<RoomClient>().Disconnect();
    // The reference turns empty when the first vehicle is gone. Waiting for that matters, since
    // AwaitTester could otherwise find the old camera and car and succeed before the new scene is
    // there.
    const Ref<IUnitBehaviour> first = car;
    engine::Scenes::Load("sandbox");
    ASSERT_TRUE(RunUntil([&] { return !first; }));
    AwaitTester();
}

TEST_F(SandboxTest, ACarStaysInTheYard)
{
    IUnitBehaviour& car = AwaitTester();
    // Starts at x = 65 and faces along x. Three seconds would carry the car well past 77 if
    // nothing held it there.
    car.Transform()->SetPose({65, 1, 0}, Rotation::About(Vec3::Up, 90));
    Run(3);
    EXPECT_NEAR(car.Position().x, 77, 1);
}

TEST_F(SandboxTest, BotsDriveTheirLoopsAndArePutBack)
{
    AwaitTester();
    ClickSpawn();
    std::vector<TDDBotDispatcher::SpawnPreset>& presets = FindFirst<TDDBotDispatcher>(Inactive::Skip)->SpawnPresets();
    std::map<std::string, std::vector<int>> visited;
    // Notes the waypoint of each bot whenever it changes, up to seven entries per name, and is
    // true once all bots have seven. It has to be called in each frame to miss no change, which
    // RunUntil does. Asking twice in one frame adds nothing.
    auto haveDrivenTwice = [&] {
        for (const TDDBotDispatcher::SpawnPreset& preset : presets)
        {
            std::vector<int>& points =
                visited[Service<IPlayerListController>().GetPlayerController(preset.photonViewId)->Name()];
            if (points.size() < 7 && (points.empty() || points.back() != preset.currentWaypoint))
                points.push_back(preset.currentWaypoint);
        }
        return std::ranges::all_of(visited, [](const auto& bot) { return bot.second.size() == 7; });
    };
    // The result is left unused on purpose: three seconds only bring the bots on their way for the
    // picture. The second call goes on with the same record.
    RunUntil(haveDrivenTwice, 3);
    screenshots.Save("sandbox-bots");
    RunUntil(haveDrivenTwice, 90);
    // Two loops over three waypoints and the return to the first make seven entries. Comparing the
    // whole map also fixes the number of bots and their names.
    const std::vector<int> twice{0, 1, 2, 0, 1, 2, 0};
    EXPECT_EQ(visited, (decltype(visited){{"bot_900", twice}, {"bot_901", twice}, {"bot_902", twice}}));

    EXPECT_EQ(TextAt("UIRoot", "Control/Spawn/Text").Content(), "Respawn");
    ClickSpawn();
    Frame();
    screenshots.Save("sandbox-respawned");
    // Still three, with inactive ones included: the second click has moved the bots and not added
    // new ones beside hidden old ones.
    EXPECT_EQ(FindAll<BotController>(Inactive::Include).size(), 3u);
    for (const TDDBotDispatcher::SpawnPreset& preset : presets)
        EXPECT_LT(Distance(preset.VehicleTransform->Position(),
                      FindObject("SpawnPoints_T")->Find("0")->Children()[preset.spawnPositionId]->Position()),
            2);

    // Put back on the way to any point, they begin their loops again
    ASSERT_TRUE(RunUntil([&] { return presets[0].currentWaypoint == 2; }, 30));
    ClickSpawn();
    EXPECT_EQ(presets[0].currentWaypoint, 0);
    EXPECT_TRUE(RunUntil([&] { return presets[0].currentWaypoint == 1; }, 30));
}

TEST_F(SandboxTest, TheAidsAnswerTheirKeys)
{
    AwaitTester();
    // Two seconds are enough for the current and the mean rate, while the lowest is still hidden.
    // It has a value only after the longer run below.
    Run(2.1);
    EXPECT_EQ(TextAt("Meter", "Box/Now").Content(), "FPS: 50");
    EXPECT_TRUE(TextAt("Meter", "Box/Average").Content().starts_with("AVR: "));
    EXPECT_FALSE(TextAt("Meter", "Box/Lowest").Here().IsActive());
    Run(9);
    EXPECT_TRUE(TextAt("Meter", "Box/Lowest").Content().starts_with("MIN: "));
    screenshots.Save("sandbox-meter");

    for (auto [key, scale] : {std::pair{Key::I, 0.05f}, {Key::I, 1.f}, {Key::B, 4.f}, {Key::T, 0.f}, {Key::G, 1.f}})
    {
        Press(key);
        EXPECT_EQ(Time().Scale, scale) << NameOf(key);
    }
    for (float alpha : {0.f, 1.f})
    {
        Press(Key::O);
        EXPECT_EQ(FindObject("UIRoot")->Get<OpacityGroup>()->Alpha(), alpha);
        screenshots.Save(alpha == 0 ? "sandbox-hidden" : "sandbox-shown");
    }
}

TEST_F(SandboxTest, ScreenshotsAreNumberedAndHaveTheirSize)
{
    if (!Screenshots::AreWanted())
        GTEST_SKIP() << "it needs a display";
    AwaitTester();
    // Decodes the file anew and throws if it does not exist, so a missing picture fails the test
    // at the place where it is asked for.
    auto saved = [&](const std::string& name) {
        return Texture::Decode(ReadFile(folder / "data" / (name + ".png")).value());
    };
    // Two presses give two files, numbered from 0, and the second does not overwrite the first.
    Press(Key::Space);
    Press(Key::Space);
    EXPECT_EQ(saved("Sandbox_0")->Width(), 1280);
    EXPECT_TRUE(saved("Sandbox_1"));

    Files::Mount("tests/content", "/");
    Services::Active().Create("Debug/Screenshots");
    Run(0.1);
    // The width comes from the aid's own settings and not from the screen, which is 1280 wide.
    EXPECT_EQ(saved("Large_0")->Width(), 2 * 512);
    Expect("First.png");
    Expect("Second.png");
    Camera::Main()->Here().SetTurn({});   // the sky fills the upper half
    for (int i = 0; i < 3; ++i)
        Press(Key::Space);
    // Rows count from the bottom, so 760 of 768 lies in the sky near the upper edge. An alpha of 0
    // there means that the background has been left transparent.
    EXPECT_EQ(saved("First")->Pixel(5, 760).a, 0);
    EXPECT_EQ(saved("Second")->Height(), 768);
}

TEST_F(SandboxTest, CommonSlotNumbersRunOverAllTypes)
{
    AwaitTester();
    IMainData& data = Service<IMainData>();
    // The third type has three slots and the fourth has two. Common numbers run through them in
    // this order: 0 to 2 belong to the third type, 3 and 4 to the fourth, whose slots are 8 and 9.
    // With five slots in all, 5 is out of range and gives -1, just as -1 does.
    EXPECT_EQ(data.ConsumableSlotsCount(), (std::vector{0, 0, 3, 2, 0, 0}));
    for (auto [number, slot] : {std::pair{-1, -1}, {0, 2}, {3, 8}, {4, 9}, {5, -1}})
        EXPECT_EQ(data.GetSlotIDByCommonNumber(number), slot) << number;
    EXPECT_EQ(data.GetSlotTypeByNumber(4), ConsumableSlotType::Ammunition);
    EXPECT_EQ(data.GetSlotTypeByNumber(5), ConsumableSlotType::None);
    const TDDMainData& sandboxData = *Ref<IMainData>(data).As<TDDMainData>();
    EXPECT_EQ(sandboxData.GetSlotsByID(ConsumableSlotType::Ammunition), (std::vector{8, 9}));
    // A type without slots yields no list at all, which callers must tell apart from an empty one.
    EXPECT_FALSE(sandboxData.GetSlotsByID(ConsumableSlotType::Wheels));
}

TEST_F(SandboxTest, TheSubstitutesKeepWhatTheyAreGivenAndRefuseTheRest)
{
    IUnitBehaviour& car = AwaitTester();
    const Ref<FakeListener> listener = New<FakeListener>();
    Service<IGameManager>().AddSubscriber(listener);
    Service<IGameManager>().SetMainVehicle(*Service<IMainData>().GetUnitBattle(1));
    EXPECT_EQ(PickByValue<std::string>(listener->Last(Message::UnitBattleGot)), "Tester#999");
    // The values are picked by type, so the index 1 means the second int in the message and not
    // its second value.
    EXPECT_EQ(PickByValue<int>(listener->Last(Message::UnitBattleGot), 1), 1) << "the vehicle's id follows the team";

    IBattleController& battle = Service<IBattleController>();
    battle.AddUnit(7, car);
    EXPECT_EQ(battle.Units().Get(7), Ref<IUnitBehaviour>(car));
    battle.ExitToHangarAfterDisconnect();
    EXPECT_TRUE(battle.Units().IsEmpty());
    Ref<IConnector>(Service<IConnector>()).As<TDDBattleConnectManager>()->SetPing();
    EXPECT_TRUE(Service<RoomClient>().Me().properties.Has("ping"));
    EXPECT_EQ(Service<IUI>().GetSprite("any", "name")->Size(), Vec2(128, 128));
    // The substitute's random point is in fact the one with index 0, and it says so in an error
    // line that has to be announced.
    Expect("SPAWN IN ZERO");
    EXPECT_EQ(Service<ISpawnPoints>().GetRandomPoint(1, 900), Service<ISpawnPoints>().GetPoint(1, 900, 0));

    const Ref<ILogger> logger = Services::Active().Get<ILogger>("TDDInstaller");
    EXPECT_FALSE(logger->IsErrorEnabled());
    // Kept as functions so that each call is made inside its own check and reported by its index.
    // Whoever gives one of these substitutes a real answer has to take its line out of this list.
    const std::function<void()> unsupported[] = {[&] { logger->Write(Logger::LogLevel::Error, "line"); },
        [] { Service<IProfile>().SaveToServer(); }, [] { Service<IDataContainer>().GetBuff(1); },
        [] { Service<IGameController>().RequestUnitSelection({}); },
        [] { Service<IBuffDispatcher>().GetActiveBuffsByVehile(1); }, [] { Service<IStatistics>().GetRatingsPlaces(); },
        [] { Service<ITargetManager>().GetAnyBonusPoint({}); }, [] { Service<ISceneManager>().GoToLoadingScene(); },
        [] { Service<IGameData>().OpenMarket(); }, [] { Service<ISounds>().Resources(); }};
    for (size_t i = 0; i < std::size(unsupported); ++i)
        EXPECT_THROW(unsupported[i](), std::logic_error) << i;
    EXPECT_FALSE(Service<IDevelopmentData>().DebugOn());
}

TEST_F(SandboxTest, TheSceneOfModelsNeedsNoService)
{
    AwaitTester();
    // The room is left before the scene changes, as in the first test.
    Service<RoomClient>().Disconnect();
    engine::Scenes::Load("models");
    ASSERT_TRUE(RunUntil([] { return FindObject("Models") != nullptr; }));
    // Each model is switched on so that its parts run in the frames below, where none of them may
    // ask for a service in vain.
    for (const Ref<SceneObject>& car : FindObject("Models")->Children())
        car->SetActive(true);
    Run(0.1);   // an error line fails the test
}
