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

/// Uses the shipped content. A template that is missing or lacks its class logs an error, which fails the test.
TEST_F(ProjectInstallerTest, EveryServiceIsThere)
{
    Start({.Name = "dustline", .Install = InstallProject});
    Services::Project().MakeAll();
    EXPECT_TRUE(Services::Project().Get<IProfile>());
    Run(1);
}
}
