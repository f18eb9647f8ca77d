/*
 * Tests the window in which a car is chosen before a battle and after a wreck, by mouse, by
 * gamepad and by letting the time run out. The tests open the window by loading a battle or by
 * wrecking the own car, act on its cards, and then compare either the marked or framed card or the
 * car that really drives. Card positions and car names are tied together throughout: card 1 is
 * Tinhorn and card 2 is Millstone.
 */
#include "engine/widgets/Pointers.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/battle/selection/WndUnitSelection.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

using namespace engine;
using namespace KV;

class CarChoiceTest : public BattleScreensTest
{
protected:
    // The list belongs to the open window and is fetched again at each call, so the window has to
    // be there first.
    static const std::vector<Ref<KELController>>& Cards()
    {
        return WindowOf<WndUnitSelection>(KELWindow::UnitSelection).Items();
    }

    /// Returns whether a click on the middle of the card reaches it.
    static bool IsInReach(const KELController& card)
    {
        // The topmost graphic at the card's middle has to be part of the card. Something lying
        // over it, or no hit at all, counts as out of reach.
        const Ref<Graphic> hit = Pointers::HitAt(PixelOf(card.Here()));
        return hit && hit->Here().IsBelow(card.Here());
    }

    // This changes the rules that a new player is built from, so it has to run before the battle
    // is loaded.
    void GiveSixCars()
    {
        EditTable("rules", [](Json& rules) {
            rules.At("readyPlayer").At("vehicles").Items()[0].Set("ids", Json::List({1, 2, 3, 4, 5, 7}));
        });
    }
};

TEST_F(CarChoiceTest, EachOfSixCarsCanBeClickedOnANarrowScreen)
{
    screenSize = {1024, 768};
    GiveSixCars();
    SetBots(1);
    LoadBattle();
    AwaitWindow(KELWindow::UnitSelection);
    Picture("choice-of-six");
    // Without this check an empty list would pass the loop below.
    ASSERT_EQ(Cards().size(), 6u);
    for (const Ref<KELController>& card : Cards())
        EXPECT_TRUE(IsInReach(*card)) << card->View().Index();
}

TEST_F(CarChoiceTest, WhenTheBattleItselfChoosesThatCarIsMarkedAndNoOtherCanBe)
{
    SetRoomTime(5);
    SetBots(1);
    LoadBattle();
    AwaitWindow(KELWindow::UnitSelection);
    // The battle's own choice is card 1. The click on card 2 that follows must not move the mark,
    // so exactly one index, 1, is expected.
    Service<IGameController>().Event(Message::UnitBattleSelected, {Tinhorn});   // its time may run out first
    Run(0.3);
    Click(Cards()[2]->View());
    Run(0.3);
    Picture("choice-made");
    std::vector<int> marked;
    for (const Ref<KELController>& card : Cards())
        if (card->View().IsSelected())
            marked.push_back(card->View().Index());
    EXPECT_EQ(marked, std::vector{1});
    Await("the car", [] { return bool(Battle().CurrentUnit()); });
    EXPECT_EQ(Me().Data().unitId, Tinhorn);
}

TEST_F(CarChoiceTest, AnOpenChatLeavesTheCarsInReach)
{
    EnterQuietBattle(3);
    Kill(Me(), *Enemies()[0]);
    AwaitWindow(KELWindow::UnitSelection);
    Click(View(KELWindow::BattleChat, "Toggle"));
    Run(0.5);
    Picture("choice-below-chat");
    ASSERT_TRUE(ShowsText(KELWindow::BattleChat, KELGUI::Localize("UI_Chat_Team")));
    EXPECT_TRUE(IsInReach(*Cards()[0]));
    ChooseCar(Tinhorn);
    ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
    Run(0.5);
    EXPECT_EQ(View(KELWindow::BattleChat).Rect().OffsetMin(), Vec2());
}

TEST_F(CarChoiceTest, AGamepadBeginsOnTheGaragesCarUnlessItIsWrecked)
{
    // Gives null when nothing has the focus, so a missing frame fails the comparison instead of
    // crashing.
    const auto framed = [] { return Selection::Current() ? &Selection::Current()->Here() : nullptr; };
    SetBots(1);
    StartInHangar();
    ClickText(KELWindow::PanelBot, "Millstone");
    PressPad(PadButton::Up);
    LoadBattle();
    Run(0.5);
    Picture("pad-choice");
    EXPECT_EQ(framed(), &Cards()[2]->Here());
    PressPad(PadButton::A);
    Await("the start", [] { return Battle().BattleStarted(); });
    EXPECT_EQ(Me().Data().unitId, Millstone);
    Kill(Me(), *Enemies()[0]);
    AwaitWindow(KELWindow::UnitSelection);
    EXPECT_EQ(framed(), &Cards()[0]->Here()) << "the first that isn't wrecked";
    // As many presses as there are slots would carry the frame past the last car if empty slots
    // could take it. It has to stop at card 2.
    for (size_t slots = 0; slots < Cards().size(); ++slots)
        PressPad(PadButton::Right);
    EXPECT_EQ(framed(), &Cards()[2]->Here()) << "and not on an empty slot";
}

TEST_F(CarChoiceTest, WhenTheTimeIsUpTheFramedCarDrives)
{
    SetBots(1);
    LoadBattle();
    // The car driven before is wrecked at the end of each round, so the second round frames the
    // next one.
    for (const auto& [card, car] : {std::pair(1, Tinhorn), {2, Millstone}})
    {
        AwaitWindow(KELWindow::UnitSelection);
        PressPad(PadButton::X);
        MoveFocusTo(Cards()[size_t(card)]->Here());
        // Nothing confirms the choice here. The window has to close by its own countdown, within
        // 15 seconds.
        ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection, 15));
        EXPECT_EQ(Me().Data().unitId, car);
        Run(1);
        Kill(Me(), *Enemies()[0]);
    }
}

TEST_F(CarChoiceTest, AGamepadsFrameNeverBeginsOnTheWayOut)
{
    // Compares object addresses, so the focus has to be on a card itself. No focus gives false.
    const auto isOnCar = [] {
        const Ref<Selectable> focus = Selection::Current();
        return focus && std::ranges::any_of(Cards(), [&](const auto& card) { return &card->Here() == &focus->Here(); });
    };
    SetBots(1);
    LoadBattle();
    AwaitWindow(KELWindow::UnitSelection);
    PressPad(PadButton::X);
    EXPECT_TRUE(isOnCar()) << "for whoever takes it up late";
    PressPad(PadButton::A);
    Await("the start", [] { return Battle().BattleStarted(); });
    Run(1);

    PressPad(PadButton::RightStick, 1);
    Kill(Me(), *Enemies()[0]);
    AwaitWindow(KELWindow::UnitSelection);
    EXPECT_TRUE(isOnCar()) << "with the chat open";
    // The phrase takes the focus out of the cards. Once it is sent, the focus has to come back to
    // a car.
    MoveFocusTo(View(KELWindow::BattleChat, "BattleChatButtons/Phrases/Yes").Here());
    PressPad(PadButton::A, 1);
    EXPECT_TRUE(isOnCar()) << "after a phrase";
}
