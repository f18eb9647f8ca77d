#pragma once

#include "engine/base/Log.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
/// Writes log lines into a file, which it empties when it opens it.
class FileDebug
{
public:
    explicit FileDebug(const std::filesystem::path& path) : m_stream(path, std::ios::trunc) {}

    bool IsOpen() const { return m_stream.is_open(); }
    /// Exceptions go only to the engine's own output.
    void Write(const engine::Log::Line& line);

private:
    std::ofstream m_stream;
};

/// The console's hook in the engine's log. Each line goes to its subscribers as Message::Debug, then to the earlier
/// handlers, then into the log file.
class RealtimeDebug final : public SenderBase
{
public:
    /// Returns none, and installs nothing, when `debug` is off or the file can't be opened.
    static engine::Ref<RealtimeDebug> Create(ISubscriber& subscriber, const std::filesystem::path& path, bool debug);

    explicit RealtimeDebug(FileDebug file);
    ~RealtimeDebug() override;

private:
    FileDebug m_file;
    int m_logHandler;
};
}
