/*
 * Decides which chat events become lines, and when. KELEventHandler drops what isn't for this
 * player, and AddMessageChat shows the rest at once or puts it into one of two queues. The timer
 * set in Init calls EverySecond, which makes room, retires the oldest line after a quiet spell and
 * shows a waiting one. ShowLine is the one place that adds to m_items; it also restarts the
 * interval and the countdown.
 */
#include "game/ui/battle/chat/WndBattleChatMessage.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleChatMessage)

void WndBattleChatMessage::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelForMessagess", m_panelForMessagess)("maxCountMessages", m_maxCountMessages);
    fields("messageDestroyTime", m_messageDestroyTime)("displayingInterval", m_displayingInterval);
}

void WndBattleChatMessage::Init()
{
    CallEvery(1, 1, [this] { EverySecond(); });
}

/// What players say is for their own team. The event with a ButtonKey is only the sender's cue for a voice line.
void WndBattleChatMessage::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::ChatMessage)
        return;
    const auto kind = param.Get<ChatMessage>();
    const bool isSaid = kind == ChatMessage::TextMessage || kind == ChatMessage::MiniMap;
    if (isSaid ? param.Int() == m_maindata->PlayerListInfo().MyTeam() : !param.Contains(ButtonKey::BattleChat))
        AddMessageChat(param);
}

bool WndBattleChatMessage::MayShowNext() const { return Time().Time() - m_lastMessageTime >= m_displayingInterval; }

void WndBattleChatMessage::AddMessageChat(KELParams& param)
{
    constexpr ChatMessage kills[] = {ChatMessage::Destroy, ChatMessage::OneShotKill, ChatMessage::Drown};
    const bool isKill = std::ranges::count(kills, param.Get<ChatMessage>()) > 0;
    // A kill overtakes waiting messages but not waiting kills. Any other line stands behind both
    // queues, so the order within a queue is kept.
    if (MayShowNext() && m_waitingKills.empty() && (isKill || m_waitingMessages.empty()))
        return ShowLine(param);

    std::deque<Ref<KELParams>>& queue = isKill ? m_waitingKills : m_waitingMessages;
    // The parameters are the caller's, so the queue keeps a clone that lasts until its turn.
    queue.push_back(param.Clone());
    if (int(queue.size()) > m_maxCountMessages)   // a flood must not hide what comes after it
        queue.pop_front();
}

void WndBattleChatMessage::ShowLine(KELParams& param)
{
    constexpr auto lineAppears = KELAnimationEvent::Custom2;
    constexpr float newestAlpha = 1.3f;   // above 1, so that the newest lines stay opaque
    m_lastMessageTime = Time().Time();
    m_messageDestroyTime.Refresh();
    if (int(m_items.size()) >= m_maxCountMessages)
        RemoveOldest();
    // The new line isn't in m_items yet and so isn't faded. With four old lines the alphas are
    // 0.325, 0.65, 0.975 and 1.3, oldest first.
    for (float place = 1; const Ref<KELController>& item : m_items)
        item.As<VNController>()->SetAlpha(place++ * newestAlpha / float(m_items.size()));

    Ref<KELController> line = m_panelForMessagess->AddChild(KELItem::BattleChatMessage);
    line->Setup(param);
    line->View().PlayAnimation(lineAppears);
    m_items.push_back(line);
}

float WndBattleChatMessage::HeightOfLines() const
{
    float height = 0;
    for (const Ref<KELController>& line : m_items)
        height += line->Rect().Height();
    return height;
}

void WndBattleChatMessage::RemoveOldest()
{
    if (m_items.empty())
        return;
    m_items.front()->View().Kill();
    // This takes the line out of HeightOfLines at once, on which the loop in EverySecond relies to
    // end.
    m_items.pop_front();
}

/// A line is as high as its text only from the frame after its creation on, so it is looked at here.
void WndBattleChatMessage::EverySecond()
{
    // One line stays, even if it alone is higher than the panel.
    while (m_items.size() > 1 && HeightOfLines() > m_panelForMessagess->Rect().Height())
        RemoveOldest();
    if (m_messageDestroyTime.Minimum())
    {
        RemoveOldest();
        m_messageDestroyTime.Refresh();
    }
    // Showing a line sets m_lastMessageTime, so with the default interval of 0.2 seconds the
    // second queue then finds MayShowNext false: one waiting line goes per second, kills first.
    for (std::deque<Ref<KELParams>>* queue : {&m_waitingKills, &m_waitingMessages})
        if (!queue->empty() && MayShowNext())
        {
            // ShowLine reads the queue's own element, so that is popped afterwards.
            ShowLine(*queue->front());
            queue->pop_front();
        }
    m_messageDestroyTime -= 1;
}
}
