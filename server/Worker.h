#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace server
{

/// A thread that runs queued jobs in order. It drains the queue before it ends.
class Worker
{
public:
    using Job = std::function<void()>;

    /// `whenIdle` runs whenever a job has ended and no other waits.
    explicit Worker(Job whenIdle = {}) : m_whenIdle(std::move(whenIdle)) {}
    ~Worker();

    void Add(Job job);
    size_t Waiting() const;

private:
    void Run();

    Job m_whenIdle;
    mutable std::mutex m_mutex;
    std::condition_variable m_changed;
    std::deque<Job> m_jobs;
    bool m_isEnding = false;
    std::thread m_thread{&Worker::Run, this};
};

}
