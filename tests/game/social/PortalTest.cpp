/*
 * Plays the game as it runs inside the page of a social portal. A fake page answers the game's
 * calls from a script, records them, and can send messages back to the game as the portal would.
 * Host prepares the page, the texts, the prices and the server, and has to run before the game
 * starts. It also replaces the page's answers, so a test makes its own changes after it. One test
 * takes every portal of the table through the same steps, while the others look at what a single
 * portal does differently.
 */
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/social/ok/Odnoklassniki.h"
#include "game/social/vk/VKManager.h"
#include "game/social/web/WebAvatarDownloader.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndScreenController.h"
#include "game/ui/framework/views/KELView.h"
#include "server/store/Database.h"
#include "tests/fakes/social/FakeFacebookSdk.h"
#include "tests/fakes/social/FakeWebPage.h"
#include "tests/game/social/SocialRoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A portal's page, and the starts of the calls that it must get. Secrets begin with "hush".
struct Portal
{
    SocialPlatform platform;
    // Also names the tests and the pictures, so it must be unique and fit for a test's name.
    std::string serverField;
    std::map<std::string, std::string> answers;
    OrderedMap<std::string, std::string> auth;
    std::string uploadStep;   // whose failure ends the post
    std::string post;
    std::string payment;
    std::pair<std::string, std::string> paid;   // the page's message: operation and text
    std::pair<std::string, std::string> cancelled;
    std::string price;
    // One start of a call for each of the three actions, and each must be counted exactly once.
    std::vector<std::string> invitationLevelAchievement;
};

// The order matters, as tests pick VK by 0, Odnoklassniki by 1 and Mail by 2. Calls are matched by
// their start, so some strings end in the middle of the JSON. Mail's friends include a stray
// string that must be passed over. Its params are the answer's fields without sig, sorted by name
// and joined without separators: app_id=55, session_key=hush2, vid=7001.
const Portal portals[] = {
    {.platform = SocialPlatform::Vkontakte,
        .serverField = "vkontakte",
        .answers = {{"VK.Api apps.get", R"({"response":{"author_group":11}})"},
            {"VK.Api users.get", R"({"response":[{"uid":7001,"photo":"http://p"}]})"},
            {"VK.Api friends.getAppUsers", R"({"response":[7002]})"},
            {"VK.Api photos.getWallUploadServer", R"({"response":{"upload_url":"https://up.example"}})"},
            {R"(VK.Api photos.saveWallPhoto {"server":"local")", R"({"response":[{"id":"photo9"}]})"}},
        .auth = {{"vkontakte", "7001"}, {"api_id", "55"}, {"signature", "hush1"}},
        .uploadStep = "VK.Api photos.getWallUploadServer",
        .post = R"(VK.Api wall.post {"message":"look","attachments":"photo9"})",
        .payment = "VK.BuyMoney gold_small",
        .paid = {"OnGiveMoney", "gold_small"},
        .cancelled = {"OnOrderCancelFail", ""},
        .price = "30 UI_VKCurrency",
        .invitationLevelAchievement = {"VK.ShowInvite", "VK.PostToWall 4 l4",
            "VK.PostAchievementToWall a2 done https://vk.example.invalid/app55"}},
    {.platform = SocialPlatform::Odnoklassniki,
        .serverField = "odnoklassniki",
        .answers = {{"OK.GetAppParams", R"({"logged_user_id":"7001","session_key":"hush1","auth_sig":"hush2"})"},
            {"OK.HostApiCall", R"({"pic_1":"https://p"})"}, {"FAPI.Client.call", R"({"status":"ok"})"},
            {R"(FAPI.Client.call {"method":"friends.getAppUsers")", R"({"data":{"uids":["7002"]}})"},
            {R"(FAPI.Client.call {"method":"photosV2)", R"({"data":"{"upload_url":"https://up.example"}"})"}},
        .auth = {{"odnoklassniki", "7001"}, {"session_key", "hush1"}, {"signature", "hush2"}},
        .uploadStep = R"(FAPI.Client.call {"method":"photosV2)",
        .post = "OK.Post look https://ok.example.invalid/game/dustline local",
        .payment = "OK.ShowPayment Gold  gold_small 30   ok true",
        .paid = {"JSMethodCallback", R"({"method":"showPayment","result":"ok"})"},
        .cancelled = {"JSMethodCallback", R"({"method":"showPayment","result":"cancel"})"},
        .price = "30 UI_OKCurrency",
        .invitationLevelAchievement = {"OK.InviteFriend SocialSettings FriendInviteCallback Come ", "OK.NewLevel 4",
            "OK.AchievementReport ReachedLevel2 done https://ok.example.invalid/game/Dustline"}},
    {.platform = SocialPlatform::Mail,
        .serverField = "mailru",
        .answers = {{"MM.GetAppParams", R"({"vid":"7001","sig":"hush1","session_key":"hush2","app_id":55})"},
            {"MM.GetProfileInfo", R"({"pic_small":"https://p"})"},
            {"MM.Api GetFriendsAppUsers", R"(["stray",{"uid":"7002"}])"},
            {"MM.Api UploadPhoto", "{\"status\":\"opened\"}\n{\"status\":\"uploadSuccess\",\"pid\":9}"},
            {R"(MM.Api GetPhoto {"aid":"_myphoto","pid":9})", R"([{"src":"https://photo"}])"}},
        .auth = {{"mailru", "7001"}, {"signature", "hush1"}, {"params", "app_id=55session_key=hush2vid=7001"}},
        .uploadStep = "MM.Api UploadPhoto",
        .post = R"(MM.Api PostToWall {"title":"Hull Storm","text":"look https://portal.example.invalid/apps/55")",
        .payment = R"(MM.Payment {"service_id":"8","service_name":"Gold","mailiki_price":30})",
        .paid = {"PaymentCallback", R"({"status":"success"})"},
        .cancelled = {"PaymentDialogStatus", R"({"status":"closed"})"},
        .price = "30 UI_MMCurrency",
        .invitationLevelAchievement = {"MM.Invite", "MM.NewLevel 4",
            "MM.AchievementReport ReachedLevel2 done http://portal.example.invalid/apps/55"}},
};

// Holds the fake page, which stays the same through a Restart, so counts of calls add up over all
// starts of a test.
class PortalTest : public SocialRoadTest
{
protected:
    void Host(const Portal& portal)
    {
        // The viewer_id appears twice and the later one, 7001, is what VK's login must contain.
        // The name without a value must not disturb the reading.
        page->address =
            "https://portal.example/?viewer_id=1&api_id=55&flag&viewer_id=7001&auth_key=hush1&access_token=hush2";
        page->platform = portal.platform;
        page->answers = portal.answers;
        installPlatform = [this](Binder& bind) { bind.Contract<IWebPage>().FromInstance(page); };
        // Names the product in both languages, because the payment calls of Odnoklassniki and Mail
        // have to contain Gold.
        for (const std::string file : {"texts/English.txt", "texts/Russian.txt"})
            Write(file, ReadFile("content/" + file).value() + "gold_small = Gold\n");
        for (const std::string language : {"English", "Russian"})
            Write("texts/" + language + ".portal.json", R"({ "UI_gold_small": "Gold" })");
        // Mail's payment names the product by a number, so its price carries an id: 8 and 30
        // return as service_id and mailiki_price.
        if (portal.platform == SocialPlatform::Mail)
            EditTable("options", [](Json& options) {
                options.At("SocialSettings").At("prices").Set("gold_small", *Json::Parse(R"({"id":"8","price":30})"));
            });
        // Starts the server, so it comes after the changes to the texts and the options.
        StartWithFriend(portal.serverField);
    }

    /// Returns the last picture that the game server has stored.
    Ref<Texture> LastUpload() const
    {
        // Reads the server's own database, newest row first, so the check doesn't depend on what
        // the client believes. Without any picture the result is empty.
        server::Database database(serverOptions.Database);
        server::Rows row = database.Query("SELECT data FROM pictures ORDER BY id DESC");
        return row.Next() ? Texture::Decode(row.Text(0)) : nullptr;
    }

    Ref<FakeWebPage> page = New<FakeWebPage>();
};

// The parameter is a place in the table, from which the test takes everything that differs between
// portals.
class EachPortalTest : public PortalTest, public testing::WithParamInterface<int>
{
};
}

TEST_P(EachPortalTest, ThePageLogsInPostsAndCreditsNothing)
{
    const Portal& portal = portals[GetParam()];
    // Switched on before the server and the game start, so the search for secrets at the end
    // covers the logins too.
    RecordAllLogs();
    Host(portal);
    Restart();
    ASSERT_EQ(Hub().Platform(), portal.platform);
    EXPECT_EQ(Network().GetAuthParams(), portal.auth);
    // VK's script gives the picture with plain http, so the game has to change the scheme to https
    // for this to hold.
    EXPECT_EQ(Network().AvatarUrl(), "https://p");
    const int first = MyId();
    // With a new device only the portal's login can lead back to the same account and its friend.
    device = "second";
    Restart();
    EXPECT_EQ(MyId(), first);
    EXPECT_TRUE(FriendsBoardShows("Sandpiper"));

    // The page is asked to post only after the game server has taken the picture.
    Network().Post("look", SmallPng());
    Run(1);
    EXPECT_EQ(page->CountCalls(portal.post), 1);
    // The width of the small test picture, which shows that the server has stored this very one.
    EXPECT_EQ(LastUpload()->Width(), 8);
    // The upload now ends early, so the number of posts stays at 1 and the lock must still be
    // released.
    page->answers[portal.uploadStep] = R"({"status":"closed"})";
    Network().Post("look", SmallPng());
    Run(1);
    EXPECT_EQ(page->CountCalls(portal.post), 1);
    EXPECT_FALSE(IsOpen(KELWindow::Locker));

    // A screenshot needs a display. Without one the post fails, and must free the screen.
    page->answers = portal.answers;
    // The statistics write their own text, so the start is cut before "look": for Odnoklassniki
    // only "OK.Post " remains.
    const std::string anyPost = portal.post.substr(0, portal.post.find("look"));
    Picture("portal-" + portal.serverField);
    if (portal.platform == SocialPlatform::Mail)   // its statistics have no button for it
        KELGUI::Event(KELEvent::PlatformScreenshotPost, {KELWindow::Stat});
    else
        PostFromStatistics();
    Run(1);
    // The first post counts as well, so a screenshot makes it 2, and without a display it stays at
    // 1.
    EXPECT_EQ(page->CountCalls(anyPost), Screenshots::AreWanted() ? 2 : 1);
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    if (Screenshots::AreWanted())
        EXPECT_EQ(LastUpload()->Width(), Screen::Size().width);

    const int64_t gold = Gold();
    EXPECT_EQ(Network().GetPriceStringById("gold_small"), portal.price);
    // Neither message from the page may change the gold, not even the one that reports success.
    for (const auto& [operation, text] : {portal.paid, portal.cancelled})
    {
        // The screen is locked by hand, so the check below shows that both outcomes release it.
        KELGUI::Event(KELEvent::LockUI, {true});
        Network().ShowPayment("gold_small");
        page->Send(operation, text);
        Run(1);
        EXPECT_EQ(Gold(), gold);
        EXPECT_FALSE(IsOpen(KELWindow::Locker)) << operation;
    }
    EXPECT_EQ(page->CountCalls(portal.payment), 2);
    EXPECT_EQ(page->CountCalls("MM.HostShow"), portal.platform == SocialPlatform::Mail ? 1 : 0);

    // Full screen is entered first so that the check further down can show that the calls to the
    // page have left it.
    Screen::SetFullScreen(true);
    Network().InviteFriend();
    Network().PostNewLevelToWall();
    Network().PostAchievement(AchievementId::ReachedLevel2, "done");
    for (const std::string& call : portal.invitationLevelAchievement)
        EXPECT_EQ(page->CountCalls(call), 1) << call;
    EXPECT_FALSE(Screen::IsFullScreen());
    EXPECT_EQ(LogLineWith("hush"), "");
}

// The range follows the size of the table, so a new portal is tested without a change here.
INSTANTIATE_TEST_SUITE_P(Portals, EachPortalTest, testing::Range(0, int(std::size(portals))),
    [](const auto& info) { return portals[info.param].serverField; });

TEST_F(PortalTest, VkReportsWhatThePlayerHasDoneThere)
{
    Host(portals[0]);
    // The answers are set after Host, which would overwrite them, and before the start that reads
    // them.
    page->answers["VK.Api groups.isMember"] = R"({"response":1})";
    page->answers["VK.Api account.getAppPermissions"] = R"({"response":262})";
    page->answers["VK.Api friends.getAppUsers"] = R"({"response":[1,2]})";
    Restart();
    VKManager::Instance()->UpdateSocialActivity();
    Run(2);
    EXPECT_EQ(page->LastCall("VK.Update"),
        R"(VK.UpdateSocialActivity {"shared":false,"invited":false,"joined":true,"bookmarked":true})");

    // One friend more than the two known before counts as an invitation that has worked.
    page->answers["VK.Api friends.getAppUsers"] = R"({"response":[1,2,3]})";
    page->Send("ReportSocialActivity", "shared");
    Run(2);
    // The server keeps the deeds in the order in which they were reported: joined and bookmarked
    // come from the first round, shared and invited from the second.
    EXPECT_EQ(Me().Profile()["SocialActivity"].Write(), R"(["joined","bookmarked","shared","invited"])");
    const int calls = page->CountCalls("VK.Api");
    Run(2);
    EXPECT_EQ(page->CountCalls("VK.Api"), calls) << "the reports start each other for ever";

    std::vector<std::string> heard;
    page->answers["DownloadAvatar"] = "picture";
    page->answers["Jsonp"] = "script";
    WebAvatarDownloader& avatars = *WebAvatarDownloader::Instance();
    avatars.InitHtmlJS();
    EXPECT_EQ(page->CountCalls("InitAvatarDownloader"), 1);
    // Both ways of loading hand over their text later, so the results are compared after the game
    // has run on, in the order of the requests.
    avatars.Download("https://p", [&](std::string text) { heard.push_back(text); });
    avatars.RunRoutine(WebTools::Jsonp(
        "https://q", {}, [&](std::string text) { heard.push_back(text); }, "f"));
    Run(0.2);
    EXPECT_EQ(heard, (std::vector<std::string>{"picture", "script"}));
    // A message for a method that isn't there must end as a line in the log and not stop the game.
    Expect("which does not exist");
    page->Send("StepDestroy", "");
    Frame();
}

TEST_F(PortalTest, OdnoklassnikiReportsTheMembershipAndTellsOfUsers)
{
    RecordAllLogs();
    Host(portals[1]);
    page->answers[R"(FAPI.Client.call {"method":"group.)"] = R"({"data":[{"status":"ACTIVE"}]})";
    // Two empty objects still count as two users, which is what the size below checks.
    page->answers[R"(FAPI.Client.call {"method":"users.getInfo","uids":"1,2")"] = R"({"status":"ok","data":[{},{}]})";
    Restart();
    auto& service = *Ref<ISocialService>(Network()).As<SocialNetworks::Odnoklassniki>();
    size_t users = 0;
    // GetUserInfo returns a routine, so it has to be run, and its callback fills the number during
    // the second that follows.
    service.RunRoutine(service.GetUserInfo({"1", "2"}, {"name"}, [&](const auto& list) { users = list.size(); }));
    service.UpdateSocialActivity();
    Run(1);
    EXPECT_EQ(users, 2u);
    EXPECT_TRUE(Hub().IsRewardOffered());
    // Unlike VK's report, this one has no entry for bookmarks.
    EXPECT_EQ(page->LastCall("OK.Update"), R"(OK.UpdateSocialActivity {"shared":false,"invited":false,"joined":true})");

    // The page's functions that the service offers but doesn't use itself
    service.JSgetPageInfo();
    service.JSscrollToTop();
    service.JSsetWindowSize("960", "600");
    service.JSshowInvite("come", "p", "1");
    service.JSshowNotification("news", "p", "2");
    // The quotation mark in the second name must reach the page escaped, or the list would not be
    // valid JSON.
    service.JSshowPermissions({"A", "B\""});
    service.GetUrlVars();
    service.Publish("d", "m", "{}", "[]");
    WebTools::HideHost();
    WebTools::ShowHost();
    WebTools::ReloadPage();
    WebTools::OpenURL("https://a.example");
    // An address with a javascript scheme must not be passed on, so OpenURL is counted only once
    // below.
    WebTools::OpenURL("javascript:steal()");
    for (const char* call : {"OK.GetPageInfo", "OK.ScrollToTop", "OK.SetWindowSize 960 600", "OK.ShowInvite come p 1",
             "OK.ShowNotification news p 2", R"(OK.ShowPermissions ["A","B\""])", "OK.GetUrlVars",
             "OK.Publish d m {} []", "HideHost", "ShowHost", "ReloadPage", "OpenURL"})
        EXPECT_EQ(page->CountCalls(call), 1) << call;
    // Each message carries a session key. The line heard by PublishCallback must be in the log and
    // the key must not, so the search for secrets can't succeed merely because nothing was logged.
    for (const char* answer : {"APIMethodCallback", "GetUrlVarsCallback", "PublishCallback", "FriendInviteCallback"})
        page->Send(answer, "https://portal.example/?session_key=hush3&heard=" + std::string(answer));
    Frame();
    EXPECT_NE(LogLineWith("heard=PublishCallback"), "");
    EXPECT_EQ(LogLineWith("hush"), "");
}

TEST_F(PortalTest, FacebookLogsInOnItsPageBesideTheFullScreenButton)
{
    Ref<FakeFacebookSdk> facebook = New<FakeFacebookSdk>();
    facebook->isLoggedIn = true;
    Host({.platform = SocialPlatform::Facebook, .serverField = "facebook"});
    // Adds Facebook's library to the page that Host has bound. The earlier function is copied into
    // bindPage before the assignment; calling installPlatform from inside would call this function
    // again. The local facebook is held by reference and has to live through every start in this
    // test.
    installPlatform = [&, bindPage = installPlatform](Binder& bind) {
        bindPage(bind);
        bind.Contract<IFacebookSdk>().FromInstance(facebook);
    };
    Restart();
    ASSERT_TRUE(Hub().PlatformFacebook());
    EXPECT_LT(Time().RealTime(), 10) << "the options have waited for the hub's timer";
    EXPECT_EQ(facebook->CountCalls("GET /me?"), 1) << "there are two services";
    const int first = MyId();
    device = "second";
    Restart();
    EXPECT_EQ(MyId(), first);
    EXPECT_TRUE(FriendsBoardShows("Sandpiper"));

    // The button has outlived the start screen and the ratings.
    const Ref<WndScreenController> sign = FindFirst<WndScreenController>(Inactive::Skip);
    ASSERT_TRUE(sign);
    // The first press changes the mode and the second changes it back, so both directions are
    // tested and the picture is taken in the mode that was there at first.
    for (int presses = 0; presses < 2; ++presses)
    {
        const bool wasFullScreen = Screen::IsFullScreen();
        Click(*sign->Here().Find("Button"));
        Settle();
        EXPECT_NE(Screen::IsFullScreen(), wasFullScreen);
    }
    Picture("portal-facebook");
}

TEST_F(PortalTest, TheMailRuPortalLinksNoNetworkButAnAddress)
{
    Host(portals[2]);
    // Facebook's library is present, so its missing line below is due to the portal and not to a
    // library that isn't there. Here the lambda holds the fake by value and keeps it alive.
    installPlatform = [bindPage = installPlatform, facebook = New<FakeFacebookSdk>()](Binder& bind) {
        bindPage(bind);
        bind.Contract<IFacebookSdk>().FromInstance(facebook);
    };
    // Joins the visible, non-empty texts in their order, so one comparison checks the wording, the
    // sequence and that nothing else is shown.
    auto lineTexts = [&] {
        std::vector<std::string> texts;
        for (const Ref<Text>& text : View(KELWindow::Social).Here().Find("Lines")->AllBelow<Text>(Inactive::Skip))
            if (!text->Content().empty())
                texts.push_back(text->Content());
        return Join(texts, "|");
    };
    Restart();
    Use(KELWindow::PanelTop, "StatPlace/Stat");
    EXPECT_FALSE(View(KELWindow::Stat, "Page/Post").IsOpened());
    Escape();
    OpenSocialWindow();
    Picture("portal-social");
    EXPECT_EQ(lineTexts(), "Our page on Facebook|Join|E-mail|Link");
    UseLine("UI_Social_Mail");
    // After the registration the line shows the address, and its button offers a change where it
    // offered a link.
    Register("kestrel@example.org");
    EXPECT_EQ(lineTexts(), "Our page on Facebook|Join|E-mail|kestrel@example.org|Change");

    // Our server confirms an address at once; one that sends mail would not.
    Service<IProfile>().ApplyProfileChanges(
        Json::Object({{"Email", "kestrel@example.org"}, {"EmailConfirmed", false}}));
    // The window is closed and opened again to read the changed profile. The request for
    // confirmation then takes the place of the address.
    Escape();
    OpenSocialWindow();
    Picture("portal-social-unconfirmed");
    EXPECT_EQ(lineTexts(), "Our page on Facebook|Join|E-mail|Requires confirmation|Change");
    Escape();
    NIMBOManager::Layout(VNPage::SocialCapWebGL);
    Settle();
    EXPECT_EQ(VisibleTexts(KELWindow::SocialCapWebGL), Texts({"UI_Social_Heading", "UI_Social_HintOfPlatform"}));
}

TEST_F(PortalTest, ASilentPageDelaysTheGameButDoesNotStopIt)
{
    Host(portals[2]);
    // Cleared after Host, which has just filled in the answers. The start has to get through
    // although the page never replies, and leaves the player without a login to the portal.
    page->answers.clear();
    Restart();
    EXPECT_FALSE(Hub().IsLoggedIn());
}
