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
    /// The player's last line in a room, or an empty text after a line that got no answer or was refused.
    virtual std::string LastSent(ChatTab tab) const = 0;
    /// Returns whether a line that consists of this text shows a sticker.
    virtual bool IsSticker(const std::string& text) const = 0;
};
}
