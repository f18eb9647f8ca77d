/*
 * Builds the setting in which a client's server link is tested: a log capture, a settings file
 * with the signing key, and an engine start that binds fakes before a subclass adds its own
 * services. The constructor hooks the log before SetUp starts the engine, so lines from the start
 * are captured too. RunUntil then drives frames and prints that log if its condition isn't met.
 */
#include "tests/game/data/LinkTest.h"

#include "engine/base/Log.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/log/LoggersInstaller.h"
#include "tests/WaitFor.h"

using namespace engine;
using namespace KV;

LinkTest::LinkTest()
{
    m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
        log += line.text + "\n";
        next(line);
    });
}

LinkTest::~LinkTest() { Log::RemoveHandler(m_logHandler); }

void LinkTest::SetUp()
{
    std::filesystem::create_directories(folder / "data");
    std::ofstream(folder / "data" / "settings.json") << Json::Object({{"signingKey", signingKey}}).Write();

    Start({.Name = "dustline",
              .Install =
                  [this](Binder& bind) {
                      // The loggers are installed first, because the loop below fetches
                      // LogsManager from the services.
                      MakeObject("Loggers").Add<DI::LoggersInstaller>().Install(bind);
                      for (const Ref<Logger::ChannelOptions>& channel :
                          bind.TheServices().Get<Logger::LogsManager>()->Channels())
                          channel->level = Logger::LogLevel::Verbose;
                      bind.Contract<IProfile>().FromInstance(profile);
                      bind.Contract<IUI>().FromInstance(ui);
                      bind.Contract<ILocalization>().FromInstance(localization);
                      bind.Contract<ISocialSettings>().FromInstance(social);
                      bind.Contract<IDevelopmentData>().FromInstance(build);
                      bind.Contract<Http::Manager>().To<Http::Manager>().AtOnce();
                      // Comes last, so a subclass can replace what is bound above, as
                      // PlayerServices::BindProfile does with IProfile.
                      Install(bind);
                  }},
        scene.empty() ? std::vector<std::string>() : std::vector<std::string>{"--scene", scene});
}

void LinkTest::RunUntil(const std::function<bool()>& test)
{
    ASSERT_TRUE(WaitFor(test, [this] { Frame(); })) << log;
}
