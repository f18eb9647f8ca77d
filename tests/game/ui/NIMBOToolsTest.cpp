/*
 * Tests the static helpers of NIMBOTools: sprites found by name, texts for prices and dates, the
 * cursor lock, and the set of sprites that changes with the loaded map. The first fixture uses the
 * ready page and its fake input. SpriteSetsTest writes its own small resource files instead and
 * raises LevelLoaded by hand, so it knows exactly which names can be found after each map.
 */
#include "game/interfaces/ui/NIMBOTools.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "tests/fakes/FakeMapEntity.h"
#include "tests/game/ui/UIPageTest.h"
#include "tests/game/ui/UITest.h"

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
    // A name with a path in it is not found, even though Icon_Gold exists. By default an unknown
    // name gives the sprite called Missing, and with false it gives the one called Empty.
    EXPECT_EQ(NIMBOTools::LoadSprite("../Icon_Gold")->AssetName, "Missing");
    EXPECT_EQ(NIMBOTools::LoadSprite("Nobody", false)->AssetName, "Empty");
    Ref<Sprite> substitute;
    EXPECT_FALSE(NIMBOTools::TryGetSprite("Nobody", substitute, false));
    // The substitute is filled in although the call returned false, so the caller has a sprite to
    // show.
    EXPECT_EQ(substitute->AssetName, "Empty");
}

TEST_F(NIMBOToolsTest, NamesACurrencyWithoutAnIcon)
{
    CurrencyValue price(CurrencyType::Gold, 1500);
    EXPECT_EQ(NIMBOTools::GetPriceValue(price), "1 500");
    // Gold adds no text to the number, but a currency given as a string is written after it.
    price.SetStringCurrency("EUR");
    EXPECT_EQ(NIMBOTools::GetPriceValue(price), "1 500 EUR");
    // This is midnight UTC at the start of 31 December 2024, so a conversion in a time zone west
    // of UTC would print the 30th.
    EXPECT_EQ(NIMBOTools::UnixToDate(1735603200), "31/12/24");
}

TEST_F(NIMBOToolsTest, HidesTheCursorFromAGamepadAndLeavesItAloneOnATouchScreen)
{
    for (int frame = 0; frame < 2; ++frame)
        NIMBOTools::EnableCursor(false);
    EXPECT_TRUE(input->isCursorLocked);
    // Two calls but one event: it is raised when the state changes, not on each call.
    EXPECT_EQ(events->Count(KELEvent::CursorEnabled), 1);
    NIMBOTools::EnableCursor(true);
    EXPECT_FALSE(input->isCursorLocked);

    input->isMobile = true;
    // On a touch screen the request is ignored, so the cursor stays unlocked as the call before
    // left it.
    NIMBOTools::EnableCursor(false);
    EXPECT_FALSE(input->isCursorLocked);
    input->isMobile = false;
    input->controlsType = ControlsType::Gamepad;
    // With a gamepad even a request to show the cursor ends with it locked.
    NIMBOTools::EnableCursor(true);
    EXPECT_TRUE(input->isCursorLocked);
}

class SpriteSetsTest : public UITest
{
protected:
    // The files are written in the constructor because it runs before SetUp.
    SpriteSetsTest()
    {
        rootParts =
            R"("NIMBOTools": { "spritesCommonPath": "Common", "spritesHangarPath": "Hangar", "spritesBattlePath": "Battle" })";
        Write("resources/Common.sprites.json", R"({ "both": { "shapes": [] } })");
        // The name "both" is also in Common, which lets the test see which set wins.
        Write("resources/Hangar.sprites.json", R"({ "hangar": { "shapes": [] }, "both": { "shapes": [] } })");
        Write("resources/Battle.sprites.json", R"({ "battle": { "shapes": [] } })");
        for (const std::string set : {"Common", "Hangar", "Battle"})
            Write("resources/Entities/UI/" + set + ".object.json",
                R"({ "VNResourceSprites": { "ResourcesSprites": ")" + set + R"(/*" } })");
    }

    /// Returns the known sprites after a map of this type has loaded.
    std::string KnownAfter(MapType type)
    {
        Ref<FakeMapEntity> map = New<FakeMapEntity>(type);
        KELGUI::Agent()->KELEventHandler(KELEvent::LevelLoaded, *KELParams::New({map}));
        std::vector<std::string> known{"both", "hangar", "battle"};
        // Keeps the names that FindSprite knows, in the fixed order of the list, so "both hangar"
        // means that battle was not found.
        std::erase_if(known, [](const std::string& name) { return !NIMBOTools::FindSprite(name); });
        return Join(known, " ");
    }
};

TEST_F(SpriteSetsTest, TheDynamicSetFollowsTheMap)
{
    EXPECT_EQ(KnownAfter(MapType::Loader), "both hangar");
    // The sprites of the hangar set must go when those of the battle set come.
    EXPECT_EQ(KnownAfter(MapType::Battle), "both battle");
    EXPECT_EQ(KnownAfter(MapType::Hangar), "both hangar");
    // The hangar set is loaded at this point and has a "both" of its own, yet the common sprite is
    // the one found.
    EXPECT_EQ(NIMBOTools::FindSprite("both"), Resources::Load<Sprite>("Common/both"));
}
}
