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
    /// A line that comes in each frame must not fill the disk.
    bool IsFull() const { return m_bytes > size_t(100 << 20); }
    /// Exceptions go only to the engine's own output, but count too.
    void Write(const engine::Log::Line& line);

private:
    std::ofstream m_stream;
    size_t m_bytes = 0;
};

/// The console's hook in the engine's log. Each line goes to its subscribers as Message::Debug, then to the earlier
/// handlers, then into the log file. Once that is full, lines only go to the subscribers: a desktop keeps the output of
/// its programs in a file, too.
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
