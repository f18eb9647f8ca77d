/*
 * Checks two pictures that fill the space behind or before the game's windows: the background
 * sheet under a page, and the loading picture ahead of a battle. The first test walks through five
 * pages and compares the windows' places among their siblings, where a higher index lies further
 * in front. The second starts a battle on screens of several shapes and watches the canvas until
 * the loader is gone.
 */
#include "engine/input/Pointer.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

using BackgroundRoadTest = GarageRoadTest;

/// In a long frame the windows of the last page are gone before the sheet takes its place.
TEST_F(BackgroundRoadTest, TheSheetLiesBelowThePageAtAnyFrameRate)
{
    // Each entry names the window that holds the button, the button's path and the page it opens.
    // The five ways are walked at two frame lengths: the 1.2 seconds after a click are about 60
    // frames of 0.02 but only 4 of 0.3.
    const std::tuple<KELWindow, const char*, KELWindow> ways[] = {
        {KELWindow::PanelTop, "Balances/ChatPlace/Chat", KELWindow::Chat},
        {KELWindow::Hangar, "MapPlace/Map", KELWindow::GlobalMap},
        {KELWindow::Hangar, "CarsPlace/Cars", KELWindow::TavroTree},
        {KELWindow::Hangar, "ShopPlace/Shop", KELWindow::Donation},
        {KELWindow::Hangar, "TasksPlace/Tasks", KELWindow::Tasks}};
    Begin();
    for (double frame : {0.02, 0.3})
        for (const auto& [from, button, page] : ways)
        {
            SCOPED_TRACE(NameOf(page) + " with frames of " + std::to_string(frame));
            PointAt(View(from, button).Here());
            // Press and release each get a frame of their own, and of the length under test, so
            // the click itself also happens at the slow rate.
            for (bool isDown : {true, false})
            {
                Pointer::Set(0, isDown);
                Frame(frame);
            }
            Run(1.2, frame);
            const int sheet = View(KELWindow::Background).Here().SiblingIndex();
            EXPECT_GT(sheet, KELGUI::GetWindowSiblingIndex(KELWindow::Hangar));
            for (KELWindow above : {page, KELWindow::PanelTop, KELWindow::PanelBot})
                EXPECT_LT(sheet, KELGUI::GetWindowSiblingIndex(above)) << NameOf(above);
            // Back to the hangar before the next way, since four of the five buttons are there.
            NIMBOManager::Layout(VNPage::Hangar);
            Run(1.2, frame);
        }
}

class LoadingPictureTest : public BattleTest, public testing::WithParamInterface<PixelSize>
{
};

/// The battle's display has a scale of its own, which must not show in the picture.
TEST_P(LoadingPictureTest, CoversTheScreenAndKeepsItsSizeUntilTheBattleIsThere)
{
    // Has to be set before the game starts, which builds its canvas for this size.
    screenSize = GetParam();
    StartInHangar();
    KELGUI::Event(KELEvent::LoadMapRequest, {"scnb_flotsa_1", MapType::Battle});
    ASSERT_TRUE(RunUntilOpen(KELWindow::MapLoader));
    Frame();
    const LayoutRect& picture = LayoutRect::Of(*View(KELWindow::MapLoader).Here().Find("Background"));
    const Ref<LayoutRect> canvas = Service<IUI>().CanvasRect();
    const Vec2 size = canvas->Size();
    EXPECT_GE(picture.Width(), size.x);
    EXPECT_GE(picture.Height(), size.y);
    // Ends at whichever comes first, the loader closing or the canvas changing its size. Both
    // count as success here, so it is the comparison below that tells them apart.
    EXPECT_TRUE(RunUntil([&] { return !KELGUI::WindowExists(KELWindow::MapLoader) || canvas->Size() != size; }));
    EXPECT_EQ(canvas->Size(), size);
}

// The shapes are 16:9, 20:9 and 4:3. A picture fitted to one side only would leave a gap on the
// wider or the narrower of them.
INSTANTIATE_TEST_SUITE_P(
    Screens, LoadingPictureTest, testing::Values(PixelSize{1920, 1080}, PixelSize{2400, 1080}, PixelSize{1024, 768}));
