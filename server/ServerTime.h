#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>

namespace server
{

/// The server's time, in Unix seconds. It never goes back, so whatever is stored keeps the moment at which it ends.
///
/// While the machine's clock is behind, the time goes on by what has elapsed, slightly slower, until the clock has
/// caught up. A clock that is ahead is followed in one step, once it has stood by its new time for ten minutes. A
/// machine that was suspended hasn't leapt.
///
/// In the machine's first ten minutes the clock may still learn the time, and is followed at once. If it is behind even
/// then, the time for which the machine was off counts as long as the clock says, but at most a day.
class ServerTime
{
public:
    using Seconds = std::function<double()>;

    /// Without `clock` or `elapsed`, those of the machine. `elapsed` counts from its start.
    ServerTime(Seconds clock, Seconds elapsed);

    /// Goes on from the last stored time. `lead` and `machineStart` are what Lead and MachineStart gave in an earlier
    /// run of the server, the second only if the machine wasn't off since.
    void Begin(int64_t lastStored, int64_t lead = 0, std::optional<int64_t> machineStart = {});
    int64_t Now();
    /// The seconds by which the clock is ahead; negative while it is behind.
    int64_t Lead() const;
    int64_t MachineStart() const;

    /// The seconds by which the time is to leap ahead now; mostly 0.
    int64_t LeapToFollow() const;
    void Follow(int64_t leap);

private:
    /// The time after the machine was off, by what the clock says.
    double AfterPause(double clock) const;

    const Seconds m_clock;
    const Seconds m_elapsed;
    mutable std::mutex m_mutex;
    double m_lastStored = 0;   // by an earlier run
    double m_clockThen = 0;   // what the clock said at that time
    double m_now = 0;
    double m_elapsedAtLast = 0;
    double m_lead = 0;
    double m_leaptAt = 0;   // by what had elapsed
};

}
