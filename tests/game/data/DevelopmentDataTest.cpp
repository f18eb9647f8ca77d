/*
 * Checks the version texts and the frame rate that DevelopmentData reports.
 */
#include "game/data/options/DevelopmentData.h"

#include "game/wiring/RoomsInstaller.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeServerList.h"
#include "tests/fakes/FakeUI.h"

using namespace engine;
using namespace KV;

namespace
{
class DevelopmentDataTest : public GameTest
{
protected:
    void Install(Binder& bind) override { InstallRooms(bind); }

    Ref<FakeServerList> servers = Fake<FakeServerList>();
    Ref<FakeUI> ui = Fake<FakeUI>();
};
}

TEST_F(DevelopmentDataTest, TellsTheBuildAndTheFrameRate)
{
    // Set before the object is made; the name becomes the end of PhotonVersion.
    servers->shortServerName = "LOC";
    DevelopmentData& build = Make<DevelopmentData>();
    EXPECT_EQ(build.FullVersionInfo(), "3.07.11523(ANDROID)");
    EXPECT_EQ(build.PhotonVersion(), "3.76LOC");

    // Frames of 0.05 s give 1 / 0.05 = 20 per second. After the longer frames the reading must
    // settle at 10.
    Run(3, 0.05);
    EXPECT_NEAR(build.FPS(), 20, 0.5);
    Run(3, 0.1);
    EXPECT_NEAR(build.FPS(), 10, 0.5);
}
