/*
 * Delivers log lines to a chain of handlers and, at its end, to stdout or stderr. Write makes each
 * line; on the main thread it goes through Deliver at once, while other threads queue theirs under
 * the mutex until DeliverWaiting takes them over. The handlers and the delivery flag aren't
 * guarded by the mutex, so they belong to the main thread.
 */
#include "engine/base/Log.h"

#include "engine/base/objects/Class.h"
#include "engine/base/objects/Object.h"

#include <cstdio>
#include <cxxabi.h>
#include <exception>
#include <execinfo.h>
#include <map>
#include <mutex>
#include <thread>

namespace engine::Log
{
namespace
{
struct Book
{
    std::thread::id mainThread = std::this_thread::get_id();   // the first thread that logs or runs a program
    std::map<int, Handler> handlers;
    // Only counts up, so a newer handler has a greater id; PassOn relies on this to find the
    // newest.
    int lastHandler = 0;
    bool isDelivering = false;

    std::mutex mutex;   // guards what follows
    std::vector<Line> waiting;
};

Book& TheBook()
{
    static Book book;
    return book;
}

void Print(const Line& line)
{
    static const char* const marks[] = {"", "warning: ", "error: "};
    FILE* out = line.kind == LogKind::Info ? stdout : stderr;
    std::fprintf(out, "%s%s\n%s", marks[int(line.kind)], line.text.c_str(), line.stack.c_str());
    std::fflush(out);
}

/// Passes the line down the chain of handlers, newest first, and prints it at the end.
void PassOn(std::map<int, Handler> handlers, const Line& line)
{
    if (handlers.empty())
        return Print(line);
    // The map is a copy, so a handler may add or remove handlers while it runs. With ids 1, 2 and
    // 3, handler 3 gets the line first, its next calls 2, and so on; a handler that doesn't call
    // next ends the chain there.
    Handler last = std::prev(handlers.end())->second;
    handlers.erase(std::prev(handlers.end()));
    // What the handler gets as next refers to locals of this call and must not be kept.
    last(line, [&](const Line& next) { PassOn(handlers, next); });
}

void Deliver(const Line& line)
{
    Book& book = TheBook();
    if (book.isDelivering)
        return Print(line);   // called from a handler: don't recurse
    book.isDelivering = true;
    // Nothing may escape here, or isDelivering would stay set and later lines would bypass the
    // handlers.
    try
    {
        PassOn(book.handlers, line);
    }
    catch (...)
    {
        Print({LogKind::Error, "a log handler failed at: " + line.text, ""});
    }
    book.isDelivering = false;
}

#ifdef DUSTLINE_DEVELOPMENT
/// Turns "libgame-ui.so(_ZN2KV6KELGUI7GetItemEv+0x59) [0x7f01…]" into "KV::KELGUI::GetItem()". A frame without a name
/// stays as it is.
std::string Readable(const std::string& frame)
{
    // A failed find gives npos, and npos + 1 is 0.
    const size_t begin = frame.find("(_Z") + 1;
    if (begin == 0)
        return frame;
    const std::string symbol = frame.substr(begin, frame.find('+', begin) - begin);
    char* text = abi::__cxa_demangle(symbol.c_str(), nullptr, nullptr, nullptr);
    std::string name = text ? text : frame;
    std::free(text);
    return name;
}
#endif

/// Begins with the function that this address returns to.
std::string StackFrom(const void* caller)
{
#ifdef DUSTLINE_DEVELOPMENT
    void* frames[24];
    int count = backtrace(frames, 24);
    char** names = backtrace_symbols(frames, count);
    std::string text;
    // Skips the log's own frames. If the caller isn't among the 24, find gives the end and the
    // stack stays empty.
    for (long i = std::find(frames, frames + count, caller) - frames; names && i < count; ++i)
        text += "    " + Readable(names[i]) + "\n";
    std::free(names);
    return text;
#else
    return {};
#endif
}

/// With the address of its caller, a line has a stack.
void Write(
    LogKind kind, std::string_view text, const Object* about, const void* caller = nullptr, bool isException = false)
{
    Line line{kind, std::string(text), caller ? StackFrom(caller) : std::string(), about, isException};
    if (about)
        line.text = Class::Of(typeid(*about)).Name() + ": " + line.text;

    Book& book = TheBook();
    if (std::this_thread::get_id() == book.mainThread)
        return Deliver(line);
    // The object may be gone by the time of delivery; its class name is in the text already.
    line.about = nullptr;
    std::lock_guard lock(book.mutex);
    book.waiting.push_back(std::move(line));
}
}

void Info(std::string_view text, const Object* about) { Write(LogKind::Info, text, about); }
void Warning(std::string_view text, const Object* about) { Write(LogKind::Warning, text, about); }
void Error(std::string_view text, const Object* about)
{
    Write(LogKind::Error, text, about, __builtin_return_address(0));
}

void Exception(std::string_view doing, const Object* about)
{
    std::string what = "something unknown was thrown";
    try
    {
        // A bare throw without a current exception would end the program.
        if (std::current_exception())
            throw;
    }
    catch (const std::exception& exception)
    {
        what = exception.what();
    }
    catch (...)
    {
    }
    Write(LogKind::Error, std::string(doing) + ": " + what, about, __builtin_return_address(0), true);
}

int AddHandler(Handler handler)
{
    Book& book = TheBook();
    book.handlers.emplace(++book.lastHandler, std::move(handler));
    return book.lastHandler;
}

void RemoveHandler(int handler) { TheBook().handlers.erase(handler); }

void DeliverWaiting()
{
    Book& book = TheBook();
    std::vector<Line> lines;
    {
        // Swapped out so that handlers run without the lock; what other threads log meanwhile
        // waits for the next call.
        std::lock_guard lock(book.mutex);
        lines.swap(book.waiting);
    }
    for (const Line& line : lines)
        Deliver(line);
}
}
