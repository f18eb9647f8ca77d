#include "engine/inject/Services.h"
#include "engine/widgets/Slider.h"
#include "game/interfaces/settings/SettingType.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/settings/windows/PanelSettings.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/game/road/RoadTest.h"

using namespace engine;
using namespace KV;

/// The pages that the shipped window doesn't hold, each in a window of its own.
class SettingsPagesTest : public RoadTest
{
protected:
    using Option = GameSettingsParameter;

    void OpenPage(const std::string& pageClass, const OrderedMap<Option, SettingType>& lines)
    {
        const bool hasPreview = pageClass == "PanelSettingsMarkers";
        Write("resources/UI/Windows/Settings.object.json",
            R"({ "extends": "styles/window", "KELView": { "window": "Settings" },
            "children": [{ "name": "Page", "extends": "styles/settingsPage", "active": false, "KELView": { "index": 1 },
                "children": [{ "name": "Preview", "extends": "resources/UI/Battle/MarkerPreview" }], ")" +
                pageClass + R"(": { "tab": "GraphicsAndControlling", "content": "Page/Lines", "lineHeight": 96)" +
                (hasPreview ? R"(, "indicators": "Page/Preview", "image": "Page/Preview")" : "") +
                R"( } }], "VNController": {} })");
        Write("texts/English.pages.json", R"({ "UI_Opt_GraphicsAndControlling_AlterMobileControl": "Other layout",
            "UI_Opt_GraphicsAndControlling_MasterVolume": "Volume", "UI_Opt_GraphicsAndControlling_MarkerFlag": "Flag",
            "UI_Opt_GraphicsAndControlling_MarkerHP": "Health" })");
        StartServer();
        StartGame();
        EnterHangar();
        NIMBOManager::Layout(VNPage::Settings);
        ASSERT_TRUE(RunUntilOpen(KELWindow::Settings));
        Run(1);
        m_shown->elements.Set(SettingsTab::GraphicsAndControlling, lines);
        Page().Setup({Ref<IOptions>(m_shown)});
        Page().Here().SetActive(true);
        Run(0.5);
        Page().OnViewOpen();
        Run(1);
    }
    PanelSettings& Page() { return *View(KELWindow::Settings, "Page").Here().Get<PanelSettings>(); }
    KELView& Control(Option option) { return Page().LineOf(option)->Item().View(); }

private:
    Ref<FakeOptions> m_shown = New<FakeOptions>();
};

TEST_F(SettingsPagesTest, TheAlternativeTouchLayoutLocksTheCompactBar)
{
    OpenPage("PanelSettingsControls",
        {{Option::AlterMobileControl, SettingType::Toggle}, {Option::CompactConsumables, SettingType::Toggle}});
    Click(Control(Option::AlterMobileControl));
    EXPECT_TRUE(Control(Option::CompactConsumables).IsSelected());
    EXPECT_FALSE(Page().LineOf(Option::CompactConsumables)->View().IsEnabled());
}

TEST_F(SettingsPagesTest, TheGraphicsPageOffersThreeLevels)
{
    OpenPage("PanelSettingsGraphics", {{Option::Quality, SettingType::Picker}});
    for (const char* level : {"UI_High", "UI_Medium", "UI_Low"})
        EXPECT_TRUE(ShowsText(KELWindow::Settings, KELGUI::Localize(level)));
}

TEST_F(SettingsPagesTest, TheSoundPageShowsTheVolumes)
{
    OpenPage("PanelSettingsSound", {{Option::MasterVolume, SettingType::Slider}});
    EXPECT_EQ(Control(Option::MasterVolume).Here().GetBelow<Slider>(Inactive::Skip)->Value(), 0);
}

TEST_F(SettingsPagesTest, TheMarkersPageHasAPreviewAndToggles)
{
    OpenPage("PanelSettingsMarkers",
        {{Option::MarkerFlag, SettingType::ToggleHalf}, {Option::MarkerHP, SettingType::ToggleHalf}});
    Click(Control(Option::MarkerHP));
    EXPECT_TRUE(Control(Option::MarkerHP).IsSelected());
    EXPECT_FALSE(Control(Option::MarkerFlag).IsSelected());
}
