#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>

namespace server
{

/// The server's time, in Unix seconds. It follows the machine's clock, but doesn't go back with it: while the clock is
/// behind, it goes on by what has elapsed. Only a clock that stays more than a day behind is to be taken over: many
/// machines start with an old time, until they have asked a time server.
class ServerTime
{
public:
    using Seconds = std::function<double()>;

    /// Without `clock` or `elapsed`, those of the machine.
    ServerTime(Seconds clock, Seconds elapsed);

    int64_t Now();
    /// The clock, when it has been more than a day behind for ten minutes.
    std::optional<int64_t> ClockToTakeOver() const;
    /// Takes over such a clock, or the last time that an earlier run has stored.
    void GoOnFrom(int64_t time);

private:
    const Seconds m_clock;
    const Seconds m_elapsed;   // since any moment
    mutable std::mutex m_mutex;
    double m_last = 0;   // time
    double m_clockAtLast = 0;
    double m_elapsedAtLast = 0;
    std::optional<double> m_behindSince;   // more than a day; by what has elapsed
};

}
