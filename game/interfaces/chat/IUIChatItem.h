#pragma once

#include "game/interfaces/ui/IUIItem.h"

#include <ctime>

namespace KV
{
class IUIPlayerInfo;

/// A line of the chat: a text or a sticker.
class IUIChatItem : public virtual IUIItem
{
public:
    virtual engine::Ref<IUIPlayerInfo> Player() const = 0;
    virtual engine::Ref<engine::Sprite> Sticker() const = 0;
    virtual std::string Message() const = 0;   // of a sticker: its sprite's name
    virtual std::tm Time() const = 0;   // local
};
}
