/*
 * Plays through the shipped settings window in a running game with a server, by clicks, touch,
 * keys and a gamepad. OpenSettings starts the game and walks from the hangar to the window, so
 * calling it again in a test is a restart that shows what was stored. Control finds the line of an
 * option on whichever page holds it, and the tests compare the control with the options, the
 * engine and other windows.
 */
#include "engine/audio/MixerGroup.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/controls/Slider.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/settings/windows/PanelSettings.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"
#include "tests/game/ui/UIPageTest.h"
#include "tests/server/TestBrowser.h"

using namespace engine;
using namespace KV;

class WndSettingsTest : public WithGamepad<SampleWorldTest>
{
protected:
    using Option = GameSettingsParameter;

    // Looked up at each call, so that no reference is carried over from one start of the game to
    // the next.
    static IOptions& Options() { return *Services::Project().Get<IOptions>(); }

    void OpenSettings()
    {
        StartGame();
        EnterHangar();
        // The settings are reached as a player would reach them: a button of the top panel first,
        // then the entry with the localized title.
        Click(KELGUI::GetWindowController(KELWindow::PanelTop)->GetChild(KELItem::Button, 9)->View());
        Run(0.5);
        ClickText(KELWindow::PanelTop, KELGUI::Localize("UI_Page_Settings"));
        ASSERT_TRUE(RunUntilOpen(KELWindow::Settings));
        Run(1.6);
    }
    /// Without the master group's headroom.
    static float DecibelsOf(const std::string& group)
    {
        auto total = [](const std::string& name) {
            return Resources::Load<MixerGroup>("Audio/Mixer/" + name)->Decibels();
        };
        // Decibels add up along the mixer, so taking the master's away leaves the part of the
        // group. A music volume of 0.01 gives 20 * log10(0.01) = -40.
        return total(group) - total("Master");
    }
    SceneObject& Control(Option option)
    {
        // An option that isn't listed for graphics and controlling is looked for on the main page.
        // The settings window has to be open, and the option has to have a line there.
        const bool isInPicture = Options().Elements().At(SettingsTab::GraphicsAndControlling).Has(option);
        const char* page = isInPicture ? "Content/Picture" : "Content/Main";
        return View(KELWindow::Settings, page).Here().Get<PanelSettings>()->LineOf(option)->Item().Here();
    }
    Slider& SliderOf(Option option) { return *Control(option).GetBelow<Slider>(Inactive::Skip); }
    // Types the name and clicks the button beside it. It doesn't check the outcome, since some
    // callers expect a refusal.
    void Rename(const std::string& name)
    {
        Control(Option::Login).GetBelow<TextField>(Inactive::Skip)->SetContent(name);
        Click(*Control(Option::Login).Find("Change"));
        Run(1);
    }
};

TEST_F(WndSettingsTest, VolumeQualityAndLanguageActAtOnceAndSurviveARestart)
{
    screenSize = {1280, 720};
    StartServer();
    OpenSettings();
    Picture("settings-en");
    // Going to 100 first makes the step to 1 a real change, whatever the slider began with.
    SliderOf(Option::MusicVolume).SetValue(100);
    SliderOf(Option::MusicVolume).SetValue(1);
    EXPECT_FLOAT_EQ(Options().GetSoundVolume(Option::MusicVolume), 0.01f);
    EXPECT_FLOAT_EQ(DecibelsOf("Music"), -40);
    Click(SliderOf(Option::EffectsVolume).Here());   // its middle is 50
    // One step from the middle: 50 becomes 51, which is a volume of 0.51.
    Click(*Control(Option::EffectsVolume).Find("Plus"));
    EXPECT_FLOAT_EQ(Options().GetSoundVolume(Option::EffectsVolume), 0.51f);
    EXPECT_NEAR(DecibelsOf("Effects"), -6.73, 0.01);

    ClickText(KELWindow::Settings, KELGUI::Localize("UI_Settings_GraphicsAndControlling"));
    Run(0.5);
    // Low comes last, so the restart further down has to find level 0.
    for (auto [label, level] : {std::pair("Medium", 1), {"High", 2}, {"Low", 0}})
    {
        ClickText(KELWindow::Settings, label);
        EXPECT_EQ(Quality::Level(), level);
        // The texture limit runs against the level: High, level 2, gives 0 and Low, level 0, gives
        // 2. Shadows are missing only at Low.
        EXPECT_EQ(Quality::TextureLimit(), 2 - level);
        EXPECT_EQ(Quality::HasShadows(), level > 0);
        Run(0.3);
        Picture(std::string("settings-quality-") + label);
    }
    // The game starts in full screen, so the first click leaves it and the second brings it back.
    for (bool isFull : {false, true})
    {
        Click(Control(Option::FullScreen));
        Run(0.3);
        EXPECT_EQ(Screen::IsFullScreen(), isFull);
        EXPECT_EQ(Control(Option::FullScreen).Get<KELView>()->IsSelected(), isFull);
    }

    ClickText(KELWindow::Settings, KELGUI::Localize("UI_Settings_Main"));
    Run(1.6);
    Click(*Control(Option::Language).Find("Previous"));
    // The open window changes its texts at once, also the one that contains the price.
    EXPECT_TRUE(ShowsText(KELWindow::Settings, "Язык"));
    EXPECT_TRUE(ShowsText(KELWindow::Settings, "Сменить 100"));
    Click(View(KELWindow::Settings, "Content/Ok"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::Hangar));
    Run(2);

    screenSize = {2400, 1080};
    // A second start, on a wider screen: the language, volumes and quality below come from what
    // the first one stored.
    OpenSettings();
    Picture("settings-ru");
    EXPECT_TRUE(ShowsText(KELWindow::Settings, "Язык"));
    EXPECT_EQ(SliderOf(Option::MusicVolume).Value(), 1);
    EXPECT_EQ(SliderOf(Option::EffectsVolume).Value(), 51);
    EXPECT_FLOAT_EQ(DecibelsOf("Music"), -40);
    EXPECT_NEAR(DecibelsOf("Effects"), -6.73, 0.01);
    EXPECT_EQ(Quality::Level(), 0);
    Click(*Control(Option::Language).Find("Next"));
    // The window is left by Esc instead of OK this time, and the next start shows that the
    // language was stored all the same.
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(KELWindow::Settings, 1));
    Run(2);

    OpenSettings();
    EXPECT_TRUE(ShowsText(KELWindow::Settings, "Language")) << "a change is kept also without OK";
}

TEST_F(WndSettingsTest, TheTopPanelsButtonsLeadOn)
{
    StartServer();
    for (const auto& [button, window] :
        {std::pair("Balances/ChatPlace/Chat", KELWindow::Chat), {"Balances/OtherPlace/Other", KELWindow::Hangar}})
    {
        // The settings are opened afresh for each button, since the button before has led away
        // from them.
        OpenSettings();
        Click(View(KELWindow::PanelTop, button));
        EXPECT_TRUE(RunUntilOpen(window, 2)) << button;
    }
}

TEST_F(WndSettingsTest, PushMessagesAreSwitchedOnAndOffWithASoundWhereThereIsAServiceForThem)
{
    StartServer();
    gameOptions = {"--touch"};
    OpenSettings();
    Picture("settings-touch-hangar");
    EXPECT_FALSE(ShowsText(KELWindow::Settings, KELGUI::Localize("UI_Opt_Main_Notifications")));

    // The line for notifications appears only with an application code. The edit comes between two
    // starts, as the first has to show the window without it.
    EditContent("resources/_ProjectContext/PushWoosh.object.json",
        [](Json& object) { object.At("PushWoosh").Set("applicationCode", "app"); });
    OpenSettings();
    // The state at the start is remembered rather than assumed, and the checks below are relative
    // to it.
    const bool notified = Options().Notifications();
    const Ref<EventList> events = New<EventList>();
    // The list joins after the window has opened, so it counts only the sounds of the clicks: one
    // after the first, two after the second.
    KELManager::AddSubscriber(*events);
    for (int clicks : {1, 2})
    {
        Click(Control(Option::Notifications));
        Run(0.4);
        EXPECT_EQ(events->Count(KELEvent::SoundRequestUI), clicks);
        EXPECT_EQ(Options().Notifications(), clicks == 1 ? !notified : notified);
    }
    // Two clicks have restored the first state. A third leaves the opposite one, so a restart that
    // lost the change would be noticed.
    Click(Control(Option::Notifications));
    Click(View(KELWindow::Settings, "Content/Ok"));
    EXPECT_TRUE(RunUntilOpen(KELWindow::Hangar));
    OpenSettings();
    EXPECT_EQ(Control(Option::Notifications).Get<KELView>()->IsSelected(), !notified);
}

TEST_F(WndSettingsTest, AFingerMovesASliderOnlyAlongItsWay)
{
    StartServer();
    gameOptions = {"--touch"};
    OpenSettings();
    const Slider& volume = SliderOf(Option::MusicVolume);
    const auto drag = [&](Vec2 way) {
        PointAt(volume.Here());
        Frame();
        const Vec2 middle = Pointer::Position();
        Pointer::Set(0, true);
        // The finger moves in steps with a frame for each, so the slider sees the direction early:
        // for {10, 120} the first step is {1, 12}, mostly upright.
        for (const float share : {0.f, 0.1f, 0.5f, 1.f})
        {
            Pointer::MoveTo(middle + way * share);
            Frame();
        }
        Pointer::Set(0, false);
        Run(0.5);
        return volume.Value();
    };
    const float before = volume.Value();
    EXPECT_EQ(drag({10, 120}), before) << "that scrolls";
    // Without a way the finger stays on the middle, which sets 50. The next drag starts from
    // there, so moving to the right has to give more.
    EXPECT_EQ(drag({}), 50) << "a tap";
    EXPECT_GT(drag({120, 10}), 50);
}

TEST_F(WndSettingsTest, TheNameChangesUnlessItIsTooShortOrTaken)
{
    StartServer();
    OtherPlayer("Taken");
    OpenSettings();
    TestClient me = Me();
    // The game stops before the fight is played on the server for the same player, and the
    // settings are then opened anew.
    StopGame();
    Fight({&me, 1}, /*kills*/ 3);   // for a place in the ratings
    OpenSettings();
    const std::string before = Options().PlayerName();
    // Three letters, though six bytes in UTF-8, are too few, so the button stays disabled.
    Rename("Ёжи");
    EXPECT_FALSE(Control(Option::Login).Find("Change")->Get<KELView>()->IsEnabled());

    // The server's refusal has to be expected before the name is sent. It brings a message box and
    // leaves the old name.
    Expect("INTERNAL_INVALID_NICKNAME");
    Rename("Taken");
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_EQ(Options().PlayerName(), before);
    // The box is closed first, so that it doesn't cover the next attempt.
    Press(Key::Esc);
    Run(0.5);

    Rename("Marlo Dune");
    EXPECT_EQ(Options().PlayerName(), "Marlo Dune");
    // The new name has to arrive outside the settings too: in the top panel and, thanks to the
    // fight above, in the ratings.
    NIMBOManager::Layout(VNPage::Hangar);
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::PanelTop, "Marlo Dune"); }, 2));
    Run(1);
    ClickText(KELWindow::Hangar, KELGUI::Localize("UI_Ratings"));
    ASSERT_TRUE(RunUntilOpen(KELWindow::Rating));
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::Rating, "Marlo Dune"); }, 5));
}

TEST_F(WndSettingsTest, ANewNameCostsItsPriceAndNeedsEnoughGold)
{
    // The price is changed before the server starts, so that it is in force from the beginning.
    EditTable("options", [](Json& options) { options.At("GameData").At("changeNickPrice").Set("value", 600); });
    StartServer();
    OpenSettings();
    const auto gold = [] { return Services::Project().Get<IProfile>()->Balance().Gold(); };
    const auto before = gold();
    Rename("Marlo Dune");
    EXPECT_EQ(before - gold(), 600);

    OpenSettings();
    // The first name took 600, and the rest must not be enough for a second. This needs a starting
    // balance from 600 to 1199. The refusal costs nothing.
    Rename("Second Try");
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_EQ(Options().PlayerName(), "Marlo Dune");
    EXPECT_EQ(before - gold(), 600);
}

TEST_F(WndSettingsTest, DamagedPreferencesFallBackToTheirDefaults)
{
    StartServer();
    StartGame();
    // Marks the preferences as stored by an earlier run, so that the damaged values are read at
    // all.
    Prefs::Set("FirstBoot", 1);
    Prefs::Set("SoundSettings_MusicVolume", -7.f);
    Prefs::Set("SoundSettings_EffectsVolume", "loud");
    Prefs::Set("GraphicsSettings_Quality", -1);   // set by hand, so the single values count
    for (const char* part : {"CurrentQuality", "Shadows", "Effects", "DOF", "Textures"})
        Prefs::Set(std::string("GraphicsSettings_") + part, 99);
    // Saved before OpenSettings starts the game again, which then loads them.
    Prefs::Save();

    OpenSettings();
    EXPECT_EQ(SliderOf(Option::MusicVolume).Value(), 100);
    EXPECT_EQ(SliderOf(Option::EffectsVolume).Value(), 100);
    // The graphics values of 99 are out of range and fall back to 1, while both volumes go back to
    // full.
    EXPECT_EQ(Quality::Level(), 1);
    EXPECT_EQ(Quality::TextureLimit(), 1);
    EXPECT_TRUE(Quality::HasShadows());
    EXPECT_EQ(Options().GetParameter(Option::Effects), 1);
}

TEST_F(WndSettingsTest, LinesLeadToTheAccountsPageAndTheServers)
{
    StartServer();
    OpenSettings();
    Click(Control(Option::Server));
    ASSERT_TRUE(RunUntilOpen(KELWindow::PickServer));
    Run(1);
    Picture("settings-servers");
    // Esc closes only the list of servers; the settings below it stay open.
    Press(Key::Esc);
    ASSERT_TRUE(RunUntilClosed(KELWindow::PickServer, 1));
    Run(1);
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Settings"));
    EXPECT_TRUE(ShowsText(KELWindow::Settings, "Language"));

    // The last line lies below the edge of the list, which scrolls to the gamepad's focus.
    PressPad(PadButton::Y);
    MoveFocusTo(SliderOf(Option::MusicVolume).Here());
    MoveFocusTo(Control(Option::Account));
    // Heights grow upwards, so the account's line has to be more than 100 pixels above the OK
    // button, inside the visible part of the list.
    EXPECT_GT(PixelOf(Control(Option::Account)).y, PixelOf(View(KELWindow::Settings, "Content/Ok").Here()).y + 100);
    Picture("settings-scrolled");
    PressPad(PadButton::A);
    // The page that the line opens has to contain the player's name, so it belongs to this
    // account.
    EXPECT_NE(TestBrowser().Open(OpenedAddress()).find(Options().PlayerName()), std::string::npos);
}
