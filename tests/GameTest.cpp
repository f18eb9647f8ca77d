/*
 * Starts the game's program with the options and services that a test has set in its members.
 */
#include "tests/GameTest.h"

#include "game/core/log/LoggersInstaller.h"

using namespace engine;

void GameTest::SetUp()
{
    std::vector<std::string> options;
    if (!scene.empty())
        options = {"--scene", scene};
    if (isDevelopment)
        options.push_back("--development");
    Start({.Name = "dustline",
              .Install =
                  [this](Binder& bind) {
                      MakeObject("Loggers", bind.TheServices().Root()).Add<KV::DI::LoggersInstaller>().Install(bind);
                      // Fakes made by member initialisers are already in this list, since members
                      // are initialised before SetUp runs.
                      for (const Ref<Object>& fake : m_fakes)
                          bind.Interfaces(fake);
                      Install(bind);
                  }},
        options);
}
