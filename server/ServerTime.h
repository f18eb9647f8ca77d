#pragma once

#include <functional>
#include <mutex>
#include <optional>

#include "server/books/Time.h"

namespace server
{

/// The server's time, in Unix seconds: the moment at which the machine has started, and what has elapsed since.
///
/// The machine's clock may leap, ahead or back. A small computer without a battery, for instance, begins with an old
/// time, until it has asked a time server. Then the server's time goes on as before, and the clock is followed only
/// once it has stood by its new time for ten minutes. A machine that was suspended hasn't leapt.
class ServerTime
{
public:
    using Seconds = std::function<double()>;

    /// Without `clock` or `elapsed`, those of the machine. `elapsed` counts from the machine's start.
    ServerTime(Seconds clock, Seconds elapsed);

    int64_t Now();
    /// The leap of a clock that is to be followed now.
    std::optional<TimeLeap> LeapToFollow() const;
    void Follow(const TimeLeap& leap);

    int64_t MachineStart() const;
    /// Carries on the time of an earlier run of the server, since the same start of the machine.
    void SetMachineStart(int64_t time);
    /// Carries on a time that was stored before the machine's start, unless the clock is later.
    void GoOnFrom(int64_t time);

private:
    /// What the clock says of the machine's start, since it has leapt.
    struct Claim
    {
        double MachineStart;
        double Since;   // by what has elapsed
    };

    const Seconds m_clock;
    const Seconds m_elapsed;
    mutable std::mutex m_mutex;
    double m_elapsedAtLast = 0;
    double m_machineStart = 0;
    std::optional<Claim> m_claim;
};

}
