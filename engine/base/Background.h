#pragma once

#include <atomic>
#include <future>

namespace engine
{
/// How many jobs of RunInBackground have not ended. A test with a stepped clock waits for them between its frames.
inline std::atomic<int> backgroundJobs = 0;

/// Runs the job on a thread of its own.
template<class Job> auto RunInBackground(Job job)
{
    ++backgroundJobs;
    return std::async(std::launch::async, [job = std::move(job)] {
        struct Running
        {
            ~Running() { --backgroundJobs; }
        };
        thread_local Running running;   // it ends with the thread, so the job counts until its future is ready
        return job();
    });
}
}
