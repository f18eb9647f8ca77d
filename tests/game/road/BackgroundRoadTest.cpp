#include "engine/input/Pointer.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

using BackgroundRoadTest = GarageRoadTest;

/// In a long frame the windows of the last page are gone before the sheet takes its place.
TEST_F(BackgroundRoadTest, TheSheetLiesBelowThePageAtAnyFrameRate)
{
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
            NIMBOManager::Layout(VNPage::Hangar);
            Run(1.2, frame);
        }
}
