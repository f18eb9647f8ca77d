#pragma once

#include "game/core/log/ChannelOptions.h"
#include "game/core/log/ILogger.h"

namespace KV::Logger::Host
{
/// Writes a channel's lines into the program's log.
class LoggerHost final : public engine::Object, public virtual ILogger
{
public:
    explicit LoggerHost(const engine::Ref<ChannelOptions>& channel);

    bool IsEnabled(LogLevel level) const override { return m_level <= level; }
    void Write(LogLevel level, const std::string& text) override;

private:
    LogLevel m_level = LogLevel::Warning;   // follows the channel's level
};
}
