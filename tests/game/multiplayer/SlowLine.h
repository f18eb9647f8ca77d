#pragma once

/// A relay on the loopback that holds back each frame between clients and a room service, on a thread of its own.
class SlowLine
{
public:
    /// A frame takes half of the round trip each way, give or take half of the jitter. In seconds.
    SlowLine(int servicePort, double roundTrip, double jitter);
    ~SlowLine();

    int Port() const { return m_port; }
    void SetRoundTrip(double seconds) { m_roundTrip = seconds; }
    void SetBytesPerSecond(double bytes) { m_bytesPerSecond = bytes; }
    /// For the connections that are made from now on.
    void SetServicePort(int port) { m_servicePort = port; }
    /// No frame passes any more, and neither side is told.
    void Cut() { m_isCut = true; }
    /// The most that the clients have sent in a second, as the service counts it.
    int BusiestSecond() const { return m_busiestSecond; }

private:
    void Run(const std::stop_token& stop, double jitter);

    std::atomic<int> m_servicePort;
    std::atomic<double> m_roundTrip;
    std::atomic<double> m_bytesPerSecond = INFINITY;
    std::atomic<bool> m_isCut = false;
    std::atomic<int> m_busiestSecond = 0;
    int m_socket;
    int m_port;
    std::jthread m_thread;
};
