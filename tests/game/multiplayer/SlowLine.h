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
    /// For the connections that are made from now on.
    void SetServicePort(int port) { m_servicePort = port; }
    /// No frame passes any more, and neither side is told.
    void Cut() { m_isCut = true; }

private:
    void Run(const std::stop_token& stop, double jitter) const;

    std::atomic<int> m_servicePort;
    std::atomic<double> m_roundTrip;
    std::atomic<bool> m_isCut = false;
    int m_socket;
    int m_port;
    std::jthread m_thread;
};
