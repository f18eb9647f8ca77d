#include "engine/inject/Binder.h"
#include "engine/input/Pointer.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/TextLayout.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/IDataHandler.h"
#include "game/interfaces/social/IMailRuData.h"
#include "game/interfaces/social/ISteamData.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/VNPage.h"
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
    void SetUp() override
    {
        locale = GetParam() + std::string(".UTF-8");
        StartServer();
        Restart();
    }
    void Picture(const std::string& name) { RoadTest::Picture(name + "-" + GetParam()); }
    void Escape()
    {
        Press(Key::Esc);
        Settle();
    }
    void Register(const std::string& address)
    {
        for (const auto& [field, text] : {std::pair("Address", address), {"Password", "tumbleweed"}})
        {
            Click(*View(KELWindow::Mail).Here().Find("Form/Mail/" + std::string(field) + "/Field"));
            Type(text);
            Run(0.3);
        }
        UseKey(KELWindow::Mail, "UI_OK");
        UseKey(KELWindow::MessageBox, "UI_OK");
    }
    static std::vector<std::string> Texts(std::vector<std::string> keys)
    {
        for (std::string& key : keys)
            key = KELGUI::Localize(key);
        return keys;
    }
};

class PlatformRecordsTest : public SocialRoadTest
{
};
}

TEST_P(SocialWindowsTest, ADesktopIsOfferedTheEMailAccountOnly)
{
    EXPECT_LT(Time().RealTime(), 10) << "the options have waited for the hub's timer";
    EXPECT_FALSE(ShowsText(KELWindow::Hangar, KELGUI::Localize("UI_Facebook2")));
    EXPECT_FALSE(FindFirst<WndScreenController>(Inactive::Skip)) << "the full-screen button is for browser builds";
    OpenSocialWindow();
    Picture("social");
    EXPECT_EQ(VisibleTexts(KELWindow::Social),
        Texts({"UI_Social_Heading", "UI_Social_Hint", "UI_Social_Mail", "UI_LinkSocial"}));
    UseLine("UI_Social_Mail");
    Picture("social-mail");
    Escape();
    UseLine("UI_Social_Mail");
    Register("kestrel@example.org");
    EXPECT_EQ(VisibleTexts(KELWindow::Social),
        Texts({"UI_Social_Heading", "UI_Social_Hint", "UI_Social_Mail", "kestrel@example.org"}));
    Picture("social-linked");
    Escape();
    EXPECT_FALSE(IsOpen(KELWindow::Social) || IsOpen(KELWindow::Background));

    Click(View(KELWindow::PanelTop, "Balances/OtherPlace/Other"));
    Settle();
    UseKey(KELWindow::PanelTop, "UI_Page_Settings");
    Run(1);   // its lines appear one by one
    PointAt(View(KELWindow::Settings).Here());
    Pointer::Turn(-10);
    Settle();
    UseKey(KELWindow::Settings, "UI_SaveAccount");
    EXPECT_TRUE(ShowsText(KELWindow::Social, "kestrel@example.org"));
    Escape();
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, KELGUI::Localize("UI_Page_Settings")));
    EXPECT_TRUE(View(KELWindow::Settings).Here().IsActive());
}

TEST_P(SocialWindowsTest, TheWindowsOfABrowserBuildLeadOnAndBack)
{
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
    const std::string longest = "<b>Почта</b>" + std::string(225, 'W') + "@example.org";   // 254 bytes
    Register(longest);
    EXPECT_TRUE(ShowsText(KELWindow::SocialCapWebGL, EscapeMarkup(longest)));
    EXPECT_FALSE(View(KELWindow::SocialCapWebGL, "Line/Button").Here().IsActive());
    Picture("browser-social-linked");
    Click(View(KELWindow::SocialCapWebGL, "Back"));
    EXPECT_TRUE(RunUntilClosed(KELWindow::SocialCapWebGL, 1));
}

INSTANTIATE_TEST_SUITE_P(Languages, SocialWindowsTest, testing::Values("en_GB", "ru_RU"),
    [](const auto& info) { return std::string(info.param); });

TEST_F(PlatformRecordsTest, VksHelpersWorkWithoutItsPlugin)
{
    Write("resources/Prompt.object.json",
        R"({ "rect": {}, "VKAuth": { "CBButtons": ["Cobaltine"], "MXButtons": ["Meridex"] },
        "children": [{ "name": "Cobaltine", "active": false }, { "name": "Meridex", "active": false }] })");
    StartServer();
    Restart();
    Vkontakte::VkMessageHandler& handler = Vkontakte::VkMessageHandler::Instance();
    std::string heard;
    handler.AuthorizationFinished.Add(&handler, [&](std::string result) { heard = result; });
    Vkontakte::VKSdk::Instance().LoginSucceed.Add(&handler, [&] { heard += " and login"; });
    Expect("authorizationResult: ");
    WebTools::Receive("VkMessageHandler", "OnAuthorizationFinished", "token");
    Vkontakte::VKSdk::Instance().Login();
    EXPECT_EQ(heard, "token and login");
    EXPECT_FALSE(Hub().IsLoggedIn()) << "a desktop has no VK to log in to";

    SceneObject& prompt =
        *Services::Project().Create("Prompt", {.parent = Services::Project().Get<IUI>()->Canvas()->Here()});
    VKAuth& auth = *VKAuth::Instance();
    auth.EnableButtons(true);
    EXPECT_FALSE(prompt.Find("Cobaltine")->IsActive() || prompt.Find("Meridex")->IsActive())
        << "buttons of another product";
    int presses = 0;
    auth.Button("Log in");
    World::Current().AtFrameStart().Add(&auth, [&] { presses += auth.Button("Log in"); });
    Click(*prompt.Find("Log in"));
    Run(0.2);
    EXPECT_EQ(presses, 1);
    StopGame();
}

TEST_F(PlatformRecordsTest, ALaunchersIdFindsThePlayerOnAnotherDevice)
{
    Write("resources/MailRu.object.json", R"({ "MailRuUserData": { "userId": "7001", "token": "hush" } })");
    Write("resources/Steam.object.json", R"({ "SteamUserData": { "userId": "7001" } })");
    RecordAllLogs();
    StartServer();
    for (const char* field : {"steamId", "mailruGCId"})
    {
        TestClient elsewhere = NewClient();
        elsewhere.Common = {{field, "7001"}};
        elsewhere.Enter();
        elsewhere.Ask("/data/ChangeNickName", {{"nick", field}});
        installPlatform = [isSteam = field == std::string("steamId")](Binder& bind) {
            if (isSteam)
                bind.Contract<ISteamData>().FromTemplate("Steam");
            else
                bind.Contract<IMailRuData>().FromTemplate("MailRu");
        };
        device = field;
        Restart();
        EXPECT_TRUE(ShowsText(KELWindow::PanelTop, field));
    }
    EXPECT_EQ(LogLineWith("hush"), "");

    IDataHandler& server = *Services::Project().Get<IDataHandler>();
    Expect("answer doesn't have URL");
    for (const char* answer : {"{}", R"({"url":"https://pay.example/1"})"})
        server.Event(Message::DataResponse, {DataKey::BuyProductForCashGC, true, JsonPrefs::Parse(answer)});
    EXPECT_EQ(OpenedAddress(), "https://pay.example/1");
}
