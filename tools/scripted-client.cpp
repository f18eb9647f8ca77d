// The whole game, played by commands on the standard input (see ScriptedPlayer). It takes the game's start options:
//
//     scripted-client --headless --data /tmp/second-player --settings settings.json < tools/scripts/battle.txt
#include "engine/program/Program.h"
#include "game/devtools/script/ScriptedPlayer.h"
#include "game/wiring/ProjectInstaller.h"

int main(int argc, char** argv)
{
    auto install = [](engine::Binder& bind) {
        KV::InstallProject(bind);
        bind.Contract<KV::ScriptedPlayer>().To<KV::ScriptedPlayer>().AtOnce();
    };
    return engine::Program({.Name = "dustline", .Install = install}, argc, argv).Run();
}
