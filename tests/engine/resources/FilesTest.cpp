#include "engine/resources/Resources.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
/// A tool plays one game after the other, each with a server of its own, in less than a second.
TEST_F(EngineTest, AFileIsReadAnewHoweverSoonItChanges)
{
    Start();
    for (int port : {20001, 20002, 20001})
    {
        Write("server.json", std::to_string(port));
        EXPECT_EQ(Files::ReadJson("/server.json")->Int(), port);
    }
}
}
