/*
 * Holds one chat line as it was read, with its sender, text, optional sticker and local time.
 * Nothing changes after construction; the time is converted once there.
 */
#pragma once

#include "engine/scene/World.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/chat/IUIChatItem.h"
#include "game/interfaces/chat/IUIPlayerInfo.h"
#include "game/interfaces/data/link/Status.h"

namespace KV
{
/// One line of a chat room, or a date row.
class ChatItem final : public engine::Object, public virtual IUIChatItem
{
public:
    /// `createTime` is in Unix seconds.
    ChatItem(engine::Ref<IUIPlayerInfo> player, int id, std::string message, int64_t createTime,
        engine::Ref<engine::Sprite> sticker)
        : m_player(std::move(player)),
          m_id(id),
          m_message(std::move(message)),
          m_sticker(std::move(sticker)),
          m_time(engine::Time().Local({createTime}))
    {
    }

    int ID() const override { return m_id; }
    // Needs a player, since the pointer is followed without a test.
    std::string Name() const override { return m_player->Name(); }
    // A sticker is found under Sticker, not here. The method hides the type of the same name, so
    // the type is written with its namespace.
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }
    KV::Status Status() const override { return KV::Status::Locked; }
    engine::Ref<IUIPlayerInfo> Player() const override { return m_player; }
    engine::Ref<engine::Sprite> Sticker() const override { return m_sticker; }
    std::string Message() const override { return m_message; }
    // By the rules of std::tm, months count from 0 and years from 1900.
    std::tm Time() const override { return m_time; }

private:
    engine::Ref<IUIPlayerInfo> m_player;
    int m_id;
    std::string m_message;
    engine::Ref<engine::Sprite> m_sticker;
    std::tm m_time;
};
}
