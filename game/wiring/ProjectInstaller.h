#pragma once

namespace engine
{
class Binder;
}

namespace KV
{
/// Binds the services that live as long as the game.
void InstallProject(engine::Binder& bind);

/// Binds the project services that the bot sandbox needs. None of them needs a server or a window.
void InstallSandboxProject(engine::Binder& bind);
}
