#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>

namespace server
{

/// The server's time, in Unix seconds. It follows the machine's clock, but doesn't go back with it: while the clock is
/// behind, it goes on by what has elapsed. Only a clock that is more than a day behind is to be taken over.
class ServerTime
{
public:
    using Seconds = std::function<double()>;

    /// Without `clock` or `elapsed`, those of the machine.
    ServerTime(Seconds clock, Seconds elapsed);

    int64_t Now();
    /// The clock, when at the last call of Now it was more than a day behind.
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
};

}
