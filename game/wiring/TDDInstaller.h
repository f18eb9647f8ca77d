#pragma once

#include "engine/scene/inject/Binder.h"

namespace KV::DI
{
/// Binds the services of the bot sandbox's scene: substitutes for the battle's, beside the real bots and navigation.
class TDDInstaller final : public engine::Installer
{
public:
    void Fields(engine::FieldList& fields) override;
    void Install(engine::Binder& bind) override;

private:
    std::vector<int> m_giveBotsConsumables;
};
}
