/*
 * Drives the social networks of a mobile build against fakes of their libraries, from login and
 * linking to posts, group rewards, payments and logout. A test first sets the answers and flags of
 * a fake, then starts the game, acts through the windows or through the hub's current service, and
 * at last reads the calls that the fake has recorded. The fakes belong to the fixture and outlive
 * a Restart, so a library can remember a login from one start to the next. What a start reads must
 * therefore be set before it.
 */
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Binder.h"
#include "game/economy/bank/payments/IapPayment.h"
#include "game/interfaces/chat/Player.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/interfaces/social/AnaliticTypeEvent.h"
#include "game/interfaces/social/SocialPrice.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/social/facebook/Facebook.h"
#include "game/social/facebook/FacebookManager.h"
#include "game/social/hub/SocialNetworkGroup.h"
#include "game/social/ok/OkMobile.h"
#include "game/social/vk/FriendToInvite.h"
#include "game/social/vk/VkApi.h"
#include "game/social/windows/SettingsSocialGroupItemView.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/fakes/social/FakeFacebookSdk.h"
#include "tests/fakes/social/FakeOkSdk.h"
#include "tests/fakes/social/FakeVk.h"
#include "tests/game/social/SocialRoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// A mobile build: all three libraries are there.
class MobileNetworkTest : public SocialRoadTest
{
protected:
    MobileNetworkTest()
    {
        // VK's methods are called at an address from the settings, so binding the fake isn't
        // enough and the address must lead to it too. The member vk already exists here, since
        // members are made before the constructor's body runs.
        EditContent("resources/SocialNetworksSettings/SocialSites.asset.json",
            [&](Json& sites) { sites.At("SocialSites").Set("vkApi", vk->ApiUrl()); });
        // Only stored here and run when the game starts. It binds the fixture's own objects, so a
        // restarted game meets the same fakes with their flags and recorded calls.
        installPlatform = [this](Binder& bind) {
            bind.Contract<IJavaBridge>().FromInstance(vk);
            bind.Contract<IOkSdk>().FromInstance(ok);
            bind.Contract<IFacebookSdk>().FromInstance(facebook);
        };
    }
    // T must be the class of the service now in use, because the result of the cast is
    // dereferenced at once.
    template<class T> static T& NetworkAs() { return *Ref<ISocialService>(Network()).As<T>(); }

    Ref<FakeVk> vk = New<FakeVk>();
    Ref<FakeOkSdk> ok = New<FakeOkSdk>();
    Ref<FakeFacebookSdk> facebook = New<FakeFacebookSdk>();
};

// Runs its test once for each language. The parameter is a locale without its encoding, such as
// ru_RU.
class VkSheetsTest : public MobileNetworkTest, public testing::WithParamInterface<const char*>
{
protected:
    // Set in the constructor, so the locale is in place before anything starts. For example, en_GB
    // becomes en_GB.UTF-8.
    VkSheetsTest() { locale = GetParam() + std::string(".UTF-8"); }
    // Hides the inherited method to keep the pictures of the two languages apart:
    // social-invitations becomes social-invitations-ru_RU.
    void Picture(const std::string& name) { RoadTest::Picture(name + "-" + GetParam()); }
};

// Runs the same login for each network. The parameter selects the fake, the button and the
// expectations.
class MobileLoginTest : public MobileNetworkTest, public testing::WithParamInterface<SocialPlatform>
{
protected:
    // Odnoklassniki is what remains after the other two, so a network added to the suite needs a
    // branch here. The cast gives both sides of the conditional one type, as the fakes are of
    // different classes.
    NetworkScript& Script()
    {
        if (GetParam() == SocialPlatform::Vkontakte)
            return *vk;
        return GetParam() == SocialPlatform::Facebook ? static_cast<NetworkScript&>(*facebook) : *ok;
    }
    void ClickLogin()
    {
        Click(View(KELWindow::Login, "Networks/Row/" + NameOf(GetParam())));
        Run(1);
    }
    /// The library lets the player in, but the network fails to say who he is.
    void FailToLoadTheUser()
    {
        const bool isVk = GetParam() == SocialPlatform::Vkontakte;
        // A reference to the scripted answer, so the error stands in for one login and the good
        // answer is back for the next. The networks ask for the user by different calls, and only
        // VK's failure is expected in the log.
        std::string& answer = Script().answers[isVk ? "users.get" : "GET /me?"];
        const std::string good = std::exchange(answer, R"({"error":{"error_code":5}})");
        if (isVk)
            Expect("me == NULL");
        ClickLogin();
        answer = good;
    }
};
}

TEST_P(MobileLoginTest, TheLoginLinksThePlayerAndBringsHisFriends)
{
    // Facebook keeps the default locale, so the suite sees the game's language both follow a
    // Russian locale and stay away from Russian.
    if (GetParam() != SocialPlatform::Facebook)
        locale = "ru_RU.UTF-8";
    // Recording begins before the server and the game start, so the search for the token further
    // down covers the whole run.
    RecordAllLogs();
    // A player without a nickname is met by the login window, which this test needs.
    SetStartValue("NickEntered", false);
    StartWithFriend(Lower(NameOf(GetParam())));
    StartGame();
    PassStartScreen();
    ASSERT_TRUE(RunUntilOpen(KELWindow::Login));
    EXPECT_LT(Time().RealTime(), 10) << "the options have waited for the hub's timer";
    Settle();
    Picture("login-networks-" + NameOf(GetParam()));

    // Two failures come before the success: a login that isn't granted, then one whose user can't
    // be loaded. Neither may count as a login or close the window.
    Script().grantsLogin = false;
    ClickLogin();
    Script().grantsLogin = true;
    if (GetParam() != SocialPlatform::Odnoklassniki)   // its library has no such failure
        FailToLoadTheUser();
    EXPECT_FALSE(Hub().IsLoggedIn());
    ASSERT_TRUE(IsOpen(KELWindow::Login));

    ClickLogin();
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot, 2));
    EXPECT_EQ(Hub().Platform(), GetParam());
    EXPECT_EQ(Network().Player()->Social->FirstName, "Vera");
    EXPECT_EQ(Service<ILocalization>().CurrentLanguage() == SystemLanguage::Russian, locale.starts_with("ru"));
    // On the second device only the login remembered by the fake leads to the account, so an equal
    // number there proves that the network has been linked to it.
    const int first = MyId();

    device = "second";   // on which the library remembers the login
    Restart();
    EXPECT_EQ(MyId(), first);
    EXPECT_TRUE(FriendsBoardShows("Sandpiper"));
    EXPECT_EQ(LogLineWith("vk-secret"), "");

    // The statistics offer to post a screenshot, except to Facebook.
    if (GetParam() == SocialPlatform::Facebook)
    {
        Use(KELWindow::PanelTop, "StatPlace/Stat");
        EXPECT_FALSE(View(KELWindow::Stat, "Page/Post").IsOpened());
        return;
    }
    PostFromStatistics();
    EXPECT_EQ(vk->CountCalls("ShowShareDialog"), GetParam() == SocialPlatform::Vkontakte ? 1 : 0);
    // A post to Odnoklassniki consists of two items, so one post makes a size of 2.
    EXPECT_EQ(ok->published.size(), GetParam() == SocialPlatform::Odnoklassniki ? 2u : 0u);
}

INSTANTIATE_TEST_SUITE_P(Networks, MobileLoginTest,
    testing::Values(SocialPlatform::Vkontakte, SocialPlatform::Facebook, SocialPlatform::Odnoklassniki),
    [](const auto& info) { return NameOf(info.param); });

TEST_F(MobileNetworkTest, VkPaysForJoiningItsGroupAndCanBeUnlinked)
{
    locale = "ru_RU.UTF-8";
    StartServer();
    Restart();
    const int64_t gold = Gold();
    EXPECT_TRUE(ShowsText(KELWindow::Hangar, KELGUI::Localize("UI_Facebook2") + " 50"));
    Picture("social-tile");
    OpenSocialWindow();
    UseLine("UI_Social_Mail");   // the way back from the form must not enable the reward
    Press(Key::Esc);
    Settle();
    Picture("social-networks-ru");
    // The page hasn't been joined yet, so taking the reward must leave the gold as it is.
    UseKey(KELWindow::Social, "UI_Take");
    EXPECT_EQ(Gold(), gold);

    UseLine("UI_Social_Vkontakte");
    // The comparison is exact, so the version and the token from the login must both be in the
    // call.
    EXPECT_EQ(vk->LastCall("friends.getAppUsers"), "friends.getAppUsers v=5.21 access_token=vk-secret");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot, 2));
    // Linking has led back to the hangar, so the window has to be opened again.
    OpenSocialWindow();
    UseLine("UI_Social_JoinGame_Title_1");
    EXPECT_EQ(OpenedAddress(), "https://vk.example.invalid/11");
    // The reward can be taken once the player is back from the browser. It is 50, the number shown
    // on the hangar's tile.
    ReturnFromBrowser();
    Picture("social-linked-ru");
    UseKey(KELWindow::Social, "UI_Take");
    EXPECT_EQ(Gold(), gold + 50);
    UseLine("UI_Social_Mail");
    Press(Key::Esc);
    Settle();
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, KELGUI::Localize("UI_Page_Social")));
    Picture("social-rewarded-ru");

    // The line that linked the network now unlinks it: the library is logged out, the login data
    // is empty and the game goes back to the hangar.
    UseLine("UI_Social_Vkontakte");
    EXPECT_FALSE(vk->isLoggedIn);
    EXPECT_TRUE(Network().GetAuthParams().IsEmpty());
    EXPECT_TRUE(RunUntil([] { return IsOpen(KELWindow::Hangar) && !IsOpen(KELWindow::Social); }));
}

TEST_F(MobileNetworkTest, PostingWithoutANetworkLeadsToLinkingFacebook)
{
    Begin();
    PostFromStatistics();
    UseLine("UI_Social_Facebook");
    EXPECT_TRUE(Hub().PlatformFacebook());
    UseLine("UI_Social_JoinGame_Title_0");
    EXPECT_EQ(OpenedAddress(), "https://facebook.example.invalid/22");
    ReturnFromBrowser();
    EXPECT_TRUE(Hub().SocialJoined());
    UseKey(KELWindow::Social, "UI_Take");
    // With the automatic login switched on, the logout on the next line must also keep the hangar
    // from using it. The second of running gives the hangar time to try.
    FacebookManager::EnableAutologin();   // as the first start with a login does
    UseLine("UI_Social_Facebook");
    EXPECT_TRUE(RunUntil([] { return IsOpen(KELWindow::Hangar) && !IsOpen(KELWindow::Social); }));
    Run(1);
    EXPECT_FALSE(facebook->isLoggedIn || Hub().IsLoggedIn()) << "the hangar has logged in again";
}

TEST_F(MobileNetworkTest, ABuildForSteamOffersNoNetworkAndNoLine)
{
    SetStartValue("NickEntered", false);
    BuildForSteam();
    StartServer();
    StartGame();
    PassStartScreen();
    ASSERT_TRUE(RunUntilOpen(KELWindow::Login));
    Settle();
    Picture("steam-login");
    // Facebook's library is there, so its missing line in the window can only be due to the build
    // for Steam.
    ASSERT_TRUE(Hub().IsAvailable(SocialPlatform::Facebook));
    EXPECT_FALSE(ShowsText(KELWindow::Login, "Facebook"));
    EXPECT_TRUE(ShowsText(KELWindow::Login, KELGUI::Localize("UI_UseEmail")));
    UseKey(KELWindow::Login, "UI_Later");
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    Settle();

    OpenSocialWindow();
    Picture("steam-social");
    // The windows are compared with this whole list, so any further visible text, such as the line
    // of a network, fails the test.
    const std::vector<std::string> posterOnly = Texts({"UI_Social_Heading", "UI_Social_HintOfPlatform"});
    EXPECT_EQ(VisibleTexts(KELWindow::Social), posterOnly);
    Escape();
    Use(KELWindow::PanelTop, "StatPlace/Stat");
    EXPECT_FALSE(View(KELWindow::Stat, "Page/Post").IsOpened());
    Escape();
    NIMBOManager::Layout(VNPage::SocialCapWebGL);
    Settle();
    EXPECT_EQ(VisibleTexts(KELWindow::SocialCapWebGL), posterOnly);
}

TEST_P(VkSheetsTest, VkInvitesPostsAndChecksTheMembership)
{
    // The library already has a login, so the start signs in by itself and no window has to be
    // used.
    vk->isLoggedIn = true;
    // The count of 900 is larger than the three friends listed, and the rows must follow the list.
    // The second name has markup in it and Cyrillic letters.
    vk->answers["apps.getFriendsList"] =
        R"({"response":{"count":900,"items":[{"id":1,"first_name":"Ada","last_name":"L"},
        {"id":2,"first_name":"<b>Борис</b>","last_name":"Г"},{"id":3,"first_name":"Cy","last_name":"Twombly"}]}})";
    // This error carries an address, which the game must open in the browser when the invitation
    // is sent.
    vk->answers["apps.sendRequest"] = R"({"error":{"error_code":17,"redirect_uri":"https://vk.example/check"}})";
    vk->answers["groups.getById"] = R"({"response":[{"gid":11,"name":"Drivers","screen_name":"d","is_member":0}]})";
    StartServer();
    Restart();
    OpenSocialWindow();
    // Asked for twice in a row, the friends must still be listed once: 3 rows, not 6.
    Network().InviteFriend();
    Network().InviteFriend();
    Settle();
    Picture("social-invitations");
    const auto rows = View(KELWindow::Social).Here().AllBelow<FriendToInvite>(Inactive::Skip);
    ASSERT_EQ(rows.size(), 3u);
    // The rows keep the order of the answer, so row 1 is the friend with id 2, who appears as
    // user_id=2 in the request.
    Click(*rows[1]->Here().Find("Invite"));
    EXPECT_EQ(OpenedAddress(), "https://vk.example/check");
    const bool isEnglish = locale.starts_with("en");
    // The text is URL-encoded: the space after Come becomes a plus, and %D0 is the first UTF-8
    // byte of a Cyrillic letter.
    EXPECT_TRUE(vk->LastCall("apps.sendRequest")
                    .starts_with(std::string("apps.sendRequest user_id=2 text=") + (isEnglish ? "Come+" : "%D0")));
    UseKey(KELWindow::Social, "UI_OK");
    EXPECT_FALSE(ShowsText(KELWindow::Social, "Ada"));

    Network().PostNewLevelToWall();
    const std::string levelText = isEnglish ? "level 4 in Dustline!" : "4-й уровень в Dustline!";
    // A share has either a ready picture or its own. Here the second field is empty and the third
    // is l4. The later post of "png" has cG5n, its Base64 form, in the second field and nothing in
    // the third.
    EXPECT_NE(vk->LastCall("ShowShareDialog").find(levelText + ", , l4, Dustline, https://vk."), std::string::npos);
    // Without a picture for the achievement no dialog opens, so the count of 2 comes from the
    // level and from the post after this.
    Network().PostAchievement(AchievementId::ReachedLevel3, "has no picture");
    Network().Post("look", "png");
    EXPECT_EQ(vk->CountCalls("ShowShareDialog"), 2);
    EXPECT_TRUE(vk->LastCall("ShowShareDialog").starts_with("ShowShareDialog [look, cG5n, , "));

    // The plugin reports a share's outcome also when nobody waits for it
    std::vector<std::string> outcomes;
    Vkontakte::VKShareDialogListener& share = *vk->shareListener;
    share.onVkShareComplete(41);
    share.onVkShareCancel();
    share.OnComplete = [&](int postId) { outcomes.push_back(std::to_string(postId)); };
    share.OnCancel = [&] { outcomes.push_back("cancelled"); };
    // Only this pair is recorded. The 41 and the cancellation before it came while no callbacks
    // were set, and had to pass without effect.
    share.onVkShareComplete(42);
    share.onVkShareCancel();
    EXPECT_EQ(outcomes, (std::vector<std::string>{"42", "cancelled"}));

    // Methods of VK's API and a listener that the service doesn't use itself
    using namespace Vkontakte;
    // All three requests are made before the loop begins, so they are under way together while the
    // first is awaited.
    for (const VkRequest& request : {VkApi::Friends().GetOnline(), VkApi::Groups().IsMember({{"group_id", "11"}}),
             VkApi::Groups().Join({{"group_id", "11"}})})
        EXPECT_TRUE(RunUntil([&] { return request.IsDone(); }, 1));
    for (const char* call : {"friends.getOnline v=5.21", "groups.isMember group_id=11", "groups.join group_id=11"})
        EXPECT_EQ(vk->CountCalls(call), 1) << call;
    bool isVkUser = false;
    New<VkCheckUserInstallListener>([&](bool answer) { isVkUser = answer; })->onUserState(true);
    EXPECT_TRUE(isVkUser);

    for (bool isMember : {false, true})
    {
        // An entry without is_member means that the player is not a member.
        vk->answers["groups.getById"] = isMember ? R"({"response":[{"is_member":1}]})" : R"({"response":[{}]})";
        Network().JoinGroup("");
        EXPECT_EQ(OpenedAddress(), "https://vk.example.invalid/dustline");
        ReturnFromBrowser();
        EXPECT_EQ(Hub().SocialJoined(), isMember);
    }

    // The group as a line of the settings
    const Ref<SocialNetworkGroup> group = Network().AllSocialGroups().at(0);
    // The line is added to the social window that is still open, and Initialize ties it to the
    // group.
    Ref<KELController> line =
        KELGUI::GetWindowController(KELWindow::Social)->AddChild(Resources::Load<Template>("UI/Social/Group"));
    line.As<SettingsSocialGroupItemView>()->Initialize(group);
    Run(0.5);
    Picture("social-group-line");
    Click(*line->Here().Find("Join"));
    // Being told of the membership changes the line's button from joining to visiting. The address
    // opened then ends in d, the screen_name that the network gave at the start.
    group->Joined("11");
    Run(0.5);
    UseKey(KELWindow::Social, "UI_Social_VisitGroup");
    EXPECT_EQ(OpenedAddress(), "https://vk.example.invalid/d");
}

INSTANTIATE_TEST_SUITE_P(Languages, VkSheetsTest, testing::Values("en_GB", "ru_RU"),
    [](const auto& info) { return std::string(info.param); });

TEST_F(MobileNetworkTest, OdnoklassnikiLogsInItsCataloguesPlayerAndShowsItsDialogs)
{
    ok->answers["sdk.getInstallSource"] = "1";
    // A blocked member is not a member of the group, yet the hub's joined state still becomes true
    // after UpdateSocialActivity.
    ok->answers["group.getUserGroupsByIds group_id=33"] = R"([{"status":"BLOCKED"}])";
    StartServer();
    Restart();
    ASSERT_TRUE(Hub().PlatformOdnoklassniki());
    EXPECT_EQ(ok->CountCalls("sdk.reportStats"), 1);
    EXPECT_FALSE(Network().AllSocialGroups().at(0)->IsMember());
    Network().UpdateSocialActivity();
    EXPECT_TRUE(RunUntil([] { return Hub().SocialJoined(); }, 1));

    Network().PostAchievement(AchievementId::ReachedLevel2, "done");
    EXPECT_EQ(std::get<IOkSdk::AppItem>(ok->published.at(1)).imageUrl,
        "https://pictures.example/achievements/ReachedLevel2.png");
    OpenSocialWindow();
    EXPECT_FALSE(IsOpen(KELWindow::Social)) << "a click has passed the dialog";
    // An open dialog keeps clicks from the game, so each one is ended before the next step.
    ok->endDialog();
    Network().InviteFriend();
    EXPECT_EQ(ok->CountCalls("invite Come "), 1);
    ok->endDialog();
    Network().PostNewLevelToWall();
    // The list holds the items of the latest post only, so place 1 is now the level and no longer
    // the achievement.
    EXPECT_EQ(std::get<IOkSdk::AppItem>(ok->published.at(1)).imageMark, "level/4");
    ok->endDialog();
    OpenSocialWindow();
    EXPECT_TRUE(IsOpen(KELWindow::Social));
    Network().JoinGroup("");
    EXPECT_TRUE(OpenedAddress().starts_with("https://ok.example.invalid/group/"));

    IapPayment payment;
    payment.product.localizedPriceString = "99";
    payment.product.isoCurrencyCode = "RUB";
    // The first receipt has an object under json, the second the same object written as a string,
    // and the third can't be read. The first two give the order A and the third reports nothing,
    // hence 2 in both counts.
    for (const char* receipt : {R"({"json":{"orderId":"A"}})", R"({"json":"{\"orderId\":\"A\"}"})", "broken"})
    {
        payment.product.receipt = receipt;
        NetworkAs<SocialNetworks::OkMobile>().HandlePurchase(payment);
    }
    EXPECT_EQ(ok->CountCalls("sdk.reportPayment trx_id=A amount=99 currency=RUB"), 2);
    EXPECT_EQ(ok->CountCalls("sdk.reportPayment"), 2);

    // The token counts as expired from now on. One refresh falls within 59 seconds and a second by
    // 62, so the attempts are about a minute apart.
    ok->tokenExpiry = {};
    Run(59, 0.5);
    EXPECT_EQ(ok->CountCalls("refresh"), 1);
    Run(3, 0.5);
    EXPECT_EQ(ok->CountCalls("refresh"), 2);

    // Without the permission neither the invitation nor the post may reach the library. The count
    // of 1 is the invitation made earlier, and the list is cleared so that old items don't hide a
    // new one.
    ok->answers["users.hasAppPermission"] = "false";
    ok->published.clear();
    Network().Login();
    Run(1);
    Network().InviteFriend();
    Network().Post("look", SmallPng());
    EXPECT_EQ(ok->CountCalls("invite"), 1);
    EXPECT_TRUE(ok->published.empty());

    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot, 2));
    Settle();
    OpenSocialWindow();
    UseLine("UI_Social_Odnoklassniki");
    EXPECT_FALSE(ok->isLoggedIn || Hub().IsLoggedIn());
}

TEST_F(MobileNetworkTest, FacebookPostsTheScoreSharesAndCreditsNoPayment)
{
    using SocialNetworks::Facebook;
    facebook->isLoggedIn = true;
    facebook->permissions = {"public_profile"};
    facebook->answers["GET /me/likes/22"] = R"({"data":[{}]})";
    facebook->answers["GET me/permissions"] = R"({"data":[{"permission":"email","status":"declined"}]})";
    // One library that fails to start must leave Facebook working.
    ok->initializes = false;
    StartServer();
    Restart();
    EXPECT_FALSE(Hub().IsAvailable(SocialPlatform::Odnoklassniki));
    EXPECT_EQ(facebook->CountCalls("login"), 1) << "the remembered token lacks a permission";
    EXPECT_EQ(facebook->CountCalls("publish"), 1);
    // The score is the experience that the server holds, so it is read from there and not written
    // as a number.
    EXPECT_EQ(facebook->LastCall("POST"), "POST /me/scores score=" + Me().Profile()["Experience"].NumberText());
    OpenSocialWindow();
    Picture("social-facebook");

    Network().JoinGroup("22");
    EXPECT_EQ(OpenedAddress(), "https://facebook.example.invalid/22");
    ReturnFromBrowser();
    EXPECT_TRUE(Hub().SocialJoined());
    std::vector<bool> listed;
    // The network lists the e-mail permission as declined, so asking for granted gives false and
    // for declined gives true. The callbacks arrive while the game runs on, so the results are
    // compared only after that.
    for (const char* status : {"granted", "declined"})
        FacebookManager::CheckPermission({"email", status}, [&](bool isListed) { listed.push_back(isListed); });
    KELGUI::Event(KELEvent::PlatformScreenshotPost, {KELWindow::Stat});
    Run(1);
    EXPECT_EQ(listed, (std::vector{false, true}));
    EXPECT_EQ(facebook->LastCall("share"), "share https://apps.facebook.example.invalid/dustline");
    EXPECT_FALSE(IsOpen(KELWindow::Locker));

    const int64_t gold = Gold();
    EXPECT_EQ(Network().GetPriceById("gold_small")->PriceString, "UI_FBCurrency30");
    // The library calls the payment a success, but the server's check of it fails, so no gold may
    // be added.
    const Facebook::PaymentResult paid({.text = R"({"payment_id":1,"signed_request":"s"})"}, "gold_small");
    EXPECT_TRUE(paid.IsOk());
    Expect("/billing/fb/check failed");
    NetworkAs<Facebook>().PaymentCallback(paid);
    Run(0.5);
    EXPECT_EQ(Gold(), gold);
    Network().SendAnalitic({AnaliticTypeEvent::Purchase, "gold_small", "USD", 0.5});
    EXPECT_EQ(facebook->LastCall("purchase"), "purchase 0.5 USD mygame_packagename=gold_small");
}

TEST_F(MobileNetworkTest, FacebookGivesUpOnScoresAndLeavesWhenAPermissionIsRevoked)
{
    SetStartValue("IsSocialActivated", true);
    // The scores are answered with an error each time, and after five attempts the game must stop
    // asking.
    facebook->answers["GET /app/scores"] = R"({"error":{}})";
    // The library still holds publish_actions, but the network says it was declined. The network's
    // word counts and ends the login.
    facebook->answers["GET /me/permissions"] = R"({"data":[{"permission":"publish_actions","status":"declined"}]})";
    facebook->permissions.push_back("publish_actions");
    facebook->isLoggedIn = true;
    StartServer();
    Restart();
    EXPECT_EQ(facebook->CountCalls("GET /app/scores"), 5);
    EXPECT_FALSE(facebook->isLoggedIn);

    // The automatic login asks until the player has cancelled it once.
    FacebookManager::EnableAutologin();
    // The count of 1 spans both starts: the first had a login and didn't ask, the second asks and
    // is refused, which switches the automatic login off.
    facebook->grantsLogin = false;
    Restart();
    EXPECT_EQ(facebook->CountCalls("login"), 1);
    EXPECT_FALSE(FacebookManager::IsAutologinUse());
}

TEST_F(MobileNetworkTest, AFacebookLoginInABattleChecksThePageAtTheNextOptions)
{
    facebook->answers["GET /me/likes/22"] = R"({"data":[{}]})";
    SetBots(1);
    EnterBattle();
    // The login is started by the event, since the battle has no window for it. The battle must go
    // on without a lock or a change of window.
    KELGUI::Event(KELEvent::PlatformLogin, {TypeExternalPlatform::Facebook});
    ASSERT_TRUE(RunUntil([] { return Hub().PlatformFacebook(); }, 1));
    Run(1);
    EXPECT_TRUE(Battle().BattleStarted() && !Battle().BattleEnded());
    EXPECT_FALSE(IsOpen(KELWindow::Locker) || IsOpen(KELWindow::PanelBot));

    QuitBattle();
    ReturnToHangar();
    EXPECT_EQ(facebook->CountCalls("GET /me/likes"), 0);
    // Being back in the hangar hasn't asked for the page yet. The arrival of the server's data is
    // what sets off the check, and it is imitated here by a local event.
    Dispatcher::SendLocalEvent(EventId::ServerDataReceived, EventInfo_SimpleEvent());
    Run(0.1);
    EXPECT_EQ(facebook->CountCalls("GET /me/likes/22"), 1);
    EXPECT_TRUE(Network().AllSocialGroups().at(0)->IsMember());
    const int first = MyId();
    device = "second";
    Restart();
    EXPECT_EQ(MyId(), first);
}
