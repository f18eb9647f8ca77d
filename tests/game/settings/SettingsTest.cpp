/*
 * Drives the Options object by messages, with fakes around it, and checks what it announces,
 * applies to the engine and stores. Begin creates it anew while the preferences stay, so a second
 * Begin in a test plays a restart. Change sends what a control of the window would send, and Heard
 * empties the listener, so each check sees just the announcements since the last one. The last two
 * tests use the appliers directly.
 */
#include "game/settings/model/Options.h"

#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/IPushWoosh.h"
#include "game/interfaces/data/link/Page.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/social/SocialNetworkInfo.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/settings/model/OptionsApplier.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeDevelopmentData.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeLocalization.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStore.h"
#include "tests/fakes/FakeUI.h"
#include "tests/fakes/FakeWebPageManager.h"
#include "tests/fakes/social/FakeSocialSettings.h"

using namespace engine;
using namespace KV;
using enum GameSettingsParameter;

namespace
{
// Tells the options that there is no service for push messages.
struct NoPushMessages final : Object, virtual IPushWoosh
{
    bool HasService() const override { return false; }
};

/// With the game's own presets and rules.
class SettingsTest : public GameTest
{
protected:
    void SetUp() override
    {
        std::filesystem::create_directories(folder / "content/resources");
        // The copy comes before the base's SetUp, so the description is in the test's folder by
        // the time that runs. It throws when the file is already there, so the folder has to be
        // fresh.
        std::filesystem::copy("content/resources/_ProjectContext/Options.object.json", folder / "content/resources");
        GameTest::SetUp();
        // The language tests count by this order: English is 0 and French is 1.
        localization->availableLanguages = {SystemLanguage::English, SystemLanguage::French};
    }

    /// As at a start of the game, with the preferences as they are.
    void Begin()
    {
        // The options of an earlier Begin go first, so that two of them never exist side by side.
        // At the first call there are none.
        if (options)
            Destroy(options->Here());
        options = Services::Active().Create("Options")->Get<Options>();
        Frame();
        Tell(Message::DataInited, {true});
        // The listener joins last, so Heard doesn't report what is announced while the settings
        // load.
        options->AddSubscriber(listener);
    }
    // The namespace has to be named, since this method hides the function of the same name.
    void Tell(Message message, Params parameters) { KV::Tell(*options, message, parameters); }
    void Change(SettingsTab tab, GameSettingsParameter option, const Value& value)
    {
        Tell(Message::UISettingChange, {tab, option, value});
    }
    /// "Shadows false, SettingsUpdate": what was announced since the last call.
    std::string Heard()
    {
        std::vector<std::string> texts;
        for (const auto& [message, parameters] : std::exchange(listener->heard, {}))
        {
            // A changed setting is written without the message's name: {Shadows, true} gives
            // "Shadows True". Other messages begin with their name, and one without parameters is
            // just that, as in "SettingsUpdate".
            std::string text = message == Message::SettingsChanged ? "" : NameOf(message);
            for (const Value& parameter : parameters)
                text += (text.empty() ? "" : " ") + parameter.Text();
            texts.push_back(text);
        }
        return Join(texts, ", ");
    }

    // These members are made before SetUp runs, so the fakes exist before Begin creates the
    // options.
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeGameData> gameData = Fake<FakeGameData>();
    Ref<FakeSocialSettings> social = Fake<FakeSocialSettings>();
    Ref<FakeInput> input = Fake<FakeInput>();
    Ref<FakeDevelopmentData> build = Fake<FakeDevelopmentData>();
    Ref<FakeLocalization> localization = Fake<FakeLocalization>();
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeStore> store = Fake<FakeStore>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<FakeWebPageManager> pages = Fake<FakeWebPageManager>();
    Ref<NoPushMessages> pushMessages = Fake<NoPushMessages>();
    Ref<FakeListener> listener = New<FakeListener>();
    // Empty until the first Begin, and replaced by each later one.
    Ref<Options> options;
};

constexpr SettingsTab graphics = SettingsTab::GraphicsAndControlling;
}

TEST_F(SettingsTest, ADesktopStartsWithTheBestPicture)
{
    Begin();
    EXPECT_EQ(options->VisualGraphicsQuality(), 2);
    EXPECT_EQ(options->RenderDistance(), 900);
    EXPECT_TRUE(options->ShowDamage());
    EXPECT_TRUE(options->AutoAim());
    EXPECT_EQ(Quality::Level(), 2);
    // The fallback of -1 makes a missing entry fail: the default has to be stored at the start
    // already.
    EXPECT_EQ(Prefs::Int("GraphicsSettings_Quality", -1), 2);
}

TEST_F(SettingsTest, APresetSetsAllPartsAndAChangedPartLeavesIt)
{
    Begin();
    Change(graphics, GameSettingsParameter::Quality, 0);
    // A preset announces its six parts one by one and then a single SettingsUpdate.
    EXPECT_EQ(
        Heard(), "Textures 2, Effects 0, ClippingPlanes 300, Shadows False, PostProc -1, AddObj False, SettingsUpdate");
    EXPECT_EQ(Quality::TextureLimit(), 2);

    Change(graphics, Shadows, true);
    // The chosen number isn't the texture limit itself: choice 3 is announced as 0.
    Change(graphics, Textures, 3);
    EXPECT_EQ(Heard(), "Shadows True, SettingsUpdate, Textures 0");
    // After a change by hand the visible quality is -1, while GraphicsQuality still names the
    // preset that was chosen last.
    EXPECT_EQ(options->VisualGraphicsQuality(), -1);
    EXPECT_EQ(options->GraphicsQuality(), 0);
    EXPECT_TRUE(Quality::HasShadows());

    Tell(Message::WindowClosed, {KELWindow::Settings});
    // The engine is set to another level on purpose, so the 0 below can only come from the stored
    // settings.
    Quality::SetLevel(2);
    Begin();
    EXPECT_EQ(options->VisualGraphicsQuality(), -1);
    EXPECT_EQ(Quality::Level(), 0);
    EXPECT_TRUE(Quality::HasShadows());
    EXPECT_EQ(Quality::TextureLimit(), 0);
    // The distance wasn't touched by hand, so it is still the 300 of preset 0.
    EXPECT_EQ(options->RenderDistance(), 300);
}

TEST_F(SettingsTest, BadStoredSettingsDoNoHarm)
{
    Prefs::Set("FirstBoot", 1);
    // With -1 the single values count instead of a preset, so the bad distance of 7 is read, and
    // 900 takes its place.
    Prefs::Set("GraphicsSettings_Quality", -1);
    Prefs::Set("GraphicsSettings_RenderDistance", 7);
    Begin();
    EXPECT_EQ(options->RenderDistance(), 900);

    // The error has to be expected before the change that reports it. Quality 3 has no preset, so
    // nothing is announced.
    Expect("there is no preset for the quality Ultra");
    Change(graphics, GameSettingsParameter::Quality, 3);
    EXPECT_EQ(Heard(), "");
}

TEST_F(SettingsTest, TheFirstSwitchLeavesTheFullScreen)
{
    Begin();
    EXPECT_TRUE(Screen::IsFullScreen());
    // The value sent is true, yet the screen leaves the full-screen mode that it started in.
    Change(graphics, FullScreen, true);
    EXPECT_EQ(Heard(), "FullScreenMode False");
    EXPECT_FALSE(Screen::IsFullScreen());
}

TEST_F(SettingsTest, VolumesAreKeptWhenTheWindowCloses)
{
    Begin();
    Change(SettingsTab::Main, MusicVolume, 0.754f);
    EXPECT_EQ(Heard(), "MusicVolume 0.754");
    // Closing another window stores nothing; FirstBoot appears when the settings window closes.
    Tell(Message::WindowClosed, {KELWindow::Shop});
    EXPECT_FALSE(Prefs::Has("FirstBoot"));
    Tell(Message::WindowClosed, {KELWindow::Settings});
    EXPECT_EQ(Prefs::Int("FirstBoot"), 1);

    Begin();
    // As a number a volume is a whole percentage: 0.754 gives 75. The exact value is kept, as the
    // announcement below shows.
    EXPECT_EQ(options->GetParameter(MusicVolume), 75);
    EXPECT_EQ(options->GetParameter(EffectsVolume), 100);
    Tell(Message::PlatformUserLoginned, {});
    EXPECT_EQ(Heard(), "MasterVolume 1, MusicVolume 0.754, SpeechVolume 1, EffectsVolume 1");
}

TEST_F(SettingsTest, AnUnknownLanguageKeepsThePresentOne)
{
    Begin();
    localization->currentLanguage = SystemLanguage::French;
    // Index 0 is taken as it is. -1 and 2 lie outside the two languages and give 1, the
    // localization's French, not the 0 chosen just before. The first pair is spelled out to give
    // the list its type.
    for (auto [wanted, chosen] : {std::pair(0, 0), {-1, 1}, {2, 1}})
    {
        Change(SettingsTab::Main, Language, wanted);
        EXPECT_EQ(options->LanguageIndex(), chosen) << wanted;
    }
}

TEST_F(SettingsTest, ANewNickIsBoughtInTheStore)
{
    Begin();
    profile->changeNickPrice = New<CurrencyValue>(CurrencyType::Gold, 10);
    // Without a name in the message no order reaches the store.
    Tell(Message::UISettingChange, {SettingsTab::Main, Login});
    EXPECT_EQ(store->Count(Message::ChangeNick), 0);
    Change(SettingsTab::Main, Login, "Hedgehog");
    Params order = store->Last(Message::ChangeNick);
    EXPECT_EQ(PickByValue<CurrencyValue>(order)->Amount(), 10);
    EXPECT_EQ(PickByValue<std::string>(order), "Hedgehog");
}

TEST_F(SettingsTest, ThePagesShowWhatSuitsDeviceAndPlayer)
{
    gameData->accountManagementMinLevel = 5;
    Begin();
    EXPECT_EQ(options->Elements().At(graphics).Keys(), (std::vector{GameSettingsParameter::Quality, FullScreen}));
    EXPECT_FALSE(options->Elements().At(SettingsTab::Main).Has(Account));

    // The fakes change before Begin, and the new options then build other lists: a phone has the
    // floating joystick in place of the full screen, and a minimum level of 0 lets the account
    // line in.
    input->isMobile = true;
    gameData->accountManagementMinLevel = 0;
    Begin();
    EXPECT_EQ(
        options->Elements().At(graphics).Keys(), (std::vector{GameSettingsParameter::Quality, FloatingJoystickMove}));
    EXPECT_TRUE(options->Elements().At(SettingsTab::Main).Has(Account));
}

TEST_F(SettingsTest, AnyOptionCanBeReadAsANumber)
{
    Begin();
    // Only the account of the network in use reads as 1, so VKAccount gives 1 and OKAccount 0.
    social->service->socialNetworkInfo = New<SocialNetworkInfo>(SocialPlatform::Vkontakte, "", "");
    for (auto [option, number] : {std::pair(JoystickSens, 50), {ClippingPlanes, 900}, {AutoAim, 1}, {VKAccount, 1},
             {OKAccount, 0}, {MarkerHP, 1}, {PostProc, 0}, {CameraLock, 0}})
        EXPECT_EQ(options->GetParameter(option), number) << NameOf(option);
}

TEST_F(SettingsTest, TheButtonOkSavesTheProfile)
{
    Begin();
    // Another button must not save, so one save is expected after both.
    Tell(Message::Button, {ButtonKey::Space});
    Tell(Message::Button, {ButtonKey::OptionsAccept});
    EXPECT_EQ(profile->saves.size(), 1u);
}

TEST_F(SettingsTest, ControlsAndMarkersCanBeKept)
{
    Begin();
    ControllsSettingsApplier controls;
    MarkersSettingsApplier markers;
    // Both appliers announce through the options, so Heard reports their changes too. The second
    // shoot button is applied without an announcement.
    controls.Init(options, input);
    markers.Init(options);
    controls.Set(LeftHanded, true);
    controls.Apply({SecondShootButton, true});
    markers.Apply({MarkerHP, false});
    EXPECT_EQ(Heard(), "LeftHanded True, Markers HP False");
    // So far LeftHanded is only in memory; after the next two calls it is in the preferences.
    EXPECT_FALSE(Prefs::Has("ControlsSettings_LeftHanded"));
    controls.Set(CompactConsumables, true);
    markers.SaveSettings();
    EXPECT_EQ(Prefs::Int("ControlsSettings_LeftHanded"), 1);

    // A fresh applier knows nothing of the change, so the hidden HP marker has to come from the
    // preferences. Nick was never changed and stays on.
    MarkersSettingsApplier later;
    later.Init(options);
    later.LoadSettings();
    EXPECT_FALSE(later.GetMarker(UnitMarkerType::HP));
    EXPECT_TRUE(later.GetMarker(UnitMarkerType::Nick));

    Expect("no defaults for desktops");   // of this applier
    // Loading reports the missing defaults, but LeftHanded stays on.
    controls.LoadSettings();
    EXPECT_TRUE(controls.IsOn(LeftHanded));
}

TEST(OptionsApplierTest, SingleOptionsHaveAppliersOfTheirTypeAndTab)
{
    OptionsApplier options;
    options.Init();
    const SettingsApplier& textures = *options.appliers.at(Textures);
    EXPECT_TRUE(dynamic_cast<const IntApplier*>(&textures));
    EXPECT_EQ(textures.tab, graphics);
    EXPECT_EQ(options.appliers.at(Login)->tab, SettingsTab::Main);
    // Volumes aren't among the single options, so the map has no entry for them.
    EXPECT_FALSE(options.appliers.contains(MusicVolume));
}
