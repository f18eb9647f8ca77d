/*
 * Holds one tab's lines in rising order of ID, with an error message set from outside. AddItems
 * appends newer lines and raises the last ID. RemoveItemsOf drops a player's lines but keeps that
 * ID, so later requests don't go back to them.
 */
#pragma once

#include "game/core/bus/SenderBase.h"
#include "game/interfaces/chat/ChatTab.h"
#include "game/interfaces/chat/IUIChat.h"
#include "game/interfaces/chat/IUIChatItem.h"

namespace KV
{
/// The lines of one chat tab, kept while the chat window is open.
class Chat final : public SenderBase, public virtual IUIChat
{
public:
    Chat(ChatTab tab, std::string errorMessage) : m_tab(tab), m_errorMessage(std::move(errorMessage)) {}

    ChatTab Tab() const { return m_tab; }
    std::string ErrorMessage() const override { return m_errorMessage; }
    void SetErrorMessage(const std::string& message) override { m_errorMessage = message; }
    bool FirstReseived() const override { return m_firstReseived; }
    int LastID() const override { return m_lastID; }
    const std::vector<engine::Ref<IUIChatItem>>& Items() const override { return m_items; }
    void AddItems(const std::vector<engine::Ref<IUIChatItem>>& items) override;
    void RemoveItemsOf(int playerID) override;

private:
    ChatTab m_tab;
    std::string m_errorMessage;
    bool m_firstReseived = false;
    // 0 means no line yet, so a line needs an ID of at least 1.
    int m_lastID = 0;
    std::vector<engine::Ref<IUIChatItem>> m_items;
};
}
