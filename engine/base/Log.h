#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine
{
class Object;

enum class LogKind
{
    Info,
    Warning,
    Error,
};

/// The program's log. Lines from other threads are queued until the main thread delivers them.
namespace Log
{
void Info(std::string_view text, const Object* about = nullptr);
void Warning(std::string_view text, const Object* about = nullptr);
void Error(std::string_view text, const Object* about = nullptr);
/// Logs the exception that is being handled. `doing` names what it interrupted.
void Exception(std::string_view doing, const Object* about = nullptr);

struct Line
{
    LogKind kind;
    std::string text;
    std::string stack;   // errors only, in development builds
    const Object* about = nullptr;   // valid while the handlers run; null for lines of other threads
    bool isException = false;   // an error that Exception wrote
};

/// Handlers form a chain: each may pass the line on to the one before it. A handler that logs does not recurse.
using Handler = std::function<void(const Line& line, const std::function<void(const Line&)>& next)>;
/// Returns an id for RemoveHandler.
int AddHandler(Handler handler);
void RemoveHandler(int handler);

/// Delivers the lines that other threads have logged since the last call.
void DeliverWaiting();
}
}
