#pragma once

namespace engine
{
class Binder;
}

namespace KV
{
/// Binds the client of the room service. The service runs inside the game unless the settings name another's address.
void InstallRooms(engine::Binder& bind);
/// Returns whether the settings name an external room service, where other players can join.
bool HasSharedRooms();
}
