#include "tests/game/ui/UIPageTest.h"

#include "engine/render/Screen.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;
using namespace KV;

class PageTest : public UIPageTest
{
};

TEST_F(PageTest, Looks)
{
    OpenPage();
    Save("page-1920x1080");
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::BuySlot, "UI_MB_BuySlot_Title", "UI_MB_BuySlot_Message", "UI_MB_Buy", "UI_MB_Cancel"});
    Run(0.6);
    Save("message");
}
