#pragma once

#include "game/core/bus/ISender.h"

namespace KV
{
class IUIChatItem;

/// A room of the chat. Announces new lines with IncomingChatMessage.
class IUIChat : public virtual ISender
{
public:
    virtual std::string ErrorMessage() const = 0;   // why the player can't read it; empty when he can
    virtual void SetErrorMessage(const std::string& message) = 0;
    virtual bool FirstReseived() const = 0;   // the server's first answer has come
    virtual int LastID() const = 0;
    virtual const std::vector<engine::Ref<IUIChatItem>>& Items() const = 0;   // oldest first
    /// Lines whose id is not above LastID are dropped.
    virtual void AddItems(const std::vector<engine::Ref<IUIChatItem>>& items) = 0;
    virtual void RemoveItemsOf(int playerID) = 0;
};
}
