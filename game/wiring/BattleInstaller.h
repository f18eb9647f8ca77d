#pragma once

#include "engine/scene/inject/Binder.h"

namespace KV::DI
{
/// Binds the services of a battle scene. The game options must already be loaded.
class BattleInstaller final : public engine::Installer
{
public:
    void Fields(engine::FieldList& fields) override;
    void Install(engine::Binder& bind) override;

private:
    std::vector<int> m_giveBotsConsumables;   // for testing: every bot gets these instead of a weighted choice
};
}
