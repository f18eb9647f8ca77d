/*
 * Opens the members of KELWindow one after the other, in the hangar or in a battle, and closes
 * them again. OpenAll splits the enum with BelongsToBattle, and OpenAndClose does one round: it
 * gets the record from ParametersOf, shows the window, lets the game run and waits until the
 * controller is gone. The tests come in pairs, and the second of a pair presses a button on the
 * pad first, which adds the check of the focus frames. A test has to bring the game into the
 * hangar or the battle before it calls OpenAll.
 */
#include "game/battle/flow/EndBattle.h"
#include "game/battle/statistics/StatisticsSummary.h"
#include "game/data/vehicles/TournamentAward.h"
#include "game/interfaces/chat/UINotificationMini.h"
#include "game/interfaces/chat/UINotificationPointer.h"
#include "game/interfaces/chat/UIPlayerInfo.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/economy/ProductData.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/progression/IUIDailyAwards.h"
#include "game/interfaces/progression/RateGame.h"
#include "game/interfaces/progression/ratings/RankUp.h"
#include "game/interfaces/social/IFriendsManager.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/hangar/production/ProductionTexts.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/FocusFrames.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

namespace
{
/// Opens and closes every member of KELWindow. Whatever it asks for and the content lacks is an error line.
class EveryWindowTest : public WithGamepad<BattleTest>
{
protected:
    void StartInClan()
    {
        StartInHangar();
        // Founds a clan, so that the clan windows have one to show.
        RoadTest::Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
        Service<IProfile>().SaveToServer();
        Run(0.1);
    }

    // Goes by the enum itself, so a new member is opened without a change here. Except for None, a
    // member belongs to exactly one of the two values of ofBattle.
    void OpenAll(bool ofBattle)
    {
        for (KELWindow window : Members<KELWindow>())
        {
            if (window == KELWindow::None || BelongsToBattle(window) != ofBattle)
                continue;
            if (!KELGUI::WindowExists(window))   // else the hangar or the battle has opened it
                OpenAndClose(window);
        }
    }

private:
    static bool BelongsToBattle(KELWindow window)
    {
        using enum KELWindow;
        // These belong to a battle although their names don't begin with "Battle". EndBattle, for
        // one, would otherwise be opened in the hangar.
        constexpr KELWindow others[] = {
            UnitSelection, EndBattle, CruiseControl, WndBattleConsumablesCompact, WndBattleFeedbackHit};
        // The prefix decides for most names, with two exceptions: BattleResult and BattleSlots
        // begin with "Battle" but are opened in the hangar. A new window with a misleading name
        // has to be added here or to the list above.
        const bool isNamedSo = NameOf(window).starts_with("Battle") && window != BattleResult && window != BattleSlots;
        return isNamedSo || std::ranges::count(others, window) > 0;
    }

    /// There the player does what the coach says, and nothing is framed.
    static bool HasCoach(KELWindow window)
    {
        using enum KELWindow;
        return window == Tutorial || window == TutorialClans || window == BattleTutorialTask;
    }

    static Ref<IUIBankItem> KitOnOffer()
    {
        // The first kit in the bank's list will do. Without one the exception ends the test,
        // because the Kit window would have nothing to show.
        for (const Ref<IUIBankItem>& item : Service<IBank>().Items())
            if (item->Type() == DonationType::Kit)
                return item;
        throw std::runtime_error("the bank offers no kit");
    }

    /// The record that a window shows.
    static ValueList ParametersOf(KELWindow window)
    {
        // A window that can't be shown without a record needs a case here. The values are samples,
        // and no check depends on them.
        switch (window)
        {
        case KELWindow::BattleResult:
            return {Services::Active().Make<StatisticsSummary>(
                KV::BattleResult::Victory, std::vector<Ref<IUIPlayer>>(), false)};
        case KELWindow::DailyBonus:
            return {Service<IMainData>().Rewards()};
        case KELWindow::EndBattle:
            return {New<KV::EndBattle>(KV::BattleResult::Victory, 1, 500, 2)};
        case KELWindow::GlobalMessageBox:
            return {Service<IControllerForItemProduction>().ProductionData()->ProductionsData().at(0),
                int(ProductionPurpose::Information)};
        case KELWindow::Kit:
            return {KitOnOffer()};
        case KELWindow::MapLoader:
            return {Service<ISceneManager>().BattleMaps().at(0)};
        case KELWindow::MessageBox:
            return {MessageBoxType::Notification, "UI_MB_LastUnitSell_Title", "UI_MB_LastUnitSell_Text", "UI_Ok"};
        case KELWindow::NotificationMini:
            return {New<UINotificationMini>("UI_PointerJoke", "UI_Chat_Empty")};
        case KELWindow::NotificationPointer:
            return {New<UINotificationPointer>("UI_Chat_Empty", NPointerType::Chat)};
        case KELWindow::PopupPlayer:
            return {New<UIPlayerInfo>(
                Services::Active().Get<IFriendsManager>(), 2, "Ada", ChatUserType::Simple, 3, "GB", false, "", "", 0)};
        case KELWindow::RankUp:
            return {New<KV::RankUp>(2, 1000, 5)};
        case KELWindow::RateGame:
            return {New<KV::RateGame>(New<CurrencyValue>(CurrencyType::Gold, 5))};
        case KELWindow::TorneioAward:
            return {std::vector<Ref<IUITorneioAward>>{New<TournamentAward>(RatingArea::World,
                Json::Parse(R"({ "place": 1, "price": { "currency": "Gold", "value": 50 } })").value())}};
        // The other windows are shown with an empty list.
        default:
            return {};
        }
    }

    void OpenAndClose(KELWindow window)
    {
        SCOPED_TRACE(NameOf(window));
        // A failed ASSERT leaves only this function, so OpenAll goes on with the next window and
        // one run reports all that fail. The window that failed may then still be open.
        ASSERT_TRUE(KELGUI::Show(window, ParametersOf(window)));
        ASSERT_TRUE(KELGUI::WindowExists(window)) << "its template has the view of another window";
        // Taken while the window exists, because the wait at the end needs it. The reference turns
        // empty once the controller is destroyed, so it doesn't keep the controller alive.
        const Ref<KELController> controller = KELGUI::GetWindowController(window);
        Run(0.6);
        if (NIMBOManager::IsGamepad() && !HasCoach(window))
        {
            // Together with the run above this makes one second. ExpectFrames counts only images
            // that are fully opaque, so a card that is still fading would fail.
            Run(0.4);   // until the last card has faded in
            ExpectFrames(controller->Here(), [this] { Run(0.2); });
        }
        KELGUI::Hide({window});
        // Hide only begins the closing. Waiting for the end keeps this window from covering the
        // next one, and three seconds are the limit for its animation.
        EXPECT_TRUE(RunUntil([&] { return !controller; }, 3)) << "its closing animation never ends";
    }
};
}

TEST_F(EveryWindowTest, OpensInTheHangar)
{
    StartInClan();
    OpenAll(false);
}

TEST_F(EveryWindowTest, ShowsWhatAGamepadFrames)
{
    StartInClan();
    // This is all that differs from OpensInTheHangar: after input from the pad
    // NIMBOManager::IsGamepad() holds, and OpenAndClose checks the frames too.
    PressPad(PadButton::Up);
    OpenAll(false);
}

TEST_F(EveryWindowTest, OpensInABattle)
{
    SetBots(1);
    EnterBattle();
    // Comes before OpenAll, which keeps the battle going for at least 0.6 seconds with each
    // window.
    Truce();
    OpenAll(true);
}

TEST_F(EveryWindowTest, ShowsWhatAGamepadFramesInABattle)
{
    SetBots(1);
    EnterBattle();
    Truce();
    PressPad(PadButton::Up);
    OpenAll(true);
}
