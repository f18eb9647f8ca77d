/*
 * Passes messages to the engine's log as info, warnings or errors, with overloads for the
 * different ways of labelling a call. The function's name alone sets the severity, and the format
 * variants build the whole text before handing it on.
 */
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace KV
{
// Values count up from Temp = 0 to Achievments = 9, so a name inserted in the middle renumbers
// those after it.
ENGINE_ENUM(DebugSource, Temp = 0, Common, Debug, Exception, Error, ErrorDebug, Warning, Tools, Editor, Achievments)

/// Short forwarders to the engine's log. Sources and frame numbers only label the call in the code.
namespace CL
{
using Context = const engine::Object*;

inline void Log(std::string_view message = "") { engine::Log::Info(message); }
// The source is unnamed because it is not used: even DebugSource::Error goes out as info here. The
// context does reach the engine.
inline void Log(DebugSource, std::string_view message = "", Context context = nullptr)
{
    engine::Log::Info(message, context);
}
inline void Log(DebugSource, int frame, std::string_view message, Context context = nullptr)
{
    engine::Log::Info(message, context);
}
template<class... A> void LogFormat(std::string_view format, const A&... values)
{
    Log(engine::Format(format, values...));
}
template<class... A> void LogFormat(DebugSource, int frame, std::string_view format, const A&... values)
{
    // The first argument is now the format, so this picks the overload above and does not recurse.
    LogFormat(format, values...);
}

inline void LogWarning(std::string_view message) { engine::Log::Warning(message); }
inline void LogWarning(DebugSource, std::string_view message, Context context = nullptr)
{
    engine::Log::Warning(message, context);
}
inline void LogWarning(int frame, std::string_view message, Context context = nullptr)
{
    engine::Log::Warning(message, context);
}

inline void LogError(std::string_view message) { engine::Log::Error(message); }
inline void LogError(DebugSource, std::string_view message, Context context = nullptr)
{
    engine::Log::Error(message, context);
}
inline void LogError(int frame, std::string_view message, Context context = nullptr)
{
    engine::Log::Error(message, context);
}
template<class... A> void LogErrorFormat(std::string_view format, const A&... values)
{
    LogError(engine::Format(format, values...));
}
}
}
