/*
 * Brings up battle and hangar widgets that need a special set-up: edited options or window files,
 * templates written for the test, or a component added by hand. Edits and files come before
 * EnterQuietBattle, so that the battle is built with them already in place. After that the tests
 * act through clicks, touches, messages or direct calls, let game time pass, and read the outcome
 * from views, listeners, the screen or the profile. Timings are in seconds of game time.
 */
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/settings/windows/WEBGLButton.h"
#include "game/ui/battle/chat/ChatButtonsPanel.h"
#include "game/ui/battle/controls/WndBattleEquipment.h"
#include "game/ui/battle/hud/UIAimer.h"
#include "game/ui/battle/hud/UIAngler.h"
#include "game/ui/battle/markers/ItemBattleTankIndicatorHangar.h"
#include "game/ui/framework/items/ItemButton.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "tests/fakes/FakeService.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

using namespace engine;
using namespace KV;

/// Windows and components that the shipped options and layouts don't lead to.
class SparePartsTest : public BattleScreensTest
{
};

TEST_F(SparePartsTest, TheCompactBarUsesItsSlots)
{
    EnterQuietBattle(1);
    // The usual consumables window goes first, so that the compact one stands alone and the click
    // can only reach its slot.
    KELGUI::Hide({KELWindow::BattleConsumables});
    KELGUI::Show(std::vector{KELWindow::WndBattleConsumablesCompact});
    Run(1);
    KELView& slot = View(KELWindow::WndBattleConsumablesCompact, "Image/ItemConsumable2");
    slot.Click();
    Run(0.2);
    EXPECT_TRUE(slot.IsSelected());
}

TEST_F(SparePartsTest, EquipmentAreasStandSideBySide)
{
    EditContent("resources/UI/Windows/BattleEquipment.object.json", [](Json& window) {
        window.At("WndBattleEquipment")
            .Set("consumableSlotType", *Json::Parse(R"(["Consumables", "None", "Ammunition", "Equipment"])"));
    });
    EnterQuietBattle(1);
    Picture("equipment-areas");
    // The expected left edge is the sum of the widths so far plus a gap of 8 after each area: 0,
    // then 400 + 8 = 408, then 408 + 270 + 8 = 686.
    float left = 0;
    for (auto [area, width] : {std::pair("Panel_0", 400.f), {"Panel_1", 270.f}, {"Panel_2", 400.f}})
    {
        const LayoutRect& rect = View(KELWindow::BattleEquipment, "Areas").GetWidget(area)->Rect();
        EXPECT_EQ(rect.AnchoredPosition().x, left) << area;
        EXPECT_EQ(rect.Width(), width) << area;
        left += width + 8;
    }
    // One letter per slot, in the order of Slots(), so that a single comparison checks the number
    // of slots, their order and which of them show a picture: the first five do, the last three
    // don't.
    std::string filled;
    for (const SlotGroups::Slot& slot : WindowOf<WndBattleEquipment>(KELWindow::BattleEquipment).Slots())
        filled += IsShown(slot.item->View(), "Image") ? 'x' : '-';
    EXPECT_EQ(filled, "xxxxx---");
}

TEST_F(SparePartsTest, TheAlternativeTouchLayoutFiresWithItsSecondButtonAndAnAimingStick)
{
    // Both options are needed: one brings the second fire button and the aiming stick, the other
    // puts the compact bar in place of the usual consumables window, as the first two checks
    // confirm.
    EditContent("resources/_ProjectContext/Options.object.json", [](Json& options) {
        for (const char* option : {"alterMobileControl", "compactConsumables"})
            options.At("Options").At("controlsApplier").Set(option, true);
    });
    gameOptions.push_back("--touch");
    EnterQuietBattle(1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::BattleConsumables));
    EXPECT_TRUE(View(KELWindow::WndBattleConsumablesCompact).IsEnabled());
    Picture("touch-alternative");

    IUnitBehaviour& enemy = *Enemies()[0];
    Park(enemy, {0, 0, 6});
    // The two controls are tried in turn with the same finger, so it has to be lifted before the
    // next round. Each must hurt the enemy while held and stop doing so when let go.
    for (const KELView* control :
        {&View(KELWindow::BattleShooting, "SecondFire"), &View(KELWindow::BattleJoystick, "Right")})
    {
        int health = HitPoints(enemy);
        Touches::Set(1, PixelOf(control->Here()));
        EXPECT_TRUE(RunUntil([&] { return HitPoints(enemy) < health; }, 5)) << control->Here().Name;
        Touches::Lift(1);
        // A shot that was already under way may still land during this second. Only then is the
        // health read again, and it must stay the same for the two seconds that follow.
        Run(1);
        health = HitPoints(enemy);
        Run(2);
        EXPECT_EQ(HitPoints(enemy), health) << control->Here().Name;
    }
}

TEST_F(SparePartsTest, TheRelayPanelPassesItsButtonsMessagesOnAsSay)
{
    // The phrase lies in the folder that the relay's Instantiator names as its path, so the panel
    // gets its one button from this file. Both files must exist before the panel is created below.
    Write("resources/Phrases/Attack.object.json", R"({ "rect": {}, "ItemButton": {} })");
    Write("resources/Relay.object.json", R"({ "rect": {}, "ChatButtonsPanel": { "instantiator": "Buttons" },
        "children": [{ "name": "Buttons", "rect": {}, "Instantiator": { "path": "Phrases" } }] })");
    EnterQuietBattle(1);
    SceneObject& panel = *Services::Active().Create("Relay", {.parent = View(KELWindow::BattleChat).Here()});
    Ref<FakeListener> spy = New<FakeListener>();
    panel.Get<ChatButtonsPanel>()->AddSubscriber(spy);
    Run(0.3);
    // The event is raised on the button itself, with the phrase's name as its second parameter;
    // the panel has to turn it into a Say that carries this name.
    panel.GetBelow<UI::ItemButton>(Inactive::Skip)->Event(Message::Button, {ButtonKey::Chat, "Attack"});
    EXPECT_EQ(PickByValue<std::string>(spy->Last(Message::Say)), "Attack");
    // One message in all: the subscriber hears the Say but not the Button message that caused it.
    EXPECT_EQ(spy->heard.size(), 1u);
}

TEST_F(SparePartsTest, TheMarkersPreviewCanFollowACar)
{
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    Park(enemy, {12, 0, 0});
    Ref<ItemBattleTankIndicatorHangar> preview = WindowOf<KELController>(KELWindow::BattleIndicators)
                                                     .AddChild(Resources::Load<Template>("UI/Battle/MarkerPreview"))
                                                     .As<ItemBattleTankIndicatorHangar>();
    // The last argument is the object from which the distance is measured. Here it is the camera,
    // so the expected number below is taken from the camera to the enemy's indicator point.
    preview->Setup({true, /*showDistances*/ true, enemy.Indicator(), Ref<SceneObject>(Camera::Main()->Here())});
    Run(0.2);
    // An explicit refresh brings the text up to date with the positions that are read right after
    // it, with no frame in between.
    preview->Refresh(/*byUpdate*/ false);
    const float distance = Distance(Camera::Main()->Here().Position(), enemy.Indicator()->IndicatorPointPosition());
    // The fraction is cut off, not rounded: a distance of 12.9 has to appear as 12.
    EXPECT_EQ(TextOf(preview->View(), "TestDistance"), std::to_string(int(distance)));
    EXPECT_EQ(TextOf(preview->View(), "TextNamePlayer"), enemy.Indicator()->Nick());

    constexpr float flashTime = 0.24f;
    preview->OnHit(*KELParams::New({enemy.Indicator(), 77, Me().OwnerID(), New<Clamper>(100.f), flashTime}));
    // Waits exactly as long as the flash time that was handed to OnHit, when the bar has to be
    // almost white. A second later the tint must be back at the base colour.
    Run(flashTime);
    const Graphic& bar = preview->View().GetWidget("ProgressHP")->Widget();
    EXPECT_GT(bar.Tint().b, 0.9f) << "it flashes white";
    EXPECT_TRUE(ShowsText(KELWindow::BattleIndicators, "77"));
    Run(1);
    EXPECT_NEAR(bar.Tint().b, preview->BaseColor().b, 0.01);
}

TEST_F(SparePartsTest, PointersFollowAnEnemy)
{
    // The anchor at the bottom left makes the anchored x count from the screen's left edge, which
    // is why the middle of the screen is subtracted in the check below.
    Write("resources/Pointer.object.json", R"({ "rect": { "anchor": "bottomLeft" },
        "UIAimer": { "rectTransform": "self" }, "UIAngler": { "rect": "self" } })");
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    SceneObject& pointer = *Services::Active().Create("Pointer", {.parent = View(KELWindow::BattleCenter).Here()});
    pointer.Get<UIAimer>()->Follow(enemy.Transform(), Camera::Main());
    pointer.Get<UIAngler>()->PointAt(enemy.Transform());
    // Half the screen's width in pixels, turned into canvas units by the coefficient, because
    // anchored positions are measured in those.
    const float middle = float(Screen::Size().width) / 2 * Service<IUI>().CanvasCoefficient();
    // Multiplying by the side lets one check serve both directions. With the enemy on the left,
    // side is -1 and the offset from the middle is negative, so the product is positive again. The
    // angle runs the other way: negative for an enemy on the right, positive for one on the left.
    for (float side : {-1.f, 1.f})
    {
        const SceneObject& camera = Camera::Main()->Here();
        Park(enemy, Me().Position() + camera.Right() * (10 * side));
        Run(0.2);
        EXPECT_GT((LayoutRect::Of(pointer).AnchoredPosition().x - middle) * side, 100);
        EXPECT_LT(pointer.Get<UIAngler>()->Angle() * side, -10);
    }
}

TEST_F(SparePartsTest, TheSlotsWindowListsTheCarsAndTheBrowsersButtonSwitchesFullScreen)
{
    StartInHangar();
    NIMBOManager::Layout(VNPage::BattleSlots);
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleSlots));
    Run(1);
    Picture("battle-slots");
    for (const char* car : {"Dustfinch", "Tinhorn", "Millstone"})
        EXPECT_TRUE(ShowsText(KELWindow::BattleSlots, car)) << car;

    // The starting mode is remembered rather than assumed, so the test holds whether the game
    // begins in a window or in full screen.
    const bool wasFullScreen = Screen::IsFullScreen();
    View(KELWindow::BattleSlots).Here().Add<WEBGLButton>().PointerPressed({});
    Run(0.1);
    EXPECT_NE(Screen::IsFullScreen(), wasFullScreen);
}

TEST_F(SparePartsTest, TheResultShowsWhatReachesTheBalanceAfterTheCosts)
{
    constexpr int patchKit = 11;
    EnterQuietBattle(1);
    // Taken before anything is earned or spent. The difference after the return to the hangar is
    // therefore the net sum, with the cost of the patch kit already taken off.
    const int64_t before = Service<IProfile>().Balance().Silver();
    Run(20);
    Hit(*Enemies()[0], Me(), 300);
    Me().UseConsumable(patchKit);
    Run(1);
    QuitBattle();
    ReturnToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    const std::string paid = std::to_string(Service<IProfile>().Balance().Silver() - before);
    const KELView& reward = View(KELWindow::BattleResult, "Page/Rewards/General");
    EXPECT_EQ(TextOf(reward, "TextReceived"), paid);
    EXPECT_NE(TextOf(reward, "TextSilver"), paid) << "the patch kit has cost something";

    Click(View(KELWindow::BattleResult, "Page/Next"));
    Run(1);
    Picture("result-details");
    // Only texts equal to the sum are counted; one that merely contains these digits doesn't add
    // to the two.
    EXPECT_EQ(std::ranges::count(VisibleTexts(KELWindow::BattleResult), paid), 2) << "also in the details";
}
