#pragma once

/// Waits for what another thread or process does, and repeats the step meanwhile. Returns whether it came. A busy
/// machine gets far more time than it needs.
template<class Condition, class Step> bool WaitFor(const Condition& hasCome, const Step& step)
{
    using namespace std::chrono_literals;
    for (const auto end = std::chrono::steady_clock::now() + 120s; !hasCome(); std::this_thread::sleep_for(1ms))
    {
        if (std::chrono::steady_clock::now() > end)
            return false;
        step();
    }
    return true;
}
