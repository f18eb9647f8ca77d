/*
 * Plays whole battles through the windows, from the hangar to the result and back. ClickIntoBattle
 * leads to the start and puts a fresh EndSpy to work; FightAndClickBack lets an autopilot fight
 * until the end window comes and then clicks through the result windows. The tests call the two in
 * this order and afterwards compare what the spy has noted with the statistics and the balance of
 * the profile.
 */
#include "game/core/values/Currency.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/selection/WndUnitSelection.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/battle/EndSpy.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Battles with the shipped waits and bots, by clicks and keys alone.
struct WholeBattleTest : BattleTest
{
    WholeBattleTest()
    {
        const std::string mainData = "resources/_ProjectContext/MainData.object.json";
        std::filesystem::copy_file("content/" + mainData, std::filesystem::path(content) / mainData,
            std::filesystem::copy_options::overwrite_existing);
        // This must stay below the 60 that FightAndClickBack waits for the end window.
        SetOption("GameData", "battleDuration", 45);
    }

    void ClickIntoBattle()
    {
        // The measured time runs from this click to the start of the battle, so the choice of the
        // car is part of it.
        const double clicked = Time().UtcNow().seconds;
        Click(View(KELWindow::PanelBot, "Battle/Button"));
        AwaitWindow(KELWindow::UnitSelection);
        Click(KELGUI::GetWindowController(KELWindow::UnitSelection).As<WndUnitSelection>()->Items().at(0)->View());
        Await(
            "the start", [] { return Battle().BattleStarted(); }, 60);
        secondsToDrive = Time().UtcNow().seconds - clicked;
        // Each battle gets its own spy, so that the count and the summary start anew. It listens
        // after the start, when the battle's services are active.
        end = New<EndSpy>();
        end->Listen();
    }

    void FightAndClickBack()
    {
        Ref<SceneObject> pilot = MakeObject();
        // The autopilot plays for the player until the end window is there, and is destroyed
        // before the clicks go on.
        pilot->Add<Trials::Autopilot>();
        AwaitWindow(KELWindow::EndBattle, 60);
        Destroy(pilot);
        Run(5);
        Click(View(KELWindow::EndBattle, "Content/Hangar"));
        AwaitWindow(KELWindow::BattleResult);
        Run(2);
        Click(View(KELWindow::BattleResult, "Page/Rewards/General/Button"));
        Run(2);
        // The window for a new rank appears only after some battles, so it is closed only if it
        // exists.
        if (KELGUI::WindowExists(KELWindow::RankUp))
            Press(Key::Esc);
        Run(2);
    }

    // Finds the player's own entry in the summary. The summary must have arrived and must contain
    // the player, since neither is tested here.
    uint64_t DamageInTheResult() const
    {
        const auto players = end->summary->Players();
        return (*std::ranges::find_if(players, &IUIPlayer::IsMe))->GetStatisticItem(StatisticParameter::Damage, 0);
    }

    Ref<EndSpy> end;
    double secondsToDrive = 0;
};

TEST_F(WholeBattleTest, TwiceFromTheHangarAndBack)
{
    StartInHangar();
    uint64_t damage = 0;
    for (unsigned battle = 1; battle <= 2; ++battle)
    {
        ClickIntoBattle();
        EXPECT_LT(secondsToDrive, 26);
        EXPECT_EQ(Allies().size(), 4u);
        EXPECT_EQ(Enemies().size(), 5u);
        // The statistics count the player as well: 4 allies, 5 enemies and himself make 10.
        EXPECT_EQ(Battle().GameStat().Count(), 10u);
        // The first press of Tab opens the choice of cars during the battle, the second one closes
        // it.
        for (bool isShown : {true, false})
        {
            Run(1);
            Press(Key::Tab);
            Run(1);
            EXPECT_EQ(KELGUI::WindowExists(KELWindow::UnitSelection), isShown);
        }

        FightAndClickBack();
        EXPECT_EQ(end->count, 1);
        EXPECT_GT(end->summary->NormalValues().at(0)->AmountWhole(), 0);
        auto& totals = Service<IBattleStatistics>().OverallBattleStats();
        // The profile starts with 10 battles, so 11 are expected after the first round and 12
        // after the second.
        EXPECT_EQ(totals["BattlesCount"], 10 + battle);
        // The sum grows inside the check, which evaluates it once. After the second battle it
        // holds the damage of both.
        EXPECT_EQ(totals["TotalGivenDamage"], damage += DamageInTheResult()) << "rams count, too";
    }
    const int64_t silver = Service<IProfile>().Balance().Silver();
    // The game is started anew, so an equal balance shows that the silver was stored and not just
    // held in memory.
    StartGame();
    EnterHangar();
    EXPECT_EQ(Service<IProfile>().Balance().Silver(), silver);
}

TEST_F(WholeBattleTest, ADeathmatchToItsEnd)
{
    SetDeathmatch();
    StartInHangar();
    ClickIntoBattle();
    EXPECT_EQ(Allies().size(), 0u);
    for (const Unit& other : Enemies())
        EXPECT_FALSE(other.As<IUnitIndicator>()->IsAlly()) << "its marker would be green";
    FightAndClickBack();
    EXPECT_EQ(end->count, 1);
    // The summary lists the player too, so 10 means nine enemies and himself.
    EXPECT_EQ(end->summary->Players().size(), 10u);
    EXPECT_GT(end->summary->Place(), 0);
}
}
