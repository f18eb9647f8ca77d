/*
 * Tests of the battle's smaller controls and windows, from the turret dial and the zoom to the end
 * of a battle and its result. Changes to content, options or the command line come before the
 * battle or the hangar is entered, so that they are in place when it starts. Then keys, pointer,
 * pad or touches are set, Run lets game time pass, and the windows are read. Controls that fade
 * are judged by their opacity, windows that close by whether they still exist. Several tests of
 * the result share a helper that quits a battle after some hits.
 */
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/devtools/script/ScreenProbe.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/consumables/ConsumableType.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/QualitySettingLevel.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/progression/windows/ItemTask.h"
#include "game/ui/battle/selection/ItemMap.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

#include <regex>

using namespace engine;
using namespace KV;

/// The battle's controls and windows that few battles meet.
class SmallControlsTest : public BattleScreensTest
{
protected:
    // Reads the group on the view's own object, not on its parents or children. A faded view still
    // exists, so its existence would say nothing.
    static float AlphaOf(const KELView& view) { return view.Here().Get<OpacityGroup>()->Alpha(); }

    /// After some hits on the only enemy.
    void QuitAfterHits(int hits, int damage)
    {
        EnterQuietBattle(1);
        for (int i = 0; i < hits; ++i)
            Hit(*Enemies()[0], Me(), damage);
        Run(1);
        QuitBattle();
        AwaitWindow(KELWindow::EndBattle);
        // The window opens before its button can be used. Waiting here lets callers click or press
        // a key after the helper returns.
        Await("the button", [&] { return View(KELWindow::EndBattle, "Content/Hangar").IsEnabled(); });
    }
};

TEST_F(SmallControlsTest, TheHidingDialShowsWhileTheTurretIsTurned)
{
    EditContent("resources/UI/Windows/BattleTurretRotationIndicator.object.json",
        [](Json& window) { window.At("WndBattleTurretRotationIndicator").Set("hide", true); });
    EnterQuietBattle(1);
    const KELView& dial = View(KELWindow::BattleTurretRotationIndicator, "Dial");
    IUnitBehaviour& enemy = *Enemies()[0];
    // The second round shows that the dial comes back after it has hidden once.
    for (int round = 0; round < 2; ++round)
    {
        // Off to the side, so the turret has to turn a long way; the needle must then stand within
        // 10 degrees of 90.
        Park(enemy, {10, 0, -6});
        Pointer::Set(0, true);
        Run(1.5);
        Picture("target-lock");
        EXPECT_EQ(AlphaOf(dial), 1);
        EXPECT_NEAR(dial.Here().Find("Mirror/Needle")->LocalAngles().z, 90, 10);
        Pointer::Set(0, false);
        // Straight ahead, so the turret turns back. Two seconds later the dial must still show,
        // because the turning itself uses up part of that time.
        Park(enemy, {0, 0, 60});
        Run(2);
        EXPECT_EQ(AlphaOf(dial), 1) << "it waits for two seconds of a straight turret";
        EXPECT_TRUE(RunUntil([&] { return AlphaOf(dial) == 0; }, 8));
    }
}

TEST_F(SmallControlsTest, TheZoomsMarksGoWhenThePictureGetsEffects)
{
    // Raises the event for a changed quality setting directly, without clicking through the
    // settings window.
    const auto choose = [this](QualitySettingLevel level) {
        KELGUI::Event(KELEvent::SettingsChanged,
            {SettingsTab::GraphicsAndControlling, GameSettingsParameter::Quality, int(level)});
        Run(0.5);
    };
    EnterQuietBattle(1);
    // Starts from low quality, where the marks must be visible. Otherwise the 0 at the end could
    // mean that they never showed.
    choose(QualitySettingLevel::Low);
    Pointer::Set(1, true);
    Run(0.5);
    const KELView& marks = View(KELWindow::BattleBinoculars, "Frame");
    EXPECT_EQ(AlphaOf(marks), 1);

    // The first Esc opens the settings and the second closes them. The zoom's button is not let go
    // in between, so the changed quality is what has to hide the marks.
    Press(Key::Esc);
    Run(0.5);
    choose(QualitySettingLevel::High);
    Press(Key::Esc);
    Run(0.5);
    EXPECT_EQ(AlphaOf(marks), 0);
}

TEST_F(SmallControlsTest, LosingTheCarClosesTheSettingsWithTheirBackdrop)
{
    EnterQuietBattle(3);
    Press(Key::Esc);
    ASSERT_TRUE(RunUntilOpen(KELWindow::Background));
    // The victim comes first, the shooter second. The car is lost while the settings are still
    // open, and the choice of the next car must replace both them and the backdrop.
    Kill(Me(), *Enemies()[0]);
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Settings));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Background));
}

TEST_F(SmallControlsTest, AGamepadChoosesTheNextCarAlsoAfterLosingOneBehindThePlayersTable)
{
    EnterQuietBattle(3);
    // Holding Back brings up the players' table, so the car is lost while the table is in the way.
    PressPad(PadButton::Back, 0.5);
    Kill(Me(), *Enemies()[0]);
    ASSERT_TRUE(RunUntil(NIMBOManager::MustChooseCar));
    Run(0.5);
    EXPECT_FALSE(View(KELWindow::BattleMiniMap).Here().IsActive()) << "it would lie under the button Leave";
    PressPad(PadButton::A);
    EXPECT_TRUE(RunUntilClosed(KELWindow::UnitSelection, 3));
}

TEST_F(SmallControlsTest, TheCursorStaysWhileThereIsSomethingToClick)
{
    EnterQuietBattle(3);
    // Enter opens the chat, closes it and opens it again, so an odd number of presses leaves it
    // open. The fourth press below closes it.
    for (int press = 0; press < 3; ++press)
        Press(Key::Enter);
    Run(0.5);
    EXPECT_TRUE(Cursor::IsVisible()) << "the chat is open again";
    Press(Key::Enter);
    Run(0.5);
    EXPECT_FALSE(Cursor::IsVisible());

    Kill(Me(), *Enemies()[0]);
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(0.5);
    // Tab must not take the cursor away while the selection waits for a click.
    Press(Key::Tab);
    Run(1.5);
    EXPECT_TRUE(Cursor::IsVisible()) << "a car is still to be chosen";
    Click(View(KELWindow::UnitSelection, "Content/Quit"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    // The selection closes behind the question, which leaves the message box as the only reason
    // for the cursor to stay. Once that is cancelled too, the cursor must go.
    ChooseCar(Tinhorn);   // as the countdown does
    ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
    Run(0.5);
    EXPECT_TRUE(Cursor::IsVisible()) << "the question is still open";
    ClickText(KELWindow::MessageBox, KELGUI::Localize("UI_Cancel"));
    Run(0.5);
    EXPECT_FALSE(Cursor::IsVisible());
}

TEST_F(SmallControlsTest, TheScoreOutlastsAChangeOfLanguage)
{
    EnterQuietBattle(1);
    Hit(*Enemies()[0], Me(), 250);
    Run(1);
    KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::Main, GameSettingsParameter::Language, 0});
    Run(0.1);
    // Proves that the language really changed; without this the score would be compared in a
    // window nobody had touched.
    EXPECT_EQ(KELGUI::Localize("UI_Cancel"), "Отмена");
    // The 250 damage from before the change stands as 2 on the board and must not fall back to a
    // fresh start.
    EXPECT_EQ(TextOf(View(KELWindow::BattleScoreOfCommand, "Board"), "Ours"), "2");
}

TEST_F(SmallControlsTest, TheFreedMouseDragsAMarker)
{
    EnterQuietBattle(1);
    const KELView& marker = View(KELWindow::BattleControls, "Indicator");
    const Vec2 start{500, 700};
    // Holding Alt frees the mouse from steering the view. It has to be down before the pointer is
    // moved and pressed.
    Keyboard::Set(Key::LeftAlt, true);
    Run(0.2);
    Pointer::MoveTo(start);
    Pointer::Set(0, true);
    Run(0.3);
    Pointer::MoveTo(start + Vec2{30, 25});
    Run(0.1);
    Picture("mouse-marker");
    EXPECT_EQ(AlphaOf(marker), 1);
    // The marker stays where the drag began, and its Float follows sideways only: the pointer is
    // at 530, 725, but Float is expected at 530, 700.
    EXPECT_LT(Distance(PixelOf(marker.Here()), start), 1);
    EXPECT_LT(Distance(PixelOf(*marker.Here().Find("Float")), start + Vec2{30, 0}), 1);
    Pointer::Set(0, false);
    Run(0.4);
    EXPECT_EQ(AlphaOf(marker), 0);
}

TEST_F(SmallControlsTest, TheTurretStickShiftsTheViewToItsSide)
{
    gameOptions.push_back("--touch");
    EnterQuietBattle(1);
    Run(3);
    // Taken once before any touch, because the stick moves under the finger and would no longer
    // give its resting place.
    const Vec2 stick = PixelOf(*View(KELWindow::BattleJoystickTurret).Here().Find("Stick"));
    const SceneObject& camera = Camera::Main()->Here();
    for (float side : {1.f, -1.f})
    {
        // Kept from before the touch, since the camera's own axes may turn while the stick is
        // held.
        const Vec3 right = camera.Right(), position = camera.Position(), forward = camera.Forward();
        // The finger lands on the stick first and moves 0.1 seconds later, so that it counts as a
        // drag from the centre.
        Touches::Set(1, stick);
        Run(0.1);
        Touches::Set(1, stick + Vec2{60 * side, 0});
        Run(1);
        Picture("turret-stick");
        // How far a point 30 units ahead of the camera has moved, so both a shift and a turn of
        // the view count. For the left side the dot product is negative, and multiplying by side
        // -1 makes it positive again.
        const Vec3 moved = camera.Position() - position + (camera.Forward() - forward) * 30;
        EXPECT_GT(Dot(moved, right) * side, 1);
        Touches::Lift(1);
        Run(2);
    }
}

TEST_F(SmallControlsTest, AShellChangerHasABuffCellWhileItActs)
{
    constexpr int hotMix = 12;
    // Gives one existing consumable the type under test before the battle starts and leaves the
    // others alone.
    EditTable("options", [](Json& options) {
        for (Json& item : options.At("TavroData").At("consumables").Items())
            if (item["id"].Int() == hotMix)
                item.Set("type", int(ConsumableType::ShellChanger));
    });
    EnterQuietBattle(1);
    Press(Key::Digit4);
    Run(2.2);
    // The reference turns empty once its controller is gone, which is how the last line sees that
    // the effect is over.
    const Ref<KELController> cell = KELGUI::GetController(KELItem::BattleDebuf, -1);
    ASSERT_TRUE(cell);
    Picture("consumable-cell");
    EXPECT_TRUE(IsShown(cell->View(), "Image"));
    EXPECT_TRUE(RunUntil([&] { return !cell; }));
}

TEST_F(SmallControlsTest, EqualDamageEndsInADraw)
{
    // A short battle, so that time runs out with equal damage on both sides.
    SetOption("GameData", "battleDuration", 8);
    EnterQuietBattle(1);
    Hit(Me(), *Enemies()[0], 100);
    Hit(*Enemies()[0], Me(), 100);
    // Asks whether to quit while the battle still runs. The end of the battle must take the
    // question away.
    WndMessageBox::MB_QuitToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "there is no battle left to leave";
    Run(6);
    Picture("end-draw");
    EXPECT_TRUE(ShowsText(KELWindow::EndBattle, KELGUI::Localize("UI_EndGameCondition_Draw")));
    Click(View(KELWindow::EndBattle, "Content/Hangar"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    Picture("result-draw");
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "Draw"));
    EXPECT_TRUE(ShowsText(KELWindow::BattleResult, "Counts from the next battle")) << "beside the offer of premium";
}

TEST_F(SmallControlsTest, KeysLeadFromTheEndOfABattleToTheHangar)
{
    // Each of the three keys is tried once at the end of the battle and once at the result, never
    // the same key twice in a round. Each round has to get back to the hangar, since the next one
    // starts a new battle.
    for (auto [atTheEnd, atTheResult] :
        {std::pair(Key::Esc, Key::Enter), {Key::Enter, Key::Space}, {Key::Space, Key::Esc}})
    {
        QuitAfterHits(1, 100);
        Run(0.5);
        Press(atTheEnd);
        ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult)) << NameOf(atTheEnd);
        Run(1);
        Press(atTheResult);
        ASSERT_TRUE(RunUntilClosed(KELWindow::BattleResult)) << NameOf(atTheResult);
        Run(1);
    }
}

TEST_F(SmallControlsTest, TheResultShowsTasksThatArriveWhileItIsOpen)
{
    QuitAfterHits(1, 100);
    Run(0.5);
    // Kept from the server's copy, because the next line empties the list in the game's own
    // profile. The same tasks are handed back once the result is open.
    const Json tasks = RoadTest::Me().Profile()["DailyTasks"];
    Service<IProfile>().ApplyProfileChanges(Json::Object({{"DailyTasks", Json::Object()}}));
    Click(View(KELWindow::EndBattle, "Content/Hangar"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);

    Service<IProfile>().ApplyProfileChanges(Json::Object({{"DailyTasks", tasks}}));
    for (int tab = 0; tab < 2; ++tab)
        Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Picture("result-tasks");
    EXPECT_EQ(View(KELWindow::BattleResult, "Page/Panels/Tasks").Here().AllBelow<ItemTask>(Inactive::Skip).size(), 3);
}

TEST_F(SmallControlsTest, SumsAreWrittenAlikeFromTheEndOfABattleToItsRewards)
{
    int sums = 0;
    const auto look = [&](KELWindow window) {
        Run(1);
        Picture("sums-" + NameOf(window) + std::to_string(sums));
        const Json texts = ScreenProbe::VisibleTexts(window);
        for (const Json& shown : texts.Items())
        {
            // Tags are cut out first, as digits inside them, such as those of a size or colour,
            // are not part of what the player reads.
            const std::string text = std::regex_replace(shown.Text(), std::regex("<[^>]*>"), "");
            // Four digits in a row mean a missing separator: 2700 fails, while 2 700 passes and is
            // counted. A text counts once, however many sums it holds.
            EXPECT_FALSE(std::regex_search(text, std::regex("\\d{4}"))) << text;
            sums += std::regex_search(text, std::regex("\\d \\d{3}"));
        }
    };
    // Three hits of 900 make 2700, enough for sums that need a separator.
    QuitAfterHits(3, 900);
    look(KELWindow::EndBattle);
    Click(View(KELWindow::EndBattle, "Content/Hangar"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    look(KELWindow::BattleResult);
    // One page back and then two forward, so the pages on both sides of the first one are read as
    // well.
    Click(View(KELWindow::BattleResult, "Page/Previous"));
    look(KELWindow::BattleResult);
    for (int tab = 0; tab < 2; ++tab)
        Click(View(KELWindow::BattleResult, "Page/Next"));
    look(KELWindow::BattleResult);
    // Without this, windows that showed no large sums at all would pass.
    EXPECT_GT(sums, 8);
}

TEST_F(SmallControlsTest, ADevelopersSearchListsTheMaps)
{
    gameOptions.push_back("--development");
    SetBots(1);
    StartInHangar();
    Click(View(KELWindow::PanelBot, "Battle/Button"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::MatchMaker));
    Run(0.5);
    Picture("development-maps");
    const Ref<ItemMap> card = View(KELWindow::MatchMaker).Here().GetBelow<ItemMap>(Inactive::Skip);
    ASSERT_TRUE(card);
    // Copied before the click, because the card belongs to a window that is left behind when the
    // battle loads.
    const int map = card->Map()->ID();
    EXPECT_TRUE(ShowsText(KELWindow::MatchMaker, "Salt Yard\n" + card->Map()->Path()));
    Click(card->View());
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    EXPECT_EQ(Service<ISceneManager>().CurrentMap()->ID(), map);
}
