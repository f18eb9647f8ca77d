/*
 * Hands the command line unchanged to the engine, with InstallProject as the installer.
 */
#include "engine/program/Program.h"
#include "game/wiring/ProjectInstaller.h"

int main(int argc, char** argv)
{
    engine::Program program({.Name = "dustline", .Install = KV::InstallProject}, argc, argv);
    return program.Run();
}
