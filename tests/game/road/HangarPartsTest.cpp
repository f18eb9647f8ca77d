#include "engine/base/Json.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ModuleType.h"
#include "game/interfaces/data/VehicleUpgrades.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/main/MainMenuButtons.h"
#include "game/ui/hangar/main/MoneyIcon.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

/// Components of the hangar that the shipped scene doesn't use, or uses only in part.
using HangarPartsTest = GarageRoadTest;

TEST_F(HangarPartsTest, TheControllerMakesItsPanelAndRepairsAModulesTime)
{
    Write("resources/Panel.object.json", R"({ "name": "Panel",
        "MoneyIcon": { "goGoldIcon": "Gold", "goSilverIcon": "Silver" }, "MainMenuButtons": { "backBtn": "Back" },
        "children": [{ "name": "Gold" }, { "name": "Silver" }, { "name": "Back" }] })");
    Write("resources/Controller.object.json", R"({ "children": [{ "name": "Badge" }],
        "HangarController": { "templateGUIConsumable": "Panel", "doubleExpWrapper": "Badge" } })");
    Begin();
    HangarController& controller = *Services::Active().Create("Controller")->Get<HangarController>();
    for (const auto& [car, isDoubled] : {std::pair(Dustfinch, true), {99, false}})
    {
        controller.SetActiveDoubleExpText(car);
        EXPECT_EQ(controller.Here().Find("Badge")->IsActive(), isDoubled);
    }

    FieldList::FindOperation(controller, "GUIConsumable")({});
    Frame();
    MoneyIcon& icon = *FindFirst<MoneyIcon>(Inactive::Skip);
    EXPECT_EQ(icon.Here().Get<MainMenuButtons>()->BackBtn(), icon.Here().Find("Back"));
    for (bool isGold : {false, true, false})
    {
        icon.SetIsGold(isGold);
        EXPECT_EQ(icon.Here().Find("Gold")->IsActive(), isGold);
        EXPECT_EQ(icon.Here().Find("Silver")->IsActive(), !isGold);
    }

    VehicleUpgrades& upgrades = *Service<IProfile>().VehiclesUpgrades().At(Dustfinch);
    upgrades.awaitedModule = ModuleType::Cannon;
    upgrades.moduleReadyTime = GameData::CurrentTimeStamp() + 3 * Week;
    controller.ProfileLoadedFromServer(EventId::ServerDataReceived, EventInfo_SimpleEvent());
    EXPECT_NEAR(upgrades.moduleReadyTime - GameData::CurrentTimeStamp(), Minute, 1);
}

TEST_F(HangarPartsTest, SeparatorsAppearWhenTheGrowingFrameReachesThem)
{
    Write("resources/Tabs.object.json", R"({ "extends": "styles/item", "rect": { "size": [1200, 76] },
        "PanelTitle": { "time": 2.4 }, "children": [{ "name": "Frame", "rect": {}, "Image": {} }] })");
    Begin();
    using Appearance = std::pair<float, double>;   // x, seconds
    const std::vector<Appearance> cases[] = {{{180, 0.8}, {-180, 0.8}}, {{0, 0}, {-300, 1.2}, {300, 1.2}}};
    for (const std::vector<Appearance>& separators : cases)
    {
        Ref<KELController> tabs =
            KELGUI::GetWindowController(KELWindow::PanelTop)->AddChild(Resources::Load<Template>("Tabs"));
        tabs->Set(*KELParams::New({std::vector<std::string>(separators.size() + 1, "Back"), "Icon"}));
        const double start = Time().RealTime();
        Frame();
        for (size_t i = 0; i < separators.size(); ++i)
        {
            SceneObject& separator = *tabs->Here().Find("Separator_" + std::to_string(i));
            EXPECT_EQ(separator.Get<LayoutRect>()->AnchoredPosition().x, separators[i].first);
            ASSERT_TRUE(RunUntil([&] { return separator.Get<OpacityGroup>()->Alpha() > 0; }, 3));
            EXPECT_NEAR(Time().RealTime() - start, separators[i].second, 0.15);
        }
    }
}
