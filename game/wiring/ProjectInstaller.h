#pragma once

namespace engine
{
class Binder;
}

namespace KV
{
/// Binds the services that live as long as the game.
void InstallProject(engine::Binder& bind);

/// Binds the few of them that the bot sandbox needs besides its scene's own. None of these wants a server or a window.
void InstallSandboxProject(engine::Binder& bind);
}
