#pragma once

#include "engine/base/objects/Object.h"
#include "engine/roomservice/ILink.h"

#include <deque>

namespace engine
{
/// One end of an in-process link. Frames arrive at once.
class MemoryLink final : public Object, public virtual ILink
{
public:
    /// Creates both ends. The first calls `onMove` in each Move.
    static std::pair<Ref<MemoryLink>, Ref<MemoryLink>> Pair(std::function<void()> onMove = {});
    ~MemoryLink() override { Close(); }

    void Move() override;
    void Send(std::string frame) override;
    std::optional<std::string> Receive() override;
    void Close() override;
    bool IsOpen() const override { return !m_isClosed; }
    bool HasEnded() const override { return m_isClosed || (!m_other && m_arrived.empty()); }
    size_t Unsent() const override { return m_other ? m_other.Lock()->m_arrivedBytes : 0; }
    bool IsInProcess() const override { return true; }

private:
    Weak<MemoryLink> m_other;   // none once it has closed
    std::function<void()> m_onMove;
    std::deque<std::string> m_arrived;
    size_t m_arrivedBytes = 0;
    bool m_isClosed = false;
};
}
