#pragma once

#include "engine/inject/Binder.h"

namespace KV::DI
{
/// Binds what only a battle needs. The game options must have come before.
class BattleInstaller final : public engine::Installer
{
public:
    void Install(engine::Binder& bind) override;
};
}
