#include "game/devtools/console/RealtimeDebug.h"

#include "engine/base/Text.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/Message.h"

using namespace engine;

namespace KV
{
namespace
{
/// The number by which Message::Debug names the kind of a line.
int CodeOf(LogKind kind)
{
    constexpr int error = 0, warning = 2, info = 3;
    return kind == LogKind::Error ? error : kind == LogKind::Warning ? warning : info;
}
}

Ref<RealtimeDebug> RealtimeDebug::Create(ISubscriber& subscriber, const std::filesystem::path& path, bool debug)
{
    if (!debug)
        return {};
    std::error_code ignored;   // opening the file tells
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
        Event(Message::Debug, {CodeOf(line.kind), line.text, Value(), Split(line.stack, "\n")});
        next(line);
        m_file.Write(line);
    });
}

RealtimeDebug::~RealtimeDebug() { Log::RemoveHandler(m_logHandler); }
}
