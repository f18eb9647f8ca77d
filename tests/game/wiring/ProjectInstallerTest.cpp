#include "game/wiring/ProjectInstaller.h"

#include "game/interfaces/data/IProfile.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct ProjectInstallerTest : EngineTest
{
    ProjectInstallerTest() { content = "content"; }
};

/// With the game's own content: a template that is missing or lacks its class is an error line.
TEST_F(ProjectInstallerTest, EveryServiceIsThere)
{
    Start({.Name = "dustline", .Install = InstallProject});
    Services::Project().MakeAll();
    EXPECT_TRUE(Services::Project().Get<IProfile>());
    Run(1);
}
}
