/*
 * Installs a handler in the engine's log that sends each line to the subscribers, passes it to the
 * next handler and then appends it to a file. Create opens the file first, so a hook made there
 * has an open one. The constructor registers the handler, and the destructor removes it by the
 * number that came back.
 */
#include "game/devtools/console/RealtimeDebug.h"

#include "engine/base/text/Text.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/Message.h"

using namespace engine;

namespace KV
{
namespace
{
/// The number by which Message::Debug names the kind of a line.
int CodeOf(const Log::Line& line)
{
    constexpr int error = 0, warning = 2, info = 3, exception = 4;
    // The flag is looked at before the kind: an exception whose kind is Error gives 4, not 0.
    if (line.isException)
        return exception;
    return line.kind == LogKind::Error ? error : line.kind == LogKind::Warning ? warning : info;
}

/// The scene object that a line is about, itself or by one of its components.
SceneObject* ContextOf(const Log::Line& line)
{
    Object* about = const_cast<Object*>(line.about);
    Component* component = Cast<Component>(about);
    return component && component->IsAttached() ? &component->Here() : Cast<SceneObject>(about);
}
}

void FileDebug::Write(const Log::Line& line)
{
    const SceneObject* context = ContextOf(line);
    const std::string entry = line.text + (context ? " from " + context->Name : "") + line.stack + "\n\n";
    m_bytes += entry.size();
    // Each entry is flushed at once, so the last lines are in the file even if the program dies
    // right after.
    if (!line.isException)
        m_stream << entry << std::flush;
}

Ref<RealtimeDebug> RealtimeDebug::Create(ISubscriber& subscriber, const std::filesystem::path& path, bool debug)
{
    if (!debug)
        return {};
    std::error_code ignored;   // without the folder the file can't be opened either
    std::filesystem::create_directories(path.parent_path(), ignored);
    FileDebug file(path);
    if (!file.IsOpen())
    {
        Log::Warning("The log file " + path.string() + " can't be opened");
        return {};
    }
    Ref<RealtimeDebug> hook = New<RealtimeDebug>(std::move(file));
    hook->AddSubscriber(subscriber);
    return hook;
}

RealtimeDebug::RealtimeDebug(FileDebug file) : m_file(std::move(file))
{
    m_logHandler = Log::AddHandler([this](const Log::Line& line, const auto& next) {
        Event(Message::Debug, {CodeOf(line), line.text, Ref<SceneObject>(ContextOf(line)), Split(line.stack, "\n")});
        // The check comes before the write, so the entry that crosses 104,857,600 bytes is still
        // written whole and the next one is the first to be held back.
        if (m_file.IsFull())
            return;
        next(line);
        m_file.Write(line);
    });
}

RealtimeDebug::~RealtimeDebug() { Log::RemoveHandler(m_logHandler); }
}
