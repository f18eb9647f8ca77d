#pragma once

#include "engine/scene/inject/Binder.h"

namespace KV::DI
{
/// The installer of a scene that uses only the project's services, so it binds nothing. The bots' services are bound by
/// BotsInstaller.
class BotInstaller final : public engine::Installer
{
public:
    void Install(engine::Binder& bind) override {}
};
}
