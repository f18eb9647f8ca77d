#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
namespace UnitsDB
{
class IBuff;
}

/// A buff that a player owns, through a consumable, the clan or a production.
class UserBuff final : public engine::Object
{
public:
    UserBuff(engine::Ref<UnitsDB::IBuff> buff, int level, bool isPremium)
        : m_buff(buff),
          m_level(level),
          m_isPremium(isPremium)
    {
    }

    UnitsDB::IBuff& Buff() const { return *m_buff; }
    int Level() const { return m_level; }
    bool IsPremium() const { return m_isPremium; }

private:
    engine::Ref<UnitsDB::IBuff> m_buff;
    int m_level;
    bool m_isPremium;
};
}
