/*
 * Plays the battle tutorial with scripts written for each test and checks when its steps end and
 * what they change. Begin puts the steps into the map's content, starts server and game and waits
 * for a step to appear; after that the tests follow the script through StepName. They move cars,
 * deal hits or press keys, and then give the game time with Run, RunUntil or Await.
 * ExpectEndsAfter first makes sure that a step stays without its action, then that the action ends
 * it.
 */
#include "engine/base/text/Json.h"
#include "engine/input/Key.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/fx/gizmos/Gizmos.h"
#include "game/fx/ground/PseudoMeshGenerator.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/progression/lessons/BattleTutorial.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/NewPlayerRules.h"

using namespace engine;
using namespace KV;

namespace
{
/// The battle tutorial on its map, as another edition with other steps: the kinds of lessons that the shipped script
/// doesn't use.
class LessonsTest : public BattleTest
{
protected:
    /// Starts a script of these steps, followed by an endless one named "end". Unless they say otherwise, steps start
    /// at once and have a target.
    void Begin(const std::vector<std::string>& steps)
    {
        // The content has to be edited before server and game start. The endless step at the end
        // keeps the tutorial from finishing by itself, so a test can still look at the battle
        // after its own steps.
        Json script = Json::List();
        for (const std::string& fields : steps)
            script.Add(Step(fields));
        script.Add(Step(R"("stepName": "end", "completeDelay": 1000)"));
        EditContent("bundles/maps/scnb_tutor/Lessons.object.json", [&](Json& lessons) {
            // Takes a copy before the old entry is removed. The script gets a new name here, and
            // the map's scene is changed below to bind that name, so the two edits belong
            // together.
            Json tutorial = lessons["BattleTutorialCars"];
            tutorial.Set("steps", script);
            lessons.Remove("BattleTutorialCars");
            lessons.Set("BattleTutorialTavro", tutorial);
        });
        EditContent("bundles/maps/scnb_tutor/scnb_tutor.scene.json", [](Json& scene) {
            std::ranges::replace(scene.At("bind").Items(), Json("BattleTutorialCars"), Json("BattleTutorialTavro"));
        });
        serverOptions.ReadyPlayers = false;
        EditTable("rules", SkipAgreementAndName);
        StartServer();
        StartGame();
        PassStartScreen();
        Await("the first step", [] { return !StepName().empty(); });
    }

    // Gives an empty name when there is no active tutorial or no current step. Begin waits for
    // that to end, and a test can take it as a sign that the tutorial is over.
    static std::string StepName()
    {
        Ref<BattleTutorial> tutorial = FindFirst<BattleTutorial>(Inactive::Skip);
        return tutorial && tutorial->CurrentStep() ? tutorial->CurrentStep()->StepName : "";
    }

    /// The step waits for the player, and ends after this action.
    void ExpectEndsAfter(const std::string& step, const std::function<void()>& action, double seconds = 2)
    {
        // Two and a half idle seconds show that the step doesn't end without the player.
        Run(2.5);
        ASSERT_EQ(StepName(), step);
        action();
        EXPECT_TRUE(RunUntil([&] { return StepName() != step; }, seconds)) << step;
    }

private:
    static Json Step(const std::string& fields)
    {
        // Holds the defaults, over which the step's own fields are then laid: a step with
        // "startDelay": 2 starts after two seconds, others at once. Text that isn't valid JSON
        // makes value() throw.
        Json step = Json::Parse(
            R"({ "id": 0, "targetID": 0, "text": "", "taskText": "", "startDelay": 0, "waitForWindow": "None" })")
                        .value();
        const Json own = Json::Parse("{" + fields + "}").value();
        for (const auto& [name, value] : own.Members())
            step.Set(name, value);
        return step;
    }
};
}

TEST_F(LessonsTest, EachLessonWaitsForItsAction)
{
    Begin({
        R"("stepName": "stick", "stepType": "RotateStick", "allowAxises": ["Vertical"])",
        R"("stepName": "barrel", "stepType": "BarrelTaran")",
        R"("stepName": "repair", "stepType": "Repair", "buffOn": 3)",
    });
    Park(Me(), {0, 0, -40});
    ExpectEndsAfter("stick", [] { Keyboard::Set(Key::S, true); });
    // Released before the next step, or the car would drive on through the rest of the test.
    Keyboard::Set(Key::S, false);
    ExpectEndsAfter(
        "barrel",
        [] {
            Place(Me(), {28, 0, 24}, 90);
        },
        4);
    Park(Me(), {0, 0, -40});
    // The action is empty on purpose: the step itself sets the car on fire, and it ends when the
    // fire is out. The burn must outlast the idle check in ExpectEndsAfter and then end within 20
    // seconds.
    ExpectEndsAfter(
        "repair", [] {}, 20);   // the fire burns out
    EXPECT_TRUE(Me().ActiveBuffs().empty());
}

TEST_F(LessonsTest, TheEnemyWaitsForTheFirstHitAndThePlayerKeepsHalfHisHitPoints)
{
    Begin({
        R"("enableTaskTargets": [4])",
        R"("stepType": "Capturing", "botPoints": [[38, 0, -6]])",
        R"("stepType": "EnemyAppears")",
        R"("stepName": "ram", "stepType": "AttackTaran")",
        R"("stepName": "escape", "stepType": "EnemyEscape")",
        R"("stepName": "shoot", "stepType": "Shoot", "allowButtons": ["Fire1"])",
    });
    Park(Me(), {0, 0, -40});
    Run(3);
    const Unit enemy = Enemies().at(0);
    const Vec3 start = enemy->Position();
    const int full = HitPoints(Me());
    // Seven tenths would leave three: of 1000 hit points 300 would remain, but the lesson stops
    // the loss at 500.
    Hit(Me(), *enemy, full * 7 / 10);
    Run(2);
    EXPECT_EQ(HitPoints(Me()), full / 2);
    // The enemy has had several seconds to drive off but must still be where it started, as the
    // player hasn't hit it yet.
    EXPECT_LT(Distance(enemy->Position(), start), 1);

    // Both cars are put 4 apart first. Hit takes the victim first and then the one who hits, so
    // this is the player's hit on the enemy, and a single point is enough to end the step.
    ExpectEndsAfter("ram", [&] {
        Park(*enemy, start);
        Park(Me(), start + Vec3::Right * 4);
        Hit(*enemy, Me(), 1);
    });
    // A distance of 15 has to count as an escape almost at once, hence the short limit of half a
    // second.
    ExpectEndsAfter(
        "escape", [&] { Park(Me(), start + Vec3::Right * 15); }, 0.5);
    ExpectEndsAfter(
        "shoot", [] { Pointer::Set(0, true); }, 4);
    Pointer::Set(0, false);
    // Back at the start, so the distance measured next is what the enemy has driven by itself. By
    // now it has been hit and may move.
    Place(*enemy, start);
    Run(3);
    EXPECT_GT(Distance(enemy->Position(), start), 3);
}

TEST_F(LessonsTest, WhoWrecksTheEnemyInsteadOfFleeingIsDoneAndGivesBackWhatTheLessonsLent)
{
    constexpr int lentKit = 11;
    // Looks at the car in the hangar rather than the one in battle, because the loan is entered
    // there and has to be gone from there afterwards.
    auto carriesKit = [] {
        return bool(Service<IMainData>().SelectedHangarUnit()->InstalledConsumables().GetByID(lentKit));
    };
    Begin({
        R"("enableTaskTargets": [4])",   // where the ally starts
        R"("stepType": "Capturing")",
        R"("stepType": "EnemyAppears", "completeDelay": 2)",
        R"("stepName": "escape", "stepType": "EnemyEscape")",
    });
    Park(Me(), {0, 0, -40});
    Run(3.5);
    const Unit enemy = Enemies().at(0);
    Park(*enemy, enemy->Position());
    // Stands close to the enemy, so the escape step can't end by distance and the wreck is what
    // ends it.
    Park(Me(), enemy->Position() + Vec3::Right * 4);
    // Without this check the last one would also pass if nothing had been lent at all.
    EXPECT_TRUE(carriesKit());
    Await("the escape", [] { return StepName() == "escape"; });
    Kill(*enemy, Me());
    AwaitWindow(KELWindow::EndBattle, 3);
    EXPECT_FALSE(carriesKit());
}

TEST_F(LessonsTest, ATaskWaitsForItsWindowAndAClickSkipsOneLine)
{
    // The first step hides the minimap on desktops and the score on mobiles; the test runs as a
    // desktop, so the score must stay. The second step brings the minimap back and lets its task
    // wait for that window. The lines that follow last ten seconds, longer than the test stays
    // with them, so a click is what gets past them.
    Begin({
        R"("stepName": "hide", "completeDelay": 2,
            "enableElements": [{ "window": "BattleMiniMap", "enabled": false, "forMobile": false },
                               { "window": "BattleScoreOfCommand", "enabled": false, "forMobile": true }])",
        R"("stepName": "show", "taskText": "UI_Lesson_Ram", "waitForWindow": "BattleMiniMap", "completeDelay": 2,
            "enableElements": [{ "window": "BattleMiniMap", "forMobile": false }])",
        R"("stepName": "line", "text": "UI_Lesson_Base", "startDelay": 2)",
        R"("stepName": "another", "text": "UI_Lesson_Enemy", "completeDelay": 10)",
        R"("stepName": "lasting", "text": "UI_Lesson_Base", "infinityTooltip": true, "completeDelay": 10)",
    });
    Run(1.5);
    EXPECT_FALSE(View(KELWindow::BattleMiniMap).IsEnabled());
    EXPECT_TRUE(View(KELWindow::BattleScoreOfCommand).IsEnabled());
    auto showsTask = [this] { return ShowsText(KELWindow::BattleTutorialTask, "Ram the enemy"); };
    Await("the second step", [] { return StepName() == "show"; });
    // Too early for the task: the step has begun, but its text must not show yet. It does after
    // another second and a half.
    Run(0.2);
    EXPECT_FALSE(showsTask());
    Run(1.5);
    EXPECT_TRUE(showsTask());

    Await("the line", [] { return StepName() == "line"; });
    // One click skips one line: from "line" to "another", then to "lasting". That one has an
    // infinite tooltip, so the third click leaves it where it is.
    for (const char* next : {"another", "lasting", "lasting"})
    {
        KELGUI::Event(KELEvent::Button, {ButtonKey::SkipTooltip, ButtonMode::Down});
        Run(3);
        EXPECT_EQ(StepName(), next);
    }
}

TEST_F(LessonsTest, TheButtonThatSkipsTakesAClickAsSoonAsTheCoachSpeaks)
{
    Begin({
        R"("stepName": "drive", "taskText": "UI_Lesson_Ram", "completeDelay": 2)",
        R"("stepName": "line", "text": "UI_Lesson_Base", "dark": true, "completeDelay": 10)",
    });
    Await("the line", [] { return StepName() == "line"; });
    // A single frame after the line begins, the button must already take the click.
    Frame();
    Click(View(KELWindow::BattleTutorialTask, "Content/Skip"));
    // After "line" the script would go on with "end", so an empty name means that the click ended
    // the tutorial and not just the line.
    EXPECT_TRUE(RunUntil([] { return StepName().empty(); }, 0.5));
}

TEST_F(LessonsTest, TheCoachAlsoDarkensWhatAppearsWithHisLine)
{
    // The same step shows the line and switches on two windows, so they come up together with the
    // darkening and must still be sorted beneath it.
    Begin({R"("stepName": "line", "text": "UI_Lesson_Base", "dark": true, "completeDelay": 10,
        "enableElements": [{ "window": "BattleConsumables", "forMobile": false },
                           { "window": "BattleAmmunition", "forMobile": false }])"});
    Run(1);
    for (KELWindow window : {KELWindow::BattleConsumables, KELWindow::BattleAmmunition})
    {
        ASSERT_TRUE(KELGUI::WindowExists(window)) << NameOf(window);
        // A lower index puts the window under the one that holds the coach's line. The check for
        // existence comes first, since the place of a missing window would say nothing.
        EXPECT_LT(KELGUI::GetWindowSiblingIndex(window), KELGUI::GetWindowSiblingIndex(KELWindow::BattleTutorialTask))
            << NameOf(window);
    }
}

TEST_F(LessonsTest, TheMapHasWindAndTintedGroundRoundItsBase)
{
    // Without steps of its own the script consists of the endless one, which leaves the map as it
    // was loaded.
    Begin({});
    EXPECT_TRUE(Material::Globals().HasKeyword("_WIND_MAINBENDING"));
    EXPECT_TRUE(PseudoMeshGenerator::instance().isValid());
}

TEST_F(LessonsTest, StepsWithoutTheirEnemyOrCheckpointsAreLoggedAndPassed)
{
    // Announced before Begin, since the steps run as soon as the game does. There is one message
    // per step: two lack their enemy and two their checkpoints.
    for (const char* error : {"needs an enemy", "needs an enemy", "checkPoints is zero", "checkPoints is zero"})
        Expect(error);
    Begin({R"("stepType": "Attack")", R"("stepType": "EnemyEscape")", R"("stepType": "CheckPoints")",
        R"("stepType": "Heal", "targetID": 99)"});
    // The four steps together get four seconds, so a step that waited for its missing target would
    // be noticed.
    EXPECT_TRUE(RunUntil([] { return StepName() == "end"; }, 4));
}

TEST_F(LessonsTest, GizmosStandWhereCheckpointsAndTargetsAre)
{
    Begin({});
    const SceneObject& lessons = FindFirst<BattleTutorial>(Inactive::Skip)->Here();
    for (const auto& [path, reach] : {std::pair("Slalom/Right", 8.f), std::pair("Base", 10.5f)})
    {
        const SceneObject& object = *lessons.Find(path);
        BillboardList lines;
        Gizmos gizmos(lines, false);
        object.Get<IGizmoSource>()->DrawGizmos(gizmos);
        // The start of a line that lies farthest from the object gives the reach of the drawing:
        // about 8 round the checkpoint and 10.5 round the base.
        float farthest = 0;
        for (const Billboard& line : lines)
            farthest = std::max(farthest, Distance(line.From, object.Position()));
        EXPECT_NEAR(farthest, reach, 0.6) << path;
    }
}
