#include "engine/inject/Services.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/main/WndPanelBot.h"
#include "tests/game/road/RoadTest.h"

using namespace engine;
using namespace KV;

class HangarRoadTest : public RoadTest
{
protected:
    static int SelectedCar() { return Services::Project().Get<IMainData>()->SelectedHangarUnit()->ID(); }
    static KELView& Card(size_t index)
    {
        return KELGUI::GetWindowController(KELWindow::PanelBot).As<WndPanelBot>()->Items().at(index)->View();
    }
};

TEST_F(HangarRoadTest, TheChosenCarIsThereAfterARestart)
{
    StartServer();
    StartGame();
    EnterHangar();
    EXPECT_EQ(SelectedCar(), 1);
    EXPECT_TRUE(Card(0).IsSelected());

    Click(Card(1));
    EXPECT_EQ(SelectedCar(), 2);
    EXPECT_TRUE(Card(1).IsSelected());
    EXPECT_FALSE(Card(0).IsSelected());

    StartGame();
    EnterHangar();
    EXPECT_EQ(SelectedCar(), 2);
    EXPECT_TRUE(Card(1).IsSelected());
}
