#include "engine/base/App.h"
#include "engine/base/LiveObjects.h"
#include "engine/scene/Scenes.h"
#include "game/battle/teams/SpawnPoints.h"
#include "game/battle/teams/TeamManager.h"
#include "game/interfaces/battle/IBattleStatistics.h"
#include "game/interfaces/battle/PlayerStat.h"
#include "game/interfaces/battle/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/ui/KELGUI.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct BattleFlowTest : BattleTest
{
    /// Enters a battle in which nobody moves or hurts anybody.
    void EnterQuietBattle(int bots)
    {
        SetBots(bots);
        EnterBattle();
        Truce();
        end = New<EndSpy>();
        end->Listen();
    }

    Ref<EndSpy> end;
};

TEST_F(BattleFlowTest, APausedApplicationEndsTheBattleOnce)
{
    EnterQuietBattle(1);
    (*App::Paused)();
    (*App::Paused)();
    Run(3);
    EXPECT_EQ(end->count, 1);
    EXPECT_EQ(end->cause, EndBattleCause::ApplicationPaused);
    EXPECT_EQ(end->result, BattleResult::Defeat);
    ReturnToHangar();
    EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["BattlesCount"], 11u);
}

}
