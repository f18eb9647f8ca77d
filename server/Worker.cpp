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

void Worker::Add(Job job)
{
    std::lock_guard lock(m_mutex);
    m_jobs.push_back(std::move(job));
    m_changed.notify_one();
}

size_t Worker::Waiting() const
{
    std::lock_guard lock(m_mutex);
    return m_jobs.size();
}

void Worker::Run()
{
    for (;;)
    {
        std::unique_lock lock(m_mutex);
        m_changed.wait(lock, [this] { return m_isEnding || !m_jobs.empty(); });
        if (m_jobs.empty())
            return;
        Job job = std::move(m_jobs.front());
        m_jobs.pop_front();
        lock.unlock();

        job();
        if (m_whenIdle && Waiting() == 0)
            m_whenIdle();
    }
}

}
