#pragma once

#include <optional>
#include <string>

namespace engine
{
/// A pipe of frames between a client and the room service. It keeps their order and loses none while it lasts.
class ILink
{
public:
    static constexpr size_t longestFrame = 65536;
    /// Seconds after which a link ends whose other side answers nothing. A line that was away for 10 seconds goes on:
    /// TCP doubles the time between its tries, so the one that gets through may come up to 20 seconds after the first.
    static constexpr int longestSilence = 21;

    virtual ~ILink() = default;

    /// Performs the network I/O. `Receive` only returns what has been read.
    virtual void Move() = 0;
    /// Like Move, but outgoing data may wait for `Flush`. The relay saves system calls by flushing once per tick.
    virtual void Fetch() { Move(); }
    virtual void Send(std::string frame) = 0;
    /// Writes the outgoing data now instead of in the next Move.
    virtual void Flush() {}
    /// Returns the next received frame. An empty frame stands for an oversized one.
    virtual std::optional<std::string> Receive() = 0;
    /// What was sent still arrives; nothing more is received.
    virtual void Close() = 0;
    /// Ends the link at once and frees its buffers.
    virtual void Abort() { Close(); }

    virtual bool IsOpen() const = 0;
    /// Closed or broken, and everything that had arrived has been received.
    virtual bool HasEnded() const = 0;
    /// Returns whether the other side has left, though what it sent may still wait here.
    virtual bool IsAbandoned() const { return HasEnded(); }
    virtual size_t Unsent() const = 0;   // bytes that the other side hasn't taken
    virtual size_t Buffered() const { return Unsent(); }   // bytes of memory that its buffers hold
    virtual bool IsInProcess() const = 0;
};
}
