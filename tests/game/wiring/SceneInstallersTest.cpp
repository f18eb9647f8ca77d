#include "game/wiring/BattleInstaller.h"
#include "game/wiring/HangarInstaller.h"
#include "game/wiring/ProjectInstaller.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeBattleController.h"

using namespace engine;
using namespace KV;

namespace
{
/// With the game's own content.
struct SceneInstallersTest : EngineTest
{
    SceneInstallersTest() { content = "content"; }
};

TEST_F(SceneInstallersTest, EveryServiceCanBeMade)
{
    Start({.Name = "dustline", .Install = InstallProject});
    for (Ref<Installer> installer :
        {Ref<Installer>(New<DI::HangarInstaller>()), Ref<Installer>(New<DI::BattleInstaller>())})
    {
        Owned<Services> scene = MakeOwned<Services>(&Services::Project());
        scene->SetRoot(MakeObject("Services"));
        Binder binder(*scene);
        binder.Contract<IBattleController>().FromInstance(New<FakeBattleController>());   // stands in the scene
        installer->Install(binder);
        scene->MakeAll();
        Destroy(scene->Root());
    }
}
}
