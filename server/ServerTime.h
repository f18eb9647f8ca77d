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
/// caught up. A clock that is ahead is followed in one step: at once when the machine was off, otherwise once it has
/// stood by its new time for ten minutes. A machine that was suspended hasn't leapt.
class ServerTime
{
public:
    using Seconds = std::function<double()>;

    /// Without `clock` or `elapsed`, those of the machine. `elapsed` counts from its start.
    ServerTime(Seconds clock, Seconds elapsed);

    /// Goes on from the last stored time. `machineStart` is what MachineStart gave in an earlier run of the server, if
    /// the machine wasn't off since.
    void Begin(int64_t lastStored, std::optional<int64_t> machineStart = {});
    int64_t Now();
    int64_t MachineStart() const;

    /// The seconds by which the clock has leapt ahead, once it is to be followed; 0 until then.
    int64_t LeapToFollow() const;
    void Follow(int64_t leap);

private:
    const Seconds m_clock;
    const Seconds m_elapsed;
    mutable std::mutex m_mutex;
    double m_now = 0;
    double m_elapsedAtLast = 0;
    double m_lead = 0;   // of the clock, which is negative while it is behind
    double m_leaptAt = 0;   // by what had elapsed
};

}
