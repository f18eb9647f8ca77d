#include "engine/program/Program.h"
#include "game/wiring/RoomsInstaller.h"

/// A car on the first map, without accounts, bundles or interface: for trying how cars drive, alone or, when the
/// settings name a room service, with others.
int main(int argc, char** argv)
{
    std::vector<char*> words(argv, argv + argc);
    char option[] = "--scene", scene[] = "drive";
    words.insert(words.begin() + 1, {option, scene});
    engine::Program program({.Name = "dustline", .Install = KV::InstallRooms}, int(words.size()), words.data());
    return program.Run();
}
