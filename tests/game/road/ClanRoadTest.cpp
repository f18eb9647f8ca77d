/*
 * Plays the clan windows as a player does, against a real server, and checks that window, server
 * and balance agree. A test first sets start values and options, then begins the game; other
 * players act as TestClients that send their requests straight to the server. The helpers of
 * ClanRoadTest find controls by their path below the clans window's page, use them and read the
 * texts shown. What is done past the window shows after reopening it, after the game regains focus
 * or after a wait. Errors that a step is meant to cause are announced with Expect before that
 * step. ClanLanguageTest repeats the walks that depend on texts in English and Russian.
 */
#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/text/Json.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/clans/model/ClanAward.h"
#include "game/clans/windows/items/ClanRatingLine.h"
#include "game/core/values/Currency.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/progression/DailyBonus.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "server/store/Database.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/server/TestBrowser.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr KELWindow clans = KELWindow::Clans, box = KELWindow::MessageBox, coach = KELWindow::TutorialClans;
// The order is that of the tabs' indexes: tabs[2] is "Coffers", which Tab(2) opens. The names go
// into pictures and failure messages.
constexpr const char* tabs[] = {"Tournament", "Members", "Coffers", "Research", "Fees"};

/// The player at the keyboard is a ready one, with 100 000 silver and 1000 gold.
class ClanRoadTest : public SampleWorldTest
{
protected:
    // Reads the running game's profile, so a test that needs the id after StopGame has to keep it
    // beforehand.
    static std::string MyId() { return std::to_string(Service<IProfile>().ID()); }
    static std::string Text(const std::string& key) { return KELGUI::Localize(key); }

    /// Posts a form to the page that the game has opened in the browser, and returns to the game.
    void PostInBrowser(const std::string& path, const std::string& form)
    {
        TestBrowser browser;
        browser.Open(OpenedAddress());
        // Makes sure that the game has opened the expected page before anything is posted. A
        // failed assertion leaves this helper alone; the test itself goes on.
        ASSERT_NE(browser.Address().find(path + "?"), std::string::npos) << browser.Address();
        const std::string page = browser.Send(browser.Address(), form);
        // The Russian word has to be on the page exactly when the game runs in Russian, so both a
        // missing and an unwanted translation fail.
        EXPECT_EQ(page.find("клан") != std::string::npos, locale.starts_with("ru")) << "the game's language";
        (*App::FocusGained)();
        Settle();
    }
    void BeginAsCommander(const std::string& name = "Rust+Runners")
    {
        Begin();
        // The clan is founded past the window, to save the walk through the browser. In a form "+"
        // stands for a space, so the clan is called "Rust Runners". Founding costs 5 000 silver,
        // which leaves 95 000 for the tests that start here.
        Me().SendForm("/public/clan", "name=" + name + "&slogan=Brakes+are+for+others&image=clan_1");
        OpenClans();
    }
    void JoinClanOf(TestClient& commander, const std::string& clanId)
    {
        TestClient me = Me();
        // The request has to come first, since the commander can accept no one who hasn't asked.
        Request(me, DataKey::ClanActionAddRequest, {{"clanId", clanId}});
        Request(commander, DataKey::ClanActionAcceptMember, {{"playerId", MyId()}});
    }
    static constexpr double noticed = 12;   // seconds, until an open window follows what others do

    void Give(const std::string& currency, int amount)
    {
        TestClient me = Me();
        // The server takes the prices as a JSON list written into one text field, with the amount
        // as text too. The open window doesn't take part in this, so use Reopen or wait for the
        // noticed time before reading the coffers.
        const Json gift = Json::Object({{"currency", currency}, {"value", std::to_string(amount)}});
        Request(me, DataKey::ClanActionContribute, {{"prices", Json::List({gift}).Write()}});
    }

    /// Starts the game anew on a later day and closes the daily bonus, which leads back to the hangar.
    void ComeBackAfter(int64_t seconds)
    {
        // The game is down while the clock moves, so it meets the later day at its start, as after
        // a real absence.
        StopGame();
        Later(seconds);
        Restart();
        Press(Key::Esc);
        Settle();
    }

    void OpenClans() { UseText(KELWindow::Hangar, Text("UI_Clans")); }
    void Reopen(int tab)
    {
        // Leaving and opening again builds the window from the server's present state, without the
        // wait for its own update.
        Back();
        OpenClans();
        Tab(tab);
    }
    void Tab(int index)
    {
        Click(View(clans).Controller().GetChild(KELItem::TabClans, index)->View());
        Settle();
    }
    void Do(const std::string& path) { Use(clans, "Page/" + path); }
    // A row that doesn't exist makes at() throw, so a list that is too short ends the test here.
    void DoRow(const std::string& list, size_t index) { DoAt(*Rows(list).at(index)); }
    void DoAt(const KELView& view)
    {
        Click(view);
        Settle();
    }
    std::vector<Ref<KELView>> Rows(const std::string& list) { return View(clans, "Page/" + list).Children(); }
    std::string Shown(const std::string& path, const std::string& widget)
    {
        return View(clans, "Page/" + path).GetWidget(widget)->Content();
    }
    /// One widget of each row, with "|" between them.
    std::string Column(const std::string& list, const std::string& widget)
    {
        // Two rows give "Founder|Mate", and a list without rows gives an empty text, so one
        // comparison checks number, order and content.
        std::vector<std::string> cells;
        for (const Ref<KELView>& row : Rows(list))
            cells.push_back(row->GetWidget(widget)->Content());
        return Join(cells, "|");
    }
    /// Returns whether the control can be seen and pressed.
    bool Offers(const std::string& path)
    {
        KELView& control = View(clans, "Page/" + path);
        // Controls are hidden in several ways, one of them being a scale of 0, so being active
        // isn't enough.
        return control.Here().IsActiveInTree() && control.IsOpened() && control.IsEnabled() &&
            control.Here().LocalScale().x > 0;
    }
    /// Confirms a notification.
    void ExpectMail(const std::string& picture, const std::string& text)
    {
        // Without this stop the steps below would work on a window that isn't there.
        ASSERT_TRUE(RunUntilOpen(KELWindow::Notification, 5)) << picture;
        Settle();
        Picture("clan-mail-" + picture);
        EXPECT_TRUE(ShowsText(KELWindow::Notification, text)) << Join(VisibleTexts(KELWindow::Notification), " | ");
        Use(KELWindow::Notification, "Main/Buttons/Accept");
        EXPECT_FALSE(IsOpen(KELWindow::Notification));
    }
    void TypeInto(const std::string& path, const std::string& text)
    {
        Click(*View(clans).Here().Find("Page/" + path));
        // Clears up to seven characters, enough for the amounts used here. Longer content would
        // keep its beginning and run into the new text.
        for (int i = 0; i < 7; ++i)
            Press(Key::Backspace);
        Type(text);
        Settle();
    }

    /// The coffers and the player's balance, as the window and as the server have them.
    void ExpectMoney(int64_t coffersGold, int64_t coffersSilver, int64_t gold, int64_t silver)
    {
        // The coffers tab has to be open, as the first two checks read its page. In the server's
        // account gold comes first and silver second. Comparing pairs and tuples shows all amounts
        // at once when one of them is wrong.
        const Json profile = Me().Profile();
        const std::vector<Json>& coffers = profile["ClanInfo"]["coffersAccount"].Items();
        EXPECT_EQ(Shown("Coffers/Coffers", "Value_Gold"), KELTools::CurrencyFormat(coffersGold));
        EXPECT_EQ(Shown("Coffers/Coffers", "Value_Silver"), KELTools::CurrencyFormat(coffersSilver));
        EXPECT_EQ(std::pair(Balance().Gold(), Balance().Silver()), std::pair(gold, silver));
        EXPECT_EQ(std::tuple(coffers.at(0)["value"].Whole(), coffers.at(1)["value"].Whole(), profile["Gold"].Whole(),
                      profile["Silver"].Whole()),
            std::tuple(coffersGold, coffersSilver, gold, silver));
    }

    void PictureTabs(const std::string& prefix)
    {
        for (int tab = 0; tab < int(std::size(tabs)); ++tab)
        {
            Tab(tab);
            Picture(prefix + "-" + Lower(tabs[tab]));
        }
    }
};

class ClanLanguageTest : public ClanRoadTest, public testing::WithParamInterface<const char*>
{
protected:
    /// The Russian walk also covers a wide screen.
    ClanLanguageTest()
    {
        // Language and screen size have to be set before the game begins, and the constructor runs
        // before each test's body.
        locale = GetParam();
        if (locale.starts_with("ru"))
            screenSize = {2400, 1080};
    }
    std::string Named(const std::string& picture) const { return "clan-" + locale.substr(0, 2) + "-" + picture; }
    void Look(const std::string& picture) { Picture(Named(picture)); }
};

// The tests get no prefix, and the first two letters of the locale end their names: "en" and "ru".
INSTANTIATE_TEST_SUITE_P(, ClanLanguageTest, testing::Values("en_GB.UTF-8", "ru_RU.UTF-8"),
    [](const auto& language) { return std::string(language.param, 2); });
}

// Founding and joining have different levels: the first box names rank 4, the second rank 3.
TEST_F(ClanRoadTest, BelowTheLevelOneBoxNamesIt)
{
    SetStartValue("Experience", 0);
    SetStartValue("LastLevelUpAward", 1);
    Begin();
    OpenClans();
    AnswerBox("from rank 4", "OK");
    EXPECT_FALSE(IsOpen(clans));

    // Start values count for players who enter from now on. The veteran can therefore found a
    // clan, while the own player, who entered with 0, stays too low to join it.
    SetStartValue("Experience", 1500);
    StartServer();
    OtherPlayer("Veteran").SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    Expect("CLAN_LOW_LEVEL_FOR_JOIN_CLAN");
    KELGUI::Event(KELEvent::PlayerRequest, {1, PlayerActionRequest::JoinClanRequest});
    AnswerBox("from rank 3", "OK");
    EXPECT_FALSE(IsOpen(box));
}

// Asks, is refused and asks again. The second box has to tell of the refusal and not of a waiting
// request.
TEST_F(ClanRoadTest, ARefusedPlayerReadsThatHeHasToWait)
{
    Begin();
    TestClient veteran = OtherPlayer("Veteran");
    veteran.SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    KELGUI::Event(KELEvent::PlayerRequest, {1, PlayerActionRequest::JoinClanRequest});
    AnswerBox("", "OK");
    Request(veteran, DataKey::ClanActionRefuseMember, {{"playerId", MyId()}});
    // The server gives the same code to a player whose request still waits, so the code alone
    // doesn't decide which text the box shows.
    Expect("CLAN_PLAYER_ALREADY_ADDED_REQUEST");
    KELGUI::Event(KELEvent::PlayerRequest, {1, PlayerActionRequest::JoinClanRequest});
    Settle();
    Picture("clan-refused");
    AnswerBox("a week after a refusal", "OK");
}

TEST_F(ClanRoadTest, MalformedNoticesAreSkippedAndAMissingTournamentIsSaid)
{
    // The first notice has no event and the second doesn't say whether it was won. The third is
    // complete and must still be shown, although it comes after the bad ones.
    SetStartValue("ClanNotification",
        Json::Parse(R"([{ "id": "no event" }, { "Event": "league", "id": "no victory" },
        { "Event": "league", "id": "good", "victory": true, "league": 4, "place": 7, "award": { "value": 12 } }])")
            .value());
    EditTable("options", [](Json& options) { options.Set("ClanTournamentAwards", Json::Object()); });
    Begin();
    EXPECT_TRUE(ShowsText(KELWindow::ClanAward, "Place 7"));
    UseText(KELWindow::ClanAward, "Collect");
    // A closed window also proves that neither of the malformed notices waits behind the good one.
    EXPECT_FALSE(IsOpen(KELWindow::ClanAward));

    UseText(KELWindow::Hangar, "Ratings");
    UseText(KELWindow::Rating, "Clan");
    Picture("clan-no-tournament");
    // Without awards in the options there is no tournament, so the page may have no league cards.
    EXPECT_TRUE(View(KELWindow::Rating, "Page/PanelTournament/Leagues/View/Cards").Children().empty());
}

TEST_F(ClanRoadTest, ANewNameDoesNotBringBackAnAnsweredNotice)
{
    SetStartValue("ClanNotification",
        Json::Parse(R"([{ "Event": "league", "id": "1-prize", "victory": true, "league": 4, "place": 7,
        "award": { "value": 12 } }])")
            .value());
    Begin();
    UseText(KELWindow::ClanAward, "Collect");
    NIMBOTools::DataRequest({DataType::UI, DataKey::ChangeNickName, "Marlo Dune"});
    Settle();
    // The new name on the top panel proves that the change has come through; looking for the
    // notice earlier would prove nothing.
    EXPECT_TRUE(ShowsText(KELWindow::PanelTop, "Marlo Dune"));
    EXPECT_FALSE(IsOpen(KELWindow::ClanAward));
}

TEST_P(ClanLanguageTest, ANewLeaguesNameIsNotCut)
{
    // The two notices lead from league 4 to 3 and from 2 to 1. Both names are checked, one window
    // after the other.
    SetStartValue("ClanNotification",
        Json::Parse(R"([{ "Event": "league", "id": "1-league", "victory": false, "league": 3, "prevLeague": 4 },
        { "Event": "league", "id": "2-league", "victory": false, "league": 1, "prevLeague": 2 }])")
            .value());
    Begin();
    for (const char* league : {"UI_League_3", "UI_League_1"})
    {
        ASSERT_TRUE(ShowsText(KELWindow::ClanAward, Text(league)));
        Picture(Named(league));
        for (const Ref<engine::Text>& text : View(KELWindow::ClanAward).Here().AllBelow<engine::Text>(Inactive::Skip))
            if (text->Content() == Text(league))
                EXPECT_EQ(text->Lines().at(0).letters.size(), CodePoints(text->Content()).size()) << text->Content();
        // Leads on to the second notice, which the next round expects.
        UseText(KELWindow::ClanAward, Text("UI_ClanAward_Onward"));
    }
}

TEST_P(ClanLanguageTest, AClanIsFoundedInTheBrowserAndEachTabIsExplainedOnce)
{
    // The entries count from 1, while the tabs of the window count from 0. The value 0 makes the
    // explanations appear, which the other tests don't meet.
    for (int tab = 1; tab <= 5; ++tab)
        SetStartValue("ClanTutorial" + std::to_string(tab), 0);
    Begin();
    OpenClans();
    // The question whether to create or join has two ways out without an answer: Esc here and the
    // back arrow below.
    Press(Key::Esc);
    Settle();
    EXPECT_FALSE(IsOpen(box));
    OpenClans();
    Look("create-or-join");
    Use(box, "BackPlace/Back");
    EXPECT_FALSE(IsOpen(box));
    OpenClans();
    UseText(box, Text("UI_Create"));
    PostInBrowser("/public/clan", "name=Rust+Runners&slogan=Brakes+are+for+people+with+spare+parts.&image=clan_1");
    // 100 000 less the 5 000 that founding costs.
    EXPECT_EQ(Balance().Silver(), 95'000);

    OpenClans();
    // The number of explanations on each tab, in the order of tabs.
    const int stepsOfTab[] = {2, 2, 3, 3, 1};
    for (int tab = 0; tab < int(std::size(tabs)); ++tab)
    {
        // The window opens on the first tab, so only the others have to be clicked.
        if (tab > 0)
            Tab(tab);
        int steps = 0;
        // The limit ends the loop if a coach doesn't close, and the count below then reports it.
        for (; IsOpen(coach) && steps < 5; ++steps)
        {
            // Two views belong to the coach itself; a control lifted above the shade adds to them.
            EXPECT_GT(View(coach).Here().AllBelow<KELView>(Inactive::Skip).size(), 2u)
                << tabs[tab] << ", step " << steps << " lifts no control";
            Look(Format("coach-{0}-{1}", tab, steps));
            Use(coach, "Next");
        }
        EXPECT_EQ(steps, stepsOfTab[tab]) << tabs[tab];
    }
    // A new start shows whether the server remembers that the tabs have been explained.
    Restart();
    OpenClans();
    EXPECT_TRUE(ShowsText(clans, Text("UI_Clans_NothingYet"))) << "three leagues have no clans";
    EXPECT_TRUE(ShowsText(clans, Text("UI_TableTab_CurrentWeek_NoPrizes")));
    PictureTabs(Named("alone"));
    EXPECT_FALSE(IsOpen(coach));
    // PictureTabs has left the last tab open, so this first click changes the tab, and the same
    // sign opens the explanation at the second click.
    DoAt(View(clans).Controller().GetChild(KELItem::CheckBox, -1)->View());
    EXPECT_FALSE(IsOpen(coach)) << "the sign of a tab that is not shown only leads there";
    DoAt(View(clans).Controller().GetChild(KELItem::CheckBox, -1)->View());
    EXPECT_TRUE(IsOpen(coach));
    Use(coach, "Next");
    Use(coach, "Next");

    // Every dialog opens, and Esc and the back arrow close it without leaving the window.
    const std::tuple<int, const char*, const char*> dialogs[] = {{1, "Members/Card/Enlarge", "Members/Increase"},
        {1, "Members/Card/Exclude", "Members/Excluding"}, {1, "Members/Card/Leave", "Members/Leaving"},
        {2, "Coffers/Coffers/Contribute", "Coffers/Contribution"},
        {3, "Research/Details/Upgrade", "Research/Upgrading"}, {4, "Fees/Fees/Common", "Fees/Change"}};
    for (const auto& [tab, button, dialog] : dialogs)
    {
        Tab(tab);
        // The dialog is opened twice, once for each way of closing it.
        for (const bool usesArrow : {false, true})
        {
            Do(button);
            EXPECT_TRUE(Offers(dialog)) << dialog;
            Look("dialog-" + Replaced(dialog, "/", "-"));
            if (usesArrow)
                Use(KELWindow::PanelTop, "Back");
            else
                Press(Key::Esc);
            Settle();
            ASSERT_TRUE(IsOpen(clans)) << dialog;
            EXPECT_FALSE(Offers(dialog)) << dialog;
        }
    }
    // With no dialog open, the same key leaves the window.
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilOpen(KELWindow::Hangar, 2));
}

// Buys premium upkeep while standard days are left, and reads both the sum and the premium share.
TEST_F(ClanRoadTest, PremiumDaysAreShownApartFromTheStandardOnesBehindThem)
{
    BeginAsCommander();
    Give("Gold", 100);
    // The gift went past the window, which has to show the gold before premium can be paid from
    // the coffers.
    Reopen(2);
    EXPECT_EQ(Shown("Coffers/Upkeep/Payment", "Value3"), "Standard");
    Do("Coffers/Upkeep/Payment/Premium");
    Picture("clan-payment-premium");
    Do("Coffers/Paying/Confirm");
    Picture("clan-premium-first");
    // The clan still had nearly 15 standard days and gets 15 more. A few moments have passed since
    // its founding, so a little less than 30 remain, which reads as 29.
    EXPECT_TRUE(Shown("Coffers/Upkeep/Payment", "Value2").starts_with("29 "));
    EXPECT_EQ(Shown("Coffers/Upkeep/Payment", "Value3"), "Premium 15 d");
}

// Follows one clan's money through a refused purchase, a contribution, upkeep, an enlargement,
// fees and a battle. Each amount rests on the steps before it, so a step put in between changes
// the sums from there on.
TEST_F(ClanRoadTest, MoneyAgreesWithTheServerToTheCoin)
{
    BeginAsCommander();
    Tab(1);
    Do("Members/Card/Enlarge");
    // The coffers are still empty, and the price is paid from them and not from the player's 95
    // 000.
    Expect("CLAN_NOT_ENOUGH_MONEY");
    Do("Members/Increase/Confirm");
    Picture("clan-poor");
    AnswerBox("Contributions", "OK");
    // The commander takes one of the five places.
    EXPECT_EQ(Shown("Members/Card", "SlotsValue"), "4 of 5");

    Tab(2);
    EXPECT_FALSE(Offers("Coffers/Upkeep/Payment/Standard"));
    Do("Coffers/Coffers/Contribute");
    EXPECT_FALSE(Offers("Coffers/Contribution/Confirm"));
    TypeInto("Coffers/Contribution/Plate/SilverInput/Field", "999999");
    // The typed 999 999 is cut to the 95 000 that the player has.
    EXPECT_EQ(Shown("Coffers/Contribution/Plate/SilverInput", "Double"), KELTools::CurrencyFormat(int64_t(95'000)))
        << "at most the balance";
    // The space is typed on purpose: the field keeps the digits alone.
    TypeInto("Coffers/Contribution/Plate/SilverInput/Field", "30 000");
    EXPECT_EQ(View(clans).Here().Find("Page/Coffers/Contribution/Plate/SilverInput/Field")->Get<TextField>()->Content(),
        "30000");
    // Three up and one down make 2 gold.
    for (const char* button : {"Plus", "Plus", "Plus", "Minus"})
        Do(std::string("Coffers/Contribution/Plate/GoldSlider/") + button);
    Picture("clan-contribution");
    Do("Coffers/Contribution/Confirm");
    ExpectMoney(2, 30'000, 998, 65'000);
    // The two currencies are separate entries, with the silver first.
    EXPECT_EQ(Column("Coffers/Table/List/View/Rows", "Value"), KELTools::CurrencyFormat(int64_t(30'000)) + "|2");

    Do("Coffers/Upkeep/Payment/Premium");
    Picture("clan-payment-too-little");
    // The coffers hold 2 gold, too little for premium, so the dialog opens but can't be confirmed.
    EXPECT_FALSE(Offers("Coffers/Paying/Confirm"));
    Do("Coffers/Paying/Cancel");
    Do("Coffers/Upkeep/Payment/Standard");
    Picture("clan-payment");
    Do("Coffers/Paying/Confirm");
    // Standard upkeep costs 2 500 silver: 30 000 become 27 500. The player's own balance stays.
    ExpectMoney(2, 27'500, 998, 65'000);
    EXPECT_TRUE(Shown("Coffers/Upkeep/Payment", "Value2").starts_with("29 "));

    Tab(1);
    Do("Members/Card/Enlarge");
    Do("Members/Increase/Confirm");
    EXPECT_EQ(Shown("Members/Card", "SlotsValue"), "9 of 10");

    Tab(4);
    Do("Fees/Fees/Common");
    PointAt(View(clans, "Page/Fees/Change/Plate/Share/Plus").Here());
    // Holds the button down for one and a half seconds of the game's time. How many steps that
    // gives isn't fixed, so the number is read from the window.
    Pointer::Set(0, true);
    Run(1.5);
    Pointer::Set(0, false);
    Settle();
    const int held = std::stoi(Shown("Fees/Change", "Value4"));
    EXPECT_GT(held, 1) << "a held button repeats";
    // Takes back exactly as many steps as were made. At the present fee there is nothing to
    // confirm.
    for (int step = 0; step < held; ++step)
        Do("Fees/Change/Plate/Share/Minus");
    EXPECT_FALSE(Offers("Fees/Change/Confirm")) << "back at the present fee";
    Click(*View(clans).Here().Find("Page/Fees/Change/Plate/Share/Slider"));   // the middle of 0 to 60
    Do("Fees/Change/Confirm");
    Do("Fees/Fees/Personal");
    EXPECT_FALSE(Offers("Fees/Change/Confirm")) << "nothing is changed yet";
    // The personal fee starts at the common one, now 30, so the same click in the middle means 60
    // here and meant 30 above.
    Click(*View(clans).Here().Find("Page/Fees/Change/Plate/Share/Slider"));   // of 30 to 90
    Do("Fees/Change/Confirm");
    EXPECT_EQ(Shown("Fees/Fees", "Title1") + ", " + Shown("Fees/Fees", "Title2"), "Common fee: 30%, Your fee: 60%");
    Tab(2);
    // 27 500 less the 20 000 for the enlargement. Changing the fees has cost nothing.
    ExpectMoney(2, 7'500, 998, 65'000);

    TestClient me = Me();
    Fight({&me, 1}, 1);
    const Json after = me.Profile();
    // The reward isn't known beforehand. It is what player and coffers have together beyond the 65
    // 000 and 7 500 from before the battle.
    const int64_t reward =
        after["Silver"].Whole() + after["ClanInfo"]["coffersAccount"].Items()[1]["value"].Whole() - 72'500;
    // Whole numbers round down, and the player keeps the rest: of 101 silver 60 go to the coffers
    // and 41 to him.
    const int64_t fee = reward * 60 / 100;
    ASSERT_GT(fee, 0);
    StartServer();
    Restart();
    OpenClans();
    Tab(2);
    ExpectMoney(2, 7'500 + fee, 998, 65'000 + reward - fee);
}

// Gives the same player four ranks in turn and compares the controls he is offered with a list for
// each.
TEST_F(ClanRoadTest, EachRankSeesOnlyItsControls)
{
    Begin();
    TestClient founder = OtherPlayer("Founder"), mate = OtherPlayer("Mate");
    founder.SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    Request(mate, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    Request(founder, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(mate)}});
    OpenClans();
    UseText(box, "Join");
    PostInBrowser("/public/clan/search", "clan=1");
    Request(founder, DataKey::ClanActionAcceptMember, {{"playerId", MyId()}});
    // While the coffers are empty standard upkeep is offered to no one, which would hide the
    // difference between the ranks.
    Give("Silver", 10'000);

    // The entries are grouped by tab, since the loop opens a tab when the number changes. The
    // texts of ranks name the last part of each path in this same order.
    const std::pair<int, const char*> controls[] = {{1, "Members/Card/Enlarge"}, {1, "Members/Card/Manage"},
        {1, "Members/Card/Leave"}, {2, "Coffers/Coffers/Contribute"}, {2, "Coffers/Upkeep/Payment/Standard"},
        {2, "Coffers/Upkeep/Payment/Premium"}, {3, "Research/Details/Upgrade"},
        {3, "Research/Details/Background2/Action"}, {4, "Fees/Fees/Common"}, {4, "Fees/Fees/Personal"}};
    // The last field names whom this rank can exclude; it is empty for ranks that can exclude
    // nobody. Commander comes last, as the founder is then among those who can be excluded.
    const struct
    {
        std::string rank, offered, excludable;
    } ranks[] = {{"Soldier", "Leave Contribute Personal"}, {"Officer", "Leave Contribute Personal"},
        {"DepCommander", "Enlarge Manage Leave Contribute Standard Premium Upgrade Action Personal", "Mate"},
        {"Commander", "Enlarge Manage Leave Contribute Standard Premium Upgrade Action Common Personal",
            "Founder|Mate"}};
    for (const auto& [rank, expected, excludable] : ranks)
    {
        SCOPED_TRACE(rank);
        founder.SendForm("/public/clan", "member=" + MyId() + "&isSure=1&rank=" + rank);
        OpenClans();
        std::vector<std::string> offered;
        for (int shown = 0; const auto& [tab, path] : controls)
        {
            // exchange returns the tab of the entry before. It begins at 0 and the entries at 1,
            // so the first entry opens its tab too.
            if (std::exchange(shown, tab) != tab)
            {
                Tab(tab);
                if (tab == 3)
                    Do("Research/Bonus/Card");
                Picture("clan-" + rank + "-" + tabs[tab]);
            }
            if (Offers(path))
                offered.push_back(View(clans, std::string("Page/") + path).Here().Name);
        }
        EXPECT_EQ(Join(offered, " "), expected);

        Tab(1);
        Do("Members/Card/Exclude");
        // For the lower ranks the same button opens the account page in the browser instead of the
        // dialog.
        if (excludable.empty())
            EXPECT_NE(OpenedAddress().find("/public/clan?"), std::string::npos) << "the button leads to the account";
        else
        {
            EXPECT_EQ(Column("Members/Excluding/List/View/Rows", "Name"), excludable);
            Do("Members/Excluding/Cancel");
        }
        Back();
    }

    OpenClans();
    Tab(1);
    Do("Members/Card/Exclude");
    // Row 1 is Mate. Each click turns the choice on or off, and with nobody chosen there is
    // nothing to confirm. The third click leaves him chosen for the step below.
    const bool offeredAfterClick[] = {true, false, true};
    for (bool isOffered : offeredAfterClick)
    {
        DoRow("Members/Excluding/List/View/Rows", 1);
        EXPECT_EQ(Offers("Members/Excluding/Confirm"), isOffered);
    }
    Picture("clan-excluding");
    Do("Members/Excluding/Confirm");
    // The founder and the player remain.
    EXPECT_EQ(Rows("Members/Table/List/View/Rows").size(), 2u);
    EXPECT_EQ(mate.Profile()["ClanInfo"].Count(), 0u);
}

// Changes the player's rank while he is in the browser and checks that the window has the new
// controls when he returns, without being opened again.
TEST_F(ClanRoadTest, TheOpenWindowFollowsTheRank)
{
    BeginAsCommander();
    TestClient mate = OtherPlayer("Mate");
    Request(mate, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    TestClient me = Me();
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(mate)}});
    // The mate gets the command, since he is the one who changes the player's rank below.
    me.SendForm("/public/clan", "member=" + IdOf(mate) + "&isSure=1&rank=Commander");
    Tab(1);
    for (const auto& [rank, isLeader] : {std::pair("Soldier", false), std::pair("DepCommander", true)})
    {
        // Which button opens the browser depends on the rank held until now: the first round
        // starts as a leader, the second as a soldier, for whom Exclude leads to the account.
        Do(isLeader ? "Members/Card/Exclude" : "Members/Card/Manage");   // opens the browser
        mate.SendForm("/public/clan", "member=" + MyId() + "&rank=" + rank);
        (*App::FocusGained)();
        Settle();
        Tab(0);
        Tab(1);
        EXPECT_EQ(Offers("Members/Card/Enlarge"), isLeader) << rank;
        EXPECT_EQ(Offers("Members/Card/Manage"), isLeader) << rank;
        EXPECT_EQ(Shown("Members/Card/Exclude", "Text"), isLeader ? "Exclude" : "Account") << rank;
        Picture(std::string("clan-open-") + rank);
    }
}

TEST_F(ClanRoadTest, TheOpenWindowFollowsWhatOthersDo)
{
    BeginAsCommander();
    TestClient mate = OtherPlayer("Mate");
    Request(mate, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    TestClient me = Me();
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(mate)}});
    Tab(2);
    EXPECT_EQ(Shown("Coffers/Coffers", "Value_Silver"), "0");
    EXPECT_FALSE(Offers("Coffers/Upkeep/Payment/Standard"));
    Request(mate, DataKey::ClanActionContribute, {{"prices", R"([{ "currency": "Silver", "value": "90000" }])"}});
    // Nothing is clicked meanwhile, so the new amount has to come from the window's own update.
    Run(noticed);
    EXPECT_EQ(Shown("Coffers/Coffers", "Value_Silver"), KELTools::CurrencyFormat(int64_t(90'000)));
    EXPECT_TRUE(Offers("Coffers/Upkeep/Payment/Standard"));
    Picture("clan-coffers-filled");

    // A slider that is being moved stays.
    Tab(4);
    Do("Fees/Fees/Personal");
    Click(*View(clans).Here().Find("Page/Fees/Change/Plate/Share/Slider"));
    const std::string chosen = Shown("Fees/Change", "Value4");
    // The check at the end would be worthless if the chosen fee were equal to the present one.
    ASSERT_NE(chosen, Shown("Fees/Change", "Value3"));
    // A single silver coin is enough to change the clan, and so to make the window update under
    // the open dialog.
    Request(mate, DataKey::ClanActionContribute, {{"prices", R"([{ "currency": "Silver", "value": "1" }])"}});
    Run(noticed);
    EXPECT_EQ(Shown("Fees/Change", "Value4"), chosen);
}

// Two leaders want the same enlargement. The slower one confirms a price he has seen for a level
// that is already bought, and must not be charged for the next, dearer one.
TEST_F(ClanRoadTest, WhenAnotherLeaderIsFasterNobodyPaysThePriceOfTheNextLevel)
{
    BeginAsCommander();
    TestClient me = Me(), mate = OtherPlayer("Mate");
    Request(mate, DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(mate)}});
    me.SendForm("/public/clan", "member=" + IdOf(mate) + "&rank=DepCommander");
    Give("Silver", 90'000);
    Reopen(1);
    Do("Members/Card/Enlarge");
    // The dialog opened above still shows the first price when the mate buys that level.
    Request(mate, DataKey::ClanActionIncrease, {});
    Expect("INTERNAL_INVALID_PARAMETERS");
    Do("Members/Increase/Confirm");
    Picture("clan-price-changed");
    AnswerBox("price has changed", "OK");
    // Ten places, two of them taken: the mate's purchase counts and the own one doesn't.
    EXPECT_EQ(Shown("Members/Card", "SlotsValue"), "8 of 10");
    Do("Members/Card/Enlarge");
    Do("Members/Increase/Confirm");
    Tab(2);
    // The first enlargement cost 20 000 and the second 50 000, so 90 000 leave 20 000. A wrongly
    // accepted first confirmation would show here as well.
    EXPECT_EQ(Shown("Coffers/Coffers", "Value_Silver"), KELTools::CurrencyFormat(int64_t(20'000)));
}

// The invitation comes once the player has left the hangar alone for a while, and each click
// starts that time anew.
TEST_F(ClanRoadTest, AnInvitationReachesAPlayerWhoRestsInTheHangar)
{
    Begin();
    TestClient founder = OtherPlayer("Founder");
    founder.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
    Request(founder, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    // Two minutes pass in all without an invitation, because no pause between two clicks is longer
    // than 40 seconds.
    for (size_t car : {1, 2, 0})
    {
        UseCard(car);
        Run(40);
        EXPECT_FALSE(IsOpen(KELWindow::Invitation)) << "he may be about to click again";
    }
    // Now 65 seconds have passed since the last click, which is enough.
    Run(25);
    EXPECT_TRUE(ShowsText(KELWindow::Invitation, "Night Shift"));
    Use(KELWindow::Invitation, "Main/Postpone");
    Run(130);
    EXPECT_FALSE(IsOpen(KELWindow::Invitation)) << "later is not at once";
}

// Here the news arrive without a rest in the hangar: with the answer to some request, or with the
// next start.
TEST_F(ClanRoadTest, NewsOfTheClanComeWithTheNextAnswerOrTheNextStart)
{
    Begin();
    TestClient founder = OtherPlayer("Founder");
    founder.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
    // A fee other than 0 lets the mail below prove that it names the clan's real terms.
    Request(founder, DataKey::ClanAtionCommonFee, {{"fee", "60"}});
    Request(founder, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    const auto lookAtRatings = [&] {   // a request
        UseText(KELWindow::Hangar, "Ratings");
        Use(KELWindow::Rating, "Back");
    };
    lookAtRatings();
    ASSERT_TRUE(RunUntilOpen(KELWindow::Invitation, 5));
    Settle();
    Use(KELWindow::Invitation, "Main/Refuse");

    JoinClanOf(founder, "1");
    lookAtRatings();
    ExpectMail("accepted", "60%");
    EXPECT_EQ(Service<IProfile>().Clan()->Name(), "Night Shift");
    // The id comes from the running game, which is stopped before the founder needs it.
    const std::string me = MyId();
    StopGame();
    // Exclusion takes a list of ids, so even one id stands in brackets.
    Request(founder, DataKey::ClanActionExclude, {{"playerId", "[" + me + "]"}});
    Restart();
    ExpectMail("excluded-meanwhile", "Night Shift");
    // The mail was accepted above, so a second start must not bring it back.
    Restart();
    Run(2);
    EXPECT_FALSE(IsOpen(KELWindow::Notification)) << "he has read it";
}

// Esc means different things here: a prize is done with, while an invitation stays unanswered and
// returns at the next start.
TEST_F(ClanRoadTest, EscLeadsOnFromAPrizeAndLeavesAnInvitationOpen)
{
    SetStartValue("ClanNotification",
        Json::Parse(R"([{ "Event": "league", "id": "1-prize", "victory": true, "league": 4, "place": 7,
        "award": { "value": 12 } }])")
            .value());
    StartServer();
    TestClient founder = OtherPlayer("Founder");
    founder.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
    Begin();
    Request(founder, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    // Both notices are waiting at this start. The prize has to come first and the invitation after
    // it.
    Restart();
    for (KELWindow notice : {KELWindow::ClanAward, KELWindow::Invitation})
    {
        ASSERT_TRUE(RunUntilOpen(notice, 5)) << NameOf(notice);
        Settle();
        Press(Key::Esc);
        EXPECT_TRUE(RunUntilClosed(notice, 2)) << NameOf(notice);
        EXPECT_FALSE(IsOpen(KELWindow::MessageBox)) << "nobody wants to quit the game";
    }
    Restart();
    EXPECT_TRUE(RunUntilOpen(KELWindow::Invitation, 5)) << "it has got no answer yet";
    EXPECT_FALSE(IsOpen(KELWindow::ClanAward));
}

TEST_F(ClanRoadTest, WhoeverHasJoinedSeesNoSecondInvitationAndOpensHisClanAtAnyRank)
{
    // The founders enter before the start values are lowered, so their rank is high enough to
    // found clans.
    StartServer();
    std::vector<TestClient> founders;
    for (const std::string name : {"Sandpiper", "Kestrel"})
        founders.emplace_back(OtherPlayer(name))
            .SendForm("/public/clan", "name=Clan+" + name + "&slogan=&image=clan_1");
    // Rank 3 may join but not found, which needs rank 4. The clans button must open his clan all
    // the same, once he has one.
    SetStartValue("Experience", 1000);   // rank 3
    SetStartValue("LastLevelUpAward", 3);
    Begin();
    for (TestClient& founder : founders)
        Request(founder, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    Restart();
    ASSERT_TRUE(RunUntilOpen(KELWindow::Invitation, 5));
    Settle();
    Use(KELWindow::Invitation, "Main/Accept");
    Run(2);
    // The invitation from the second clan is still there, but he has joined the first.
    EXPECT_FALSE(IsOpen(KELWindow::Invitation));
    OpenClans();
    EXPECT_TRUE(ShowsText(clans, "Clan Sandpiper"));
}

TEST_F(ClanRoadTest, AnInvitationWaitsAfterTheNextBattle)
{
    SetBots(1);
    SetBotLives(1);   // one wreck wins
    Begin();
    TestClient founder = OtherPlayer("Founder");
    founder.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
    Request(founder, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    // Leaves the hangar at once, so the invitation has to wait for his return.
    EnterBattle();
    WinAndReturn();
    EXPECT_TRUE(ShowsText(KELWindow::Invitation, "Night Shift"));
    Picture("clan-invitation-after-battle");
    Use(KELWindow::Invitation, "Main/Accept");
    OpenClans();
    EXPECT_TRUE(ShowsText(clans, "Night Shift"));
}

// Switches the language under the open window and compares all its texts with those of the window
// opened anew, so a text that doesn't follow the switch shows up on any tab.
TEST_F(ClanRoadTest, TheOpenWindowFollowsTheLanguage)
{
    BeginAsCommander();
    Later(Minute);   // so that no full hour ends during the test
    for (int tab = 0; tab < int(std::size(tabs)); ++tab)
    {
        Tab(tab);
        // The language alternates from tab to tab, so from the second one on each event is a real
        // switch.
        KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::Main, GameSettingsParameter::Language, tab % 2});
        Settle();
        const std::string switched = Join(VisibleTexts(clans), "\n");
        Reopen(tab);
        EXPECT_EQ(switched, Join(VisibleTexts(clans), "\n")) << tabs[tab];
    }
}

// Researches a supply and a bonus, then measures both in a battle against the car's plain damage.
// At the end the upkeep runs out, and the supply must stay behind.
TEST_F(ClanRoadTest, ResearchActsInABattle)
{
    constexpr int clanPatchKit = 14, clanHotMix = 15;
    SetBots(1);
    BeginAsCommander();
    Tab(3);
    Do("Research/Details/Upgrade");
    EXPECT_FALSE(Offers("Research/Upgrading/BackgroundLine/Buttons/Confirm")) << "the coffers are empty";
    Do("Research/Upgrading/BackgroundLine/Buttons/Cancel");
    Give("Silver", 30'000);
    // The window still has the empty coffers, so it is opened again to offer the upgrades.
    Reopen(3);

    DoRow("Research/Supplies/View/Cards", 1);
    Do("Research/Details/Upgrade");
    Do("Research/Upgrading/BackgroundLine/Buttons/Confirm");
    EXPECT_EQ(Shown("Research", "Level"), "Level 0");
    Do("Research/Bonus/Card");
    Do("Research/Details/Background2/Action");
    DoRow("Research/Replacing/Scroll/Cards", 1);
    // A tiny gift makes the window update while the dialog is open; the card chosen above has to
    // stay chosen.
    Give("Silver", 1);
    Run(noticed);
    Picture("clan-replace");
    Do("Research/Replacing/Confirm");
    Do("Research/Details/Upgrade");
    Picture("clan-upgrade");
    Do("Research/Upgrading/BackgroundLine/Buttons/Confirm");
    EXPECT_EQ(Shown("Research/Details", "Title") + ", " + Shown("Research", "Level"), "Clan guns, Level 1");
    Picture("clan-research");
    // The bonus has just been replaced, so the same button now opens an explanation instead of the
    // choice.
    Do("Research/Details/Background2/Action");
    EXPECT_TRUE(ShowsText(clans, "once in 15 days"));
    Picture("clan-replace-locked");
    Do("Research/ReplaceInfo/Cancel");
    Tab(2);
    // The coffers got 30 001 and paid for two upgrades, which leaves 5 001. The player has given
    // 30 001 of his 95 000.
    ExpectMoney(0, 30'001 - 10'000 - 15'000, 1000, 65'000 - 1);
    Back();

    OpenShop("Consumables");
    EXPECT_FALSE(CardOf(clanPatchKit)) << "it isn't researched";
    UseItem(clanHotMix);
    Use(KELWindow::Shop, "Info/Buy");
    AnswerBox("Patch kit", "Replace");
    Picture("clan-shop");
    Back();
    // Taken in the hangar, where neither bonus nor supply counts, as the measure for the factors
    // below.
    const float damage = Car(1).Settings()[Setting::Damage]->Max();
    EnterBattle();
    Run(1);
    auto factor = [&] { return BattleTest::Me().Settings()[Setting::Damage]->Max() / damage; };
    EXPECT_NEAR(factor(), 1.02, 0.001) << "the bonus at level 1";
    Press(Key::Digit3);
    Run(0.5);
    // The two effects multiply: 1.02 times 1.28 is about 1.306.
    EXPECT_NEAR(factor(), 1.02 * 1.28, 0.001) << "and the clan's hot mix at level 0";
    ReturnToHangar();

    // SQL computes both new values from the old row, so the upkeep ends at the old time of change
    // and the row's time moves 600 ahead: 1000 gives an end at 1000 and a change at 1600.
    server::Database(serverOptions.Database)
        .RunScript(
            "UPDATE clans SET state = json_set(state, '$.maintenanceEnds', changed_at), changed_at = changed_at + 600");
    // Lets the game learn of the changed clan before it enters the battle.
    Service<IProfile>().SaveToServer();
    EnterBattle();
    Run(1);
    Picture("clan-supply-without-upkeep");
    // The supply remains installed on the car in the hangar and is missing in the battle alone.
    EXPECT_TRUE(Car(1).InstalledConsumables().GetByID(clanHotMix));
    EXPECT_FALSE(BattleTest::Me().InstalledBattleConsumables().GetByID(clanHotMix));
}

// Changes two supplies in the options: one is announced and can't be researched yet, the other
// becomes a provision with a single level.
TEST_F(ClanRoadTest, AnnouncedItemsComeLastAndProvisionsLeadToTheWebPage)
{
    EditTable("options", [](Json& options) {
        for (Json& item : options.At("TavroData").At("consumables").Items())
            if (item["id"].Int() == 14)
                item.Set("isComingSoon", true);
            else if (item["id"].Int() == 15)
            {
                item.Set("slotType", int(ConsumableSlotType::Provisions));
                item.At("levels").Items().resize(1);
            }
    });
    BeginAsCommander();
    Give("Silver", 10'000);
    Reopen(3);
    const std::string cards = "Research/Supplies/View/Cards", action = "Research/Details/Background2/Action";
    // The announced item moves behind the others, so it is card 2, and the provision, otherwise
    // second, becomes card 0.
    DoRow(cards, 2);
    EXPECT_EQ(Shown("Research/Details", "Title"), "Coming soon");
    EXPECT_FALSE(Offers("Research/Details/Upgrade"));

    DoRow(cards, 0);
    EXPECT_FALSE(ShowsText(clans, "Bonus:"));
    // The action has nothing to offer until the provision is researched; afterwards it leads to
    // the web page.
    EXPECT_FALSE(Offers(action));
    Do("Research/Details/Upgrade");
    EXPECT_TRUE(Rows("Research/Upgrading/BackgroundLine/Cards").empty()) << "one level makes no list";
    Picture("clan-single-level");
    Do("Research/Upgrading/BackgroundLine/Buttons/Confirm");
    // One upgrade reaches the end, as there is a single level.
    EXPECT_TRUE(ShowsText(clans, "Highest level"));
    Picture("clan-highest-level");
    Do(action);
    EXPECT_NE(OpenedAddress().find("/public/clan?"), std::string::npos);
}

// Lets the first 15 days of upkeep run out, pays, and then stops the server for months.
TEST_F(ClanRoadTest, UnpaidUpkeepStopsTheResearchUntilItIsPaid)
{
    BeginAsCommander();
    Give("Gold", 50);
    // After 12 of the 15 days about three are left, so the warning comes before the end.
    ComeBackAfter(12 * Day);
    AnswerBox("less than four days", "OK");
    EXPECT_FALSE(IsOpen(KELWindow::ClanAward)) << "a clan without a score doesn't rise";
    OpenClans();
    Back();
    EXPECT_FALSE(IsOpen(box)) << "once a day";

    ComeBackAfter(4 * Day);
    // Now 16 days have passed and the upkeep is over. The number is the days until the clan is
    // dissolved, the same as in the soldier's test after as long a time.
    AnswerBox("dissolved: 58", "OK");
    OpenClans();
    Tab(3);
    Picture("clan-unpaid");
    Do("Research/Details/Upgrade");
    EXPECT_FALSE(Offers("Research/Upgrading")) << "the lock covers the tab";
    Tab(2);
    Picture("clan-unpaid-coffers");
    Do("Coffers/Upkeep/Payment/Premium");
    Do("Coffers/Paying/Confirm");
    EXPECT_FALSE(ShowsText(clans, Text("UI_Clans_MaintenanceEnded")));
    // No days are added to the name here, since no standard ones are left behind the premium ones.
    EXPECT_EQ(Shown("Coffers/Upkeep/Payment", "Value3"), "Premium");
    Tab(3);
    Do("Research/Details/Upgrade");
    EXPECT_TRUE(Offers("Research/Upgrading"));

    StopGame();
    StopServer();
    // The server is down for longer than the 58 days it gave the clan before. The clan must still
    // exist afterwards and get some days to pay.
    Later(150 * Day);
    StartServer();
    ComeBackAfter(Minute);
    Picture("clan-after-pause");
    AnswerBox("dissolved: 6", "OK");
}

TEST_P(ClanLanguageTest, ASoldierHearsOfAHigherFeeAndPaysTheUpkeepThatHasRunOut)
{
    Begin();
    TestClient founder = OtherPlayer("Founder");
    founder.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
    JoinClanOf(founder, "1");
    Give("Silver", 10'000);
    Restart();
    ExpectMail("accepted-" + locale, "0%");
    Request(founder, DataKey::ClanAtionCommonFee, {{"fee", "60"}});
    Restart();
    ExpectMail("fee-" + locale, "60%");
    OpenClans();
    Tab(4);
    // The raised fee is announced by mail at once but takes effect later; the last check of this
    // test finds it in force.
    EXPECT_NE(Shown("Fees/Fees", "About1"), Text("UI_Clans_CommonFeeAbout")) << "it doesn't count yet";
    Look("fee-waits");

    ComeBackAfter(16 * Day);
    Look("unpaid");
    AnswerBox(": 58", Text("UI_OK"));
    OpenClans();
    Tab(2);
    Look("unpaid-soldier");
    // A soldier can pay the standard upkeep once it has run out, but not premium.
    EXPECT_FALSE(Offers("Coffers/Upkeep/Payment/Premium"));
    Do("Coffers/Upkeep/Payment/Standard");
    Do("Coffers/Paying/Confirm");
    // 10 000 less the 2 500 for standard upkeep.
    EXPECT_EQ(Shown("Coffers/Coffers", "Value_Silver"), KELTools::CurrencyFormat(int64_t(7'500)));
    EXPECT_FALSE(Offers("Coffers/Upkeep/Payment/Standard")) << "only leaders pay ahead";
    Look("paid-soldier");

    founder.Enter();
    const int battle = founder.StartBattle();
    // The battle gets some length before its result is sent.
    Later(3 * Minute);
    founder.EndBattle(battle, R"({"events":[{"type":7,"parameterId":6,"unitId":1}]})");
    Reopen(2);
    // The fees of all members form one entry without a player, so a click on it has no card to
    // open.
    EXPECT_EQ(Column("Coffers/Table/List/View/Rows", "Name"), Text("UI_Clans_MembersFees"));
    Look("fees-listed");
    DoRow("Coffers/Table/List/View/Rows", 0);
    EXPECT_FALSE(IsOpen(KELWindow::PopupPlayer)) << "they are nobody's";
    Do("Coffers/Table/Pager/Next");
    // The player's own 10 000 were given 16 days ago and don't count for this week.
    EXPECT_EQ(Column("Coffers/Table/List/View/Rows", "Name"), "Founder") << "has given most this week";
    Look("most-silver");
    Tab(4);
    EXPECT_EQ(Shown("Fees/Fees", "About1"), Text("UI_Clans_CommonFeeAbout"));
}

TEST_P(ClanLanguageTest, AnInvitedPlayerJoinsTheSampleWorldAndWinsWithIt)
{
    constexpr KELWindow invitation = KELWindow::Invitation, award = KELWindow::ClanAward;
    StartServer();
    // The sample clans need to exist before the player begins, as one of their members invites
    // him.
    FillWorld();
    Begin();
    Request(others[0], DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    Restart();
    Look("invitation");
    EXPECT_TRUE(ShowsText(invitation, "Rust"));
    Use(invitation, "Main/Postpone");
    // A postponed invitation has to come back with the next start.
    Restart();
    Use(invitation, "Main/Postpone");
    Look("invitation-again");
    Use(invitation, "Main/Accept");
    OpenClans();
    PictureTabs(Named("world"));

    Tab(2);
    const std::string gifts = "Coffers/Table/List/View/Rows";
    // Each click on Next shows another of the four lists. Nobody is in the last one, so its column
    // is an empty text.
    for (const char* givers : {"Driver 8|Driver 6|Sandpiper", "Driver 6|Driver 8", "Sandpiper", ""})
    {
        EXPECT_EQ(Column(gifts, "Name"), givers) << Shown("Coffers/Table", "Title");
        Do("Coffers/Table/Pager/Next");
    }

    // The four views of the members
    Tab(1);
    const std::string members = "Members/Table/List/View/Rows";
    EXPECT_EQ(Rows(members).size(), 5u);
    Do("Members/Table/Pager/Previous");
    EXPECT_EQ(Shown("Members/Table", "Title"), Text("UI_TableTab_ContributionLastWeek"));
    Look("world-members-last-week");
    EXPECT_EQ(Column(members, "Prize"), "25|25|25|25|0") << "the player joined after the week's end";
    DoRow(members, 4);
    EXPECT_FALSE(IsOpen(KELWindow::PopupPlayer)) << "the own row";
    DoRow(members, 0);
    // The card that opens for another player's row leads on to his profile, which the own row
    // doesn't offer.
    UseText(KELWindow::PopupPlayer, Text("UI_PlayerProfile"));
    EXPECT_TRUE(ShowsText(KELWindow::StatPlayer, "Sandpiper"));
    Press(Key::Esc);
    Settle();

    // The tournament: the clan rose last week, and another clan's card
    Tab(0);
    auto clansOf = [&](size_t league) {
        // Counts the lines of clans within one league's card, without the card's other children.
        return Rows("Tournament/Leagues/View/Cards").at(league)->Controller().FilterChildren(KELItem::ClanRatingLine);
    };
    // This week the lower league has four clans and the one above has one. Last week, a page
    // further, the lower one still had five: the own clan has risen.
    EXPECT_EQ(std::pair(clansOf(2).size(), clansOf(3).size()), std::pair(size_t(1), size_t(4)));
    Do("Tournament/Pager/Next");
    ASSERT_EQ(clansOf(3).size(), 5u);
    // Brings the lower league into view before one of its lines is clicked.
    View(clans).Here().Find("Page/Tournament/Leagues/View")->Get<ScrollView>()->SetPosition({0, 0});
    DoAt(clansOf(3)[3]->View());
    // This clan's member has markup in his name, which has to appear as it was typed.
    EXPECT_EQ(Column("Tournament/Details/View/Mass/Rows", "Name"), MarkupName);
    EXPECT_FALSE(Offers("Tournament/Details/View/Mass/Ask"));
    EXPECT_FALSE(IsOpen(KELWindow::Locker));
    Look("world-last-week");

    // Kept before the award, so that the last check can prove that exactly 50 gold were paid, and
    // once.
    const int64_t gold = Balance().Gold();
    ComeBackAfter(Week);
    // The warning about the upkeep comes before the awards and has to be answered first.
    AnswerBox(Text("UI_MB_ClansWarning1"), Text("UI_OK"));
    Look("award");
    EXPECT_TRUE(ShowsText(award, "50"));
    EXPECT_TRUE(ShowsText(award, KELTools::CurrencyFormat(int64_t(12'800)))) << "the silver given in that week";
    UseText(award, Text("UI_ClanAward_Collect"));
    Settle();
    Look("award-league");
    EXPECT_TRUE(ShowsText(award, Text("UI_League_2")));
    UseText(award, Text("UI_ClanAward_Onward"));
    Restart();
    EXPECT_FALSE(IsOpen(award));
    EXPECT_EQ(Balance().Gold(), gold + 50);
}

/// The dialogs that the other tests see in English are seen here in Russian, on a screen of 4:3.
TEST_F(ClanRoadTest, ACommanderOfAGrownClanUsesTheRemainingControlsUntilTheWeekEnds)
{
    // Set before Begin, in place of the English default.
    locale = "ru_RU.UTF-8";
    screenSize = {1440, 1080};
    SetStartValue("Silver", 500'000);
    SetBots(1);
    Later(6 * Day + 9 * Hour);   // Sunday, 23:13
    Begin();
    TestClient rival = OtherPlayer("Rival"), mate = OtherPlayer(CyrillicName), me = Me();
    rival.SendForm("/public/clan", "name=Rivals&slogan=&image=clan_3");
    Request(rival, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    Restart();
    Use(KELWindow::Invitation, "Main/Refuse");
    // After the refusal neither a notice nor a clan may be left on the server.
    me = Me();
    EXPECT_EQ(me.Profile()["ClanNotification"].Count() + me.Profile()["ClanInfo"].Count(), 0u);

    me.SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    // The rival's clan was the first, so this one has the id 2.
    Request(mate, DataKey::ClanActionAddRequest, {{"clanId", "2"}});
    Request(me, DataKey::ClanActionAcceptMember, {{"playerId", IdOf(mate)}});
    // Founding took 5 000 of the 500 000, so 45 000 stay with the player after this gift.
    Give("Silver", 450'000);
    Give("Gold", 300);
    Request(mate, DataKey::ClanActionContribute, {{"prices", R"([{"currency": "Gold", "value": "5"}])"}});
    // Three levels are bought past the window, so that the fourth and last can be bought in it
    // below.
    for (int level = 1; level < 4; ++level)
        Request(me, DataKey::ClanActionIncrease, {});
    OpenClans();

    const std::pair<int, const char*> lists[] = {{0, "Tournament/Details/View/Mass/Rows"},
        {2, "Coffers/Table/List/View/Rows"}, {4, "Fees/Table/List/View/Rows"}};
    for (const auto& [tab, list] : lists)
    {
        Tab(tab);
        Picture(std::string("clan-grown-") + tabs[tab]);
        // The order differs from list to list, so the mate's row is looked up by name.
        DoRow(list, Column(list, "Name").starts_with(CyrillicName) ? 0 : 1);
        UseText(KELWindow::PopupPlayer, Text("UI_PlayerProfile"));
        EXPECT_TRUE(ShowsText(KELWindow::StatPlayer, CyrillicName)) << list;
        Press(Key::Esc);
        Settle();
    }

    Tab(1);
    Do("Members/Card/Manage");
    EXPECT_NE(OpenedAddress().find("/public/clan?"), std::string::npos);
    Do("Members/Card/Enlarge");
    Do("Members/Increase/Confirm");
    EXPECT_FALSE(Offers("Members/Card/Enlarge")) << "the highest level";
    Picture("clan-grown-Members");

    Tab(2);
    Do("Coffers/Coffers/Contribute");
    // Two up and one down leave a contribution of one silver coin.
    for (const char* button : {"Plus", "Plus", "Minus"})
        Do(std::string("Coffers/Contribution/Plate/SilverSlider/") + button);
    Do("Coffers/Contribution/Confirm");
    Do("Coffers/Upkeep/Payment/Premium");
    Picture("clan-grown-payment");
    Do("Coffers/Paying/Confirm");
    // The gold was 300 and the mate's 5; premium for a clan of this size took 300. Of the silver
    // 80 000 were left after four levels, and the slider added one.
    ExpectMoney(5, 80'001, 700, 44'999);

    // The premium upkeep lifts the lock on replacing the bonus.
    Tab(3);
    Do("Research/Bonus/Card");
    // Card, button and the bonus that the server should have afterwards. Cancelling leaves 601,
    // the second card sets 602, and the first one sets 601 again. With standard upkeep the last
    // change would be locked.
    const std::tuple<size_t, const char*, int> choices[] = {
        {1, "Cancel", 601}, {1, "Confirm", 602}, {0, "Confirm", 601}};
    for (const auto& [card, button, bonus] : choices)
    {
        Do("Research/Details/Background2/Action");
        DoRow("Research/Replacing/Scroll/Cards", card);
        Picture("clan-grown-replace");
        Do(std::string("Research/Replacing/") + button);
        EXPECT_EQ(me.Profile()["ClanInfo"]["enabledBuff"].Int(), bonus);
    }
    Do("Research/Details/Upgrade");
    Picture("clan-grown-upgrade");
    Do("Research/Upgrading/BackgroundLine/Buttons/Cancel");

    // The test began on Sunday at 23:13, so an hour later a new week is running and 6 days and
    // some hours of it remain.
    Later(Hour);
    Tab(0);
    const std::string weekLeft = View(clans, "Top").GetWidget("Time3")->Content();
    EXPECT_TRUE(weekLeft.starts_with("6 ")) << weekLeft;
    Back();
    UseText(KELWindow::Hangar, Text("UI_Ratings"));
    Picture("clan-grown-ratings");
    // The ratings have to show the same time left as the clans window, word for word.
    EXPECT_TRUE(ShowsText(KELWindow::Rating, weekLeft)) << Join(VisibleTexts(KELWindow::Rating), "|");

    Use(KELWindow::Rating, "Back");
    // The battle uses a tenth of the hangar's value, so the plain speed is scaled before the two
    // are compared.
    const float speed = Car(1).Settings()[Setting::MovingSpeed]->Max() / 10;   // the options' moveSpeedKoefficient
    EnterBattle();
    Run(1);
    EXPECT_NEAR(BattleTest::Me().Settings()[Setting::MovingSpeed]->Max() / speed, 1.02, 0.001) << "the premium bonus";
}

TEST_F(ClanRoadTest, WhoLeavesOrIsExcludedReturnsToTheHangarAndAsksAgainFromTheRatings)
{
    constexpr KELWindow ratings = KELWindow::Rating;
    // Markup has to be shown and not obeyed, and the slogan is as long as 100 characters: 9 of the
    // tag and 91 of the widest letter.
    const std::string name = "<i>Ржавые ЩЩ</i>", slogan = "<size=99>" + std::string(91, 'W');
    Begin();
    TestClient founder = OtherPlayer(LongName);
    // A bare "=" would look like the end of a field's name, so it is sent in its escaped form.
    founder.SendForm("/public/clan", "name=" + name + "&slogan=" + Replaced(slogan, "=", "%3D") + "&image=clan_8");
    Request(founder, DataKey::ClanActionSendInvite, {{"playerId", MyId()}});
    Restart();
    Picture("clan-names-invitation");
    EXPECT_TRUE(ShowsText(KELWindow::Invitation, name));
    Use(KELWindow::Invitation, "Main/Accept");
    OpenClans();
    Tab(4);
    Request(founder, DataKey::ClanActionExclude, {{"playerId", "[" + MyId() + "]"}});
    Later(2);
    Service<IProfile>().SaveToServer();   // the client learns of it with its next save
    EXPECT_TRUE(RunUntilOpen(KELWindow::Hangar, 2));
    // Inside a running text the name is escaped, so that its tags stay letters. Where it stands
    // alone it is found as typed.
    ExpectMail("excluded", EscapeMarkup(name));

    auto askFromRatings = [&] {
        UseText(KELWindow::Hangar, "Ratings");
        UseText(ratings, "Clan");
        View(ratings).Here().Find("Page/PanelTournament/Leagues/View")->Get<ScrollView>()->SetPosition({0, 0});
        Picture("clan-ratings");
        Use(ratings, "Page/PanelTournament/Details/View/Mass/Ask");
    };
    // After an exclusion he may ask again at once; after leaving by himself, below, he has to
    // wait.
    askFromRatings();
    AnswerBox("Now wait", "OK");
    // Here the first request is still waiting, so the same code leads to another text than after a
    // refusal.
    Expect("CLAN_PLAYER_ALREADY_ADDED_REQUEST");
    Use(ratings, "Page/PanelTournament/Details/View/Mass/Ask");
    AnswerBox("sent before", "OK");
    Use(ratings, "Back");
    Request(founder, DataKey::ClanActionAcceptMember, {{"playerId", MyId()}});

    OpenClans();
    Picture("clan-names-tournament");
    Tab(1);
    Picture("clan-names");
    for (const std::string& typed : {name, slogan, std::string(LongName)})
        EXPECT_TRUE(ShowsText(clans, typed)) << typed;
    Do("Members/Card/Leave");
    EXPECT_NE(Shown("Members/Leaving", "Text").find(EscapeMarkup(name)), std::string::npos);
    Do("Members/Leaving/Confirm");
    ASSERT_TRUE(IsOpen(KELWindow::Hangar));
    EXPECT_FALSE(IsOpen(box));
    Expect("CLAN_BAN_ON_ENTRY");
    askFromRatings();
    Picture("clan-ban");
    // The ban lasts a day and has just begun, so a few moments are already missing from the 24
    // hours.
    AnswerBox("23 h 59 min", "OK");
}

TEST_F(ClanRoadTest, ALeaderInvitesFromAPlayersCard)
{
    BeginAsCommander();
    others.push_back(OtherPlayer("Sandpiper"));
    // The battle brings Sandpiper into the ratings, where his card is opened from.
    Fight(others, 1);
    Back();
    UseText(KELWindow::Hangar, "Ratings");
    UseText(KELWindow::Rating, "Whole list");
    Click(View(KELWindow::Rating).Controller().GetChild(KELItem::Rating, -1)->View());
    Settle();
    UseText(KELWindow::PopupPlayer, Text("UI_PlayerProfile"));
    Use(KELWindow::StatPlayer, "Page/Invite");
    DoAt(View(KELWindow::StatPlayer).Controller().GetChild(KELItem::Button, 24)->View());
    AnswerBox("Now wait", "OK");
    // The invited player's own profile proves that the invitation has reached the server, with the
    // clan's name in it.
    EXPECT_EQ(others[0].Profile()["ClanNotification"].Items().at(0)["ClanInfo"]["name"].Text(), "Rust Runners");
}

TEST_F(ClanRoadTest, ActionsOnAClanThatIsGoneAreRefusedWithABox)
{
    BeginAsCommander();
    View(clans).Here().Find("Page/Tournament/Leagues/View")->Get<ScrollView>()->SetPosition({0, 0});
    TestClient me = Me();
    // The commander is the only member, so his leaving past the window ends the clan while the
    // window still shows it.
    Request(me, DataKey::ClanActionLeave, {});
    for (const char* key : {"ClanActionClanInfoTop", "ClanActionIncrease"})
        Expect(key);
    // The line is still on the screen, but the server can't give the details of a clan that is
    // gone.
    DoAt(View(clans).Controller().GetChild(KELItem::ClanRatingLine, -1)->View());
    AnswerBox("That didn't work", "OK");
    Tab(1);
    Do("Members/Card/Enlarge");
    Do("Members/Increase/Confirm");
    // This refusal has a text of its own, unlike the one above.
    AnswerBox("You aren't in a clan", "OK");
}

// Tries one action after another with the server down. Each has to end with one box and without
// the locker, which would block the screen.
TEST_F(ClanRoadTest, WithoutTheServerEachActionGivesABoxAndAFreeScreen)
{
    BeginAsCommander();
    View(clans).Here().Find("Page/Tournament/Leagues/View")->Get<ScrollView>()->SetPosition({0, 0});
    StopServer();
    // Each of these requests fails once below, so each is announced once.
    for (const char* key : {"ClanActionClanInfoTop", "ClanActionIncrease", "ClanActionLeave", "ClanActionTournament"})
        Expect(key);
    Expect("/player/log failed");   // of the attempt to fetch the profile
    Expect("/player/log failed");   // and of one to fetch news of the clan
    auto expectBox = [&](const char* action) {
        SCOPED_TRACE(action);
        AnswerBox("That didn't work", "OK");
        EXPECT_FALSE(IsOpen(KELWindow::Locker));
        EXPECT_FALSE(IsOpen(box));
    };
    DoAt(View(clans).Controller().GetChild(KELItem::ClanRatingLine, -1)->View());
    expectBox("a clan's details");
    Tab(1);
    for (const auto& [button, dialog] : {std::pair("Leave", "Leaving"), std::pair("Enlarge", "Increase")})
    {
        Do(std::string("Members/Card/") + button);
        Do(Format("Members/{0}/Confirm", dialog));
        expectBox(button);
    }
    // Opening this tab already asks for the standings, so the box comes without another click.
    Tab(0);
    expectBox("the standings");

    // The same window has to work again as soon as the server is back.
    StartServer();
    Tab(1);
    Do("Members/Card/Leave");
    Do("Members/Leaving/Confirm");
    EXPECT_FALSE(Service<IProfile>().Clan());
}

TEST_F(ClanRoadTest, WhoHasLeftTheClansPageHearsNoMoreOfItsStandings)
{
    BeginAsCommander();
    Back();
    // The request below has to fail after the player has left the page; with the server down it
    // surely does.
    StopServer();
    Expect("ClanActionTournament");
    KELGUI::Event(KELEvent::ClanAction, {ClanAction::TabChanged, 0});   // as if the answer had taken that long
    Run(1);
    EXPECT_FALSE(IsOpen(box)) << "in a battle its button would end that";
}
