#pragma once

#include "game/core/values/Clamper.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The last lines of chat and of what happens in the battle. Lines that come in a burst wait their turn, kills before
/// all others, and old ones fade and go.
class WndBattleChatMessage final : public VNController
{
public:
    const std::deque<engine::Ref<KELController>>& Items() const { return m_items; }   // oldest first

    /// Shows the line now or, if others wait or the last one is too new, later.
    void AddMessageChat(KELParams& param);

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

private:
    bool MayShowNext() const;
    void ShowLine(KELParams& param);
    float HeightOfLines() const;
    void RemoveOldest();
    void EverySecond();

    engine::Ref<VNController> m_panelForMessagess;
    int m_maxCountMessages = 5;
    Clamper m_messageDestroyTime{15};   // seconds until the oldest line goes
    float m_displayingInterval = 0.2f;   // least seconds between two lines

    std::deque<engine::Ref<KELController>> m_items;
    std::deque<engine::Ref<KELParams>> m_waitingKills;
    std::deque<engine::Ref<KELParams>> m_waitingMessages;
    double m_lastMessageTime = 0;
};
}
