#include "game/chat/rooms/Chat.h"

#include "game/core/bus/Message.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"

using namespace engine;

namespace KV
{
void Chat::AddItems(const std::vector<Ref<IUIChatItem>>& items)
{
    // A poll and a sent line that are on their way together bring the same lines twice.
    std::vector<Ref<IUIChatItem>> fresh;
    for (const Ref<IUIChatItem>& item : items)
        if (item->ID() > (fresh.empty() ? m_lastID : fresh.back()->ID()))
            fresh.push_back(item);

    Event(Message::IncomingChatMessage, {m_tab, fresh});
    if (fresh.empty())
        return;
    m_items.insert(m_items.end(), fresh.begin(), fresh.end());
    m_lastID = fresh.back()->ID();
    m_firstReseived = true;
}

void Chat::RemoveItemsOf(int playerID)
{
    std::erase_if(m_items, [=](const Ref<IUIChatItem>& item) { return item->Player()->ID() == playerID; });
}
}
