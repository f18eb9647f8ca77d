/*
 * Gives tests of the whole game short steps for the social windows. The constructor and
 * BuildForSteam change options and bindings and so belong before the start, while the other steps
 * click, type or let game time run. Clicks go by localized text where possible, and most steps
 * assume that the window they name is already open.
 */
#include "tests/game/social/SocialRoadTest.h"

#include "engine/base/App.h"
#include "engine/render/Texture.h"
#include "engine/scene/inject/Binder.h"
#include "engine/scene/inject/Services.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/ISteamData.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/social/windows/ItemSocial.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;
using namespace KV;

SocialRoadTest::SocialRoadTest()
{
    EditTable("options", [](Json& options) {
        options.Set("SocialSettings", *Json::Parse(R"({
            "groups": { "vk": "11", "fb": "22", "ok": "33" }, "prices": { "gold_small": 30 },
            "vkImages": { "levels": ["l1", "l2", "l3", "l4"], "achievements": { "ReachedLevel2": "a2" } } })"));
    });
}

void SocialRoadTest::StartWithFriend(const std::string& network)
{
    StartServer();
    // Index 0 is Sandpiper only if no other player was added before.
    others.push_back(OtherPlayer("Sandpiper"));
    others[0].Common = {{network, "7002"}};
    others[0].Profile();
}

void SocialRoadTest::BuildForSteam()
{
    Write("resources/Steam.object.json", R"({ "SteamUserData": { "userId": "7001" } })");
    // The capture copies the earlier installer before the assignment replaces it, so its bindings
    // are kept and Steam's come on top. The earlier one may be empty, and calling an empty
    // function would throw.
    installPlatform = [bindOthers = installPlatform](Binder& bind) {
        if (bindOthers)
            bindOthers(bind);
        bind.Contract<ISteamData>().FromTemplate("Steam");
    };
}

void SocialRoadTest::UseKey(KELWindow window, const std::string& key) { UseText(window, KELGUI::Localize(key)); }

void SocialRoadTest::UseLine(const std::string& title)
{
    // Title is a text key, compared in its localized form. The first active line that matches is
    // clicked and ends the search; reaching the end of the loop fails the test.
    for (const Ref<ItemSocial>& line : View(KELWindow::Social).Here().AllBelow<ItemSocial>(Inactive::Skip))
        if (line->View().GetWidget("Text")->Content() == KELGUI::Localize(title))
        {
            Click(*line->Here().Find("Button"));
            return Settle();
        }
    FAIL() << "there is no line " << title;
}

void SocialRoadTest::OpenSocialWindow() { Use(KELWindow::Hangar, "SocialPlace/Social"); }

void SocialRoadTest::FillMailForm(KELWindow window, const std::string& address)
{
    // The first pair spells out its type so that the braces of the second can convert to it. Its
    // field is a plain C string, hence the std::string in the path below.
    for (const auto& [field, text] : {std::pair("Address", address), {"Password", "tumbleweed"}})
    {
        Click(*View(window).Here().Find("Form/Mail/" + std::string(field) + "/Field"));
        Type(text);
        Run(0.3);
    }
}

void SocialRoadTest::Register(const std::string& address)
{
    FillMailForm(KELWindow::Mail, address);
    UseKey(KELWindow::Mail, "UI_OK");
    UseKey(KELWindow::MessageBox, "UI_OK");
}

void SocialRoadTest::PostFromStatistics()
{
    Use(KELWindow::PanelTop, "StatPlace/Stat");
    UseKey(KELWindow::Stat, "UI_PostPicture");
}

void SocialRoadTest::Escape()
{
    Press(Key::Esc);
    Settle();
}

// Raises the focus event directly, as no real browser takes the focus, then gives its subscribers
// a second of game time.
void SocialRoadTest::ReturnFromBrowser()
{
    (*App::FocusGained)();
    Run(1);
}

// Has to start in the hangar. The answer is read before Escape closes the ratings, which lets the
// next step begin in the hangar again.
bool SocialRoadTest::FriendsBoardShows(const std::string& name)
{
    UseKey(KELWindow::Hangar, "UI_Ratings");
    UseKey(KELWindow::Rating, "UI_RatingArea_Friends");
    const bool shows = ShowsText(KELWindow::Rating, name);
    Escape();
    return shows;
}

// The keys come by value and are overwritten in place, so the caller's list stays unchanged and
// the order is kept.
std::vector<std::string> SocialRoadTest::Texts(std::vector<std::string> keys)
{
    for (std::string& key : keys)
        key = KELGUI::Localize(key);
    return keys;
}

ISocialSettings& SocialRoadTest::Hub() { return *Services::Project().Get<ISocialSettings>(); }
int SocialRoadTest::MyId() { return Services::Project().Get<IProfile>()->ID(); }
// Four bytes for each of the 64 pixels make 256, all with the value 200.
std::string SocialRoadTest::SmallPng() { return EncodePng(8, 8, std::vector<uint8_t>(8 * 8 * 4, 200)); }
