/*
 * Sends keys, pad buttons and mouse clicks into a running battle and checks whether the car or a
 * window reacts. Three signs tell that the car is listening: it steers, the cursor is locked, and
 * pressed supply keys make supplies inactive. EnterDented prepares a battle in which all three
 * supplies are usable, and ExpectCarHearsKeys compares the signs with what is expected. The other
 * helpers open the chat or a message box, or take the player through the loss and choice of cars.
 * Most waits are fixed stretches of battle time, so input and the reaction to it stay in order.
 */
#include "engine/base/Format.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/interfaces/vehicles/IVehicleLogic.h"
#include "game/ui/battle/controls/BattleConsumablesClass.h"
#include "game/ui/battle/controls/ItemConsumableBattle.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

using namespace engine;
using namespace KV;

/// Who hears the keyboard, gamepad and mouse during a battle.
class BattleControlsTest : public BattleScreensTest
{
protected:
    /// The own car is dented, so that every supply can be used.
    void EnterDented(int bots = 1)
    {
        // At least one bot is needed, since the first enemy deals the damage.
        EnterQuietBattle(bots);
        Hit(Me(), *Enemies()[0], 300);
        Run(1);
        ASSERT_EQ(UsableSupplies(), 3);
    }

    // A used supply turns inactive, so a count that stays at 3 proves that no key or button has
    // reached the supplies.
    static int UsableSupplies()
    {
        const auto& supplies = WindowOf<WndBattleConsumables>(KELWindow::BattleConsumables).Items();
        return int(std::ranges::count_if(supplies, [](const auto& supply) { return supply->IsActive(); }));
    }

    /// What stands on the keys of the bar: shells, then supplies.
    static std::vector<std::string> Signs()
    {
        // The two shells come first, so the sign of supply n is found at index 2 + n.
        std::vector<std::string> signs;
        for (int shells : {0, 1})
            signs.push_back(TextOf(KELGUI::GetController(KELItem::EquipmentBattle, shells)->View(), "TextButton"));
        for (const auto& supply : WindowOf<WndBattleConsumables>(KELWindow::BattleConsumables).Items())
            signs.push_back(TextOf(supply->View(), "Text"));
        return signs;
    }

    // Reads the steering while the key is still down, and releases it before returning so that the
    // next check starts from rest. D gives a positive value, A a negative one.
    float SteeringWith(Key key)
    {
        Keyboard::Set(key, true);
        Run(0.3);
        const float steering = Ref(Me()).As<IVehicleLogic>()->XAxisAcceleration();
        Keyboard::Set(key, false);
        Run(0.1);
        return steering;
    }

    /// Holds each key in turn, but those that open and close windows, also those that no action is mapped to yet.
    void ExpectNoKeyDrives(const std::string& where)
    {
        // None and Count are no real keys. The others would change the very window that the check
        // is about.
        constexpr Key forWindows[] = {Key::None, Key::Count, Key::Enter, Key::PadEnter, Key::Esc, Key::Tab, Key::Space};
        // The reference is kept for the whole loop, so the car must not be lost or replaced
        // meanwhile.
        const IVehicleLogic& car = *Ref(Me()).As<IVehicleLogic>();
        for (Key key : Members<Key>())
        {
            if (std::ranges::count(forWindows, key))
                continue;
            Keyboard::Set(key, true);
            Run(0.1);
            EXPECT_TRUE(car.XAxisAcceleration() == 0 && car.YAxisAcceleration() == 0) << NameOf(key) << " " << where;
            Keyboard::Set(key, false);
            Run(0.05);
        }
    }

    void ExpectCarHearsKeys(bool isExpected, const std::string& where)
    {
        // The walk through the keys comes before the supplies are counted, so the count also
        // covers the digit keys. When the car does listen the walk is left out, as it would drive
        // the car and use up its supplies.
        if (!isExpected)
            ExpectNoKeyDrives(where);
        EXPECT_EQ(UsableSupplies(), 3) << where;
        EXPECT_EQ(SteeringWith(Key::D) != 0, isExpected) << where;
        EXPECT_EQ(Cursor::IsLocked(), isExpected) << where;
    }

    void ClickWithAlt(KELWindow window, const std::string& path)
    {
        // Alt is held for the whole click, because the cursor is locked while the car is being
        // driven.
        Keyboard::Set(Key::LeftAlt, true);
        Run(0.3);
        Click(View(window, path));
        Run(0.5);
        Keyboard::Set(Key::LeftAlt, false);
        Run(0.5);
    }

    void OpenChat()
    {
        Press(Key::Enter);
        Run(0.5);
        // Guards the callers: without text input the letters that follow would be taken for
        // driving keys.
        ASSERT_TRUE(Keyboard::WantsText());
    }

    void SendLine(const std::string& text)
    {
        Type(text);
        Press(Key::Enter);
        Run(0.5);
    }

    void ShowBox(MessageBoxType type)
    {
        // The box is raised by its event, with the same texts for each type, so only the type
        // makes a difference.
        KELGUI::Event(KELEvent::MessageBox, {type, "UI_MB_HighPing_Title", "UI_MB_HighPing", "UI_OK", "UI_Cancel"});
        Run(1);
    }

    void LoseCar()
    {
        // Needs a living car and at least one enemy. It returns with the choice of cars open,
        // which DriveNext relies on.
        Kill(Me(), *Enemies()[0]);
        AwaitWindow(KELWindow::UnitSelection);
    }

    void DriveNext(int car)
    {
        ChooseCar(car);
        // CurrentUnit is asked first, so Me is not used while there is no car between two lives.
        Await("the next car", [] { return Battle().CurrentUnit() && !Me().IsDestroyed(); });
        Run(1);
    }

    void LoseEveryCar()
    {
        // The car from the start is the first of three; the loop drives and loses the other two.
        LoseCar();
        for (int car : {Tinhorn, Millstone})
        {
            DriveNext(car);
            LoseCar();
        }
    }
};

TEST_F(BattleControlsTest, TheCarHearsNoKeyThatIsMeantForAWindow)
{
    EnterDented();
    ExpectCarHearsKeys(true, "on the road");
    ClickWithAlt(KELWindow::BattleCenter, "Settings");
    ExpectCarHearsKeys(false, "in the settings");
    Press(Key::Esc);
    Run(1);
    ShowBox(MessageBoxType::QuitToHangar);
    ExpectCarHearsKeys(false, "behind a message box");
    Press(Key::Esc);
    Run(1);
    ClickWithAlt(KELWindow::BattleChat, "Toggle");
    EXPECT_TRUE(Keyboard::WantsText());
    ExpectCarHearsKeys(false, "in the chat");

    // The box comes up over the open chat. Closing it does not give the text input back, so the
    // field has to be clicked before a line can be written.
    ShowBox(MessageBoxType::QuitToHangar);
    Press(Key::Esc);
    Run(1);
    EXPECT_FALSE(Keyboard::WantsText());
    Click(*View(KELWindow::BattleChat).Here().Find("Line/Field"));
    SendLine("Left flank");
    EXPECT_TRUE(RunUntil([this] { return ShowsText(KELWindow::BattleChatMessage, "Left flank"); }, 2));
    ExpectCarHearsKeys(true, "after a line");
}

TEST_F(BattleControlsTest, TheChatOutlivesTheCarAndKeepsTheKeys)
{
    EnterDented();
    OpenChat();
    LoseCar();
    DriveNext(Tinhorn);
    // The chat was opened in the first car and still holds the keys in the second, until Esc
    // closes it.
    EXPECT_EQ(SteeringWith(Key::A), 0);
    Press(Key::Esc);
    Run(0.5);
    EXPECT_LT(SteeringWith(Key::A), 0);
}

TEST_F(BattleControlsTest, WhoeverOpensTheChatGoesOnTyping)
{
    EnterQuietBattle(1);
    const auto isShown = [this](const std::string& text) {
        return std::ranges::count(VisibleTexts(KELWindow::BattleChatMessage), text) > 0;
    };
    // D goes down before the chat opens and stays down throughout. Its repeated letter must not
    // get into the line, and the car has to turn again once the line is sent.
    Keyboard::Set(Key::D, true);
    Press(Key::Enter);
    Keyboard::Type("d", /*isRepeat*/ true);   // the key is still held
    Frame();
    Type("Left");
    Type(" flank");
    Picture("typing");
    Press(Key::Enter);
    EXPECT_TRUE(RunUntil([&] { return isShown("Left flank"); }, 2));
    EXPECT_GT(Ref(Me()).As<IVehicleLogic>()->XAxisAcceleration(), 0) << "a driver needs his keys again";
    Keyboard::Set(Key::D, false);

    Run(3);   // between two lines
    Press(Key::Enter);
    Type("Nobody reads this");
    // The phrase is sent while an unfinished line stands in the field. That line must neither go
    // out nor stand before "Thanks" later.
    Click(View(KELWindow::BattleChat, "BattleChatButtons/Phrases/Help"));
    EXPECT_TRUE(RunUntil([&] { return isShown(KELGUI::Localize("UI_Chat_Help")); }, 2)) << "still a click away";
    Press(Key::Enter);
    Type("Thanks");
    Run(3);
    Press(Key::Enter);
    EXPECT_TRUE(RunUntil([&] { return isShown("Thanks"); }, 2)) << "without what was left in the line";
    EXPECT_FALSE(Keyboard::WantsText());
}

TEST_F(BattleControlsTest, ALineFromTheKeyboardIsSentWithAGamepad)
{
    EnterQuietBattle(1);
    PressPad(PadButton::Up);
    OpenChat();
    Type("Left flank");
    // The first A only leaves the field and puts the frame on "Send"; the second one sends the
    // line.
    PressPad(PadButton::A, 1);
    Picture("pad-line");
    EXPECT_EQ(Selection::Current()->Here().Name, "Send");
    PressPad(PadButton::A, 0.5);
    EXPECT_TRUE(RunUntil([this] { return ShowsText(KELWindow::BattleChatMessage, "Left flank"); }, 2));
}

TEST_F(BattleControlsTest, AGamepadAnswersAMessageBoxAndLeavesTheChatToTheMouse)
{
    EnterDented();
    PressPad(PadButton::Up, 0.5);   // switches the interface to the gamepad
    ShowBox(MessageBoxType::QuitToHangar);
    PressPad(PadButton::B, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "B means no";
    // B also stands for a slot of the bar, so the press that answers the box must not be used a
    // second time by the car.
    EXPECT_EQ(UsableSupplies(), 3);

    LoseCar();
    PressPad(PadButton::B, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "B is too near to A, which chooses a car";
    // Start brings up the question whether to leave. A then presses the button under the frame, so
    // the question goes and the choice of cars stays.
    PressPad(PadButton::Start, 1);
    Picture("pad-leaves");
    PressPad(PadButton::A, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::UnitSelection)) << "the frame is on \"Cancel\"";
    DriveNext(Tinhorn);

    // Opened with the gamepad, the chat leaves the cursor locked. Only a movement of the mouse
    // frees it.
    PressPad(PadButton::RightStick, 1);
    EXPECT_TRUE(Cursor::IsLocked());
    Pointer::MoveBy({50, 3});
    Run(0.5);
    EXPECT_FALSE(Cursor::IsLocked());

    PressPad(PadButton::Up, 0.5);
    ShowBox(MessageBoxType::Disconnect);
    PressPad(PadButton::A, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
}

TEST_F(BattleControlsTest, TheBarNamesTheKeysOrButtonsThatUseIt)
{
    const std::vector<std::string> digits = {"1", "2", "3", "4", "5"};
    // Leads from the sign shown on the bar to the button to press, so the test follows whatever
    // assignment the bar displays.
    const std::map<std::string, PadButton> buttons = {{"A", PadButton::A}, {"B", PadButton::B}, {"X", PadButton::X},
        {"Y", PadButton::Y}, {"LB", PadButton::LeftShoulder}, {"RB", PadButton::RightShoulder}};
    EnterDented();
    EXPECT_EQ(Signs(), digits);
    Picture("bar-keys");

    PressPad(PadButton::Up);
    const std::vector<std::string> signs = Signs();
    Picture("bar-pad");
    // The second shell is pressed first, so that the press for the first one has to change the
    // choice back.
    for (int shells : {1, 0})
    {
        PressPad(buttons.at(signs[shells]));
        EXPECT_EQ(Me().Weapon()->Consumable()->SlotID(), SlotId::FirstAmmunition + shells);
    }
    for (int supply : {2, 0, 1})
    {
        const auto& slot = *WindowOf<WndBattleConsumables>(KELWindow::BattleConsumables).Items()[supply];
        EXPECT_TRUE(slot.IsActive()) << supply;
        // The sign was read before any supply was used; supply 2, for example, has signs[4].
        PressPad(buttons.at(signs[2 + supply]));
        EXPECT_FALSE(slot.IsActive()) << supply;
    }
    // A single key press turns the interface back from the gamepad to the keyboard.
    Press(Key::Digit1);
    EXPECT_EQ(Signs(), digits);
}

TEST_F(BattleControlsTest, AGamepadsButtonsServeThePlayersTableWhileItsStickDrives)
{
    constexpr KELWindow table = KELWindow::UnitSelection, question = KELWindow::MessageBox;
    EnterDented();
    PressPad(PadButton::Up);   // switches the interface to the gamepad
    PressPad(PadButton::Back, 1);
    ASSERT_TRUE(KELGUI::WindowExists(table));
    Picture("pad-table");
    // The stick goes on steering under the open table, while the buttons belong to the table.
    Gamepads::Set(PadAxis::LeftX, 1);
    Run(0.3);
    EXPECT_GT(Ref(Me()).As<IVehicleLogic>()->XAxisAcceleration(), 0);
    Gamepads::Set(PadAxis::LeftX, 0);

    PressPad(PadButton::A, 1);
    EXPECT_TRUE(KELGUI::WindowExists(question)) << "the frame is on the button that leaves";
    PressPad(PadButton::B, 1);
    // One B closes one window: first the question, and the table only with the next press.
    EXPECT_TRUE(KELGUI::WindowExists(table) && !KELGUI::WindowExists(question));
    PressPad(PadButton::B, 1);
    EXPECT_FALSE(KELGUI::WindowExists(table));
    // A and B have been pressed several times by now, and none of these presses may have used a
    // supply.
    EXPECT_EQ(UsableSupplies(), 3);
    PressPad(PadButton::X, 0.5);
    EXPECT_LT(UsableSupplies(), 3) << "the buttons are the car's again";
}

TEST_F(BattleControlsTest, AWatcherLeavesWithAGamepad)
{
    EnterQuietBattle(5);
    PressPad(PadButton::Up);
    LoseEveryCar();
    // With no car left, A on the choice of cars leads on to watching.
    PressPad(PadButton::A, 1);
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::BattleSpectator));
    Picture("pad-watcher");
    // These buttons and the digit keys below mean something only to a car. For a watcher they must
    // neither open a window nor take the frame away, or the last A would not bring up the
    // question.
    for (PadButton button : {PadButton::B, PadButton::X, PadButton::Y, PadButton::LeftShoulder})
        PressPad(button, 0.5);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Settings));
    for (Key key : {Key::Digit1, Key::Digit3, Key::Digit4, Key::Digit5})
        Press(key);
    PressPad(PadButton::A, 1);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
}

TEST_F(BattleControlsTest, WhateverAWatcherHasClosedHisFrameIsThereAgain)
{
    EnterQuietBattle(5);
    PressPad(PadButton::Up);
    LoseEveryCar();
    PressPad(PadButton::A, 1);
    // Kept as a reference and compared by address, so the watcher's window has to stay the same
    // object during the whole loop.
    const SceneObject& quit = View(KELWindow::BattleSpectator, "Content/Quit").Here();
    for (const PadButton opener : {PadButton::Back, PadButton::Start, PadButton::RightStick, PadButton::A})
    {
        PressPad(opener, 1);
        // Makes sure that the opener has really taken the selection away; otherwise its return
        // would prove nothing.
        EXPECT_NE(&Selection::Current()->Here(), &quit) << NameOf(opener) << " opens nothing";
        PressPad(PadButton::B, 1);
        ASSERT_EQ(&Selection::Current()->Here(), &quit) << NameOf(opener);
        // Being selected is not enough, the frame also has to be visible.
        EXPECT_GT(Selection::Current()->Target()->Shown().a, 0) << NameOf(opener);
    }
}

TEST_F(BattleControlsTest, AWatcherClicksAButtonWithoutLookingElsewhere)
{
    EnterQuietBattle(5);
    LoseEveryCar();
    Click(View(KELWindow::UnitSelection, "Content/Bottom/Anchor/Spectate"));
    AwaitWindow(KELWindow::BattleSpectator);
    const IMainCamera& camera = Service<IMainCamera>();
    const Unit watched = camera.CurrentTarget();
    Click(View(KELWindow::BattleSpectator, "Content/Quit"));
    Run(1);
    Picture("watcher-leaves");
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    // The click on the button must not count as a click into the world, which would move the
    // camera on to another car.
    EXPECT_EQ(camera.CurrentTarget(), watched);

    Press(Key::Esc);
    Run(1);
    // The counterpart: where no button lies, the same kind of click does change the watched car.
    Pointer::MoveTo({1200, 700});   // the desert
    Pointer::Set(0, true);
    Run(0.1);
    Pointer::Set(0, false);
    Run(0.1);
    EXPECT_NE(camera.CurrentTarget(), watched);
}

TEST_F(BattleControlsTest, SettingsOverTheChoiceOfACarCloseAlone)
{
    EnterQuietBattle(1);
    LoseCar();
    // Each way is tried in a round of its own, and every round has to leave the choice of cars as
    // it found it, since the next one starts from there.
    const std::function<void()> waysBack[] = {
        [this] { Press(Key::Esc); },
        [this] { Press(Key::Enter); },
        [this] { Click(View(KELWindow::Settings, "Content/Ok")); },
        [this] { Click(View(KELWindow::Settings, "Content/Back")); },
    };
    for (const auto& goBack : waysBack)
    {
        Click(View(KELWindow::BattleCenter, "Settings"));
        ASSERT_TRUE(RunUntilOpen(KELWindow::Settings, 2));
        Run(1);
        Picture("settings-over-choice");
        goBack();
        Run(1);
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Settings));
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Background));
        // The key that closes the settings must not be heard by the windows below as well and
        // bring up a question.
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
        EXPECT_TRUE(KELGUI::WindowExists(KELWindow::UnitSelection));
        EXPECT_TRUE(View(KELWindow::BattleCenter).IsEnabled());
    }
    Picture("choice-after-settings");
}

TEST_F(BattleControlsTest, APressTooEarlyOnTheChatTakesNothingFromTheDriver)
{
    EnterDented();
    // Two targets with four pauses make eight rounds. The first click falls beside the panel, the
    // second on one of its buttons, after a pause that lets it arrive earlier or later in what the
    // first has set off.
    for (const char* target : {"Close", "Phrases/Attack"})
        for (const double pause : {0.02, 0.1, 0.16, 0.3})
        {
            Press(Key::Enter);
            Run(1);
            // Looked up anew at each use, because the panel comes and goes during a round.
            const auto panel = [this] { return View(KELWindow::BattleChat).Here().Find("BattleChatButtons"); };
            ASSERT_TRUE(panel());
            const auto click = [this](double held) {
                Pointer::Set(0, true);
                Run(held);
                Pointer::Set(0, false);
                Frame();
            };
            Pointer::MoveTo({960, 300});   // beside the panel
            click(0.02);
            Run(pause);
            PointAt(*panel()->Find(target));
            click(0.25);
            Run(1);
            // Whether the panel is still open depends on the round. Esc is pressed only if it is,
            // since without a chat it would open the settings.
            if (panel())
                Press(Key::Esc);
            Run(0.5);
            EXPECT_FALSE(panel());
            ExpectCarHearsKeys(true, Format("{0} after {1} s", target, pause));
        }
}

TEST_F(BattleControlsTest, SettingsOverTheChoiceOfACarStayWhenTheBattleChoosesIt)
{
    EnterQuietBattle(1);
    LoseCar();
    Click(View(KELWindow::BattleCenter, "Settings"));
    AwaitWindow(KELWindow::Settings);
    // No car is chosen here; the test waits until the battle assigns one by itself.
    Await("the next car", [] { return Battle().CurrentUnit() && !Me().IsDestroyed(); });
    Run(2);
    Picture("settings-over-next-car");
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::Settings));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::UnitSelection));
    // One Esc has to be enough to give the keys to the new car, although it arrived while the
    // settings were open.
    Press(Key::Esc);
    Run(1);
    EXPECT_TRUE(View(KELWindow::BattleConsumables).IsEnabled());
    EXPECT_NE(SteeringWith(Key::D), 0);
}

TEST_F(BattleControlsTest, TheOfferToLeaveBeforeTheBattleEndsWhenItBegins)
{
    // The room time and the bots are set before the battle is loaded. Five seconds leave room to
    // choose a car and call up the offer before the start.
    SetRoomTime(5);
    SetBots(1);
    LoadBattle();
    AwaitWindow(KELWindow::UnitSelection);
    ChooseCar(Dustfinch);
    Press(Key::Esc);
    AwaitWindow(KELWindow::MessageBox, 1);
    // If the battle had already begun, the disappearance of the box below would say nothing about
    // its start.
    EXPECT_FALSE(Battle().BattleStarted());
    Await("the battle's start", [] { return Battle().BattleStarted(); });
    Run(0.1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
}

TEST_F(BattleControlsTest, APressOnTheChatDoesNotGoOnAsAShotWhenAKeyClosesIt)
{
    EnterQuietBattle(1);
    const Unit enemy = Enemies().at(0);
    // The enemy has to stand where the gun hits it, or unchanged hit points would prove nothing.
    // The loss at the end confirms that it does.
    Park(*enemy, {0, 0, 10});
    Press(Key::Enter);
    Run(1);
    PointAt(*View(KELWindow::BattleChat).Here().Find("BattleChatButtons/Phrases/Attack"));
    Pointer::Set(0, true);
    Run(0.1);
    // The mouse button is still down when Esc closes the chat, and it stays down for the four
    // seconds in which no shot may hit.
    Press(Key::Esc);
    const int before = HitPoints(*enemy);
    Run(4);
    EXPECT_EQ(HitPoints(*enemy), before);
    EXPECT_NE(SteeringWith(Key::D), 0);   // only the gun waits
    // Firing takes a release and a new press; holding on from the chat does not count.
    Pointer::Set(0, false);
    Run(0.2);
    Pointer::Set(0, true);
    Run(4);
    EXPECT_LT(HitPoints(*enemy), before);
}
