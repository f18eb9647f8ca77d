#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/settings/windows/WEBGLButton.h"
#include "game/ui/battle/hud/UIAimer.h"
#include "game/ui/battle/hud/UIAngler.h"
#include "game/ui/framework/pages/NIMBOManager.h"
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
    KELGUI::Hide({KELWindow::BattleConsumables});
    KELGUI::Show(std::vector{KELWindow::WndBattleConsumablesCompact});
    Run(1);
    KELView& slot = View(KELWindow::WndBattleConsumablesCompact, "Image/ItemConsumable_2");
    slot.Click();
    Run(0.2);
    EXPECT_TRUE(slot.IsSelected());
}

TEST_F(SparePartsTest, PointersFollowAnEnemy)
{
    Write("resources/Pointer.object.json", R"({ "rect": { "anchor": "bottomLeft" },
        "UIAimer": { "rectTransform": "self" }, "UIAngler": { "rect": "self" } })");
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    SceneObject& pointer = *Services::Active().Create("Pointer", {.parent = View(KELWindow::BattleCenter).Here()});
    pointer.Get<UIAimer>()->Follow(enemy.Transform(), Camera::Main());
    pointer.Get<UIAngler>()->PointAt(enemy.Transform());
    const float middle = float(Screen::Size().width) / 2 * Service<IUI>().CanvasCoefficient();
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

    const bool wasFullScreen = Screen::IsFullScreen();
    View(KELWindow::BattleSlots).Here().Add<WEBGLButton>().PointerPressed({});
    Run(0.1);
    EXPECT_NE(Screen::IsFullScreen(), wasFullScreen);
}

TEST_F(SparePartsTest, BothRewardPanelsShowWhatTheServerPaid)
{
    EnterQuietBattle(1);
    const int64_t before = Service<IProfile>().Balance().Silver();
    Run(20);
    Hit(*Enemies()[0], Me(), 300);
    Run(1);
    QuitBattle();
    ReturnToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    const std::string paid = std::to_string(Service<IProfile>().Balance().Silver() - before);
    EXPECT_NE(paid, "0");
    EXPECT_EQ(TextOf(View(KELWindow::BattleResult, "Page/Rewards/General"), "TextSilver"), paid);

    View(KELWindow::BattleResult, "Page/Panels/Team").Here().SetActive(false);
    View(KELWindow::BattleResult, "Page/Panels/Rewards").Here().SetActive(true);
    Run(1);
    Picture("result-details");
    EXPECT_GE(std::ranges::count(VisibleTexts(KELWindow::BattleResult), paid), 2);
}
