#include "game/core/values/Currency.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/IBattleEventQueue.h"
#include "game/interfaces/battle/IBattleStatistics.h"
#include "game/interfaces/data/IProfile.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
int64_t AmountOf(const IUIBattleResult::Values& lines, CurrencyType currency)
{
    auto line = std::ranges::find(lines, currency, [](const auto& one) { return one->Type(); });
    return line == lines.end() ? -1 : (*line)->AmountWhole();
}

struct AwardsTest : BattleTest
{
    /// Wins against one bot with Tinhorn, which has no double experience. Returns the damage dealt.
    int Win()
    {
        SetBots(1);
        StartInHangar();
        silver = Balance().Silver();
        experience = Balance().Expa();
        EnterBattle(Tinhorn);
        Truce();
        end->Listen();
        Unit enemy = Enemies().at(0);
        const int damage = HitPoints(*enemy);
        Hit(*enemy, Me(), 100);
        Run(20);   // the server pays only for what the time allows
        Kill(*enemy, Me());
        return damage;
    }

    static Currency& Balance() { return Service<IProfile>().Balance(); }

    Ref<EndSpy> end = New<EndSpy>();
    int64_t silver = 0, experience = 0;
};

TEST_F(AwardsTest, TheResultTheProfileAndANewLoginAgree)
{
    const int damage = Win();
    Run(2.1);
    ReturnToHangar();

    const int64_t earned = Rounded((damage + 200) * 1.5), learned = Rounded((damage * 0.1 + 20) * 1.5);
    ASSERT_TRUE(end->summary);
    EXPECT_EQ(AmountOf(end->summary->NormalValues(), CurrencyType::Silver), earned);
    EXPECT_EQ(AmountOf(end->summary->NormalValues(), CurrencyType::Exp), learned);
    EXPECT_EQ(AmountOf(end->summary->PremiumValues(), CurrencyType::Silver), earned * 3 / 2);
    EXPECT_EQ(AmountOf(end->summary->ResultValues(), CurrencyType::Silver), earned);
    for (int login = 0; login < 2; ++login)
    {
        EXPECT_EQ(Balance().Silver(), silver + earned);
        EXPECT_EQ(Balance().Expa(), experience + learned);
        EXPECT_EQ(Service<IBattleStatistics>().OverallBattleStats()["TotalFrags"], 1u);
        StartGame();
        EnterHangar();
    }
}
}
