#include "game/core/log/LoggersInstaller.h"

#include "engine/base/Creatable.h"
#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/log/LoggerHost.h"

using namespace engine;

namespace KV
{
namespace Logger
{
void ChannelOptions::Fields(FieldList& fields)
{
    fields("name", name);
    fields(
        "level", [this] { return level.Get(); }, [this](LogLevel value) { level = value; });
    fields(
        "useColor", [this] { return useColor.Get(); }, [this](bool value) { useColor = value; });
    fields(
        "color", [this] { return color.Get(); }, [this](Colour value) { color = value; });
}

Ref<ChannelOptions> LogsManager::GetChannel(const std::string& name) const
{
    auto found =
        std::ranges::find_if(m_channels, [&](const Ref<ChannelOptions>& channel) { return channel->name == name; });
    return found == m_channels.end() ? nullptr : *found;
}

Host::LoggerHost::LoggerHost(const Ref<ChannelOptions>& channel)
{
    channel->level.Watch(this, [this](LogLevel level) { m_level = level; });
}

void Host::LoggerHost::Write(LogLevel level, const std::string& text)
{
    if (level >= LogLevel::Error)
        engine::Log::Error(text);
    else if (level >= LogLevel::Warning)
        engine::Log::Warning(text);
    else
        engine::Log::Info(text);
}
}

namespace DI
{
ENGINE_CLASS(LoggersInstaller)

namespace
{
using Logger::ChannelOptions;
using Logger::LogLevel;

struct Standard
{
    const char* name;
    LogLevel level;
    int red, green, blue;
};

constexpr Standard standardChannels[] = {
    {"http", LogLevel::Error, 210, 135, 55},
    {"gameData", LogLevel::Error, 255, 0, 255},
    {"input", LogLevel::Warning, 255, 235, 4},
    {"options", LogLevel::Warning, 0, 255, 255},
    {"camera", LogLevel::Warning, 255, 0, 255},
    {"adsServices", LogLevel::Warning, 255, 185, 175},
    {"chat", LogLevel::Warning, 255, 185, 175},
    {"socials", LogLevel::Warning, 138, 184, 0},
    {"bank", LogLevel::Warning, 178, 184, 0},
    {"scenes", LogLevel::Warning, 130, 175, 175},
    {"vehicles", LogLevel::Warning, 235, 255, 160},
    {"aiming", LogLevel::Warning, 235, 218, 106},
    {"battle", LogLevel::Warning, 180, 180, 180},
    {"tutor", LogLevel::Warning, 225, 200, 140},
    {"tasks", LogLevel::Warning, 225, 200, 140},
    {"clan", LogLevel::Warning, 225, 200, 140},
    {"buffs", LogLevel::Warning, 0, 255, 255},
    {"matchmaker", LogLevel::Warning, 0, 0, 0},
    {"ping", LogLevel::Warning, 0, 0, 0},
};

Ref<ChannelOptions> Make(const Standard& standard)
{
    Colour color{float(standard.red) / 255, float(standard.green) / 255, float(standard.blue) / 255, 1};
    return New<ChannelOptions>(standard.name, standard.level, color, true);
}
}

LoggersInstaller::LoggersInstaller()
{
    for (const Standard& standard : standardChannels)
        m_channels.push_back(Make(standard));
}

void LoggersInstaller::Fields(FieldList& fields)
{
    Component::Fields(fields);
    std::vector<ChannelOptions> channels;
    for (const Ref<ChannelOptions>& channel : m_channels)
        channels.push_back(*channel);
    fields("channels", channels);
    m_channels.clear();
    for (const ChannelOptions& channel : channels)
        m_channels.push_back(New<ChannelOptions>(channel));
}

void LoggersInstaller::Install(Binder& bind)
{
    for (const Standard& standard : standardChannels)
        if (!Logger::LogsManager(m_channels).GetChannel(standard.name))
            m_channels.push_back(Make(standard));
    bind.Contract<Logger::LogsManager>().FromInstance(New<Logger::LogsManager>(m_channels));
    for (const Ref<ChannelOptions>& channel : m_channels)
        bind.Contract<ILogger>(channel->name).FromInstance(New<Logger::Host::LoggerHost>(channel));
}
}
}
