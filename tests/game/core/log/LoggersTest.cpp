/*
 * Checks log channels with a level of their own, and the object that answers for a missing
 * service. The fixture installs the loggers from a resource file and then collects each log line,
 * so the tests compare exact texts. A level can be changed later, and loggers already handed out
 * follow it.
 */
#include "engine/base/Log.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/LoggersInstaller.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class LoggersTest : public EngineTest
{
protected:
    void SetUp() override
    {
        // Written before Start, since the installer is created from this file during the start.
        // Only http is listed; tutor gets its level without an entry.
        Write("resources/Loggers.object.json",
            R"({ "LoggersInstaller": { "channels": [{ "name": "http", "level": "Log" }] } })");
        Start({.Name = "test", .Install = [](Binder& bind) {
                   Ref<SceneObject> made = bind.TheServices().Create("Loggers");
                   made->Get<DI::LoggersInstaller>()->Install(bind);
               }});
        // Doesn't call next, so the lines go no further than this list.
        m_handler = Log::AddHandler([this](const Log::Line& line, const auto& next) { lines.push_back(line.text); });
    }
    // The handler holds this fixture and has to be removed before it is gone.
    ~LoggersTest() override { Log::RemoveHandler(m_handler); }

    std::vector<std::string> lines;

private:
    int m_handler;
};

TEST_F(LoggersTest, AChannelWritesFromItsLevelOn)
{
    Ref<ILogger> http = Services::Project().Get<ILogger>("http");
    Ref<ILogger> tutor = Services::Project().Get<ILogger>("tutor");
    http->Log("sent {0}", 5);
    http->Verbose("unseen");
    tutor->Log("unseen");
    // Without an entry in the file, tutor drops Log but writes Warning. The object passed first
    // puts its description before the text.
    tutor->Warning(&StaticContainer::Instance(), "lost {0}", "way");
    EXPECT_EQ(lines, (std::vector<std::string>{"sent 5", "[StaticContainer]: lost way"}));

    lines.clear();
    Services::Project().Get<Logger::LogsManager>()->GetChannel("tutor")->level = Logger::LogLevel::Disable;
    tutor->Error("unseen");
    EXPECT_FALSE(tutor->IsErrorEnabled());
    EXPECT_TRUE(lines.empty());
}

TEST_F(LoggersTest, AMissingServiceIsReportedWhenItIsUsed)
{
    Ref<IStatic> missing = StaticContainer::Get(StaticType::PlayerListController);
    EXPECT_TRUE(missing->IsEmpty());
    EXPECT_EQ(missing->Description(), "[Empty of PlayerListController]");
    missing->AddSubscriber(StaticContainer::Instance());
    missing->Event(Message::BattleStarted);
    // Nothing throws; the calls above leave two lines in the log between them.
    EXPECT_EQ(lines.size(), 2u);
    StaticContainer::Set(StaticType::PlayerListController, missing);
    EXPECT_EQ(StaticContainer::Get(StaticType::PlayerListController), missing);
}
}
