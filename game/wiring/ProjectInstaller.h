#pragma once

namespace engine
{
class Binder;
}

namespace KV
{
/// Binds the services that live as long as the game.
void InstallProject(engine::Binder& bind);
}
