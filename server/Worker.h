#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <unordered_map>

namespace server
{

/// A thread that runs queued jobs. Those of one client run in order, and the clients take turns, so that whoever asks
/// for much waits himself. It drains the queue before it ends.
class Worker
{
public:
    using Job = std::function<void()>;

    /// `whenIdle` runs whenever a job has ended and no other waits, and then each minute.
    explicit Worker(Job whenIdle = {}) : m_whenIdle(std::move(whenIdle)) {}
    ~Worker();

    void Add(Job job, const std::string& client = "");
    size_t Waiting(const std::string& client) const;

private:
    void Run();
    bool IsIdle() const;
    Job TakeNext();

    Job m_whenIdle;
    mutable std::mutex m_mutex;
    std::condition_variable m_changed;
    std::unordered_map<std::string, std::deque<Job>> m_jobs;   // by client; none is empty
    std::deque<std::string> m_turns;   // the clients whose jobs wait
    size_t m_waiting = 0;
    bool m_isEnding = false;
    std::thread m_thread{&Worker::Run, this};
};

}
