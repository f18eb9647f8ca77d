#pragma once

#include "engine/base/Format.h"
#include "game/core/bus/IDescribed.h"
#include "game/core/log/LogLevel.h"

namespace KV
{
/// The logger of one channel. Services inject theirs by the channel's name: `engine::Injected<ILogger> m_log{"bank"};`
/// Check that the level is enabled before building a costly text.
class ILogger
{
public:
    using LogLevel = Logger::LogLevel;
    virtual ~ILogger() = default;

    virtual bool IsEnabled(LogLevel level) const = 0;
    virtual void Write(LogLevel level, const std::string& text) = 0;

    bool IsVerboseEnabled() const { return IsEnabled(LogLevel::Verbose); }
    bool IsLogEnabled() const { return IsEnabled(LogLevel::Log); }
    bool IsWarningEnabled() const { return IsEnabled(LogLevel::Warning); }
    bool IsErrorEnabled() const { return IsEnabled(LogLevel::Error); }

    // The arguments are a message, or a pattern and the values for its {0}, {1}. A pointer to the caller may come
    // first; its description then prefixes the line.
    template<class... A> void Verbose(const A&... arguments) { Put(LogLevel::Verbose, arguments...); }
    template<class... A> void Log(const A&... arguments) { Put(LogLevel::Log, arguments...); }
    template<class... A> void Warning(const A&... arguments) { Put(LogLevel::Warning, arguments...); }
    template<class... A> void Error(const A&... arguments) { Put(LogLevel::Error, arguments...); }

private:
    template<class... A> void Put(LogLevel level, std::string_view message, const A&... values)
    {
        if (IsEnabled(level))
            Write(level, sizeof...(A) == 0 ? std::string(message) : engine::Format(message, values...));
    }
    template<class... A>
    void Put(LogLevel level, const IDescribed* caller, std::string_view message, const A&... values)
    {
        if (IsEnabled(level))
            Write(level,
                (caller ? caller->Description() + ": " : "") +
                    (sizeof...(A) == 0 ? std::string(message) : engine::Format(message, values...)));
    }
};
}
