/*
 * Runs jobs on one thread, taking one from each waiting client in turn. Add and the thread share
 * the queues under the mutex, and the destructor returns only when the queues are drained.
 */
#include "server/Worker.h"

namespace server
{

Worker::~Worker()
{
    {
        std::lock_guard lock(m_mutex);
        m_isEnding = true;
    }
    m_changed.notify_one();
    m_thread.join();
}

void Worker::Add(Job job, const std::string& client)
{
    std::lock_guard lock(m_mutex);
    std::deque<Job>& jobs = m_jobs[client];
    // A client stands in m_turns once, and only while it has jobs.
    if (jobs.empty())
        m_turns.push_back(client);
    jobs.push_back(std::move(job));
    ++m_waiting;
    m_changed.notify_one();
}

size_t Worker::Waiting(const std::string& client) const
{
    std::lock_guard lock(m_mutex);
    const auto jobs = m_jobs.find(client);
    return jobs == m_jobs.end() ? 0 : jobs->second.size();
}

Worker::Job Worker::TakeNext()
{
    const auto jobs = m_jobs.find(m_turns.front());
    Job job = std::move(jobs->second.front());
    jobs->second.pop_front();
    // With jobs A1, A2 and B1 waiting, the order becomes A1, B1, A2.
    if (jobs->second.empty())
        m_jobs.erase(jobs);
    else
        m_turns.push_back(m_turns.front());
    m_turns.pop_front();
    --m_waiting;
    return job;
}

bool Worker::IsIdle() const
{
    std::lock_guard lock(m_mutex);
    return m_waiting == 0;
}

void Worker::Run()
{
    for (;;)
    {
        std::unique_lock lock(m_mutex);
        m_changed.wait_for(lock, std::chrono::minutes(1), [this] { return m_isEnding || m_waiting > 0; });
        if (m_isEnding && m_waiting == 0)
            return;
        // After a minute without work an empty job takes its place, so that m_whenIdle runs again.
        const Job job = m_waiting > 0 ? TakeNext() : [] {};
        // Jobs run unlocked, so they may call Add themselves.
        lock.unlock();

        job();
        if (m_whenIdle && IsIdle())
            m_whenIdle();
    }
}

}
