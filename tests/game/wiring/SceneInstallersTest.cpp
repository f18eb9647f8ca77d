#include "game/interfaces/social/IFriendsManager.h"
#include "game/wiring/HangarInstaller.h"
#include "game/wiring/ProjectInstaller.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// With the game's own content.
struct SceneInstallersTest : EngineTest
{
    SceneInstallersTest() { content = "content"; }
};

TEST_F(SceneInstallersTest, EveryServiceOfTheHangarCanBeMade)
{
    Start({.Name = "dustline", .Install = InstallProject});
    Owned<Services> scene = MakeOwned<Services>(&Services::Project());
    scene->SetRoot(MakeObject("Services"));
    Binder binder(*scene);
    DI::HangarInstaller().Install(binder);
    scene->MakeAll();
    EXPECT_TRUE(scene->Find<IFriendsManager>());
    EXPECT_FALSE(Services::Project().Find<IFriendsManager>()) << "it ends with the hangar";
    Destroy(scene->Root());
}
}
