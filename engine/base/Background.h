#pragma once

#include <atomic>
#include <future>

namespace engine
{
/// The number of unfinished RunInBackground jobs. Tests with a stepped clock wait for 0 between frames.
inline std::atomic<int> backgroundJobs = 0;
/// Makes RunInBackground wait for its job, so that the frame in which a result arrives never depends on the scheduler.
inline std::atomic<bool> awaitsBackgroundJobs = false;

/// Runs the job on a thread of its own.
template<class Job> auto RunInBackground(Job job)
{
    ++backgroundJobs;
    auto result = std::async(std::launch::async, [job = std::move(job)] {
        struct Running
        {
            ~Running() { --backgroundJobs; }
        };
        thread_local Running running;   // destroyed with the thread, so the job counts until its future is ready
        return job();
    });
    if (awaitsBackgroundJobs)
        result.wait();
    return result;
}
}
