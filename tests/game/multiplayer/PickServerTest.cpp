/*
 * Runs the game against a test server and works the picker window as a player would, by clicking
 * its texts and then Choose. One test picks among game servers at the start, the other two among
 * regions of the room service. The window is opened either by the game itself or by a
 * LayoutRequest event that carries the regions to list. What was picked is read back from the
 * server list, the stored preference or the link of the next connection. Content and tables are
 * edited before StartGame in each test that changes them.
 */
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "engine/rooms/RoomLinks.h"
#include "engine/widgets/Image.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/multiplayer/PhotonRegionServer.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/engine/rooms/TestLink.h"
#include "tests/game/road/RoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
class PickServerTest : public RoadTest
{
protected:
    // The row must be on screen already, since neither the controller nor the found child is
    // checked before it is used.
    static Image& ImageOfRow(int row, const std::string& name)
    {
        return *KELGUI::GetController(KELItem::PickServer, row)->Here().Find(name)->Get<Image>();
    }
};
}

TEST_F(PickServerTest, WithSeveralServersThePlayerPicksOneAtTheStart)
{
    StartServer();
    // Without a stored ServerId and with two servers in the list, the game has to ask.
    EditContent("project.json", [](Json& project) { project.At("preferences").Remove("ServerId"); });
    EditContent("resources/_ProjectContext/ServerList.object.json", [](Json& list) {
        std::vector<Json>& servers = list.At("ServerList").At("servers").Items();
        servers.insert(servers.begin(), Json(servers.front()));
        servers.front().Set("Name", "For Approvement");
    });
    StartGame();
    ASSERT_TRUE(RunUntilOpen(KELWindow::PickServer));
    Run(11);
    EXPECT_EQ(Join(VisibleTexts(KELWindow::PickServer), " | "),
        "The lower the ping, the better | For Approvement | 1ms | Local | (Recommended) | 1ms | Choose");

    ClickText(KELWindow::PickServer, "Choose");
    EXPECT_FALSE(RunUntilClosed(KELWindow::PickServer, 1)) << "nothing is picked yet";
    ClickText(KELWindow::PickServer, "Local");
    Run(0.5);
    Picture("pick-server");
    ClickText(KELWindow::PickServer, "Choose");
    ASSERT_NO_FATAL_FAILURE(EnterHangar());
    EXPECT_EQ(Services::Project().Get<IServerList>()->ServerName(), "Local");
}

TEST_F(PickServerTest, RegionsShowTheirPingsAndThePickedOneIsStored)
{
    StartServer();
    StartGame();
    ASSERT_NO_FATAL_FAILURE(EnterHangar());
    // The pings lie on both sides of the colour limits: 99 is still green, 100 and 200 are yellow,
    // and 201 is red.
    const std::vector<PhotonRegionServer> regions{{"eu", 99, 0}, {"us", 100, 1}, {"ru", 200, 2}, {"jp", 201, 3}};
    KELGUI::Event(KELEvent::LayoutRequest, {KELWindow::PickServer, regions});
    ASSERT_TRUE(RunUntilOpen(KELWindow::PickServer));
    Run(1);
    for (int row = 0; const char* sprite : {"indicator_green", "indicator_yellow", "indicator_yellow", "indicator_red"})
    {
        EXPECT_EQ(ImageOfRow(row, "IconIn").Sprite(), NIMBOTools::LoadSprite(sprite)) << row;
        EXPECT_EQ(ImageOfRow(row, "Checker").Tint().a, row == 0 ? 1 : 0) << row;
        ++row;
    }

    // The second click must replace the first, so jp is stored and row 1, which is us, has the
    // plain background.
    ClickText(KELWindow::PickServer, "us");
    ClickText(KELWindow::PickServer, "jp");
    Run(0.5);
    EXPECT_EQ(ImageOfRow(1, "Background").Sprite(), NIMBOTools::LoadSprite("button_volume"));
    Picture("pick-region");
    ClickText(KELWindow::PickServer, "Choose");
    EXPECT_TRUE(RunUntilOpen(KELWindow::MessageBox, 1));
    EXPECT_EQ(Prefs::Text("ChosenPhotonRegion"), "jp");
}

TEST_F(PickServerTest, TheNearestRegionIsTakenUntilThePlayerPicksAnother)
{
    EditTable("options", [](Json& options) {
        options.At("PhotonSettings").Set("additionalRegions", Json::List({"eu", "us"}));
    });
    StartServer();
    std::string lastLink;
    // The factory outlives this call, so it holds copies of the region and the delay, and only
    // lastLink by reference.
    auto linksTo = [&](std::string region, double seconds) {
        return [=, &lastLink, makeLink = MakeRoomLinks(Time(), "")]() -> Ref<ILink> {
            Ref<TestLink> link = New<TestLink>(Time(), makeLink());
            link->opensAt = Time().RealTime() + seconds;
            lastLink = region;
            return link;
        };
    };
    auto regionOfNextConnection = [&] {
        StartGame();
        RoomClient& rooms = *Services::Project().Get<RoomClient>();
        rooms.SetLinks(linksTo("eu", 0.25));
        rooms.AddRegion("us", linksTo("us", 0.05));
        rooms.AddRegion("jp", linksTo("jp", 0));   // the game server doesn't allow it
        EnterHangar();
        Run(2);
        // Links made while the game was starting have set lastLink too. Once it is cleared, only
        // the link of this Connect can fill it.
        lastLink.clear();
        rooms.Connect("test");
        rooms.Disconnect();
        return lastLink;
    };
    // 0.05 s beats 0.25 s. The region jp would be faster still, but additionalRegions doesn't name
    // it.
    EXPECT_EQ(regionOfNextConnection(), "us");

    KELGUI::Event(KELEvent::LayoutRequest,
        {KELWindow::PickServer, Services::Project().Get<IGameData>()->AvailablePhotonServers()});
    Run(1);
    EXPECT_EQ(Join(VisibleTexts(KELWindow::PickServer), " | "),
        "The lower the ping, the better | eu | 240ms | us | 40ms | Choose");
    ClickText(KELWindow::PickServer, "eu");
    ClickText(KELWindow::PickServer, "Choose");
    // The game starts anew in here and us is still the faster one, so eu can only come from the
    // player's pick.
    EXPECT_EQ(regionOfNextConnection(), "eu");
}
