#include "engine/base/Log.h"

#include "engine/base/objects/Class.h"
#include "engine/base/objects/Object.h"

#include <cstdio>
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
    Handler last = std::prev(handlers.end())->second;
    handlers.erase(std::prev(handlers.end()));
    last(line, [&](const Line& next) { PassOn(handlers, next); });
}

void Deliver(const Line& line)
{
    Book& book = TheBook();
    if (book.isDelivering)
        return Print(line);   // called from a handler: don't recurse
    book.isDelivering = true;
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

std::string Stack()
{
#ifdef DUSTLINE_DEVELOPMENT
    void* frames[24];
    int count = backtrace(frames, 24);
    char** names = backtrace_symbols(frames, count);
    std::string text;
    for (int i = 3; names && i < count; ++i)
        text += std::string("    ") + names[i] + "\n";
    std::free(names);
    return text;
#else
    return {};
#endif
}

void Write(LogKind kind, std::string_view text, const Object* about, bool isException = false)
{
    Line line{kind, std::string(text), kind == LogKind::Error ? Stack() : std::string(), about, isException};
    if (about)
        line.text = Class::Of(typeid(*about)).Name() + ": " + line.text;

    Book& book = TheBook();
    if (std::this_thread::get_id() == book.mainThread)
        return Deliver(line);
    line.about = nullptr;
    std::lock_guard lock(book.mutex);
    book.waiting.push_back(std::move(line));
}
}

void Info(std::string_view text, const Object* about) { Write(LogKind::Info, text, about); }
void Warning(std::string_view text, const Object* about) { Write(LogKind::Warning, text, about); }
void Error(std::string_view text, const Object* about) { Write(LogKind::Error, text, about); }

void Exception(std::string_view doing, const Object* about)
{
    std::string what = "something unknown was thrown";
    try
    {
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
    Write(LogKind::Error, std::string(doing) + ": " + what, about, true);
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
        std::lock_guard lock(book.mutex);
        lines.swap(book.waiting);
    }
    for (const Line& line : lines)
        Deliver(line);
}
}
