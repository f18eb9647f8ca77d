#pragma once

#include "engine/base/objects/Injected.h"

namespace engine
{
class Json;
}

namespace KV
{
class IMainData;
class IProfile;
class ISender;
class IUIStatistics;
class Leaderboards;

/// Shows the career of any player as a card. It asks the game server for it through the statistics service.
class PlayerCards final : public engine::Object
{
public:
    PlayerCards(ISender& statistics, Leaderboards& leaderboards);

    void Request(int playerId);
    void OnAnswer(const engine::Json& answer, bool isSuccess);

    engine::Ref<IUIStatistics> Last() const { return m_last; }   // none before the first

private:
    engine::Ref<IUIStatistics> MakeCard(const engine::Json& player) const;

    engine::Ref<ISender> m_statistics;
    engine::Ref<Leaderboards> m_leaderboards;   // where the player's score stands
    int m_playerId = -1;   // whose card was asked for last
    engine::Ref<IUIStatistics> m_last;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IMainData> m_mainData;
};
}
