/*
 * Reads place, level and experience from the main data and the profile at each call, so they
 * follow later changes.
 */
#include "game/battle/statistics/StatisticsSummary.h"

#include "engine/resources/Prefs.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"

using namespace engine;

namespace KV
{
int StatisticsSummary::Place() const { return m_mainData->PlayerListInfo().Pedestal(); }
int StatisticsSummary::Level() const { return m_profile->LevelCalculator().Level(); }
Clamper& StatisticsSummary::Exp() const { return *m_profile->LevelCalculator().Clamper(); }
int StatisticsSummary::CurrentExp() const { return Exp().Whole(); }

// Reading also saves the current value: with 1200 saved and 1500 now, the first call returns 1200
// and the next 1500.
int StatisticsSummary::PreviousExp()
{
    constexpr const char* key = "Exp_Previous";
    int previous = Prefs::Int(key);
    Prefs::Set(key, CurrentExp());
    return previous;
}
}
