/*
 * Builds a settings window around one page at a time and checks what its controls send and show.
 * OpenPage writes the window's description before the game starts, then gives the page fake
 * options that hold just the lines a test asks for. The tests click those lines and read the
 * outcome in two places: the project's own options, through Options(), and the messages that m_bus
 * has heard, through SentSwitches().
 */
#include "engine/base/text/Text.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/controls/Slider.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/SettingType.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/settings/windows/PanelSettings.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeService.h"
#include "tests/game/road/RoadTest.h"

using namespace engine;
using namespace KV;

/// The pages that the shipped window doesn't hold, each in a window of its own.
class SettingsPagesTest : public RoadTest
{
protected:
    using Option = GameSettingsParameter;

    void OpenPage(const std::string& pageClass, const OrderedMap<Option, SettingType>& lines,
        SettingsTab tab = SettingsTab::GraphicsAndControlling)
    {
        const bool hasPreview = pageClass == "PanelSettingsMarkers";
        const std::string preview = R"(, { "name": "Preview", "extends": "resources/UI/Battle/MarkerPreview" })";
        // The page's class name is the key of its JSON object, so its quotes are split between the
        // neighbouring pieces. For PanelSettingsSound the middle reads "PanelSettingsSound": {
        // "tab": ..., "lineHeight": 96} }. The markers page gets two more keys and a second child,
        // both named Preview.
        Write("resources/UI/Windows/Settings.object.json",
            R"({ "extends": "styles/window", "KELView": { "window": "Settings" }, "VNController": {},
            "children": [{ "name": "Page", "extends": "styles/settingsPage", "active": false, "KELView": { "index": 1 },
                ")" +
                pageClass + R"(": { "tab": "GraphicsAndControlling", "content": "Page/Lines", "lineHeight": 96)" +
                (hasPreview ? R"(, "indicators": "Preview", "image": "Preview" } })" + preview : "} }") + "] }");
        m_shown->showsMarkers = hasPreview;
        StartServer();
        StartGame();
        EnterHangar();
        NIMBOManager::Layout(VNPage::Settings);
        ASSERT_TRUE(RunUntilOpen(KELWindow::Settings));
        Run(1);
        // The lines go under the tab that the JSON names, whatever `tab` is. The argument only
        // sets the view's index, which the JSON starts at 1.
        m_shown->elements.Set(SettingsTab::GraphicsAndControlling, lines);
        Page().View().SetIndex(int(tab));
        Services::Project().Get<IUI>()->AddSubscriber(m_bus);
        // The page is still inactive here, so it has the fake options before it is first switched
        // on.
        Page().Setup({Ref<IOptions>(m_shown)});
        Page().Here().SetActive(true);
        Run(0.5);
        // The window opened while the page was inactive, so the page is told of the opening by
        // hand.
        Page().OnViewOpen();
        Run(1);
        Picture(pageClass);
    }
    PanelSettings& Page() { return *View(KELWindow::Settings, "Page").Here().Get<PanelSettings>(); }
    KELView& Control(Option option) { return Page().LineOf(option)->Item().View(); }
    // The project's options, not the fake ones in m_shown that the page was set up with.
    static IOptions& Options() { return *Services::Project().Get<IOptions>(); }
    /// Returns the switches that were sent to the options, such as "MarkerHP on".
    std::string SentSwitches()
    {
        std::vector<std::string> sent;
        // The option and its state are picked from the parameters by type, so their positions
        // don't matter. Repeated messages stay in the list, in the order they were sent.
        for (const auto& [message, change] : m_bus->heard)
            if (message == Message::UISettingChange)
                sent.push_back(NameOf(PickByValue<Option>(change)) + (PickByValue<bool>(change) ? " on" : " off"));
        return Join(sent, ", ");
    }

private:
    Ref<FakeListener> m_bus = New<FakeListener>();
    Ref<FakeOptions> m_shown = New<FakeOptions>();
};

TEST_F(SettingsPagesTest, TheAlternativeTouchLayoutLocksTheCompactBar)
{
    OpenPage("PanelSettingsControls",
        {{Option::AlterMobileControl, SettingType::Toggle}, {Option::CompactConsumables, SettingType::Toggle}});
    Click(Control(Option::AlterMobileControl));
    EXPECT_TRUE(Control(Option::CompactConsumables).IsSelected());
    EXPECT_FALSE(Page().LineOf(Option::CompactConsumables)->View().IsEnabled());
    // One click sends three messages: the option itself, the compact bar that it forces on, and
    // the option once more.
    EXPECT_EQ(SentSwitches(), "AlterMobileControl on, CompactConsumables on, AlterMobileControl on");
}

TEST_F(SettingsPagesTest, TheGraphicsPageOffersThreeLevels)
{
    OpenPage("PanelSettingsGraphics", {{Option::Quality, SettingType::Picker}});
    for (const char* level : {"UI_High", "UI_Medium", "UI_Low"})
        EXPECT_TRUE(ShowsText(KELWindow::Settings, KELGUI::Localize(level)));
    ClickText(KELWindow::Settings, KELGUI::Localize("UI_High"));
    EXPECT_EQ(Options().VisualGraphicsQuality(), 1);
}

TEST_F(SettingsPagesTest, TheSoundPageShowsTheVolumes)
{
    OpenPage("PanelSettingsSound", {{Option::MasterVolume, SettingType::Slider}}, SettingsTab::Main);
    EXPECT_EQ(Control(Option::MasterVolume).Here().GetBelow<Slider>(Inactive::Skip)->Value(), 0);
    // One step of Plus takes the slider from 0 to 1, which the options hold as 1 / 100 = 0.01.
    Click(*Control(Option::MasterVolume).Here().Find("Plus"));
    EXPECT_FLOAT_EQ(Options().GetSoundVolume(Option::MasterVolume), 0.01f);
}

TEST_F(SettingsPagesTest, TheMarkersPageHasAPreviewAndToggles)
{
    OpenPage("PanelSettingsMarkers",
        {{Option::MarkerFlag, SettingType::ToggleHalf}, {Option::MarkerHP, SettingType::ToggleHalf}});
    Click(Control(Option::MarkerHP));
    EXPECT_TRUE(Control(Option::MarkerHP).IsSelected());
    EXPECT_FALSE(Control(Option::MarkerFlag).IsSelected());
    // The two markers are independent: a click on one sends a single message and leaves the other
    // as it was.
    EXPECT_EQ(SentSwitches(), "MarkerHP on");
}
