/*
 * Tests what the player sees and can do during a battle: score, capture bar, consumables, chat,
 * markers, spectator, coach and settings, with keyboard, mouse, gamepad and touch. Most tests
 * enter a quiet battle, where nobody moves or does damage, then cause single events with Hit,
 * Kill, Park or a posted message, let game time pass with Run, and read the windows. Rules and
 * start options have to be changed before the battle is entered. Many waiting times are part of
 * the check, because they lie just before or just after the moment when a window should change.
 */
#include "engine/base/Format.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/Slider.h"
#include "game/battle/bases/TeamBase.h"
#include "game/core/bus/Message.h"
#include "game/core/text/ShownName.h"
#include "game/fx/music/VoiceDispatcher.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/fx/VoiceEventKey.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/progression/TaskState.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/ui/battle/chat/WndBattleChatMessage.h"
#include "game/ui/battle/controls/BattleConsumablesClass.h"
#include "game/ui/battle/controls/ItemConsumableBattle.h"
#include "game/ui/battle/hud/BattleNotification.h"
#include "game/ui/battle/map/BaseIndicators.h"
#include "game/ui/battle/markers/ItemBattleTankIndicator.h"
#include "game/ui/battle/markers/WndBattleIndicators.h"
#include "game/ui/battle/selection/ItemBattlePlayer.h"
#include "game/ui/battle/selection/WndUnitSelection.h"
#include "game/ui/battle/touch/WndBattleCruiseControl.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "tests/fakes/FakeService.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

#include <chrono>
#include <iostream>

using namespace engine;
using namespace KV;

// Adds helpers for the two long preparations that many tests share: typing into the chat and
// losing all cars.
class HudTest : public BattleScreensTest
{
protected:
    // The lines now on display, oldest first. Expired and displaced lines are gone from it, so its
    // size is the number of visible lines.
    static const auto& ChatLines() { return WindowOf<WndBattleChatMessage>(KELWindow::BattleChatMessage).Items(); }

    void StartTypingInBattle()
    {
        EnterQuietBattle(1);
        Run(3);
        BeginLine();
    }

    // Enter opens the input here, while the Enter in SendLine sends the text. A further line
    // therefore needs another BeginLine before it.
    void BeginLine()
    {
        Press(Key::Enter);
        Run(0.4);
    }

    void SendLine(const std::string& text)
    {
        Type(text);
        Press(Key::Enter);
        Run(0.2);
    }

    /// Wrecks the player's three cars. Then he can only watch, or leave.
    void LoseEveryCar()
    {
        // The numbers are the cars to take after each wreck, and 0 marks the end. The first wreck
        // leads to Tinhorn, the second to Millstone, and the third returns with the choice window
        // still open. A failed ASSERT leaves only this method, so callers wrap it in
        // ASSERT_NO_FATAL_FAILURE to stop as well.
        for (int next : {Tinhorn, Millstone, 0})
        {
            Kill(Me(), *Enemies()[0]);
            ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
            Run(0.5);
            if (next == 0)
                return;
            ChooseCar(next);
            ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
        }
    }
};

TEST(ShownNameTest, CutsAtTheLastMarkButNotAtALeadingOne)
{
    // Only the last mark and what follows it are cut: "A#b#3" becomes "A#b". In "#one" the last
    // mark is also the first character, and cutting there would leave an empty name.
    for (auto [name, shown] : {std::pair("Ace#12", "Ace"), {"A#b#3", "A#b"}, {"#one", "#one"}, {"Ace", "Ace"}})
        EXPECT_EQ(ShownName(name), shown);
}

TEST_F(HudTest, TheCaptureBarFollowsTheEnemyOnTheOwnBase)
{
    SetOption("GameData", "baseCaptureTime", 40);
    SetOption("GameData", "battleDuration", 140);
    EnterQuietBattle(1);
    // The display and the battle's clock have to agree: 02:05 is 2 * 60 + 5 = 125 seconds.
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::BattleScoreOfCommand, "02:05"); }));
    EXPECT_EQ(Battle().TimeRemaining(), 125);

    const std::vector<Ref<TeamBase>> bases = FindAll<TeamBase>(Inactive::Skip);
    const TeamBase& base = **std::ranges::find_if(bases, &TeamBase::IsMine);
    IUnitBehaviour& enemy = *Enemies()[0];
    // Puts the enemy's nose against the base's arm, on the side from which it pushes the arm the
    // right way round. The arm moves, so this has to be repeated at each poll, and it returns true
    // so that it can stand in a condition. With a clockwise base and a nose 2.4 ahead of the car's
    // position, the car stands at x = -(2.4 + 0.65) = -3.05 in the arm's space, turned by +90
    // degrees, which leaves its front 0.65 from the arm's axis.
    const auto push = [&] {
        const SceneObject& arm = *base.Here().Find("Arm");
        const float nose = Dot(enemy.FrontPoint() - enemy.Position(), enemy.Transform()->Forward());
        const float side = base.RotateClockwise() ? -1 : 1;
        Park(enemy, arm.ToWorld({side * (nose + 0.65f), 0, 4}), arm.Angles().y - side * 90);
        return true;
    };
    Ref<ItemBattleBaseIndicator> bar;
    // The indicator may not exist yet, so the reference is fetched again until it is there and
    // opened. The last one found is used for the rest of the test.
    Await("the bar", [&] {
        push();
        bar = KELGUI::GetController(KELItem::BattleBaseIndicator, -1).As<ItemBattleBaseIndicator>();
        return bar && bar->View().IsOpened();
    });
    EXPECT_LT(bar->ProgressBar(), 0.99f);
    EXPECT_EQ(bar->Team(), Me().Team());
    EXPECT_FALSE(bar->IsAlarmed());
    // The push comes first in the condition, so the capture goes on while the alarm is awaited.
    Await("the alarm", [&] { return push() && bar->IsAlarmed(); });
    EXPECT_NEAR(FillOf(bar->View(), "Bar1"), 0.86, 0.02);
    Picture("capture-alarm");
    EXPECT_TRUE(RunUntil([&] { return push() && ShowsText(KELWindow::BattleCenter, "Our base is lost"); }));
    Run(0.3);
    Picture("capture-lost");
    Run(4);
    EXPECT_EQ(bar->Here().Parent()->Get<OpacityGroup>()->Alpha(), 0) << "no base can be captured any more";
}

TEST_F(HudTest, ThePatchKitsSlotFollowsItsTimersAlsoBehindTheSettings)
{
    EnterQuietBattle(1);
    // The kit's slot is expected to be active only after the car has taken damage.
    Hit(Me(), *Enemies()[0], 300);
    Run(0.5);
    const ItemConsumableBattle& slot = *WindowOf<WndBattleConsumables>(KELWindow::BattleConsumables).Items()[0];
    ASSERT_TRUE(slot.IsActive());

    Press(Key::Digit3);
    const double used = Time().Time();
    Run(4);
    EXPECT_FALSE(slot.IsActive());
    EXPECT_FALSE(IsShown(slot.View(), "Progress")) << "the cool-down follows the active time";
    // The settings stay open for 16 seconds of the cool-down, to show that its timer runs on
    // behind them.
    Press(Key::Esc);
    Run(16);
    Press(Key::Esc);
    Run(0.5);
    EXPECT_TRUE(IsShown(slot.View(), "Progress"));
    // About 20.5 seconds have passed since the kit was used, and the slot is ready at 35. Half a
    // bar with some 14.5 seconds to go fits a cool-down of about 30 seconds that starts when the
    // active time ends.
    EXPECT_NEAR(FillOf(slot.View(), "Progress"), 0.5, 0.06);
    Await("the kit", [&] { return slot.IsActive(); });
    EXPECT_NEAR(Time().Time() - used, 35, 0.5);
    EXPECT_FALSE(IsShown(slot.View(), "Progress"));
}

TEST_F(HudTest, TheDisplayStaysAwayWhenTheSettingsOpenAgainAtOnce)
{
    EnterQuietBattle(1);
    Press(Key::Esc);
    Run(1);
    // No time passes between these two presses. The first starts to close the settings and the
    // second opens them again, and the closing that was begun must not bring the display back.
    Press(Key::Esc);
    Press(Key::Esc);
    Run(1);
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::Settings));
    EXPECT_FALSE(View(KELWindow::BattleIndicators).Here().IsActive());
    EXPECT_FALSE(View(KELWindow::BattleCenter).Here().IsActive());
}

TEST_F(HudTest, EachBattleBeginsWithPlainShellsAndACleanDisplay)
{
    // These are slot numbers of the consumables. The shell buttons on the display are counted
    // separately, from 0, so button 1 belongs to slot 9.
    constexpr int firstShellSlot = 8, secondShellSlot = 9;
    EnterQuietBattle(1);
    EXPECT_EQ(TextOf(KELGUI::GetController(KELItem::EquipmentBattle, 0)->View(), "Text"), "1150") << "none is endless";
    Press(Key::Digit2);
    Run(0.2);
    EXPECT_EQ(Me().Weapon()->Consumable()->SlotID(), secondShellSlot);
    EXPECT_TRUE(IsShown(KELGUI::GetController(KELItem::EquipmentBattle, 1)->View(), "Frame"));
    EXPECT_FALSE(IsShown(KELGUI::GetController(KELItem::EquipmentBattle, 0)->View(), "Frame"));
    Hit(*Enemies()[0], Me(), 250);
    Run(1);
    // The board counts full hundreds of damage, so 250 shows as 2.
    EXPECT_EQ(TextOf(View(KELWindow::BattleScoreOfCommand, "Board"), "Ours"), "2");

    Press(Key::Esc);
    Run(1);
    EXPECT_FALSE(ShowsText(KELWindow::Settings, "Language"));
    ClickText(KELWindow::Settings, "Leave the battle");
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    Run(0.5);
    ClickText(KELWindow::MessageBox, KELGUI::Localize("UI_OK"));
    // The way out may lead over the end screen or straight to the hangar, so both end the wait,
    // and only the end screen needs another step.
    Await("the hangar",
        [] { return KELGUI::WindowExists(KELWindow::Hangar) || KELGUI::WindowExists(KELWindow::EndBattle); });
    if (KELGUI::WindowExists(KELWindow::EndBattle))
        ReturnToHangar();

    // The second battle runs in the same game as the first. The chosen shell, the score and the
    // enemy's marker would show up here if anything were carried over; one bot must give exactly
    // one marker.
    EnterQuietBattle(1);
    EXPECT_EQ(Me().Weapon()->Consumable()->SlotID(), firstShellSlot);
    EXPECT_EQ(TextOf(View(KELWindow::BattleScoreOfCommand, "Board"), "Ours"), "0");
    EXPECT_EQ(View(KELWindow::BattleIndicators, "Markers").Children().size(), 1u);
    EXPECT_EQ(View(KELWindow::BattleIndicatorCommands, "Enemy").Children().size(), 1u);
}

TEST_F(HudTest, TheChatSendsOnceInThreeSecondsAndShowsFiveLinesAsTyped)
{
    StartTypingInBattle();
    const std::string excess(300, ' ');   // the server refuses a line that isn't cut
    SendLine("we are #1" + excess);
    BeginLine();
    SendLine("too soon");
    // Together with the pauses in the helpers, some 2.6 seconds have now passed since the first
    // line was sent. The second line still has to be held back, and then it must appear by itself
    // within the next 2 seconds.
    Run(1.8);
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, "we are #1"));
    EXPECT_FALSE(ShowsText(KELWindow::BattleChatMessage, "too soon"));
    EXPECT_TRUE(RunUntil([this] { return ShowsText(KELWindow::BattleChatMessage, "too soon"); }, 2)) << "then it goes";
    Run(2);
    BeginLine();
    Picture("chat-typing");
    // The listener records what the voice dispatcher sends out, so the test can see that a
    // ready-made phrase also asks for a spoken one.
    Ref<FakeListener> voice = New<FakeListener>();
    FindFirst<VoiceDispatcher>(Inactive::Skip)->AddSubscriber(voice);
    ClickText(KELWindow::BattleChat, "Follow me");
    Run(1);
    EXPECT_EQ(PickByValue<VoiceEventKey>(voice->Last(Message::VoiceRequest)), VoiceEventKey::ChatCommandBattle);
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, "Follow me"));
    EXPECT_FALSE(ShowsText(KELWindow::BattleChat, "Team chat"));

    // The name holds a markup tag and a text key, and both have to appear letter by letter.
    const std::string name = "<size=200>UI_OK";
    const auto say = [&](int letters) {
        KELGUI::Event(KELEvent::ChatMessage,
            {name, "chat_text", std::string(size_t(letters), 'W'), Me().Team(), true, ChatMessage::TextMessage});
    };
    for (int line = 0; line < 6; ++line)
        say(10);
    Run(6);
    ASSERT_EQ(ChatLines().size(), 5u);
    const KELView& newest = ChatLines().back()->View();
    // If the tag were obeyed, only its content would be left. The line has to be more than twice
    // as wide as "UI_OK" alone, and too low for letters of size 200.
    EXPECT_GT(newest.GetWidget("TextLeft")->Text()->PreferredWidth(),
        newest.GetWidget("TextLeft")->Text()->PreferredWidth("UI_OK") * 2);
    EXPECT_LT(newest.GetWidget("TextLeft")->Text()->PreferredHeight(), 60) << "the tag is shown, not obeyed";
    EXPECT_LE(newest.Rect().Width(), 780);
    Picture("chat-long");
    Run(16);
    EXPECT_EQ(ChatLines().size(), 4u);
    say(5000);   // as only a changed client can
    Run(2);
    EXPECT_EQ(ChatLines().size(), 3u) << "it doesn't hide all others";
}

TEST_F(HudTest, AFloodOfChatHidesNeitherAKillNorTheLinesAfterIt)
{
    EnterQuietBattle(3);
    const std::string victim = ShownName(Enemies()[0]->Indicator()->Nick());
    const auto say = [](const char* text) {
        KELGUI::Event(KELEvent::ChatMessage, {"Loud", "chat_text", text, Me().Team(), true, ChatMessage::TextMessage});
    };
    // 300 lines in 6 seconds, far more than the chat can show one after another.
    for (int line = 0; line < 300; ++line)
    {
        say("noise");
        Run(0.02);
    }
    Kill(*Enemies()[0], Me());
    // If the kill had to wait behind the noise, it would take much longer than 1.1 seconds to
    // appear.
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::BattleChatMessage, victim); }, 1.1));
    Run(6);
    say("sorry");
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::BattleChatMessage, "sorry"); }, 1.1));
}

TEST_F(HudTest, TabLeavesTheQuestionWhetherToLeaveAlone)
{
    EnterQuietBattle(3);
    WndMessageBox::MB_QuitToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox));
    // Tab normally opens the players' table. With a question on the screen it must neither answer
    // the question nor open the table over it.
    Press(Key::Tab);
    Run(1);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::UnitSelection));
}

TEST_F(HudTest, TabKeepsAnUnsentChatLine)
{
    StartTypingInBattle();
    Type("wait for me");
    Press(Key::Tab);
    Run(1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::UnitSelection));
    EXPECT_TRUE(ShowsText(KELWindow::BattleChat, "wait for me"));
}

TEST_F(HudTest, SixTypedLinesLeaveTheLastFive)
{
    StartTypingInBattle();
    std::vector<std::string> typed, shown;
    for (int line = 1; line <= 6; ++line)
    {
        // emplace_back returns the new element, so the same string is kept for the comparison and
        // sent.
        SendLine(typed.emplace_back("line " + std::to_string(line)));
        // Waits out the three seconds between two lines, so that no line is held back.
        Run(3);
        BeginLine();
    }
    Picture("chat-six");
    Press(Key::Esc);
    Run(0.5);
    EXPECT_FALSE(ShowsText(KELWindow::BattleChat, "Team chat")) << "one Esc closes it";
    for (const Ref<KELController>& line : ChatLines())
        shown.push_back(TextOf(line->View(), "TextRight"));
    // Six lines were typed and five fit, so the first one is left out of the expectation.
    EXPECT_EQ(shown, std::vector(typed.begin() + 1, typed.end()));
}

TEST_F(HudTest, TheSpectatorMovesOnAfterTheWatchedCarIsWrecked)
{
    // With one life the watched car doesn't come back, so the camera has to move on to another.
    SetBotLives(1);
    EnterQuietBattle(7);
    PressPad(PadButton::A);   // switches the interface to the gamepad
    ASSERT_NO_FATAL_FAILURE(LoseEveryCar());
    PressPad(PadButton::Down);
    MoveFocusTo(View(KELWindow::UnitSelection, "Content/Bottom/Anchor/Spectate").Here());
    PressPad(PadButton::A, 0.5);
    const Unit watched = Service<IMainCamera>().CurrentTarget();
    // The name is taken before the wreck, because the test waits for the display to show a
    // different one.
    const std::string name = ShownName(watched->Indicator()->Nick());
    EXPECT_EQ(TextOf(View(KELWindow::BattleSpectator), "Nick"), name);

    Kill(*watched, *Enemies()[0]);
    const double wrecked = Time().Time();
    Await("the next car", [&] { return TextOf(View(KELWindow::BattleSpectator), "Nick") != name; });
    EXPECT_NEAR(Time().Time() - wrecked, 1.2, 0.1);

    // These windows take the controls for a while. The mouse buttons below show that the spectator
    // gets them back.
    for (Key key : {Key::Tab, Key::Enter, Key::Esc})   // the players' table, the chat over it, and back
    {
        Press(key);
        Run(0.5);
    }
    const Unit next = Service<IMainCamera>().CurrentTarget();
    for (int mouseButton : {0, 1})   // forward, and back again
    {
        Pointer::Set(mouseButton, true);
        Run(0.1);
        Pointer::Set(mouseButton, false);
        Run(0.1);
        const Unit shown = Service<IMainCamera>().CurrentTarget();
        // Button 0 moves on to another car, so the comparison must be false. Button 1 goes back,
        // so it must be true again.
        EXPECT_EQ(shown == next, mouseButton == 1);
        EXPECT_EQ(TextOf(View(KELWindow::BattleSpectator), "Nick"), ShownName(shown->Indicator()->Nick()));
    }
}

TEST_F(HudTest, WhoeverLosesACarSeesWhoWreckedItUntilHeChoosesTheNextOne)
{
    EnterQuietBattle(3);
    const Unit killer = Enemies()[0];
    Kill(Me(), *killer);
    // Opens and closes the settings, then the players' table. These 1.6 seconds and the 0.9 after
    // them still lie before the choice window opens by itself, and the view of the killer has to
    // survive both.
    for (Key opensAndCloses : {Key::Esc, Key::Esc, Key::Tab, Key::Tab})
    {
        Press(opensAndCloses);
        Run(0.4);
    }
    Run(0.9);
    Picture("wrecked");
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, ShownName(killer->Indicator()->Nick())));
    for (KELWindow window :
        {KELWindow::BattleChatMessage, KELWindow::BattleIndicators, KELWindow::BattleScoreOfCommand})
        EXPECT_TRUE(View(window).Here().IsActive()) << NameOf(window);
    EXPECT_FALSE(View(KELWindow::BattleConsumables).Here().IsActive());
    EXPECT_EQ(Service<IMainCamera>().CurrentTarget(), killer);
    const auto isSightShown = [&] {
        return View(KELWindow::BattleCenter).Here().Find("Middle/Arcs")->IsActiveInTree();
    };
    EXPECT_FALSE(isSightShown());

    // From here on the choice window is open, and the message about the wreck has to stay visible
    // above it.
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(0.5);
    Picture("next-car");
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, ShownName(killer->Indicator()->Nick())));
    EXPECT_FALSE(View(KELWindow::BattleMiniMap).Here().IsActive()) << "the button that leaves the battle is there";
    ChooseCar(Tinhorn);
    ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
    Run(0.5);
    EXPECT_TRUE(View(KELWindow::BattleMiniMap).Here().IsActive());
    EXPECT_TRUE(isSightShown());
}

TEST_F(HudTest, WhoeverIsWreckedWhileTheSettingsAreOpenSeesItToo)
{
    EnterQuietBattle(3);
    // The settings are open at the moment of the wreck, so the display is hidden and has to be
    // brought back for the choice without Esc being pressed again.
    Press(Key::Esc);
    ASSERT_TRUE(RunUntilOpen(KELWindow::Settings));
    const Unit killer = Enemies()[0];
    Kill(Me(), *killer);
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(0.5);
    Picture("next-car-after-settings");
    // The existence check comes first in the condition, so a missing window fails the test instead
    // of being asked for its view.
    for (KELWindow window :
        {KELWindow::BattleChatMessage, KELWindow::BattleIndicators, KELWindow::BattleScoreOfCommand})
        EXPECT_TRUE(KELGUI::WindowExists(window) && View(window).Here().IsActive()) << NameOf(window);
}

TEST_F(HudTest, EveryTextIsReadableOnASmallScreen)
{
    constexpr float readable = 11;   // pixels
    screenSize = {1280, 720};
    EnterQuietBattle(9);
    // Spreads the enemies sideways by the last digit of their owner number, 9 apart: a number
    // ending in 3 gives x = 3 * 9 - 40 = -13.
    for (const Unit& enemy : Enemies())
        Park(*enemy, {float(enemy->OwnerID() % 10) * 9 - 40, 0, 17});   // far off
    Hit(*Enemies()[0], Me(), 100);
    Hit(Me(), *Enemies()[0], 100);
    Run(2.5);
    Picture("small-screen");
    // The first letter stands for its whole line, and an empty line gives an empty span and is
    // skipped. Its size is converted from canvas units to pixels: size 24 at scale 1 with a
    // coefficient of 1.5 is 16 pixels.
    for (const Ref<Text>& text : FindAll<Text>(Inactive::Skip))
        for (const TextLayout::Line& line : text->Lines())
            for (const TextLayout::Letter& letter :
                std::span(line.letters).first(std::min<size_t>(line.letters.size(), 1)))
                EXPECT_GE(letter.size * text->Here().WorldScale().x / Service<IUI>().CanvasCoefficient(), readable)
                    << text->Here().Name << ": " << text->Content();
}

TEST_F(HudTest, WithoutACarTheCameraStaysWithSomebodyWhoLives)
{
    SetBotLives(1);
    EnterQuietBattle(5);
    ASSERT_NO_FATAL_FAILURE(LoseEveryCar());
    // Enemies()[0] made all the wrecks in LoseEveryCar, so the camera is on him. Once he is
    // wrecked too, with no second life, it has to find somebody else.
    const Unit killer = Enemies()[0];
    ASSERT_EQ(Service<IMainCamera>().CurrentTarget(), killer);
    Kill(*killer, *Allies()[0]);
    Run(1.5);
    const Unit watched = Service<IMainCamera>().CurrentTarget();
    ASSERT_TRUE(watched);
    EXPECT_FALSE(watched->IsDestroyed());
}

TEST_F(HudTest, InADeathmatchASpectatorCanWatchEverybodyWhoLives)
{
    SetDeathmatch();
    EnterQuietBattle(5);
    ASSERT_NO_FATAL_FAILURE(LoseEveryCar());
    Click(View(KELWindow::UnitSelection, "Content/Bottom/Anchor/Spectate"));
    Run(0.5);
    // In a deathmatch all five bots are enemies. Five steps have to show five different owners, so
    // a car that is skipped or shown twice makes the set too small.
    std::set<int> watched;
    for (size_t step = 0; step < Enemies().size(); ++step)
    {
        Service<IMainCamera>().NextUnit(1);
        watched.insert(Service<IMainCamera>().CurrentTarget()->OwnerID());
    }
    EXPECT_EQ(watched.size(), 5u);
}

TEST_F(HudTest, WithoutACarThereIsNoSightAndMarkersStillFollowTheirCars)
{
    EnterQuietBattle(3);
    ASSERT_NO_FATAL_FAILURE(LoseEveryCar());
    Run(2);
    Picture("no-car");
    for (const char* part : {"Middle/Arcs", "Middle/SightStatic", "Sight"})
        EXPECT_FALSE(View(KELWindow::BattleCenter).Here().Find(part)->IsActiveInTree()) << part;

    Service<IMainCamera>().SetTarget(nullptr);   // as when the own wreck has gone and nobody else caused it
    IUnitBehaviour& ally = *Allies()[0];
    // Looks the marker up again at each call and reads its place on the canvas.
    const auto markerPlace = [&] {
        return WindowOf<WndBattleIndicators>(KELWindow::BattleIndicators)
            .MarkerOf(ally.Indicator())
            ->Rect()
            .AnchoredPosition();
    };
    const Vec2 before = markerPlace();
    // The car is moved sideways while the camera has no target. The marker has to follow, which
    // shows that its update doesn't depend on one.
    Park(ally, ally.Position() + Vec3{5, 0, 0});
    Run(0.1);
    EXPECT_NE(markerPlace().x, before.x);
}

TEST_F(HudTest, ASpectatorOnATouchScreenHasArrowsAndAWayOut)
{
    // Start options count only if they are added before the battle is entered, since that starts
    // the game.
    gameOptions.push_back("--touch");
    EnterQuietBattle(5);
    ASSERT_NO_FATAL_FAILURE(LoseEveryCar());
    Click(View(KELWindow::UnitSelection, "Content/Bottom/Anchor/Spectate"));
    Run(1);
    const Unit first = Service<IMainCamera>().CurrentTarget();
    // One step forward and one back have to end on the car watched at first.
    Click(View(KELWindow::BattleSpectator, "Content/Band/Next"));
    EXPECT_NE(Service<IMainCamera>().CurrentTarget(), first);
    Click(View(KELWindow::BattleSpectator, "Content/Band/Previous"));
    EXPECT_EQ(Service<IMainCamera>().CurrentTarget(), first);
    Click(View(KELWindow::BattleSpectator, "Content/Quit"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 2));
    Run(0.5);
    Press(Key::Esc);
    Run(0.5);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Settings)) << "Esc only answers the question";
}

TEST_F(HudTest, TouchesSteerFireAndUseSlots)
{
    gameOptions.push_back("--touch");
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    Park(enemy, {0, 0, 6});
    const int health = HitPoints(enemy);
    // Finger 1 stays on the button until it is lifted further down, so the car goes on firing
    // while finger 2 steers.
    Touches::Set(1, PixelOf(View(KELWindow::BattleShooting, "Fire").Here()));
    EXPECT_TRUE(RunUntil([&] { return HitPoints(enemy) < health; }, 5));
    Picture("touch-firing");

    Place(Me(), {0, 0, -40});
    const Vec2 stick = PixelOf(*View(KELWindow::BattleJoystick, "Left").Here().Find("Stick"));
    // The finger first touches the middle of the stick and is moved only after a short pause, so
    // that the game sees a drag from there and not a touch at the edge.
    Touches::Set(2, stick);
    Run(0.1);
    Touches::Set(2, stick + Vec2{120, 0});
    Run(1.5);
    EXPECT_GT(Me().Transform()->Forward().x, 0.3f);
    Touches::Lift(1);
    Touches::Lift(2);

    Run(0.3);
    // The click on the magazine has to start a reload, after which the weapon isn't ready.
    Click(View(KELWindow::BattleShooting, "Magazine"));
    EXPECT_FALSE(Me().Weapon()->IsCageReady());
    Click(View(KELWindow::BattleConsumables, "Bar/ItemConsumable_2"));
    EXPECT_TRUE(View(KELWindow::BattleConsumables, "Bar/ItemConsumable_2").IsSelected());

    // The zoom's frame stands in for the blur, which the low quality lacks.
    KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::GraphicsAndControlling, GameSettingsParameter::Quality, 0});
    // Both buttons are switches, so the same two clicks turn cruise control and zoom on in the
    // first round and off in the second.
    for (bool isOn : {true, false})
    {
        Click(View(KELWindow::CruiseControl, "Button"));
        EXPECT_EQ(WindowOf<WndBattleCruiseControl>(KELWindow::CruiseControl).CruiseIsActive(), isOn);
        Click(View(KELWindow::BattleBinoculars, "Zoom"));
        Run(1);
        EXPECT_EQ(View(KELWindow::BattleBinoculars, "Frame").Here().Get<OpacityGroup>()->Alpha(), isOn ? 1 : 0);
    }
}

TEST_F(HudTest, UnderCruiseControlTheStickSteersEverywhereAndTheCarKeepsItsHeading)
{
    gameOptions.push_back("--touch");
    EnterQuietBattle(1);
    Click(View(KELWindow::CruiseControl, "Button"));
    Place(Me(), {0, 0, -40});
    const Vec2 stick = PixelOf(*View(KELWindow::BattleJoystick, "Left").Here().Find("Stick"));
    Touches::Set(1, stick);
    Run(0.1);
    Touches::Set(1, stick + Vec2{100, -60});
    // The car starts out facing along z. A z below -0.4 means it has turned by more than about 113
    // degrees, which a stick that only corrects the course ahead couldn't reach.
    EXPECT_TRUE(RunUntil([] { return Me().Transform()->Forward().z < -0.4f; }, 4)) << "it turns round";

    // Steers the other way for a moment and lets go. The heading is taken 0.1 seconds after the
    // release and may change by less than 5 degrees in the next second, so the car mustn't go on
    // turning.
    Touches::Set(1, stick + Vec2{-100, 0});
    Run(0.3);
    Touches::Lift(1);
    Run(0.1);
    const Vec3 heading = Me().Transform()->Forward();
    Run(1);
    EXPECT_LT(Angle(heading, Me().Transform()->Forward()), 5);
}

TEST_F(HudTest, TheCentreAnnouncesOnesOwnWreckKillsRevengeAndACompletedTask)
{
    // Leaves only the tasks that count kills and sets them to two, so that the second kill of this
    // test completes one. The rules have to be changed before the battle is entered.
    EditTable("rules", [](Json& rules) {
        std::erase_if(rules.At("dailyTasks").Items(), [](const Json& task) { return task["action"].Text() != "Kill"; });
        for (Json& task : rules.At("dailyTasks").Items())
            task.Set("amount", 2);
    });
    EnterQuietBattle(5);
    const std::vector<Unit> enemies = Enemies();
    // enemies[1] makes the wreck, which is why his own wreck counts as revenge later and that of
    // enemies[0] as a plain kill.
    Kill(Me(), *enemies[1]);
    EXPECT_TRUE(ShowsText(KELWindow::BattleCenter,
        KELGUI::Localize("UI_Battle_OwnUnitDestroyed") + " " + ShownName(enemies[1]->Indicator()->Nick())));
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(0.5);
    ChooseCar(Tinhorn);
    ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
    for (auto [victim, key] : {std::pair(0, "UI_Battle_UnitDestroyed"), {1, "UI_Battle_Revenge"}})
    {
        const std::string name = ShownName(enemies[victim]->Indicator()->Nick());
        Kill(*enemies[victim], Me());
        EXPECT_TRUE(ShowsText(KELWindow::BattleCenter, KELGUI::Localize(key) + " " + name)) << key;
        Run(1.5);
        // The first kill leaves the task at one of two. The second, on enemies[1], completes it,
        // so the notice may open only then.
        EXPECT_EQ(View(KELWindow::BattleCenter, "TaskDone").IsOpened(), victim == 1);
    }
    Picture("task-done");
    Run(3);
    EXPECT_FALSE(View(KELWindow::BattleCenter, "TaskDone").IsOpened());
}

TEST_F(HudTest, TheFixedStickSettingActsInTheRunningBattleAndSurvivesARestart)
{
    gameOptions.push_back("--touch");
    EnterQuietBattle(1);
    // Puts a finger about 255 pixels from the stick's place and tells whether the stick jumps
    // under it. The place is read before the finger is lifted, and the pause afterwards lets the
    // stick return, so that the next call starts from rest.
    const auto followsFinger = [&] {
        const SceneObject& stick = *View(KELWindow::BattleJoystick, "Left").Here().Find("Stick");
        const Vec2 finger = PixelOf(stick) + Vec2{190, -170};
        Touches::Set(1, finger);
        Run(0.2);
        const bool follows = Distance(PixelOf(stick), finger) < 1;
        Touches::Lift(1);
        Run(0.4);
        return follows;
    };
    EXPECT_TRUE(followsFinger());

    Press(Key::Esc);
    Run(1);
    ClickText(KELWindow::Settings, KELGUI::Localize("UI_TouchSettings_GraphicsAndControlling"));
    Run(0.5);
    Click(KELGUI::GetController(KELItem::Toggle, -1)->View());
    Run(0.5);
    Picture("settings-touch");
    Click(View(KELWindow::Settings, "Content/Ok"));
    Run(0.5);
    // The change has to act in the battle that is still running, without a restart.
    EXPECT_FALSE(followsFinger());

    // Starting the game anew shows that the choice was stored. True is the value that goes with
    // the stick that stays put, as seen just before.
    StartGame();
    EnterHangar();
    EXPECT_TRUE(Service<IOptions>().FloatingJoystickMove());
}

TEST_F(HudTest, AGamepadAloneChoosesACarFightsAndLeavesTheBattle)
{
    // One bot with one life, so a single Kill further down ends the battle.
    SetBots(1);
    SetBotLives(1);
    StartInHangar();
    PressPad(PadButton::Y);
    LoadBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(1);
    // One step from card 0 to card 1, which is Tinhorn.
    PressPad(PadButton::Right);
    Picture("pad-choice");
    PressPad(PadButton::A);
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleCenter));
    Await("the start", [] { return Battle().BattleStarted(); });
    EXPECT_EQ(Me().UnitBattle()->ID(), Tinhorn);

    Truce();
    Park(Me(), {0, 0, -6});
    Park(*Enemies()[0], {0, 0, 6});
    PressPad(PadButton::Y);
    EXPECT_TRUE(View(KELWindow::BattleConsumables, "Bar/ItemConsumable_2").IsSelected());
    // The axis keeps its value until it is set again, so the trigger stays pulled during the wait
    // and has to be released afterwards.
    Gamepads::Set(PadAxis::RightTrigger, 1);
    EXPECT_TRUE(RunUntil([&] { return Enemies()[0]->Indicator()->Percent() < 1; }, 5));
    Gamepads::Set(PadAxis::RightTrigger, 0);

    Kill(*Enemies()[0], Me());
    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle));
    // The button of the end screen becomes usable only after about five seconds. An earlier A
    // would do nothing.
    Run(6);
    PressPad(PadButton::A);
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    // Four presses in each direction are meant to run into the edges of the page. The focus must
    // not slip to a window behind it, so it is checked after each press.
    for (PadButton direction : {PadButton::Down, PadButton::Left, PadButton::Up, PadButton::Right})
        for (int press = 0; press < 4; ++press)
        {
            PressPad(direction);
            EXPECT_TRUE(Selection::Current()->Here().IsBelow(View(KELWindow::BattleResult).Here()));
        }
    MoveFocusTo(View(KELWindow::BattleResult, "Page/Rewards/General/Button").Here());
    Picture("pad-result");
    PressPad(PadButton::A);
    EXPECT_TRUE(RunUntilClosed(KELWindow::BattleResult, 2));
    Run(1);
    MoveFocusTo(View(KELWindow::PanelBot, "Battle/Button").Here());
}

TEST_F(HudTest, ThePlayersTableStaysOpenUntilTabOrEscAndGivesTheControlsBack)
{
    EnterQuietBattle(3);
    // Both ways of closing are tried. Esc has to close only the table and must not open the
    // settings as well.
    for (Key closing : {Key::Tab, Key::Esc})
    {
        Press(Key::Tab);
        Run(0.2);
        const auto places = View(KELWindow::UnitSelection).Here().AllBelow<ItemBattlePlayer>(Inactive::Skip);
        // Three bots and the player make four. The places without a player are there too, so they
        // have to be left out of the count.
        EXPECT_EQ(std::ranges::count_if(places, [](const auto& place) { return bool(place->Player()); }), 4);
        // No key is held, and the table has to be open still 2.5 seconds after it was opened.
        Run(2.3);
        ASSERT_TRUE(KELGUI::WindowExists(KELWindow::UnitSelection));
        if (closing == Key::Tab)
            Picture("players-table");
        Press(closing);
        Run(0.5);
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::UnitSelection));
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Settings));
    }
    // A slot key shows that the car has its controls back.
    Press(Key::Digit4);
    Run(0.3);
    EXPECT_TRUE(View(KELWindow::BattleConsumables, "Bar/ItemConsumable_2").IsSelected());
}

TEST_F(HudTest, AGamepadSteersChatsAndOpensTheSettings)
{
    EnterQuietBattle(1);
    Place(Me(), {0, 0, -40});
    // As with the trigger, the stick keeps its value until it is set back to 0.
    Gamepads::Set(PadAxis::LeftX, 1);
    EXPECT_TRUE(RunUntil([] { return Me().Transform()->Forward().x > 0.5f; }, 1.5));
    Gamepads::Set(PadAxis::LeftX, 0);

    for (bool opens : {true, false})
    {
        PressPad(PadButton::Back);
        Run(0.5);
        EXPECT_EQ(KELGUI::WindowExists(KELWindow::UnitSelection), opens);
    }

    PressPad(PadButton::RightStick);
    Run(0.5);
    PressPad(PadButton::Down);
    Picture("pad-chat");
    PressPad(PadButton::A);
    Run(1);
    EXPECT_EQ(ChatLines().size(), 1u);
    EXPECT_FALSE(ShowsText(KELWindow::BattleChat, "Team chat"));

    PressPad(PadButton::Start);
    Run(1.5);
    EXPECT_FALSE(View(KELWindow::Settings, "Content/Main").Here().Find("Bar")->IsActive()) << "nothing to scroll";
    // Compares only the seconds: with 125 left, 125 % 60 = 5 gives ":05".
    EXPECT_TRUE(ShowsText(KELWindow::Settings, Format(":{0:00}", Battle().TimeRemaining() % 60)));
    // The first slider of the window is the volume of the effects. One press to the left takes a
    // hundredth from it, from 1 to 0.99.
    const Ref<Slider> effects = View(KELWindow::Settings).Here().GetBelow<Slider>(Inactive::Skip);
    MoveFocusTo(effects->Here());
    PressPad(PadButton::Left);
    PressPad(PadButton::A);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "A doesn't click the button that had the focus before";
    EXPECT_FLOAT_EQ(Service<IOptions>().GetSoundVolume(GameSettingsParameter::EffectsVolume), 0.99f);
    Picture("pad-settings");
    PressPad(PadButton::B);
    EXPECT_TRUE(RunUntilClosed(KELWindow::Settings, 1));
}

TEST_F(HudTest, TheSettingsReleaseTheTriggerAndADefeatsButtonComesAfterTheStars)
{
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    Park(enemy, {0, 0, 6});
    // The trigger is left pulled while the settings open. With the window open the enemy's points
    // may not fall for 4 seconds, although the axis still reads 1.
    Gamepads::Set(PadAxis::RightTrigger, 1);
    ASSERT_TRUE(RunUntil([&] { return enemy.Indicator()->Percent() < 1; }, 5));
    Press(Key::Esc);
    Run(1);
    const int health = HitPoints(enemy);
    Run(4);
    EXPECT_EQ(HitPoints(enemy), health);
    Gamepads::Set(PadAxis::RightTrigger, 0);

    QuitBattle();
    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Background)) << "the settings' backdrop would darken the end";
    const double opened = Time().Time();
    // The view is looked up anew at each poll. After a defeat the button is expected about 5.1
    // seconds after the window opened.
    Await("the button", [&] { return View(KELWindow::EndBattle, "Content/Hangar").IsEnabled(); });
    EXPECT_NEAR(Time().Time() - opened, 5.1, 0.3);
    Picture("end-defeat");
}

TEST_F(HudTest, TheResultsRowsAreOrderedByKillsThenDeathsThenDamage)
{
    SetBotLives(1);
    EnterQuietBattle(9);
    const std::vector<Unit> enemies = Enemies(), allies = Allies();
    std::vector<std::string> expected;
    // Nine bots make four allies and five enemies. Enemy 4 leads with a kill in spite of his
    // death, 2 follows with damage and no death, 1 and 3 have nothing, and 0 comes last, because
    // his death counts more than his 300 damage.
    for (int place : {4, 2, 1, 3, 0})
        expected.push_back(ShownName(enemies[place]->Indicator()->Nick()));
    Kill(*allies[0], *enemies[4]);   // a kill outweighs a death
    Hit(*allies[1], *enemies[0], 300);   // a death outweighs damage
    Hit(*allies[2], *enemies[2], 100);   // 1 and 3 are tied, and keep their order
    Run(0.5);
    // These two have to do their part before they are wrecked, because with one life they don't
    // come back.
    Kill(*enemies[4], Me());
    Kill(*enemies[0], Me());
    Run(1);
    QuitBattle();
    ReturnToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);

    std::vector<std::string> shown;
    for (const Ref<KELView>& row : View(KELWindow::BattleResult, "Page/Panels/Team/Right").Children())
        shown.push_back(TextOf(*row, "Name"));
    EXPECT_EQ(shown, expected);
    Picture("result-ten");
}

TEST_F(HudTest, TheCoachLiftsOneControlAtATimeAndPutsItBack)
{
    constexpr int noElement = -1, firstSlot = 1, secondSlot = 2;
    gameOptions.push_back("--touch");   // where the slots of the unused bar get no frame
    EnterQuietBattle(1);
    // Posts one step of the coach. The id tells the steps apart, the element names the control to
    // lift, and the pause leaves time for the lift.
    const auto step = [&](int id, int element) {
        KELGUI::Event(KELEvent::TutorialTask,
            {id, element, "Your car is dented. A patch kit mends it while you drive.", "Mend your car", "", 2.f, true,
                false, TaskState::Begin});
        Run(1.5);
    };
    // The slots are fetched before the first step, because a lifted slot hangs below the coach and
    // its path below the bar no longer leads to it.
    SceneObject& first = View(KELWindow::BattleConsumables, "Bar/ItemConsumable_1").Here();
    SceneObject& second = View(KELWindow::BattleConsumables, "Bar/ItemConsumable_2").Here();
    const Ref<SceneObject> bar = first.Parent();
    const Vec2 place = PixelOf(first);

    step(0, firstSlot);
    const SceneObject& coach = View(KELWindow::BattleTutorialTask).Here();
    EXPECT_TRUE(first.IsBelow(coach));
    // The slot gets a new parent but has to stay on the same pixel, and the shine has to lie on
    // it.
    EXPECT_LT(Distance(PixelOf(*coach.Find("Shine")), place), 1);
    Picture("coach-line");
    Run(1.5);
    Picture("coach-task");
    EXPECT_TRUE(ShowsText(KELWindow::BattleTutorialTask, "Mend your car"));

    step(1, secondSlot);
    EXPECT_TRUE(second.IsBelow(coach));
    // Without an element both slots have to be back in the bar. The order of the children matters
    // too, since a slot appended at the end would stand in the wrong place.
    step(2, noElement);
    EXPECT_EQ(bar->Children(), (std::vector<Ref<SceneObject>>{first, second, bar->Child(2)}));
    EXPECT_LT(Distance(PixelOf(first), place), 1);
}

TEST_F(HudTest, NoticesAreShownOneAfterAnother)
{
    EnterQuietBattle(1);
    // Both are posted at the same moment, so the second has to wait. The first is seen after 1
    // second and gone after 3.1, the second is seen at 4.1 and gone at 6.2.
    for (const char* text : {"first", "second"})
        BattleNotification::ShowNotification(text, {});
    for (const char* text : {"first", "second"})
    {
        Run(1);
        EXPECT_TRUE(ShowsText(KELWindow::BattleCenter, text));
        Run(2.1);
        EXPECT_FALSE(ShowsText(KELWindow::BattleCenter, text));
    }
}

/// A figure, not a check: run it in a release build with --gtest_also_run_disabled_tests.
TEST_F(HudTest, DISABLED_CostOfAFrame)
{
    EnterQuietBattle(9);
    // place starts at 0 for each side, so both stand in rows 7 apart from x = -14: the own side at
    // z = -14, the others at z = 2.
    for (const std::vector<Unit>& side : {Allies(), Enemies()})
        for (int place = 0; const Unit& unit : side)
            Park(*unit, {float(place++) * 7 - 14, 0, unit->Team() == Me().Team() ? -14.f : 2.f});
    Run(3);
    for (int line = 0; line < 5; ++line)
        KELGUI::Event(
            KELEvent::ChatMessage, {"Ace", "chat_text", "Follow me", Me().Team(), true, ChatMessage::TextMessage});
    // Times 300 single frames and takes the middle one, so that a few slow frames don't distort
    // the figure.
    const auto medianFrame = [&] {
        std::vector<double> times;
        while (times.size() < 300)
        {
            const auto start = std::chrono::steady_clock::now();
            Frame();
            times.push_back(
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        }
        std::ranges::sort(times);
        return times[times.size() / 2];
    };
    const size_t markers = View(KELWindow::BattleIndicators, "Markers").Children().size();
    // Measured before the windows are hidden. The second call, in the output below, gives the cost
    // without them, and the difference is the share of the display.
    const double shown = medianFrame();
    for (KELWindow window : Members<KELWindow>())
        if (KELGUI::WindowExists(window) && NameOf(window).starts_with("Battle"))
            KELGUI::Hide({window});
    Run(1);
    std::cout << markers << " markers: " << shown << " ms a frame, " << medianFrame() << " ms without the display\n";
}

TEST_F(HudTest, ATapOnTheScoreOpensThePlayersTableAndOneAnywhereElseClosesIt)
{
    gameOptions.push_back("--touch");
    EnterQuietBattle(1);
    // The finger stays down for a moment, so that the game sees both the touch and the release.
    // The second after it leaves time for the table to open or close.
    const auto tap = [this](Vec2 pixel) {
        Touches::Set(1, pixel);
        Run(0.1);
        Touches::Lift(1);
        Run(1);
    };
    for (const Vec2 place : {Vec2{960, 540}, {200, 200}, {1600, 900}})
    {
        tap(PixelOf(View(KELWindow::BattleScoreOfCommand, "Board").Here()));
        EXPECT_TRUE(KELGUI::WindowExists(KELWindow::UnitSelection));
        tap(place);
        EXPECT_FALSE(KELGUI::WindowExists(KELWindow::UnitSelection)) << place.x << ", " << place.y;
        // The tap that closes the table has to give the controls back to the car as well.
        EXPECT_EQ(WhoHasControls(), Controls::Car);
    }
}
