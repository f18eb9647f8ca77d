#include "game/interfaces/ui/NIMBOTools.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "tests/game/ui/UIPageTest.h"

using namespace engine;
using namespace KV;

namespace
{
class NIMBOToolsTest : public UIPageTest
{
};

TEST_F(NIMBOToolsTest, KnowsSpritesByTheirNames)
{
    EXPECT_EQ(NIMBOTools::LoadSprite("Icon_Gold")->AssetName, "Icon_Gold");
    EXPECT_EQ(NIMBOTools::GetPriceIcon(CurrencyType::Silver)->AssetName, "Icon_Silver");
    EXPECT_EQ(NIMBOTools::LoadSprite("../Icon_Gold")->AssetName, "Missing");
    EXPECT_EQ(NIMBOTools::LoadSprite("Nobody", false)->AssetName, "Empty");
    Ref<Sprite> substitute;
    EXPECT_FALSE(NIMBOTools::TryGetSprite("Nobody", substitute, false));
    EXPECT_EQ(substitute->AssetName, "Empty");
}

TEST_F(NIMBOToolsTest, NamesACurrencyWithoutAnIcon)
{
    CurrencyValue price(CurrencyType::Gold, 1500);
    EXPECT_EQ(NIMBOTools::GetPriceValue(price), "1 500");
    price.SetStringCurrency("EUR");
    EXPECT_EQ(NIMBOTools::GetPriceValue(price), "1 500 EUR");
    EXPECT_EQ(NIMBOTools::UnixToDate(1735603200), "31/12/24");
}

TEST_F(NIMBOToolsTest, ABattleHidesTheCursorUnlessAGamepadHasDoneSo)
{
    KELGUI::Event(KELEvent::Page, {VNPage::Battle});
    EXPECT_TRUE(input->isCursorLocked);
    EXPECT_EQ(events->Count(KELEvent::CursorEnabled), 1);

    input->isCursorLocked = false;
    // The fake input left the cursor visible, so nothing changes.
    KELGUI::Event(KELEvent::Page, {VNPage::Hangar});
    EXPECT_EQ(events->Count(KELEvent::CursorEnabled), 1);
    input->controlsType = ControlsType::Gamepad;
    KELGUI::Event(KELEvent::Page, {VNPage::Hangar});
    EXPECT_TRUE(input->isCursorLocked);

    input->isCursorLocked = false;
    input->isMobile = true;
    KELGUI::Event(KELEvent::Page, {VNPage::Battle});
    EXPECT_FALSE(input->isCursorLocked);
}
}
