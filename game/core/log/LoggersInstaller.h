#pragma once

#include "engine/scene/Component.h"
#include "game/core/log/LogsManager.h"

namespace engine
{
class Binder;
}

namespace KV::DI
{
/// Binds a logger for each channel, under its name. The template may list channels with levels of their own; standard
/// channels that it lacks are added.
class LoggersInstaller final : public engine::Component
{
public:
    LoggersInstaller();
    void Fields(engine::FieldList& fields) override;
    void Install(engine::Binder& bind);

private:
    Logger::LogsManager::ChannelList m_channels;
};
}
