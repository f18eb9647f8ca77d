#pragma once

#include "engine/base/objects/Object.h"
#include "engine/roomservice/ILink.h"
#include "engine/roomservice/TcpConnector.h"

namespace engine
{
/// A link over TCP. Each frame has a 4-byte length prefix. The connection times out when the peer acknowledges or
/// accepts no data for `longestSilence`.
class TcpLink final : public Object, public virtual ILink
{
public:
    /// Begins to connect to "host:port". How long to wait is the caller's choice.
    explicit TcpLink(const std::string& address);
    /// Wraps an accepted socket.
    explicit TcpLink(int socket);
    ~TcpLink() override;
    TcpLink(const TcpLink&) = delete;

    void Move() override;
    void Fetch() override;
    void Flush() override;
    void Send(std::string frame) override;
    std::optional<std::string> Receive() override;
    void Close() override;
    void Abort() override;
    bool IsOpen() const override { return m_stage == Stage::Open; }
    bool HasEnded() const override { return m_stage == Stage::Ended && !HasFrame(); }
    bool IsAbandoned() const override;
    size_t Unsent() const override { return m_going.size() - m_sent; }
    size_t Buffered() const override { return m_going.capacity() + m_come.capacity(); }
    bool IsInProcess() const override { return false; }

private:
    enum class Stage
    {
        Connecting,   // after a DNS lookup
        Open,
        Closing,   // sends the rest and waits until the other side has read it
        Ended,
    };
    struct Lookup;

    void Connect();
    void Read();
    void FinishClosing();
    void End();
    bool HasFrame() const;

    Stage m_stage = Stage::Connecting;
    int m_socket = -1;
    std::shared_ptr<Lookup> m_lookup;
    std::optional<TcpConnector> m_connector;
    std::string m_going;   // send buffer; the first m_sent bytes are sent
    size_t m_sent = 0;
    std::string m_come;   // receive buffer; the first m_received bytes are consumed
    size_t m_received = 0;
    std::chrono::steady_clock::time_point m_closingSince;
};
}
