#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUIChat;
class IUISmileKit;
enum class ChatTab : int;

/// The chat of the hangar.
class IChatControllerCommon : public virtual ISender, public virtual ISubscriber
{
public:
    virtual const std::vector<ChatTab>& Tabs() const = 0;
    virtual std::vector<engine::Ref<IUISmileKit>> SmileKits() const = 0;
    /// The first call opens the rooms; every call looks anew whether the player may read them.
    virtual const engine::OrderedMap<ChatTab, engine::Ref<IUIChat>>& Chat() = 0;
    virtual int CountNewClanMessages() const = 0;
    /// Returns whether the player's last line got no answer, or was refused.
    virtual bool LastSendFailed() const = 0;
};
}
