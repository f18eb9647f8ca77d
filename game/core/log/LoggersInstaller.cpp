/*
 * Sets up the game's logging channels and the loggers that write them. An installer starts from a
 * table of standard channels, Fields replaces its list with the serialized one, and Install fills
 * the gaps and binds one logger to each channel. The manager and the loggers share the same
 * ChannelOptions objects, so a level changed through the manager reaches the logger that watches
 * it. Fields must therefore run before Install, because it replaces those objects.
 */
#include "game/core/log/LoggersInstaller.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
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

// Compares names exactly, including case. If two channels share a name, the first one is returned.
Ref<ChannelOptions> LogsManager::GetChannel(const std::string& name) const
{
    auto found =
        std::ranges::find_if(m_channels, [&](const Ref<ChannelOptions>& channel) { return channel->name == name; });
    return found == m_channels.end() ? nullptr : *found;
}

Host::LoggerHost::LoggerHost(const Ref<ChannelOptions>& channel)
{
    // The logger keeps its own copy of the level, so IsEnabled is a plain comparison. The watch
    // updates that copy.
    channel->level.Watch(this, [this](LogLevel level) { m_level = level; });
}

// Doesn't test the channel's level: ILogger's templates do so before they call it, and a direct
// caller has to ask IsEnabled itself. Verbose and Log lines both end up at info level.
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

// Converts channels from 0..255 to 0..1 with full alpha: Rgb(255, 0, 255) gives {1, 0, 1, 1}.
constexpr Colour Rgb(float red, float green, float blue) { return {red / 255, green / 255, blue / 255, 1}; }

constexpr Colour black = Colour::Black, red = Colour::Red, green = Colour::Green;
constexpr Colour magenta = Rgb(255, 0, 255), yellow = Rgb(255, 235, 4), cyan = Rgb(0, 255, 255);

struct Standard
{
    const char* name;
    LogLevel level;
    Colour initial;   // in the default list
    Colour added;   // when the template's list lacks the channel
};

// The names are also the keys under which Install binds the loggers, so renaming one here breaks
// every injection that asks for the old name.
constexpr Standard standardChannels[] = {
    {"http", LogLevel::Error, black, Rgb(210, 135, 55)},
    {"gameData", LogLevel::Error, magenta, magenta},
    {"input", LogLevel::Warning, yellow, yellow},
    {"options", LogLevel::Warning, cyan, cyan},
    {"camera", LogLevel::Warning, magenta, magenta},
    {"adsServices", LogLevel::Warning, red, Rgb(255, 185, 175)},
    {"chat", LogLevel::Warning, red, Rgb(255, 185, 175)},
    {"socials", LogLevel::Warning, black, Rgb(138, 184, 0)},
    {"bank", LogLevel::Warning, black, Rgb(178, 184, 0)},
    {"scenes", LogLevel::Warning, black, Rgb(130, 175, 175)},
    {"vehicles", LogLevel::Warning, green, Rgb(235, 255, 160)},
    {"aiming", LogLevel::Warning, black, Rgb(235, 218, 106)},
    {"battle", LogLevel::Warning, black, Rgb(180, 180, 180)},
    {"tutor", LogLevel::Warning, black, Rgb(225, 200, 140)},
    {"tasks", LogLevel::Warning, black, Rgb(225, 200, 140)},
    {"clan", LogLevel::Warning, black, Rgb(225, 200, 140)},
    {"buffs", LogLevel::Warning, cyan, cyan},
    {"matchmaker", LogLevel::Warning, black, black},
    {"ping", LogLevel::Warning, black, black},
};
}

LoggersInstaller::LoggersInstaller()
{
    for (const Standard& standard : standardChannels)
        m_channels.push_back(New<ChannelOptions>(standard.name, standard.level, standard.initial, true));
}

void LoggersInstaller::Fields(FieldList& fields)
{
    Component::Fields(fields);
    // The field list works on plain values, so the channels are copied out of their references and
    // wrapped in new ones afterwards.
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
    // Only missing names are added: a template that lists just "bank" keeps its level and colour
    // for it and gets the other 18 from the table.
    for (const Standard& standard : standardChannels)
        if (!Logger::LogsManager(m_channels).GetChannel(standard.name))
            m_channels.push_back(New<ChannelOptions>(standard.name, standard.level, standard.added, true));
    // Must follow the loop above, since the manager receives a copy of the list and would miss
    // channels added later.
    bind.Contract<Logger::LogsManager>().FromInstance(New<Logger::LogsManager>(m_channels));
    for (const Ref<ChannelOptions>& channel : m_channels)
        bind.Contract<ILogger>(channel->name).FromInstance(New<Logger::Host::LoggerHost>(channel));
}
}
}
