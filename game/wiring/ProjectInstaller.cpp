#include "game/wiring/ProjectInstaller.h"

#include "engine/inject/Binder.h"
#include "game/wiring/RoomsInstaller.h"

using namespace engine;

namespace KV
{
void InstallProject(Binder& bind)
{
    InstallRooms(bind);
}
} // namespace KV
