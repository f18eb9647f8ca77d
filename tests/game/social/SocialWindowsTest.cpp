/*
 * Drives the real game through its social windows as a player would, by clicks, keys and the
 * wheel, and compares what it shows with what a test server holds. Most tests start server and
 * game, open a window, fill in the mail form and then look at the texts; a second TestClient often
 * asks the server whether the change arrived there. The parameterised tests run once for each
 * language and stay on a desktop layout unless they lay out the browser pages themselves. Order
 * matters throughout: tables, start values, options, the device name and the platform records have
 * to be set before the start that is to use them, and an error line has to be announced with
 * Expect before the step that causes it.
 */
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IModelsDispatcher.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/social/IMailRuData.h"
#include "game/interfaces/social/ISteamData.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/IModel.h"
#include "game/social/vk/VKAuth.h"
#include "game/social/vk/VKSdk.h"
#include "game/social/vk/VkMessageHandler.h"
#include "game/social/web/WebTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndScreenController.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/social/SocialRoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A desktop: no network's library is there.
class SocialWindowsTest : public SocialRoadTest, public testing::WithParamInterface<const char*>
{
protected:
    // The locale is set in the constructor, so it is in place before a test body starts the game;
    // "en_GB" gives "en_GB.UTF-8".
    SocialWindowsTest() { locale = GetParam() + std::string(".UTF-8"); }
    // Hides the base's method to add the language, so "social" becomes "social-en_GB" and the two
    // runs don't share a picture's name.
    void Picture(const std::string& name) { RoadTest::Picture(name + "-" + GetParam()); }
    /// From the next start on, the Mail.Ru launcher names this player to the server.
    void BuildForLauncherOf(TestClient& player)
    {
        // The id has to be in Common before Profile() asks, so that this request already carries
        // it. It is the same 7001 that the launcher's record below gives as userId, and that match
        // is what ties the game to this player.
        player.Common = {{"mailruGCId", "7001"}};
        player.Profile();
        // The launcher writes its locale with a hyphen: "ru_RU" goes in as "ru-RU".
        const Json launcher = Json::Object({{"userId", "7001"}, {"locale", Replaced(GetParam(), "_", "-")}});
        Write("resources/MailRu.object.json", Json::Object({{"MailRuUserData", launcher}}).Write());
        installPlatform = [](Binder& bind) { bind.Contract<IMailRuData>().FromTemplate("MailRu"); };
    }
    /// Starts the game anew and closes the windows with last week's prizes.
    void RestartAndTakePrizes()
    {
        Restart();
        // Each of these windows may cover the hangar after a start, and a covered hangar would not
        // get the clicks of the test that follows.
        constexpr KELWindow prizes[] = {KELWindow::DailyBonus, KELWindow::TorneioAward, KELWindow::ClanAward,
            KELWindow::RankUp, KELWindow::FullScreenSale, KELWindow::Notification, KELWindow::MessageBox};
        // The limit of 20 presses ends the loop when a window refuses to close; the test then goes
        // on and fails at its next step instead of hanging here.
        for (int presses = 0; presses < 20 && std::ranges::any_of(prizes, IsOpen); ++presses)
        {
            // Escape comes first. If the clan's award is open after it, its own key is used, as
            // this window wants its prize collected.
            Escape();
            if (IsOpen(KELWindow::ClanAward))
                UseKey(KELWindow::ClanAward, "UI_ClanAward_Collect");
        }
    }
};

class PlatformRecordsTest : public SocialRoadTest
{
};

class SignInTest : public SocialRoadTest
{
};
}

TEST_P(SocialWindowsTest, ADesktopIsOfferedTheEMailAccountOnly)
{
    Begin();
    EXPECT_LT(Time().RealTime(), 10) << "the options have waited for the hub's timer";
    EXPECT_FALSE(ShowsText(KELWindow::Hangar, KELGUI::Localize("UI_Facebook2")));
    // Inactive::Skip limits the search to active objects, so a controller that is there but
    // switched off does not fail the test.
    EXPECT_FALSE(FindFirst<WndScreenController>(Inactive::Skip)) << "the full-screen button is for browser builds";
    OpenSocialWindow();
    Picture("social");
    // The whole list is compared, so an extra line for a network the desktop lacks would fail as
    // surely as a missing one.
    EXPECT_EQ(VisibleTexts(KELWindow::Social),
        Texts({"UI_Social_Heading", "UI_Social_HintOfLocalServer", "UI_Social_Mail", "UI_LinkSocial"}));
    // The form is opened and left once without input, to show that its line still works
    // afterwards.
    UseLine("UI_Social_Mail");
    Picture("social-mail");
    Escape();
    UseLine("UI_Social_Mail");
    Register("kestrel@example.org");
    EXPECT_EQ(VisibleTexts(KELWindow::Social),
        Texts({"UI_Social_Heading", "UI_Social_HintOfLocalServer", "UI_Social_Mail", "kestrel@example.org",
            "UI_MailLinked"}));
    Picture("social-linked");

    // For a linked account the same line leads to a form in which the password can be changed.
    UseLine("UI_Social_Mail");
    Click(*View(KELWindow::Mail).Here().Find("Form/Mail/Password/Field"));
    Type("another");
    EXPECT_TRUE(ShowsText(KELWindow::Mail, "another")) << "a slip would show too late";
    Picture("social-change");
    UseKey(KELWindow::Mail, "UI_OK");
    Picture("social-changed");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_Email_Changed")));
    UseKey(KELWindow::MessageBox, "UI_OK");
    // A separate client signs in with the new password. Only if the server took the change does it
    // get this player's profile, which the equal nicknames show.
    TestClient elsewhere = NewClient();
    elsewhere.Enter();
    elsewhere.Ask("/data/Login", {{"email", "kestrel@example.org"}, {"password", "another"}});
    EXPECT_EQ(elsewhere.Profile()["NickName"], Me().Profile()["NickName"]);
    Escape();
    EXPECT_FALSE(IsOpen(KELWindow::Social) || IsOpen(KELWindow::Background));

    // The same window can be reached from the settings, and closing it there has to lead back to
    // them and not to the hangar.
    Click(View(KELWindow::PanelTop, "Balances/OtherPlace/Other"));
    Settle();
    UseKey(KELWindow::PanelTop, "UI_Page_Settings");
    Run(1);   // its lines appear one by one
    // The pointer is put over the settings first so that the turn of the wheel scrolls them; the
    // key to save the account is used only after that.
    PointAt(View(KELWindow::Settings).Here());
    Pointer::Turn(-10);
    Settle();
    UseKey(KELWindow::Settings, "UI_SaveAccount");
    EXPECT_TRUE(ShowsText(KELWindow::Social, "kestrel@example.org"));
    Escape();
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, KELGUI::Localize("UI_Page_Settings")));
    EXPECT_TRUE(View(KELWindow::Settings).Here().IsActive());
}

TEST_P(SocialWindowsTest, WhoHasAnAddressIsToldHowHisGarageOpensAgain)
{
    // A long address, so that the picture shows how the question copes with it.
    const std::string address = "kestrel.of.the.salt.yard@example.org";
    Begin();
    OpenSocialWindow();
    UseLine("UI_Social_Mail");
    Register(address);

    UseLine("UI_Social_Mail");
    UseKey(KELWindow::Mail, "UI_Input");
    // End puts the caret behind what the field holds, so ".uk" is typed at its end. The question
    // expected below still names the address without ".uk": the way back is the account linked to
    // this garage, not the one typed in.
    Click(*View(KELWindow::Mail).Here().Find("Form/Mail/Address/Field"));
    Press(Key::End);
    FillMailForm(KELWindow::Mail, ".uk");
    // FillMailForm types this password, and when signing in it must not be readable, unlike the
    // new password in the test above.
    EXPECT_FALSE(ShowsText(KELWindow::Mail, "tumbleweed"));
    UseKey(KELWindow::Mail, "UI_OK");
    Picture("leave-linked-garage");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_LeaveGarage_WayBack", address)));
    // Cancelling keeps the player in the linked garage, which the rest of the test needs.
    UseKey(KELWindow::MessageBox, "UI_Cancel");

    TestClient elsewhere = NewClient();
    elsewhere.Enter();
    // The other client enters the same account and gives it a new password. This device then has
    // to be signed out, which it learns only after a while, hence the long wait for the message.
    elsewhere.Ask("/data/Login", {{"email", address}, {"password", "tumbleweed"}});
    elsewhere.Ask("/data/Register", {{"email", address}, {"password", "another"}});
    Later(60);
    ASSERT_TRUE(RunUntilOpen(KELWindow::MessageBox, 120));
    Settle();
    Picture("signed-out");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_SignedOut")));
}

TEST_P(SocialWindowsTest, TheWindowsOfABrowserBuildLeadOnAndBack)
{
    Begin();
    // The browser's page is laid out by hand, so a desktop run can walk through these windows too.
    NIMBOManager::Layout(VNPage::CapWebGL);
    Settle();
    Picture("browser-start");
    UseKey(KELWindow::CapWebGL, "UI_Page_SelectPlatformCapWebGL");
    Picture("browser-stores");
    UseKey(KELWindow::SelectPlatformCapWebGL, "UI_Store_Steam");
    EXPECT_EQ(OpenedAddress(), "https://steam.example.invalid/dustline");
    Click(View(KELWindow::SelectPlatformCapWebGL, "Back"));
    Settle();

    UseKey(KELWindow::CapWebGL, "UI_Page_Social");
    Picture("browser-social");
    UseKey(KELWindow::SocialCapWebGL, "UI_LinkSocial");
    // The tags take 7 bytes, the five Cyrillic letters 10 in UTF-8, the Ws 225 and the ending 12,
    // which makes 254. The tags have to appear as typed and not turn the text bold.
    const std::string longest = "<b>Почта</b>" + std::string(225, 'W') + "@example.org";   // 254 bytes
    Register(longest);
    EXPECT_TRUE(ShowsText(KELWindow::SocialCapWebGL, longest));
    Picture("browser-social-linked");
    Click(View(KELWindow::SocialCapWebGL, "Back"));
    EXPECT_TRUE(RunUntilClosed(KELWindow::SocialCapWebGL, 1));
}

/// The Russian walk also covers a touch device.
TEST_P(SocialWindowsTest, ANewcomerToTheSampleWorldFindsANameAnAccountAndFriends)
{
    constexpr KELWindow login = KELWindow::Login;
    // The options are read at the start of the game, so they are chosen before StartGame().
    if (locale.starts_with("ru"))
        gameOptions = {"--touch"};
    // Without an entered name the game opens the login window, where this walk begins.
    SetStartValue("NickEntered", false);
    StartServer();
    FillWorld();
    // others[2] is the only member with an address here; the newcomer signs in to this account
    // below.
    Request(others[2], DataKey::Register, {{"email", "woodman@example.org"}, {"password", "tumbleweed"}});
    StartGame();
    PassStartScreen();
    ASSERT_TRUE(RunUntilOpen(login));
    Settle();
    // The form is kept by reference because its width is read again after the switch to mail: on a
    // touch device it grows from 760 to 1060, elsewhere it is 1060 both times.
    const LayoutRect& form = *View(login).Here().Find("Form")->Get<LayoutRect>();
    EXPECT_EQ(form.Width(), gameOptions.empty() ? 1060 : 760);
    // Another member of the world, others[1], already bears this name, so the server refuses it.
    Type(LongName);
    Picture("world-name");
    Expect("INTERNAL_INVALID_NICKNAME");
    Use(login, "Form/Confirm");
    Picture("world-name-taken");
    UseKey(KELWindow::MessageBox, "UI_OK");
    Use(login, "Form/Name/Quit");
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, KELGUI::Localize("UI_MB_QuitConfirmation_Text")));
    UseKey(KELWindow::MessageBox, "UI_Cancel");

    // From here the newcomer gives up naming himself and signs in to the existing account instead.
    // He has a garage already, so the game asks before he leaves it.
    Use(login, "Strip/UseMail");
    EXPECT_EQ(form.Width(), 1060);
    FillMailForm(login, "woodman@example.org");
    Picture("world-sign-in");
    Press(Key::Enter);
    Settle();
    Picture("world-leave-garage");
    UseKey(KELWindow::MessageBox, "UI_MB_LeaveGarage_Yes");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Settle();
    // After a fresh start the game has to find the account again by itself; the name in the top
    // panel is that of others[2].
    RestartAndTakePrizes();
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, CyrillicName));

    OpenSocialWindow();
    EXPECT_TRUE(ShowsText(KELWindow::Social, "woodman@example.org"));
    Picture("world-social");
    Escape();

    TestClient me = Me();
    // The player is now others[2] himself, so he is left out of those he befriends.
    for (TestClient& other : others)
        if (&other != &others[2])
            Request(me, DataKey::AddFriend, {{"playerId", IdOf(other)}});
    // The friendships were made by a test client behind the game's back, so the game is told to
    // fetch them before the ratings are opened.
    Services::Active().Get<IFriendsManager>()->GetFriendsRequest();
    UseKey(KELWindow::Hangar, "UI_Ratings");
    UseKey(KELWindow::Rating, "UI_RatingArea_Friends");
    Picture("world-friends");
    UseKey(KELWindow::Rating, "UI_Rating_WholeList");
    Run(1);
    // A name that contains markup has to be listed as plain characters.
    EXPECT_TRUE(ShowsText(KELWindow::Rating, MarkupName));
    Picture("world-friends-list");

    // Another member of that world, who has no address yet
    device = "second";
    // With a new device name and a launcher's id, the restart must come up as others[1] and no
    // longer as the account signed in to above.
    BuildForLauncherOf(others[1]);
    RestartAndTakePrizes();
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, LongName));
    OpenSocialWindow();
    Picture("world-social-unlinked");
    UseLine("UI_Social_Mail");
    // This address belongs to others[2], so linking it here has to fail with a message, and the
    // player stays unlinked for the pictures of the browser windows.
    FillMailForm(KELWindow::Mail, "woodman@example.org");
    Picture("world-mail");
    Expect("EMAIL");
    UseKey(KELWindow::Mail, "UI_OK");
    Picture("world-mail-taken");
    UseKey(KELWindow::MessageBox, "UI_OK");
    // One press leaves the mail form, the next the social window.
    Escape();
    Escape();
    NIMBOManager::Layout(VNPage::CapWebGL);
    Settle();
    Picture("world-browser-start");
    UseKey(KELWindow::CapWebGL, "UI_Page_Social");
    Picture("world-browser-social");
    Use(KELWindow::SocialCapWebGL, "Back");
    UseKey(KELWindow::CapWebGL, "UI_Page_SelectPlatformCapWebGL");
    Picture("world-browser-stores");
}

// GoogleTest accepts only letters, digits and underscores in the name of a parameter, which
// "en_GB" meets and "en-GB" would not.
INSTANTIATE_TEST_SUITE_P(Languages, SocialWindowsTest, testing::Values("en_GB", "ru_RU"),
    [](const auto& info) { return std::string(info.param); });

TEST_F(SignInTest, WhoSignsInFromTheHangarFindsOnlyTheAccountsCars)
{
    // Matches the "id": 20 that is added to the first car's items below.
    constexpr int sandCoat = 20;
    StartServer();
    // Sandpiper is made before the table is edited, so he gets neither the extra car nor the
    // paint. Only the player who begins afterwards does, and that difference is what the test
    // looks for.
    Request(others.emplace_back(OtherPlayer("Sandpiper")), DataKey::Register,
        {{"email", "woodman@example.org"}, {"password", "tumbleweed"}});
    EditTable("rules", [](Json& rules) {
        rules.At("readyPlayer").At("vehicles").Add(*Json::Parse(R"({ "ids": [4], "status": "Bought" })"));
        Json& firstCars = rules.At("readyPlayer").At("vehicles").Items()[0];
        firstCars.At("items").Add(*Json::Parse(R"({ "slot": 0, "id": 20, "count": 1 })"));
    });
    Begin();
    // The selected model is looked up at each call, because signing in may put another one on
    // show.
    auto paintOnShow = [] { return Services::Active().Get<IModelsDispatcher>()->SelectedModel()->CurrentCamouflage(); };
    // If the player lacked the paint or the car to begin with, the checks at the end would pass
    // without proving anything.
    ASSERT_TRUE(Car(1).HasConsumable(sandCoat) && paintOnShow());
    ASSERT_TRUE(ShowsText(KELWindow::PanelBot, "Brushfox"));

    OpenSocialWindow();
    UseLine("UI_Social_Mail");
    UseKey(KELWindow::Mail, "UI_Input");
    FillMailForm(KELWindow::Mail, "woodman@example.org");
    UseKey(KELWindow::Mail, "UI_OK");
    UseKey(KELWindow::MessageBox, "UI_MB_LeaveGarage_Yes");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Run(2);
    Picture("signed-in");
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Sandpiper"));
    EXPECT_FALSE(ShowsText(KELWindow::PanelBot, "Brushfox"));
    // Neither may remain: the paint among the account's items, nor the coat on the model in the
    // hangar.
    EXPECT_FALSE(Car(1).HasConsumable(sandCoat) || paintOnShow());
}

TEST_F(PlatformRecordsTest, VksHelpersWorkWithoutItsPlugin)
{
    // The two children start inactive, so a button found active later was switched on by
    // EnableButtons.
    Write("resources/Prompt.object.json",
        R"({ "rect": {}, "VKAuth": { "CBButtons": ["Cobaltine"], "MXButtons": ["Meridex"] },
        "children": [{ "name": "Cobaltine", "active": false }, { "name": "Meridex", "active": false }] })");
    StartServer();
    Restart();
    Vkontakte::VkMessageHandler& handler = Vkontakte::VkMessageHandler::Instance();
    std::string heard;
    // The first listener replaces the text and the second adds to it, so "token and login" shows
    // that both were called, and in this order.
    handler.AuthorizationFinished.Add(&handler, [&](std::string result) { heard = result; });
    Vkontakte::VKSdk::Instance().LoginSucceed.Add(&handler, [&] { heard += " and login"; });
    Expect("authorizationResult: ");
    WebTools::Receive("VkMessageHandler", "OnAuthorizationFinished", "token");
    Vkontakte::VKSdk::Instance().Login();
    EXPECT_EQ(heard, "token and login");
    for (const auto& [name, event] :
        {std::pair("AuthorizationFailed", &handler.AuthorizationFailed), {"TokenUpdated", &handler.TokenUpdated},
            {"TokenExpired", &handler.TokenExpired}, {"InitializationFinished", &handler.InitializationFinished}})
    {
        event->Add(&handler, [&heard, name] { heard = name; });
        Expect(name);
        // The name of the operation is that of the event with "On" before it: "TokenExpired"
        // arrives as "OnTokenExpired".
        WebTools::Receive("VkMessageHandler", std::string("On") + name, "");
        EXPECT_EQ(heard, name);
    }
    EXPECT_FALSE(Hub().IsLoggedIn()) << "a desktop has no VK to log in to";

    // The same four events again, now with a text. The tuple holds each event by reference, so the
    // listeners are added to the handler's own events and not to copies.
    const std::tuple<const char*, Action<>&, const char*> messages[] = {
        {"OnAuthorizationFailed", handler.AuthorizationFailed, "AuthorizationFailed"},
        {"OnTokenUpdated", handler.TokenUpdated, "TokenUpdated message: "},
        {"OnTokenExpired", handler.TokenExpired, "TokenExpired message: "},
        {"OnInitializationFinished", handler.InitializationFinished, "InitializationFinished message: text"}};
    for (const auto& [operation, event, line] : messages)
    {
        // This listener notes the name with its "On", the one from the loop above without, so the
        // comparison cannot pass on what the earlier one wrote.
        event.Add(&handler, [&heard, name = operation] { heard = name; });
        Expect(line);
        WebTools::Receive("VkMessageHandler", operation, "text");
        EXPECT_EQ(heard, operation);
    }

    SceneObject& prompt =
        *Services::Project().Create("Prompt", {.parent = Services::Project().Get<IUI>()->Canvas()->Here()});
    VKAuth& auth = *VKAuth::Instance();
    // Without a product named, neither list of buttons may be switched on; with one, only the
    // buttons of its own list are.
    auth.EnableButtons(true);
    EXPECT_FALSE(prompt.Find("Cobaltine")->IsActive() || prompt.Find("Meridex")->IsActive())
        << "buttons of another product";
    auth.EnableButtons(true, Interface::Meridex);
    EXPECT_TRUE(prompt.Find("Meridex")->IsActive() && !prompt.Find("Cobaltine")->IsActive());
    int presses = 0;
    // Asking for the button is also what creates it, so this first call lets Find() below succeed.
    // After it the button is asked at the start of each frame, and the sum shows that one click is
    // reported in one frame only.
    auth.Button("Log in");
    World::Current().AtFrameStart().Add(&auth, [&] { presses += auth.Button("Log in"); });
    Click(*prompt.Find("Log in"));
    Run(0.2);
    EXPECT_EQ(presses, 1);
    // The listeners hold heard and presses by reference, so the game is stopped while these still
    // exist.
    StopGame();
}

TEST_F(PlatformRecordsTest, ALaunchersIdFindsThePlayerOnAnotherDevice)
{
    Write("resources/MailRu.object.json", R"({ "MailRuUserData": { "userId": "7001", "token": "hush" } })");
    Write("resources/Steam.object.json", R"({ "SteamUserData": { "userId": "7001" } })");
    // Recording starts before the server and the game do, so the search for the token at the end
    // covers their starts as well.
    RecordAllLogs();
    StartServer();
    for (const char* field : {"steamId", "mailruGCId"})
    {
        TestClient elsewhere = NewClient();
        // Both platforms use the id 7001 on purpose: the field it is sent in has to tell the two
        // players apart. Each is renamed after his field, so the name on show tells which one was
        // found.
        elsewhere.Common = {{field, "7001"}};
        elsewhere.Enter();
        elsewhere.Ask("/data/ChangeNickName", {{"nick", field}});
        // The function runs at the later restart, so the choice is worked out now and kept by
        // value.
        installPlatform = [isSteam = field == std::string("steamId")](Binder& bind) {
            if (isSteam)
                bind.Contract<ISteamData>().FromTemplate("Steam");
            else
                bind.Contract<IMailRuData>().FromTemplate("MailRu");
        };
        // A new device for each platform, so that the player is found by the launcher's id and not
        // by what a device remembers.
        device = field;
        Restart();
        EXPECT_TRUE(ShowsText(KELWindow::PanelTop, field));
    }
    // The token from the MailRu record may not turn up in any recorded line.
    EXPECT_EQ(LogLineWith("hush"), "");

    IDataHandler& server = *Services::Project().Get<IDataHandler>();
    // Only the first answer, which has no url, is to cause this line; the second has to open its
    // page in spite of it.
    Expect("answer doesn't have URL");
    for (const char* answer : {"{}", R"({"url":"https://pay.example/1"})"})
        server.Event(
            Message::DataResponse, {DataType::Server, DataKey::BuyProductForCashGC, true, JsonPrefs::Parse(answer)});
    EXPECT_EQ(OpenedAddress(), "https://pay.example/1");
}
