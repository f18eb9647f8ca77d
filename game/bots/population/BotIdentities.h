#pragma once

#include "engine/base/objects/Injected.h"
#include "game/bots/population/BotIdentity.h"
#include "game/interfaces/bots/IBotDispatcher.h"

namespace KV
{
class BotNames;
class IBattleServer;
class IBattleStatistics;
class ILocalization;
class IMainData;
class IProfile;

/// Draws who each new bot is: its id, name, level and lives.
class BotIdentities final : public engine::Object
{
public:
    explicit BotIdentities(int mostRespawns) : m_mostRespawns(mostRespawns) {}

    BotIdentity Next(BotBehaviours behaviour);
    /// Whether the bots fight in the lessons or in the player's first battle.
    bool MeetNewcomer() const;

private:
    int NextId() const;
    void DrawName(BotIdentity& bot);
    engine::Ref<BotNames> Names();
    int DrawLevel() const;
    int AllowedRespawns() const;
    bool IsNextAnAlly() const;

    int m_mostRespawns;   // where the server allows more
    int m_lastId = IBotDispatcher::DEFAULT_BOT_ID - 1;
    engine::Ref<BotNames> m_tutorialNames;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IBattleStatistics> m_battleStatistics;
    engine::Injected<IBattleServer> m_battleServer;
    engine::Injected<ILocalization> m_localization;
};
}
