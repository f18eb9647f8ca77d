#include "engine/program/Program.h"
#include "game/wiring/ProjectInstaller.h"

/// The bot sandbox: a car and bots that drive their waypoints on Salt Yard, without a server.
int main(int argc, char** argv)
{
    char scene[] = "--scene", sandbox[] = "sandbox", development[] = "--development";
    std::vector<char*> words{argv[0], scene, sandbox, development};
    words.insert(words.end(), argv + 1, argv + argc);
    return engine::Program(
        {.Name = "dustline-sandbox", .Install = KV::InstallSandboxProject}, int(words.size()), words.data())
        .Run();
}
