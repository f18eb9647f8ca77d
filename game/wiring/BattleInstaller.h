#pragma once

#include "engine/scene/inject/Binder.h"

namespace KV::DI
{
/// Binds what only a battle needs. The game options must have come before.
class BattleInstaller final : public engine::Installer
{
public:
    void Fields(engine::FieldList& fields) override;
    void Install(engine::Binder& bind) override;

private:
    std::vector<int> m_giveBotsConsumables;   // for testing: every bot gets these instead of a weighted choice
};
}
