#pragma once

namespace engine
{
class Binder;
}

namespace KV
{
/// Binds the client of the room service. The service runs inside the game unless the settings name another's address.
void InstallRooms(engine::Binder& bind);
/// Returns whether the settings name a room service, where other people can come into a room.
bool HasSharedRooms();
}
