/*
 * Plays whole rounds from garage to battle and back against a server, and checks what each side
 * carries over to the other: rewards for videos, upgrades, ranks, bonuses, sales and pay. Tests
 * first edit options, rules or start values, then begin, fight, return and compare the balance
 * with the one noted before. Later moves the clock, while Run lets the game go on. Restart or a
 * new StartGame shows whether something is kept, and that it is not paid twice.
 */
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/scene/inject/Services.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleModule.h"
#include "game/interfaces/data/modules/VehicleModules.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/road/GarageRoadTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// What the garage and a battle do to each other.
class GarageBattleTest : public GarageRoadTest
{
protected:
    static constexpr KELWindow rewards = KELWindow::AdvertisingModule;

    // With one enemy that has one life, a single Kill decides the battle. Tests that need the
    // battle to go on after a kill set more bots.
    GarageBattleTest()
    {
        SetBots(1);
        SetBotLives(1);
    }

    /// The only reward is "10 minutes off an upgrade".
    void OfferShorterUpgrades()
    {
        SetOption("AdsVideoSettings", "maxAdsWatches", 6);
        // Deletes the rewards of other types, so a later "Watch" or "Take" can mean nothing but
        // the shorter upgrade.
        EditTable("rules", [](Json& rules) {
            std::erase_if(rules.At("advertising").At("rewards").Items(),
                [](const Json& reward) { return reward["type"].Text() != "Delivery"; });
        });
    }

    /// Of the module that the open shop shows. Its second level takes minutes.
    void BeginLongUpgrade()
    {
        Use(KELWindow::Shop, "Info/Buy");
        Later(Minute);
        Run(2);
        Use(KELWindow::Shop, "Info/Buy");
        Back();
    }

    /// Fights while an upgrade runs, and watches the video that shortens it.
    void WatchForShorterUpgrade()
    {
        OfferShorterUpgrades();
        Begin();
        OpenShop("Upgrades");
        BeginLongUpgrade();
        EnterBattle();
        WinAndReturn();
        UseText(rewards, "Watch");
        Run(8);
    }
};

TEST_F(GarageBattleTest, WhoHasLostWithASingleCarHearsOnceThatEachIsALife)
{
    EditTable("rules",
        [](Json& rules) { rules.At("readyPlayer").At("vehicles").Items().front().Set("ids", Json::List({1})); });
    SetStartValue("Silver", 3000);
    // Kill names the victim first, so here the player dies. The Esc presses stop as soon as the
    // coach appears; when he stays away, all four are made, which gives him eight seconds to show
    // up.
    const auto loseAndReturn = [this] {
        EnterBattle();
        Kill(Me(), *Enemies().at(0));
        Run(3);
        ReturnToHangar();
        for (int i = 0; i < 4 && !IsOpen(KELWindow::Tutorial); ++i)
        {
            Press(Key::Esc);   // the result, a new rank
            Run(2);
        }
    };
    loseAndReturn();
    Picture("coach-lives");
    ASSERT_TRUE(ShowsText(KELWindow::Tutorial, KELGUI::Localize("UI_Tutor_Lives")));
    UseText(KELWindow::Tutorial, KELGUI::Localize("UI_Cars"));   // the coach has lifted it
    Run(2);
    EXPECT_TRUE(IsOpen(KELWindow::TavroTree));
    EXPECT_FALSE(IsOpen(KELWindow::Tutorial));
    // The same loss after a restart must bring no coach, so it has to be remembered beyond the
    // running game.
    Restart();
    loseAndReturn();
    EXPECT_FALSE(IsOpen(KELWindow::Tutorial));
}

TEST_F(GarageBattleTest, AVideoPaysWhenWatchedToItsEndAndOnlyUpToTheDaysLimit)
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 1);
    EnterBattle();
    WinAndReturn();
    ASSERT_TRUE(IsOpen(rewards));
    Picture("video-rewards");
    const int64_t silver = Balance().Silver();

    UseText(rewards, "Watch");
    Run(1);
    Picture("tip-card");
    // Esc one second into the video skips it. The skipped video must not use up the day's single
    // one either, or the next "Watch" could not pay.
    Press(Key::Esc);
    Run(8);
    ASSERT_TRUE(IsOpen(rewards));
    EXPECT_FALSE(ShowsText(rewards, "Take")) << "skipped";

    UseText(rewards, "Watch");
    Run(8);
    UseText(rewards, "Take");
    Picture("video-taken");
    EXPECT_EQ(Balance().Silver(), silver + 500);
    Press(Key::Esc);
    Settle();
    EXPECT_FALSE(IsOpen(KELWindow::Locker));

    // The limit of one is reached, so a second victory offers no video. The restart then shows
    // that no payment comes in late.
    EnterBattle();
    WinAndReturn();
    EXPECT_FALSE(IsOpen(rewards));
    const int64_t atLast = Balance().Silver();
    Restart();
    EXPECT_EQ(Balance().Silver(), atLast);
}

TEST_F(GarageBattleTest, AWatchedVideoPaysWhicheverWayThePlayerGoesOn)
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);
    EnterBattle();
    WinAndReturn();
    ASSERT_TRUE(IsOpen(rewards));
    const int64_t silver = Balance().Silver();
    UseText(rewards, "Watch");
    Run(8);
    Press(Key::Enter);
    Settle();
    EXPECT_EQ(Balance().Silver(), silver + 500);
    // The reward is already paid, so this second Enter must neither pay nor raise a box, and it
    // must leave the window open for the next "Watch".
    Press(Key::Enter);
    Settle();
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox)) << "taken twice";

    UseText(rewards, "Watch");
    Run(8);
    Press(Key::Esc);
    Settle();
    EXPECT_FALSE(IsOpen(rewards));
    // The first video has already brought 500, so anything above that comes from the second, which
    // was left with Esc.
    EXPECT_GT(Balance().Silver(), silver + 500);

    EnterBattle();
    WinAndReturn();
    const int64_t beforeTheEnd = Balance().Silver();
    UseText(rewards, "Watch");
    Run(8);
    // The game restarts with the reward earned but not taken. The first start pays 500; the second
    // must show the same sum, or it was paid again.
    for (int start = 0; start < 2; ++start)
    {
        Restart();
        EXPECT_EQ(Balance().Silver(), beforeTheEnd + 500);
    }
}

TEST_F(GarageBattleTest, WhoLooksAtPremiumFirstThenGetsWhatTheBattleBroughtOneByOne)
{
    constexpr std::array greetings{rewards, KELWindow::RankUp, KELWindow::DailyBonus};
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);
    SetStartValue("Experience", 2300);   // the battle brings the fifth rank
    EnterBattle();
    Truce();
    Run(20);
    // The day passes during the battle, so the daily bonus is due on the return, together with the
    // video rewards and the new rank.
    Later(Day);
    Kill(*Enemies().at(0), Me());
    Run(2.1);
    ReturnToHangar();
    Use(KELWindow::BattleResult, "Page/Rewards/Premium/Button");
    Use(KELWindow::PanelTop, "Balances/OtherPlace/Other");
    // In each round one window of the three may be open, and Esc makes way for the next. Nine
    // checks in all also catch two windows that open together.
    for (KELWindow expected : greetings)
    {
        Run(1);
        for (KELWindow window : greetings)
            EXPECT_EQ(IsOpen(window), window == expected) << NameOf(window) << " instead of " << NameOf(expected);
        Press(Key::Esc);
    }
}

TEST_F(GarageBattleTest, AVideoThatEndsAnUpgradeShowsTheNextOnesPrice)
{
    WatchForShorterUpgrade();
    UseText(rewards, "Take");
    Press(Key::Esc);
    Settle();
    OpenShop("Upgrades");
    Picture("video-ended-upgrade");
    EXPECT_TRUE(ShowsText(KELWindow::Shop, "4 000"));
    // The purchase must cost exactly the price just shown, so the label and the charge are held to
    // the same 4000.
    const int64_t silver = Balance().Silver();
    Use(KELWindow::Shop, "Info/Buy");
    EXPECT_EQ(Balance().Silver(), silver - 4000);
}

TEST_F(GarageBattleTest, ARankThatAVideoBringsIsShownAndPaidAtOnce)
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);
    EditTable("rules", [](Json& rules) {
        // Leaves a single reward, extra value from the last battle, so that the new rank can come
        // from nothing else.
        rules.At("advertising").Set("rewards", *Json::Parse(R"([{"type": "LastBattleExtraValue", "value": 600}])"));
    });
    EnterBattle();
    WinAndReturn();
    UseText(rewards, "Watch");
    Run(8);
    Press(Key::Esc);
    ASSERT_TRUE(RunUntilOpen(KELWindow::RankUp, 5));
    Run(1);
    // Noted once the rank window is open, so the video's own reward is not mistaken for the rank's
    // pay.
    const int64_t silver = Balance().Silver();
    UseText(KELWindow::RankUp, "Take");
    Run(1);
    EXPECT_GT(Balance().Silver(), silver);
    EXPECT_FALSE(IsOpen(KELWindow::RankUp)) << "one rank, one window";
}

TEST_F(GarageBattleTest, ARewardWithoutUseIsNotTaken)
{
    WatchForShorterUpgrade();
    Picture("video-upgrade");
    Later(Hour);   // the upgrade ends by itself
    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the refusal is logged as an error
    UseText(rewards, "Take");
    Log::RemoveHandler(filter);
    AnswerBox("isn't available now", "OK");
    // The refusal must not use up the reward: it is still on offer after the box is closed.
    EXPECT_TRUE(ShowsText(rewards, "Take"));

    EnterBattle();
    WinAndReturn();
    // One of six videos has been watched, so the limit is not the reason. No upgrade is running,
    // and the one reward left in the rules would have no use.
    EXPECT_FALSE(IsOpen(rewards));
}

TEST_F(GarageBattleTest, AForcedVideoEarnsEveryRewardAndEachIsDelivered)
{
    constexpr int hotShells = 2;
    SetOption("AdsVideoSettings", "maxAdsWatches", 6);
    EditTable("rules", [](Json& rules) {
        rules.At("advertising").Set("isForced", true);
        // Without gold shells at the start, those counted at the end must have come from the
        // reward.
        rules.At("readyPlayer").At("vehicles").Items().front().Remove("goldShells");
    });
    Begin();
    OpenShop("Upgrades");
    // Looks the car up anew at each call, so it also holds after a restart.
    auto gunLevel = [] { return Car(1).Modules().Item(ModuleType::Cannon).CurrentLevel()->Whole(); };
    BeginLongUpgrade();
    EnterBattle();
    const int64_t award = WinAndReturn();
    Run(7);
    ASSERT_TRUE(IsOpen(rewards));
    ASSERT_FALSE(IsOpen(KELWindow::Locker));
    Picture("video-forced");
    ASSERT_EQ(gunLevel(), 0);

    const int64_t silver = Balance().Silver();
    for (int reward = 0; reward < 4; ++reward)
        UseText(rewards, "Take");
    Run(2);
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox));
    // Restart stands in the loop's step, so the first round checks the running game and the second
    // what a new start has loaded.
    for (int start = 0; start < 2; ++start, Restart())
    {
        SCOPED_TRACE(start);
        Run(2);
        // Two of the four rewards are silver: a fixed 500 and half the battle's award. An award of
        // 1000 would make 1000 more in all.
        EXPECT_EQ(Balance().Silver(), silver + 500 + award / 2);
        EXPECT_EQ(gunLevel(), 1);
        const Ref<Clamper> level = Services::Project().Get<IProfile>()->LevelCalculator().Clamper();
        EXPECT_EQ(View(KELWindow::PanelTop, "User/Progress").GetWidget("FillingBg")->Fill(), level->Percent());
        EXPECT_GT(CountOf(1, hotShells), 0);
    }
}

TEST_F(GarageBattleTest, WhoeverLeavesAForcedVideosRewardsGetsAsManyAsTheDayStillAllows)
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 1);
    EditTable("rules", [](Json& rules) { rules.At("advertising").Set("isForced", true); });
    EnterBattle();
    WinAndReturn();
    Run(7);
    ASSERT_TRUE(IsOpen(rewards));
    const int64_t silver = Balance().Silver();
    Press(Key::Esc);
    Settle();
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox)) << Join(VisibleTexts(KELWindow::MessageBox), " | ");
    // A forced video earns all rewards, but with a limit of one, leaving by Esc must pay a single
    // one and raise no box about the rest.
    EXPECT_EQ(Balance().Silver(), silver + 500);
}

TEST_F(GarageBattleTest, AVideoThatNeverEndsFreesTheScreenAfterTwoMinutes)
{
    SetOption("AdsVideoSettings", "maxAdsWatches", 1);
    EditContent(
        "resources/UI/Elements/TipCard.object.json", [](Json& card) { card.At("TipCard").Set("duration", 1e6); });
    EnterBattle();
    WinAndReturn();
    UseText(rewards, "Watch");
    // The two runs enclose the two minutes: after 110 seconds the screen is still locked, after
    // 125 it must be free, with a box in its place.
    Run(110, 0.1);
    EXPECT_TRUE(IsOpen(KELWindow::Locker));
    Run(15, 0.1);
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    EXPECT_TRUE(IsOpen(KELWindow::MessageBox));
}

TEST_F(GarageBattleTest, PremiumBonusAndRefillActInABattle)
{
    constexpr int hotMix = 12;
    Begin();
    const float damage = Car(1).Settings()[Setting::Damage]->Max();
    OpenBank("Premium");
    UseText(KELWindow::Donation, "50");
    Back();
    Use(KELWindow::Hangar, "MapPlace/Map");
    Run(1);
    Click(ProductionButton(3));
    Settle();
    UseText(KELWindow::GlobalMessageBox, "Exchange");
    AnswerBox("It is yours", "OK");
    Back();

    EnterBattle();
    Run(1);
    Picture("premium-battle");
    EXPECT_FALSE(IsOpen(KELWindow::PanelBot)) << "the garage stays behind";
    // Measured before the key press below, so the tenth more damage owes nothing to what that key
    // uses.
    EXPECT_NEAR(Me().Settings()[Setting::Damage]->Max(), damage * 1.1, 0.01);
    Press(Key::Digit4);
    constexpr double silverPerDamage = 0.4, silverPerKill = 100, hotMixPrice = 75;
    // Must be worked out while the enemy still has his hit points. With 500 of them: 500 * 0.4 +
    // 100 = 300, times 4.5 is 1350, less 75 for the refill leaves 1275.
    const double victory = HitPoints(*Enemies().at(0)) * silverPerDamage + silverPerKill;
    constexpr double factors = 1.5 * 2 * 1.5;   // victory, first battle of the day, premium
    EXPECT_NEAR(double(WinAndReturn()), victory * factors - hotMixPrice, 1);
    EXPECT_EQ(CountOf(1, hotMix), 5);
}

TEST_F(GarageBattleTest, ABattleOverMidnightLeadsToTheNewDaysBonus)
{
    // Moves the clock to 30 seconds before midnight: at 10:00 that is 86400 - 36000 - 30 = 50370
    // seconds. The 40 seconds of battle below then cross into the new day.
    Later(Day - Now() % Day - 30);
    Begin();
    EnterBattle();
    ASSERT_GT(Now() % Day, Day - Minute) << "the battle begins before midnight";
    Truce();
    Run(40);   // the server hears of the battle meanwhile
    WinAndReturn();
    EXPECT_TRUE(IsOpen(KELWindow::DailyBonus));
}

TEST_F(GarageBattleTest, AServerThatWasAwayAtTheBattlesEndStillPaysTheReward)
{
    SetBots(1);
    EnterBattle();
    Truce();
    Run(20);   // the server pays only for what the time allows
    Kill(*Enemies()[0], Me());
    const int64_t silver = Balance().Silver();

    const int filter = Log::AddHandler([](const Log::Line&, const auto&) {});   // the failures are logged as errors
    StopServer();
    Run(10);
    EXPECT_EQ(Balance().Silver(), silver);
    StartServer();
    // The payment must come by itself once the server is back. The log handler stays until then,
    // since attempts may fail up to that moment.
    EXPECT_TRUE(RunUntil([&] { return Balance().Silver() > silver; }, 20));
    Log::RemoveHandler(filter);
}

TEST_F(GarageBattleTest, AGameThatIsClosedInABattleIsPaidAtItsNextStart)
{
    // With three enemies, one kill leaves the battle undecided when the game is closed.
    SetBots(3);
    EnterBattle();
    Truce();
    Run(20);
    Kill(*Enemies()[0], Me());
    const int64_t silver = Balance().Silver();
    Run(6);   // the server gets the battle's events every few seconds
    StartGame();
    EnterHangar();
    EXPECT_TRUE(RunUntil([&] { return Balance().Silver() > silver; }, 10));
    const int64_t paid = Balance().Silver();
    StartGame();
    EnterHangar();
    // Gives a second payment ten seconds to arrive before the balance is compared.
    Run(10);
    EXPECT_EQ(Balance().Silver(), paid) << "once";
}

TEST_F(GarageBattleTest, ABattleGoesOnAndPaysThoughTheServersTimeLeapsInIt)
{
    // Starts at zero, so server and game agree until the leap is set. It is shared because the
    // clock keeps its own copy of the pointer, and atomic so that the server may read it while the
    // test writes.
    const auto leap = std::make_shared<std::atomic<int64_t>>();   // outlives the server
    serverOptions.Clock = [=, this] { return Now() + *leap; };
    Begin();
    *leap = 30 * Day;
    Service<IProfile>().SaveToServer({});
    Run(1);
    // Together with the 40 seconds of battle this passes ten minutes. Before that the game's time
    // is still without the leap; afterwards it includes the 30 days, in the middle of the battle.
    Later(10 * Minute - 30);
    EnterBattle();
    Truce();
    ASSERT_NEAR(GameData::CorrectedCurrentTimeStamp(), Now(), 5);
    Run(40);
    Hit(*Enemies()[0], Me(), 10);
    Run(6);   // the server hears of it
    EXPECT_NEAR(GameData::CorrectedCurrentTimeStamp(), Now() + *leap, 5) << "the server follows its clock now";
    EXPECT_TRUE(Battle().BattleIsOn());
    EXPECT_GT(WinAndReturn(), 0);
}

TEST_F(GarageBattleTest, ASalesPriceIsTheSameEverywhereUntilItEnds)
{
    constexpr int goldpan = 10;
    SetStartValue("TavroSlots", 5);
    SetStartValue("ExperiencePoints", 10'000);
    EditTable("options", [this](Json& options) {
        Json& grindstone = options.At("DiscountOfferItems").At("TankOffers").Items().front();
        grindstone.Remove("renews");
        // The sale ends after nine hours, so the ten that pass further down are sure to be beyond
        // it.
        grindstone.Set("endTime", Now() + 9 * Hour);
    });
    BeginWithSale();
    Picture("sale");
    EXPECT_TRUE(ShowsText(KELWindow::FullScreenSale, "600"));
    EXPECT_TRUE(View(KELWindow::Hangar, "ActionsPlace/Actions").IsOpened()) << "the sale's tile";
    Use(KELWindow::FullScreenSale, "Buy");
    Run(2);
    Picture("sale-preview");
    EXPECT_TRUE(ShowsText(KELWindow::TavroTree, "600"));
    OpenBank("Cars");
    EXPECT_TRUE(ShowsText(KELWindow::Donation, "600"));
    Back();
    OpenTree();
    Preview("Goldpan");
    Use(KELWindow::TavroTree, "Bottom/Action");
    // The 600 shown in the sale, the tree and the bank is also what is charged, which leaves 400
    // gold.
    EXPECT_EQ(Balance().Gold(), 400);
    EXPECT_EQ(Car(goldpan).Status(), Status::Bought);

    Back();
    Run(2);
    Preview("Grindstone");
    EXPECT_TRUE(ShowsText(KELWindow::TavroTree, "4 500"));
    EXPECT_TRUE(ShowsText(KELWindow::TavroTree, "9 000")) << "the silver it costs afterwards";
    Later(10 * Hour);
    Run(3);
    // Ten hours may or may not cross midnight, depending on when the test runs, so the daily bonus
    // is closed only if it has come.
    if (IsOpen(KELWindow::DailyBonus))
        Press(Key::Esc);
    Settle();
    Picture("sale-ended");
    EXPECT_FALSE(ShowsText(KELWindow::TavroTree, "4 500"));
    EXPECT_TRUE(ShowsText(KELWindow::TavroTree, "12 000"));
    Use(KELWindow::TavroTree, "Bottom/Action");
    EXPECT_EQ(Balance().Expa(), 10'000 - 6000);
}
}
