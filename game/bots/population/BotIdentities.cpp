#include "game/bots/population/BotIdentities.h"

#include "engine/base/maths/Random.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/bots/BotNames.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/IBattleServer.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

using namespace engine;

namespace KV
{
BotIdentity BotIdentities::Next(BotBehaviours behaviour)
{
    m_lastId = NextId();
    BotIdentity bot{.id = m_lastId, .innerId = -m_lastId, .behaviour = behaviour};
    DrawName(bot);
    bot.level = DrawLevel();
    bot.allowedRespawns = AllowedRespawns();
    return bot;
}

/// The others refuse ids that are higher than a room can need. A former master may have used the last one on purpose.
int BotIdentities::NextId() const
{
    constexpr int first = IBotDispatcher::DEFAULT_BOT_ID;
    const int end = first + 2 * GameData::options->maxPlayers;
    std::set<int> taken;
    for (const Ref<IUIPlayer>& player : m_mainData->PlayerListInfo().PlayersData())
        taken.insert(player->ID());
    int next = m_lastId + 1;
    for (int id : taken)
        if (id < end)
            next = std::max(next, id + 1);
    for (int id = first; next >= end && id < end; ++id)
        if (!taken.contains(id))
            return id;
    return next;
}

void BotIdentities::DrawName(BotIdentity& bot)
{
    bot.name = "Bot" + std::to_string(bot.id);
    Ref<BotNames> names = Names();
    if (!names)
        return;
    BotName drawn = names->GetName(true);
    bot.country = drawn.Country;
    if (!drawn.Name.empty() && names->CheckBotNameForUnique(drawn.Name))
        bot.name = drawn.Name;
}

Ref<BotNames> BotIdentities::Names()
{
    if (m_profile->BattleTutorialCompleted())
        return m_battleServer->BotNames();
    if (!m_tutorialNames)
        m_tutorialNames = BotNames::GetDummyNames(*m_localization, *m_mainData);
    return m_tutorialNames;
}

/// About the player's own, and never higher.
int BotIdentities::DrawLevel() const
{
    const int ownLevel = m_profile->LevelCalculator().Level();
    return std::max(1, std::min(ownLevel + Random::Global().Range(-1, 2), ownLevel));
}

bool BotIdentities::MeetNewcomer() const
{
    return !m_profile->BattleTutorialCompleted() ||
        m_battleStatistics->BattlesFought() <= GameData::options->respawnBotIfCountBattleMore;
}

/// Bots have no more lives than the player, whose cars are one each. In his first battle his enemies have one less.
int BotIdentities::AllowedRespawns() const
{
    const int ofPlayer = int(m_mainData->MyUnits().size()) - 1;
    const int most = std::min(GameData::options->numberOfAllowedRespawnsBot, m_mostRespawns);
    return std::max(std::min(MeetNewcomer() && !IsNextAnAlly() ? ofPlayer - 1 : ofPlayer, most), 0);
}

/// A bot will join the smaller team, or the first one of two equals.
bool BotIdentities::IsNextAnAlly() const
{
    IPlayerListInfo& players = m_mainData->PlayerListInfo();
    const int team = players.Teams().At(1).size() < players.Teams().At(0).size() ? 1 : 0;
    return GameData::IsTeamMode() && team == players.MyTeam();
}
}
