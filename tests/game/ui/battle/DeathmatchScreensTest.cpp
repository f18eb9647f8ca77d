/*
 * Checks that a deathmatch is presented as a fight of single drivers, although the game still
 * deals the cars into two teams. One test searches the loading screen and the chat for talk of
 * bases. The other one deals out known damage and follows it through the score board, the pedestal
 * and the rows of the result. SetDeathmatch comes before the battle is loaded in both.
 */
#include "game/core/text/ShownName.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

using namespace engine;
using namespace KV;

using DeathmatchScreensTest = BattleScreensTest;

TEST_F(DeathmatchScreensTest, NeitherTipsNorPhrasesSpeakOfBases)
{
    SetDeathmatch();
    SetBots(3);
    StartInHangar();
    // One loading shows too little to prove anything, so the page is laid out thirty times.
    for (int loading = 0; loading < 30; ++loading)
    {
        NIMBOManager::Layout(VNPage::BattleLoader, KELParams::New({Service<ISceneManager>().BattleMaps().at(0)}));
        Run(0.4);
        EXPECT_FALSE(ShowsText(KELWindow::MapLoader, "base")) << VisibleTexts(KELWindow::MapLoader).back();
    }
    EnterQuietBattle(3);
    Press(Key::Enter);
    Run(0.5);
    Picture("deathmatch-chat");
    EXPECT_TRUE(ShowsText(KELWindow::BattleChat, KELGUI::Localize("UI_Chat_Help")));
    EXPECT_FALSE(ShowsText(KELWindow::BattleChat, "base"));
}

TEST_F(DeathmatchScreensTest, ScoreAndResultCompareDriversAndNotTheDealtTeams)
{
    SetDeathmatch();
    SetBots(3);
    LoadBattle();
    Run(2);
    EXPECT_TRUE(ShowsText(KELWindow::UnitSelection, "No teams"));
    EXPECT_FALSE(ShowsText(KELWindow::UnitSelection, KELGUI::Localize("UI_Battle_Versus")));
    ChooseCar(Dustfinch);
    Await("the display", [] { return Battle().BattleStarted() && KELGUI::WindowExists(KELWindow::BattleCenter); });
    Truce();

    std::vector<Unit> rivals = Enemies();
    ASSERT_EQ(rivals.size(), 3u);
    // All three bots are rivals here, but one was dealt into the own team. The partition moves it
    // to the end, so rivals[2] is the team mate.
    std::ranges::stable_partition(rivals, [](const Unit& rival) { return rival->Team() != Me().Team(); });
    // The victim comes first, so the damage dealt is 500 by rivals[2], 400 by rivals[0], 200 by
    // the player and 100 by rivals[1]. That makes the player third, and the board shows hundreds:
    // 2 for him against 5 for the best rival.
    Hit(*rivals[0], *rivals[2], 500);   // the leader was dealt into the own team
    Hit(*rivals[1], *rivals[0], 400);
    Hit(*rivals[2], Me(), 200);
    Hit(Me(), *rivals[1], 100);
    Run(1.5);
    const KELView& board = View(KELWindow::BattleScoreOfCommand, "Board");
    EXPECT_EQ(TextOf(board, "Ours") + ":" + TextOf(board, "Enemy"), "2:5");

    std::vector<std::string> expected, shown;
    for (const Unit& unit : {rivals[2], rivals[0], Unit(Me()), rivals[1]})
        expected.push_back(ShownName(unit->Indicator()->Nick()));
    QuitBattle();
    EXPECT_EQ(Service<IMainData>().PlayerListInfo().Pedestal(), 3);
    ReturnToHangar();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleResult));
    Run(1);
    // The two columns are read as one list, left before right, so the ranking has to run on across
    // them.
    for (const char* column : {"Page/Panels/Team/Left", "Page/Panels/Team/Right"})
        for (const Ref<KELView>& row : View(KELWindow::BattleResult, column).Children())
            shown.push_back(TextOf(*row, "Name"));
    EXPECT_EQ(shown, expected);
    EXPECT_FALSE(ShowsText(KELWindow::BattleResult, "Your side"));
}
