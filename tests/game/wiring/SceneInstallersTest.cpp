/*
 * Checks the containers that belong to a scene against the project container above them. One test
 * fills a hangar container by hand and makes all its services. The other loads small scene files
 * that differ only in their installer, and compares the effects service of the active container
 * with the project's.
 */
#include "engine/resources/Resources.h"
#include "engine/scene/Scenes.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/wiring/HangarInstaller.h"
#include "game/wiring/ProjectInstaller.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Uses the shipped content and project services.
struct SceneInstallersTest : EngineTest
{
    SceneInstallersTest() { content = "content"; }
};

TEST_F(SceneInstallersTest, EveryServiceOfTheHangarCanBeMade)
{
    Start({.Name = "dustline", .Install = InstallProject});
    // The project container is the parent. What the hangar binds must stay in the child, which the
    // last check shows with the friends manager.
    Owned<Services> scene = MakeOwned<Services>(&Services::Project());
    scene->SetRoot(MakeObject("Services"));
    Binder binder(*scene);
    DI::HangarInstaller().Install(binder);
    scene->MakeAll();
    EXPECT_TRUE(scene->Find<IFriendsManager>());
    EXPECT_FALSE(Services::Project().Find<IFriendsManager>()) << "it ends with the hangar";
    Destroy(scene->Root());
}

TEST_F(SceneInstallersTest, TheTestInstallerHidesTheProjectsEffectsAndTheBotInstallerDoesNot)
{
    Start({.Name = "dustline", .Install = InstallProject});
    std::filesystem::create_directories(folder / "trial");
    Files::Mount(folder / "trial", "/trial");
    for (auto [installer, hasOwnEffects] :
        {std::pair<std::string, bool>("TestInstaller", true), {"BotInstaller", false}})
    {
        // The name serves both as the file name and as the key of the installer in the scene.
        Write(folder / "trial" / (installer + ".scene.json"),
            R"({ "objects": [], "installer": { ")" + installer + R"(": {} } })");
        Scenes::LoadFile("/trial/" + installer + ".scene.json", "scn_main");
        Frame();
        // Compares the objects themselves: the same one in both places means that the scene has no
        // effects of its own.
        EXPECT_EQ(Services::Active().Get<IEffects>() != Services::Project().Get<IEffects>(), hasOwnEffects)
            << installer;
    }
}
}
