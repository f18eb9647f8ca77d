/*
 * Covers two separate sources of text: the JSON tables behind KELGUI::Localize, and the plain text
 * files behind Localizer. The fixture sets a Russian locale and writes templates and tables before
 * GameTest::SetUp, so the localization starts in Russian with three languages to choose from.
 * Tests then change the language by message or by SetLanguage and compare the texts and the events
 * that FakeUI has heard.
 */
#include "game/ui/framework/text/Localization.h"

#include "engine/base/Files.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/Localizer.h"
#include "game/ui/framework/text/LocalizedItem.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeUI.h"
#include "tests/fakes/social/FakeSocialSettings.h"

using namespace engine;
using namespace KV;

class LocalizationTest : public GameTest
{
protected:
    LocalizationTest() { setenv("LC_ALL", "ru_RU.UTF-8", 1); }
    void SetUp() override
    {
        // The shipped templates, with languages and texts that show each rule.
        for (const std::string name : {"Localization", "Localizer"})
        {
            const std::string path = "resources/_ProjectContext/" + name + ".object.json";
            Json shipped = Json::Parse(ReadFile("content/" + path).value()).value();
            // The order of this list gives the places that Choose takes: 0 is Russian, 1 English
            // and 2 Japanese.
            if (Json* languages = shipped.At(name).Find("availableLanguages"))
                *languages = Json::List({"Russian", "English", "Japanese"});
            Write(path, shipped.Write());
        }
        Write(
            "texts/English.json", R"({ "Hello": "Hello, {0}", "Only": "English only", "Tip_": ["first", "second"] })");
        Write("texts/Russian.json", R"({ "Hello": "Привет, {0}", "Russian": "Только по-русски", "Empty": "" })");
        Write("texts/German.json", R"({ "Hello": "Hallo, {0}" })");
        GameTest::SetUp();
    }
    void Install(Binder& bind) override
    {
        bind.Contract<ILocalization>().FromTemplate("_ProjectContext/Localization").AtOnce();
    }
    // Sends the settings message straight to the localization, with the place of the language in
    // the list of available ones.
    void Choose(int place)
    {
        Tell(*Services::Project().Get<ILocalization>(), Message::SettingsChanged,
            {GameSettingsParameter::Language, place});
    }

    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeSocialSettings> social = Fake<FakeSocialSettings>();
};

TEST_F(LocalizationTest, SpeaksThePlayersLanguageAndFallsBackToEnglish)
{
    Frame();
    EXPECT_EQ(KELGUI::Localize("Hello", "Fox"), "Привет, Fox");
    // Russian.json lacks this key, so the English text is used. Tip_1 below is the element at
    // index 1 of the English list Tip_, and an unknown key comes back as it is. An empty text
    // still counts as a translation and isn't replaced.
    EXPECT_EQ(KELGUI::Localize("Only"), "English only");
    EXPECT_EQ(KELGUI::Localize("Tip_1"), "second");
    EXPECT_EQ(KELGUI::Localize("Unknown"), "Unknown");
    EXPECT_EQ(KELGUI::Localize("Empty"), "");

    // What was heard at the start is dropped, so that the counts below begin with Choose(1).
    ui->heard.clear();
    Choose(1);
    EXPECT_EQ(KELGUI::Localize("Hello", "Fox"), "Hello, Fox");
    // This key is in the Russian table alone. The fallback leads to English and not from English
    // to another language.
    EXPECT_FALSE(KELGUI::CanLocalize("Russian"));
    EXPECT_EQ(ui->Count(Message::LanguageChanged), 1);
    EXPECT_FALSE(PickByValue<bool>(ui->Last(Message::EastLanguage)));
    Choose(1);
    Choose(9);
    EXPECT_EQ(ui->Count(Message::LanguageChanged), 1) << "neither the same one nor one that isn't there";
    Choose(2);
    EXPECT_TRUE(PickByValue<bool>(ui->Last(Message::EastLanguage)));
}

TEST_F(LocalizationTest, TranslateAllReplacesTheKeysOnTheCanvas)
{
    SceneObject& canvas = MakeObject("Canvas");
    canvas.Add<Canvas>();
    Text& hidden = MakeObject("Hidden", canvas).Add<Text>();
    hidden.SetContent("Only");
    // The text is translated even though its object is inactive.
    hidden.Here().SetActive(false);
    Frame();
    ui->Event(Message::TranslateAll);
    EXPECT_EQ(hidden.Content(), "English only");
}

TEST(LocalizedItemTest, ANewItemHasAnEmptyTextForEachLanguage)
{
    LocalizedItem item("UI_Go", LocalizationType::Interface, {SystemLanguage::English, SystemLanguage::German});
    EXPECT_EQ(item.GetValue(SystemLanguage::German)->value, "");
    EXPECT_FALSE(item.GetValue(SystemLanguage::Russian));
    // The values keep the order of the languages given to the constructor, so index 1 is German.
    item.values[1].value = "Los";
    // The search looks in the texts and in the key, and it minds the case: "Lo" is in "Los" and
    // "_Go" in "UI_Go", but "lo" is in neither.
    EXPECT_TRUE(item.Contains("Lo") && item.Contains("_Go"));
    EXPECT_FALSE(item.Contains("lo"));
}

TEST_F(LocalizationTest, TextsForOthersHaveAFileOfTheirOwn)
{
    // A line is a key and a text around " = ". Comments are skipped, a backslash becomes a line
    // break and the carriage return is dropped. A line without the sign is reported, and so is a
    // repeated key, whose first text stays. A second " = " ends the text, so cut is "a".
    Write("texts/Russian.txt",
        "# a comment\n"
        "invite = Играем?\\Скорее!\r\n"
        "eleven = %%1 %%10\n"
        "nonsense\n"
        "invite = again\n"
        "cut = a = b\n");
    Expect("Localization loading error (Russian): line = nonsense");
    Expect("Localization key invite already exists");
    Services::Project().Create("_ProjectContext/Localizer");
    Run(0.1);
    EXPECT_EQ(Localizer::GetText("invite"), "Играем?\nСкорее!");
    EXPECT_EQ(Localizer::GetText("cut"), "a");
    // %%10 must be read as the argument at index 10. Taken as %%1 followed by a 0, it would give
    // "1 10".
    EXPECT_EQ(Localizer::GetText("eleven", {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, "ten"}), "1 ten");
    Expect("Localization: key 'none' not found.");
    EXPECT_EQ(Localizer::GetText("none"), "");
}

TEST_F(LocalizationTest, TheDeviceLanguageOfTextsForOthersHoldsOverTheSocialPlatform)
{
    using enum LocalizationLanguage;
    // A Ukrainian device gets Russian, and German or Japanese ones get their own language. English
    // and the unsupported Polish give way to Russian on the Russian platform, and Polish becomes
    // English elsewhere.
    const std::tuple<const char*, bool, LocalizationLanguage> cases[] = {
        {"uk_UA.UTF-8", false, Russian},
        {"de_DE.UTF-8", true, German},
        {"en_GB.UTF-8", true, Russian},
        {"pl_PL.UTF-8", true, Russian},
        {"pl_PL.UTF-8", false, English},
        {"ja_JP.UTF-8", false, Japanese},
    };
    Write("texts/English.txt", "invite = Join me\n");
    Ref<Localizer> localizer = Services::Project().Create("_ProjectContext/Localizer")->Get<Localizer>();
    for (const auto& [locale, isRussianPlatform, expected] : cases)
    {
        // One localizer serves all the cases, so GetDefaultLanguage has to look at the locale and
        // the platform anew on each call.
        setenv("LC_ALL", locale, 1);
        social->platformOdnoklassniki = isRussianPlatform;
        EXPECT_EQ(localizer->GetDefaultLanguage(), expected) << locale << " " << isRussianPlatform;
    }

    Localizer::SetLanguage(Japanese);
    Run(0.1);
    EXPECT_EQ(Localizer::GetText("invite"), "Join me") << "a language without a file";
    // The text falls back to English, but the font remains that of the chosen language.
    EXPECT_EQ(Localizer::FontPath(), "fntJapanese");
}
