/*
 * Plays the garage's windows with simulated gamepad presses against a test server, and checks both
 * the focus and what the profile or balance says afterwards. Tables, options and start values are
 * set before the server starts; other players act once it runs. Begin then starts the game, enters
 * the hangar and switches to the gamepad. From there Use moves the focus to a control and presses
 * A, NIMBOManager::Layout jumps to a page when the way there isn't the subject, and
 * ExpectBackCloses leaves a window with B. GamepadLanguageTest runs its tests in two languages and
 * therefore finds labels by their keys.
 */
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/controls/ScrollView.h"
#include "engine/widgets/controls/Slider.h"
#include "engine/widgets/controls/TextField.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/core/values/Currency.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/progression/windows/ItemTask.h"
#include "game/progression/windows/WndTasks.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/NewPlayerRules.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

/// The player's windows with a gamepad alone: the cross moves the frame, A clicks and Start leads back.
class GamepadRoadTest : public WithGamepad<SampleWorldTest>
{
protected:
    /// Starts as a player who has no name yet, and switches to the gamepad.
    void StartAtNameWindow()
    {
        // The name window comes up only for a player whose record says that no name was entered,
        // and the table has to say so before the server starts.
        EditTable("rules", [](Json& rules) { rules.At("readyPlayer").At("record").Set("NickEntered", false); });
        StartServer();
        StartGame();
        PassStartScreen();
        // A failed ASSERT leaves only this method, so the tests wrap the call in
        // ASSERT_NO_FATAL_FAILURE to stop as well.
        ASSERT_TRUE(RunUntilOpen(KELWindow::Login));
        Run(1);
        PressPad(PadButton::Up);
    }

    // The clan is founded by a direct request once the game is running. It has to exist before the
    // press on "Clans", which leads a player without a clan to a message box instead.
    void OpenOwnClan()
    {
        StartServer();
        Begin();
        Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
        Use(KELWindow::Hangar, "Clans");
    }

    /// The whole list of the ratings, in which another player has scored.
    void OpenRatingsWith(const std::string& player)
    {
        StartServer();
        others.push_back(OtherPlayer(player));
        // The fights are over before the game starts, so the player is already rated when the list
        // opens.
        Fight(others, 3);
        Begin();
        Use(KELWindow::Hangar, KELGUI::Localize("UI_Ratings"));
        Use(KELWindow::Rating, KELGUI::Localize("UI_Rating_WholeList"));
    }

    /// Moves the frame to the control that holds this object, and presses A.
    void Use(const SceneObject& object)
    {
        // MoveFocusTo throws when it can't get there, so each Use also tests that the control can
        // be reached.
        MoveFocusTo(object);
        PressPad(PadButton::A, 1);
    }

    // The text must match exactly, and the first live one is taken. A text that isn't shown
    // throws, which ends the test with the names of the window and the text.
    void Use(KELWindow window, const std::string& text)
    {
        for (const Ref<Text>& shown : View(window).Here().AllBelow<Text>(Inactive::Skip))
            if (shown->IsLive() && shown->Content() == text)
                return Use(shown->Here());
        throw std::runtime_error("the window " + NameOf(window) + " doesn't show " + text);
    }

    /// Enters a field of the window, types on the keyboard and leaves the field.
    void Fill(const std::string& path, const std::string& text, KELWindow window = KELWindow::Login)
    {
        Use(View(window, path).Here());
        Type(text);
        Run(0.3);
        PressPad(PadButton::A);
    }

    /// The focus is on or below this object, and the cross doesn't move it away.
    void ExpectFocusStaysOn(const SceneObject& object)
    {
        // The check comes before the press: the first round tests where the focus stands at the
        // beginning, and each later one tests the press before it.
        for (PadButton button : {PadButton::Down, PadButton::Left, PadButton::Left, PadButton::Up, PadButton::Up})
        {
            ASSERT_TRUE(Selection::Current());
            const SceneObject& focus = Selection::Current()->Here();
            EXPECT_TRUE(&focus == &object || focus.IsBelow(object)) << focus.Name;
            PressPad(button);
        }
    }

    // Needs a focus whose control shows a text; the first active text below it is the one
    // compared.
    void ExpectFramed(const std::string& text)
    {
        EXPECT_EQ(Selection::Current()->Here().GetBelow<Text>(Inactive::Skip)->Content(), text);
    }

    void ExpectFocusInSight()
    {
        const Ref<Selectable> focus = Selection::Current();
        ASSERT_TRUE(focus);
        // Asks which graphic a pointer would hit at the control's place. If a window covers the
        // control or it is scrolled out of view, the hit belongs to something else or is empty.
        const Ref<Graphic> hit = Pointers::HitAt(PixelOf(focus->Here()));
        EXPECT_TRUE(hit && hit->Here().IsBelow(focus->Here())) << focus->Here().Name;
    }

    void ExpectFocusInSight(KELWindow window)
    {
        ExpectFocusInSight();
        EXPECT_TRUE(Selection::Current()->Here().IsBelow(View(window).Here())) << NameOf(window);
    }

    void ExpectBackCloses(KELWindow window)
    {
        // Without this a window that never opened would pass as closed.
        ASSERT_TRUE(KELGUI::WindowExists(window)) << NameOf(window);
        Picture("pad-" + NameOf(window));
        PressPad(PadButton::B, 1);
        EXPECT_FALSE(KELGUI::WindowExists(window)) << NameOf(window);
    }

    // Expects a running server. A test may call it again to begin anew in the hangar with the same
    // server, as several do after other players have acted.
    void Begin()
    {
        StartGame();
        EnterHangar();
        PressPad(PadButton::Up);
    }
};

class GamepadLanguageTest : public GamepadRoadTest, public testing::WithParamInterface<const char*>
{
protected:
    // Set in the constructor, so that it is in place before a test body starts the game: "ru_RU"
    // becomes "ru_RU.UTF-8".
    GamepadLanguageTest() { locale = GetParam() + std::string(".UTF-8"); }

    void UseKey(KELWindow window, const std::string& key) { Use(window, KELGUI::Localize(key)); }
    // The language is part of the name, as in "pad-mail-login-ru_RU", so the second run doesn't
    // overwrite the pictures of the first.
    void Look(const std::string& name) { Picture("pad-" + name + "-" + GetParam()); }
};

INSTANTIATE_TEST_SUITE_P(, GamepadLanguageTest, testing::Values("en_GB", "ru_RU"));

TEST_P(GamepadLanguageTest, AnAddressIsLinkedFromTheHangar)
{
    constexpr KELWindow mail = KELWindow::Mail;
    StartServer();
    Begin();
    NIMBOManager::Layout(VNPage::Social);
    Run(1);
    UseKey(KELWindow::Social, "UI_LinkSocial");
    // The first visit ends without any input; the second shows that the window can be opened again
    // from the same button.
    ExpectBackCloses(mail);
    UseKey(KELWindow::Social, "UI_LinkSocial");
    UseKey(mail, "UI_Input");
    EXPECT_TRUE(ShowsText(mail, KELGUI::Localize("UI_Email_Login")));
    Look("mail-login");
    UseKey(mail, "UI_Registration");
    Fill("Form/Mail/Address", "kestrel@example.org", mail);
    Fill("Form/Mail/Password", "tumbleweed", mail);
    Look("mail-registration");
    UseKey(mail, "UI_OK");
    UseKey(KELWindow::MessageBox, "UI_OK");
    EXPECT_FALSE(KELGUI::WindowExists(mail));
    // Me() gives a client of the test's own, so this is the server's record and not what the game
    // displays.
    EXPECT_EQ(Me().Profile()["Email"].Text(), "kestrel@example.org");
    ExpectBackCloses(KELWindow::Social);
}

TEST_P(GamepadLanguageTest, AnInvitationIsCancelledAndThenSentFromAPlayersCard)
{
    constexpr KELWindow card = KELWindow::StatPlayer;
    StartServer();
    others.push_back(OtherPlayer(LongName));
    Fight(others, 3);
    Begin();
    Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    // The clan was founded past the running game, so the save and the pause stand between that and
    // the card from which the player invites.
    Service<IProfile>().SaveToServer();
    Run(0.5);
    UseKey(KELWindow::Hangar, "UI_Ratings");
    UseKey(KELWindow::Rating, "UI_Rating_WholeList");
    Use(View(KELWindow::Rating).Controller().GetChild(KELItem::Rating, -1)->Here());
    UseKey(KELWindow::PopupPlayer, "UI_PlayerProfile");

    const KELView& invite = View(card, "Page/Invite");
    // The ticket is an object inside the card's window and not a window itself, so IsActive tells
    // whether it is open. WindowExists would only speak of the card.
    const SceneObject& ticket = *View(card).Here().Find("Invitation");
    Use(invite.Here());
    ASSERT_TRUE(ticket.IsActive());
    PressPad(PadButton::Start, 1);
    ASSERT_TRUE(KELGUI::WindowExists(card)) << "back closes the ticket first";
    EXPECT_FALSE(ticket.IsActive());

    Use(invite.Here());
    // As long as the ticket is open, the cross must not lead out to the card's controls behind it.
    ExpectFocusStaysOn(ticket);
    Look("invitation");
    UseKey(card, "UI_Invite");
    Look("invitation-sent");
    ExpectFocusStaysOn(View(KELWindow::MessageBox, "Main/Accept").Here());
    PressPad(PadButton::A, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    // Read from the invited player's own profile: the invitation has to arrive there, not just be
    // confirmed to the sender.
    EXPECT_EQ(others[0].Profile()["ClanNotification"].Items().at(0)["ClanInfo"]["name"].Text(), "Rust");
    ExpectBackCloses(card);
}

TEST_P(GamepadLanguageTest, TheStartOfABrowserBuildLeadsToBothItsWindowsAndBack)
{
    StartServer();
    Begin();
    NIMBOManager::Layout(VNPage::CapWebGL);
    Run(1);
    Look("browser-start");
    UseKey(KELWindow::CapWebGL, "UI_Page_SelectPlatformCapWebGL");
    UseKey(KELWindow::SelectPlatformCapWebGL, "UI_Store_Steam");
    EXPECT_EQ(OpenedAddress(), "https://steam.example.invalid/dustline");
    // The store's button opens an address and leaves its window standing, so B still has something
    // to close.
    ExpectBackCloses(KELWindow::SelectPlatformCapWebGL);
    UseKey(KELWindow::CapWebGL, "UI_Page_Social");
    UseKey(KELWindow::SocialCapWebGL, "UI_LinkSocial");
    // In the reverse order of opening, since one B closes only the window on top: first the mail,
    // then the one from which it was opened.
    ExpectBackCloses(KELWindow::Mail);
    ExpectBackCloses(KELWindow::SocialCapWebGL);
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::CapWebGL));
}

TEST_P(GamepadLanguageTest, ANotificationAndAClansInvitationAreAnswered)
{
    // Both removals prepare the notification awaited below: the ready player no longer counts as
    // having answered any, and the first entry loses its fromBattle value.
    EditTable("rules", [](Json& rules) {
        rules.At("readyPlayer").Remove("answeredNotifications");
        rules.At("notifications").Items().front().Remove("fromBattle");
    });
    SetBots(1);
    StartInHangar();
    EnterBattle();
    QuitBattle();
    Run(3);
    ReturnToHangar();
    PressPad(PadButton::Up, 1);
    // Other windows may come first. Start closes them one at a time, for four presses at most, and
    // the ASSERT below tells a notification that was found from a search that was given up.
    for (int windows = 0; windows < 4 && !KELGUI::WindowExists(KELWindow::Notification); ++windows)
        PressPad(PadButton::Start, 2);
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::Notification));
    Look("notification");
    PressPad(PadButton::A, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::Notification));

    TestClient leader = OtherPlayer("Sandpiper"), me = Me();
    leader.SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    Request(leader, DataKey::ClanActionSendInvite, {{"playerId", IdOf(me)}});
    // The game is started again after the leader has sent the invitation, whose window then has to
    // open by itself.
    Begin();
    ASSERT_TRUE(RunUntilOpen(KELWindow::Invitation, 5));
    Run(1);
    Look("clan-invitation");
    UseKey(KELWindow::Invitation, "UI_Clans_Accept");
    EXPECT_EQ(Me().Profile()["ClanInfo"]["name"].Text(), "Rust");
}

/// The pages whose controls are made after they have opened.
TEST_F(GamepadRoadTest, APageOpensWithTheFocusInSight)
{
    StartServer();
    Begin();
    // Each row holds the window with the button, the path of the button and the window that it
    // opens. Only the first row spells out std::tuple; the braces after it are converted to its
    // type, so a new first row has to name it too.
    for (const auto& [opener, control, window] : {std::tuple(KELWindow::Hangar, "TasksPlace/Tasks", KELWindow::Tasks),
             {KELWindow::Hangar, "SocialPlace/Social", KELWindow::Social},
             {KELWindow::Hangar, "MapPlace/Map", KELWindow::GlobalMap},
             {KELWindow::PanelTop, "Balances/Gold", KELWindow::Donation}})
    {
        Use(View(opener, control).Here());
        ExpectFocusInSight(window);
        ExpectBackCloses(window);
    }
    Use(View(KELWindow::PanelTop, "StatPlace/Stat").Here());
    Use(View(KELWindow::Stat, "Page/Ranks").Here());
    ExpectFocusInSight(KELWindow::Ranks);
}

/// Whatever stands near above or below them.
TEST_F(GamepadRoadTest, LeftAndRightWalkARowFromEndToEnd)
{
    OpenOwnClan();
    for (const auto& [page, window, row] : {std::tuple(VNPage::Hangar, KELWindow::PanelTop, "Balances"),
             {VNPage::Shop, KELWindow::Shop, "Tabs"}, {VNPage::Donation, KELWindow::Donation, "Tabs"},
             {VNPage::Settings, KELWindow::Settings, "Content/Tabs"}, {VNPage::Clan, KELWindow::Clans, "Page/Tabs"}})
    {
        NIMBOManager::Layout(page);
        Run(1.5);
        std::vector<Ref<Selectable>> controls;
        // Controls that can't take the focus are left out, as the cross would pass over them and
        // the expected order would be wrong.
        for (const Ref<Selectable>& control : View(window).Here().Find(row)->AllBelow<Selectable>(Inactive::Skip))
            if (control->Interactable() && Selection::IsInReach(*control))
                controls.push_back(control);
        // A row with a single control would pass without one press.
        ASSERT_GT(controls.size(), 1) << NameOf(window);
        // The order in the tree needn't be the order on the screen, and the cross goes by what is
        // seen.
        std::ranges::sort(controls, {}, [](const Ref<Selectable>& control) { return PixelOf(control->Here()).x; });
        Selection::Select(controls.front());
        // No button is pressed on the last control, so the way back starts where the way there has
        // ended. For three controls that makes Right, Right, then Left, Left over the reversed
        // list.
        for (const PadButton button : {PadButton::Right, PadButton::Left})
        {
            for (const Ref<Selectable>& control : controls)
            {
                EXPECT_EQ(Selection::Current(), control) << NameOf(window) << ": " << control->Here().Name;
                if (control != controls.back())
                    PressPad(button);
            }
            std::ranges::reverse(controls);
        }
    }
}

/// Past the tabs above both, and past controls that are nearer but stand in another panel or line.
TEST_F(GamepadRoadTest, TheCrossLeadsFromPanelToPanelAndFromLineToLine)
{
    constexpr KELWindow clans = KELWindow::Clans, settings = KELWindow::Settings;
    OpenOwnClan();
    // The path in "from" may name an object inside a control, so the control is looked up above
    // it. The one in "to" must be the focused object itself.
    const auto expectWay = [this](KELWindow window, const char* from, PadButton button, const char* to) {
        Selection::Select(View(window).Here().Find(from)->GetAbove<Selectable>());
        PressPad(button);
        const SceneObject& focus = Selection::Current()->Here();
        EXPECT_EQ(&focus, &*View(window).Here().Find(to)) << from << " leads to " << focus.Name;
    };
    Use(clans, "Members");
    expectWay(clans, "Page/Members/Table/List/View/Rows/ClanMemberRating", PadButton::Left, "Page/Members/Card/Manage");
    // From the left panel as well, Up has to lead to the tabs.
    PressPad(PadButton::Up);
    EXPECT_EQ(Selection::Current()->Here().Name, "TabClans");
    Use(clans, "Coffers");
    expectWay(clans, "Page/Coffers/Table/Pager/Previous", PadButton::Left, "Page/Coffers/Coffers/Contribute");
    PressPad(PadButton::Up);
    EXPECT_EQ(Selection::Current()->Here().Name, "TabClans");
    Use(clans, "Research");
    expectWay(clans, "Page/Research/Supplies/View/Cards/ClanItem", PadButton::Up, "Page/Research/Bonus/Card");

    NIMBOManager::Layout(VNPage::Hangar);
    Run(1.5);
    MoveFocusTo(View(KELWindow::PanelBot, "Battle/Button").Here());
    PressPad(PadButton::Down);
    EXPECT_FALSE(Selection::Current()->Here().Get<KELView>()->IsChosen()) << "the chosen car is at the other end";
    Use(View(KELWindow::PanelBot, "Upgrades/Button").Here());
    for (const char* tab : {"Upgrades", "Camouflage", "Body parts", "Wheels", "Consumables"})
    {
        // For each tab, Down must enter the strip on the chosen card and not on the nearest one,
        // and Up must come back to the row above.
        Use(KELWindow::Shop, tab);
        PressPad(PadButton::Down);
        const SceneObject& card = Selection::Current()->Here();
        EXPECT_TRUE(card.IsBelow(View(KELWindow::PanelBot).Here())) << tab << " leads to " << card.Name;
        EXPECT_TRUE(card.Get<KELView>()->IsChosen()) << tab;
        PressPad(PadButton::Up);
        const SceneObject& above = Selection::Current()->Here();
        EXPECT_TRUE(above.Get<KELView>()->IsChosen() || above.Name == "Refill")
            << tab << " leads back to " << above.Name << ", neither the chosen one of a row nor the switch beside it";

        constexpr size_t mostBesideBuy = 4;   // further cards lie below the button
        const auto cards = View(KELWindow::PanelBot, "Strip").Here().AllBelow<Selectable>(Inactive::Skip);
        // Decides which button leads from the last card to Buy: with 4 cards it is Right, since
        // the button stands beside them, and with 5 it is Up.
        const bool isBeside = cards.size() <= mostBesideBuy;
        Selection::Select(cards.back());
        PressPad(isBeside ? PadButton::Right : PadButton::Up);
        EXPECT_EQ(&Selection::Current()->Here(), &View(KELWindow::Shop, "Info/Buy").Here()) << tab << ", last card";
        if (!isBeside)
            continue;
        // Only where Right led to the button does Left have to come back to the same card.
        PressPad(PadButton::Left);
        EXPECT_EQ(Selection::Current(), cards.back()) << tab;
    }
    Use(KELWindow::Shop, "Camouflage");
    Selection::Select(View(KELWindow::PanelBot, "Strip").Here().AllBelow<Selectable>(Inactive::Skip).back());
    PressPad(PadButton::Up);
    EXPECT_EQ(&Selection::Current()->Here(), &View(KELWindow::Shop, "Info/Buy").Here())
        << "the only way from more cards";

    NIMBOManager::Layout(VNPage::Settings);
    Run(1.5);
    Use(settings, "Graphics");
    Use(settings, "Low");
    PressPad(PadButton::Down);
    EXPECT_EQ(Selection::Current()->Here().Name, "Toggle") << "to the right of it, but on the next line";
}

TEST_F(GamepadRoadTest, TheCrossLeadsToEveryControlOfAPage)
{
    OpenOwnClan();
    for (const VNPage page : {VNPage::Clan, VNPage::Hangar, VNPage::Shop, VNPage::Donation, VNPage::Settings,
             VNPage::Tree, VNPage::Map, VNPage::Tasks, VNPage::Chat, VNPage::Rating, VNPage::Ranks})
    {
        NIMBOManager::Layout(page);
        Run(1.5);
        // The list is both the result and the queue of a breadth-first search. It grows during the
        // loop, so it is walked by index; iterators would become invalid when push_back moves the
        // elements.
        std::vector<Ref<Selectable>> reached{Selection::Current()};
        for (size_t i = 0; i < reached.size(); ++i)
            for (const Vec2 direction : {Vec2{-1, 0}, {1, 0}, {0, 1}, {0, -1}})
            {
                // Move changes the focus, so each of the four directions has to start from the
                // same control again.
                Selection::Select(reached[i]);
                Selection::Move(direction);
                if (!std::ranges::count(reached, Selection::Current()))
                    reached.push_back(Selection::Current());
            }
        // The same conditions as for a control that can take the focus, and it must also be
        // enabled. One that meets them but isn't in the list can't be reached by any chain of
        // steps from where the page opens.
        for (const Ref<Selectable>& control : FindAll<Selectable>(Inactive::Skip))
            if (control->IsLive() && control->Interactable() && control->Target() && Selection::IsInReach(*control) &&
                control->Here().Get<KELView>()->IsEnabled())
                EXPECT_TRUE(std::ranges::count(reached, control)) << NameOf(page) << ": " << control->Here().Name;
    }
}

TEST_F(GamepadRoadTest, AfterAPageTheFocusIsOnTheButtonThatHasOpenedIt)
{
    StartServer();
    Begin();
    const std::pair<KELWindow, std::string> openers[] = {{KELWindow::Hangar, "CarsPlace/Cars"},
        {KELWindow::Hangar, "MapPlace/Map"}, {KELWindow::Hangar, "SocialPlace/Social"},
        {KELWindow::PanelTop, "Balances/Silver"}, {KELWindow::PanelTop, "StatPlace/Stat"},
        {KELWindow::PanelBot, "Upgrades/Button"}};
    for (const auto& [window, path] : openers)
    {
        Use(View(window, path).Here());
        // Without leaving the hangar first, the checks after B would hold trivially.
        EXPECT_NE(NIMBOManager::Instance()->Page(), VNPage::Hangar) << path;
        PressPad(PadButton::B, 1.5);
        ASSERT_EQ(NIMBOManager::Instance()->Page(), VNPage::Hangar) << path;
        EXPECT_EQ(&Selection::Current()->Here(), &View(window, path).Here()) << path;
    }
}

/// The hangar's buttons are still there, behind the page.
TEST_F(GamepadRoadTest, NothingBehindAPageTakesTheFocus)
{
    StartServer();
    Begin();
    // The focus stands on one of the hidden buttons before the page opens, so it has to be taken
    // away from there and not merely kept from going there.
    MoveFocusTo(View(KELWindow::PanelBot, "Battle/Button").Here());
    Use(View(KELWindow::Hangar, "SocialPlace/Social").Here());
    // Here the exception is the success: there must be no way to the buttons behind the page.
    for (const SceneObject* hidden : {&View(KELWindow::PanelBot, "Battle/Button").Here(),
             &View(KELWindow::PanelBot, "Upgrades/Button").Here(), &View(KELWindow::Hangar, "MapPlace/Map").Here()})
        EXPECT_THROW(MoveFocusTo(*hidden), std::runtime_error) << hidden->Parent()->Name;

    Use(KELWindow::Social, KELGUI::Localize("UI_LinkSocial"));
    ExpectBackCloses(KELWindow::Mail);
    ExpectFocusInSight();
}

TEST_F(GamepadRoadTest, TheConfirmButtonClicksOnlyWhatHasTheFocus)
{
    constexpr KELWindow chat = KELWindow::Chat;
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    Say(ada, "Hello");
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    // The row has the focus just before the field gets it. If the press still went to the row, its
    // pop-up would open and show "Add as friend".
    MoveFocusTo(KELGUI::GetController(KELItem::Chat, 0)->Here());
    Use(*View(chat).Here().Find("Page/Input/Field"));
    EXPECT_FALSE(ShowsText(chat, "Add as friend")) << "that is the row's pop-up";
    ExpectBackCloses(chat);
}

TEST_F(GamepadRoadTest, TheScrollBarOfTheChatLeadsToOldLines)
{
    StartServer();
    TestClient ada = OtherPlayer("Adaline");
    // Enough lines to make the list longer than its view, so that there is something to scroll.
    for (int line = 0; line < 20; ++line)
        Say(ada, std::to_string(line));
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    const ScrollView& list = *View(KELWindow::Chat, "Page/Rooms/Country").Here().Get<ScrollView>();
    MoveFocusTo(View(KELWindow::Chat, "Page/Rooms/Country/Bar").Here());
    Picture("pad-scroll-bar");
    const float before = list.Position().y;
    PressPad(PadButton::Down);
    // The very first press has to move the list, which the loop alone wouldn't show.
    EXPECT_LT(list.Position().y, before);
    // The position falls to 0 at the end of the way. The limit of 20 presses makes a bar that is
    // stuck fail below instead of looping forever.
    for (int presses = 0; presses < 20 && list.Position().y > 0; ++presses)
        PressPad(PadButton::Down);
    EXPECT_FLOAT_EQ(list.Position().y, 0);
}

/// Beside the field for the own line.
TEST_F(GamepadRoadTest, TheRoomsOfAnEmptyChatAreReached)
{
    StartServer();
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    // MoveFocusTo throws when there is no way, so these two lines are the whole check.
    MoveFocusTo(*View(KELWindow::Chat).Here().Find("Page/Input/Field"));
    MoveFocusTo(View(KELWindow::Chat, "Page/Tabs/Clan").Here());
}

TEST_F(GamepadRoadTest, ABoxBeginsOnOneOfItsWaysOn)
{
    StartServer();
    Begin();
    // The player has no clan, so the button leads to a question instead of the clan window.
    Use(KELWindow::Hangar, "Clans");
    ASSERT_TRUE(ShowsText(KELWindow::MessageBox, "Join"));
    Picture("pad-no-clan");
    EXPECT_EQ(Selection::Current()->Here().Name, "Cancel") << "which says Join";
    PressPad(PadButton::B, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
}

TEST_F(GamepadRoadTest, ATaskIsReplaced)
{
    StartServer();
    Begin();
    // The count comes from the running game's own profile. Falling by exactly one shows that the
    // replacement went through and used up a free one.
    const int freeReplaces = Services::Project().Get<IProfile>()->FreeReplaces();
    Use(KELWindow::Hangar, KELGUI::Localize("UI_Tasks"));
    Use(*KELGUI::GetWindowController(KELWindow::Tasks).As<WndTasks>()->GetItem(2)->Here().Find("Action"));
    Use(KELWindow::MessageBox, KELGUI::Localize("UI_Replace"));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_EQ(Services::Project().Get<IProfile>()->FreeReplaces(), freeReplaces - 1);
    ExpectBackCloses(KELWindow::Tasks);
}

TEST_F(GamepadRoadTest, TheStatisticsLeadToARank)
{
    StartServer();
    Begin();
    Use(View(KELWindow::PanelTop, "StatPlace/Stat").Here());
    Use(KELWindow::Stat, KELGUI::Localize("UI_AllRanks"));
    KELView& rank = *View(KELWindow::Ranks).Here().Find("Page/List/Grid")->Children().at(7)->Get<KELView>();
    Use(rank.Here());
    EXPECT_TRUE(rank.IsSelected());
    // B leads back one window at a time, so the ranks have to close before the statistics from
    // which they were opened.
    ExpectBackCloses(KELWindow::Ranks);
    ExpectBackCloses(KELWindow::Stat);
}

TEST_F(GamepadRoadTest, TheRatingsLeadToAPlayersCard)
{
    OpenRatingsWith("Sandpiper");
    // Only the list is searched, so the same name elsewhere in the window doesn't count.
    for (const Ref<Text>& name : View(KELWindow::Rating, "Page/List").Here().AllBelow<Text>(Inactive::Skip))
        if (name->Content() == "Sandpiper")
            Use(name->Here());
    Use(KELWindow::PopupPlayer, KELGUI::Localize("UI_PlayerProfile"));
    ExpectBackCloses(KELWindow::StatPlayer);
    PressPad(PadButton::Start, 1);   // from the list to the podium
    ExpectBackCloses(KELWindow::Rating);
}

TEST_F(GamepadRoadTest, ANameIsTypedAndConfirmed)
{
    ASSERT_NO_FATAL_FAILURE(StartAtNameWindow());
    Fill("Form/Name/Input", "Kestrel");
    Use(View(KELWindow::Login, "Form/Confirm").Here());
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    // The game itself must know the new name once the hangar is open, hence its profile and not
    // that of a test client.
    EXPECT_EQ(Services::Project().Get<IProfile>()->PlayerName(), "Kestrel");
}

TEST_F(GamepadRoadTest, KeyboardAndMouseTakeOverInAnOpenWindow)
{
    StartServer();
    Begin();
    NIMBOManager::Layout(VNPage::Settings);
    Run(1.5);
    const Ref<TextField> name = View(KELWindow::Settings).Here().GetBelow<TextField>(Inactive::Skip);
    const SceneObject& input = *name->Here().Parent();
    Use(input);
    Press(Key::K);   // the key of the letter leaves the gamepad
    Type("k");
    // Only Type adds to the content: the key and the letter together give a single k after
    // "Player1".
    EXPECT_EQ(name->Content(), "Player1k");
    EXPECT_FALSE(input.Find("JoyFrame")->IsActive()) << "it would follow the pointer";

    Press(Key::Esc);
    ASSERT_TRUE(RunUntilClosed(KELWindow::Settings));
    // Back to the gamepad for the second case, in which the page is opened with the pad and the
    // field is then clicked with the mouse.
    PressPad(PadButton::Up);
    NIMBOManager::Layout(VNPage::Settings);
    Run(1.5);
    const Ref<TextField> again = View(KELWindow::Settings).Here().GetBelow<TextField>(Inactive::Skip);
    Press(Key::K);
    Click(again->Here());
    Type("l");
    // "Player1l" and not "Player1kl": what was typed before Esc hasn't been kept.
    EXPECT_EQ(again->Content(), "Player1l");
}

TEST_F(GamepadRoadTest, AnAddressIsRegistered)
{
    ASSERT_NO_FATAL_FAILURE(StartAtNameWindow());
    Use(View(KELWindow::Login, "Strip/UseMail").Here());
    // The tab switches the form for a new address. TheConfirmButtonAloneLeavesNoGarage, whose
    // address is registered beforehand, goes without it.
    Use(View(KELWindow::Login, "Strip/Tab").Here());
    Fill("Form/Mail/Address", "kestrel@example.org");
    Fill("Form/Mail/Password", "tumbleweed");
    Picture("pad-mail");
    Use(View(KELWindow::Login, "Form/Confirm").Here());
    EXPECT_TRUE(ShowsText(KELWindow::MessageBox, "Your account is ready"));
    PressPad(PadButton::A, 1);
    Use(View(KELWindow::Login, "Form/Other").Here());
    ASSERT_TRUE(RunUntilOpen(KELWindow::PanelBot));
    EXPECT_EQ(Me().Profile()["Email"].Text(), "kestrel@example.org");
}

TEST_F(GamepadRoadTest, TheConfirmButtonAloneLeavesNoGarage)
{
    ASSERT_NO_FATAL_FAILURE(StartAtNameWindow());
    // The address already belongs to another player, so entering it here would mean giving up the
    // present garage for his, and the game asks first.
    OtherPlayer("Sandpiper").Ask("/data/Register", {{"email", "sandpiper@example.org"}, {"password", "tumbleweed"}});
    Use(View(KELWindow::Login, "Strip/UseMail").Here());
    Fill("Form/Mail/Address", "sandpiper@example.org");
    Fill("Form/Mail/Password", "tumbleweed");
    Use(View(KELWindow::Login, "Form/Confirm").Here());
    ASSERT_TRUE(KELGUI::WindowExists(KELWindow::MessageBox));
    Picture("pad-leave-garage");
    // The focus isn't moved, so this tests the answer on which the box begins: it must close the
    // box and leave the player at the name window.
    PressPad(PadButton::A, 3);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox));
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::Login));
}

TEST_F(GamepadRoadTest, TheClanCoachIsFollowed)
{
    // The value 0 makes the coach due, and it is 1 once the player has followed it to the end.
    SetStartValue("ClanTutorial1", 0);
    StartServer();
    Begin();
    Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    Service<IProfile>().SaveToServer();
    Run(0.5);
    Use(View(KELWindow::Hangar, "ClansPlace/Clans").Here());
    ASSERT_TRUE(RunUntilOpen(KELWindow::TutorialClans, 3));
    Run(1);
    Picture("pad-clan-coach");
    // The test doesn't depend on the number of the coach's steps: it presses A until the window is
    // gone, but no more than five times.
    for (int presses = 0; presses < 5 && KELGUI::WindowExists(KELWindow::TutorialClans); ++presses)
        PressPad(PadButton::A, 1);
    EXPECT_EQ(Me().Profile()["ClanTutorial1"].Int(), 1);
    ExpectBackCloses(KELWindow::Clans);
}

TEST_F(GamepadRoadTest, TheWeeklyPrizeIsTaken)
{
    StartServer();
    Begin();
    TestClient me = Me();
    // The fights and the week pass while the game is stopped, so that their windows are waiting at
    // the next start. The client is fetched before that.
    StopGame();
    // The pointer and the length pass this one client as a range.
    Fight({&me, 1}, 3);
    Later(Week);
    StartGame();
    PassStartScreen();
    PressPad(PadButton::Up);
    // The windows come one after the other in this order, and the next is awaited only after A has
    // closed the one before.
    for (KELWindow window : {KELWindow::DailyBonus, KELWindow::Notification, KELWindow::TorneioAward})
    {
        ASSERT_TRUE(RunUntilOpen(window, 5)) << NameOf(window);
        Run(1.5);
        PressPad(PadButton::A, 1);
        EXPECT_FALSE(KELGUI::WindowExists(window)) << NameOf(window);
    }
}

TEST_F(GamepadRoadTest, TheGameIsRatedAfterTheThirdVictory)
{
    SetStartValue("IsGameRated", false);
    // With a single bot that has a single life, one kill wins the battle.
    SetBots(1);
    SetBotLives(1);
    StartInHangar();
    for (int victories = 0; victories < 3; ++victories)
    {
        // Checked before the first victory, after the first and after the second, so that only the
        // third can bring up the window.
        ASSERT_FALSE(KELGUI::WindowExists(KELWindow::RateGame)) << victories;
        EnterBattle();
        Truce();
        // BattleTest::Me() is the player on the battlefield; a plain Me() in these tests gives the
        // client that asks the server.
        Kill(*Enemies().at(0), BattleTest::Me());
        Run(2.1);
        ReturnToHangar();
        PressPad(PadButton::Up, 1);
        ExpectBackCloses(KELWindow::BattleResult);
    }
    MoveFocusTo(*View(KELWindow::RateGame).Here().Find("Main/Stars/Slider"));
    // Four presses must give the value 4 below, so the slider starts at 0 and goes up by one star
    // with each.
    for (int stars = 0; stars < 4; ++stars)
        PressPad(PadButton::Right);
    Picture("pad-rate-game");
    const Graphic& frame = *View(KELWindow::RateGame).Here().Find("Main/Stars/Slider/JoyFrame")->Get<Graphic>();
    EXPECT_TRUE(frame.IsLive() && frame.Shown().a == 1) << "the stars show the focus";
    EXPECT_EQ(View(KELWindow::RateGame).Here().Find("Main/Stars/Slider")->Get<Slider>()->Value(), 4);
    Use(KELWindow::RateGame, KELGUI::Localize("UI_Send"));
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::RateGame));
    EXPECT_TRUE(Me().Profile()["IsGameRated"].Bool());
}

TEST_F(GamepadRoadTest, TheLessonsAreSkippedInTheSettings)
{
    // Without ready players the server begins with a new one, whom the game sends from the start
    // screen straight into the lesson. The edited rules spare him the windows before it.
    serverOptions.ReadyPlayers = false;
    EditTable("rules", SkipAgreementAndName);
    StartServer();
    StartGame();
    PassStartScreen();
    ASSERT_TRUE(RunUntilOpen(KELWindow::BattleTutorialTask));
    // The first press of the pad also has to change the hint, which then names the gamepad's
    // buttons for skipping.
    PressPad(PadButton::Up, 3);
    EXPECT_TRUE(ShowsText(KELWindow::BattleTutorialTask, KELGUI::Localize("UI_Battle_SkipKeys_Gamepad")));
    PressPad(PadButton::A, 2);
    Picture("pad-lesson");
    PressPad(PadButton::Start, 1);
    Use(KELWindow::Settings, "Leave the battle");
    ASSERT_TRUE(RunUntilOpen(KELWindow::EndBattle, 5));
    Run(6);
    PressPad(PadButton::A);
    // Leaving the lesson must bring the player on to the next part of the game and not back into
    // the same battle.
    EXPECT_TRUE(RunUntilOpen(KELWindow::Tutorial));
}

TEST_F(GamepadRoadTest, AStickerIsBoughtAndSent)
{
    constexpr KELWindow chat = KELWindow::Chat;
    StartServer();
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    Use(View(chat, "Page/Input/Smile").Here());
    Use(View(chat, "Page/Stickers/Buy").Here());
    Use(KELGUI::GetController(KELItem::Smile, 0)->Here());
    // Nobody has written anything, so a first row in the chat can only be the sticker.
    EXPECT_TRUE(KELGUI::GetController(KELItem::Chat, 0));
    Use(View(chat, "Page/Tabs/Clan").Here());
    EXPECT_TRUE(ShowsText(chat, KELGUI::Localize("UI_Chat_JoinClan")));
    ExpectBackCloses(chat);
}

TEST_F(GamepadRoadTest, TheWriterOfAnOldChatLineBecomesAFriend)
{
    constexpr KELWindow chat = KELWindow::Chat;
    StartServer();
    TestClient ada = OtherPlayer("Adaline"), bob = OtherPlayer("Bobcat");
    Say(ada, "Out of sight");
    // Nine later lines by somebody else push the first one out of view, so the focus has to scroll
    // the list to get to it.
    for (int line = 0; line < 9; ++line)
        Say(bob, std::to_string(line));
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    Use(chat, "Out of sight");
    Picture("pad-chat-popup");
    ExpectFramed("Reply");
    PressPad(PadButton::Start, 1);
    EXPECT_FALSE(ShowsText(chat, "Add as friend")) << "back closes the pop-up first";
    PressPad(PadButton::A, 1);   // the frame is on the row again
    Use(chat, "Add as friend");
    Picture("pad-chat-row");
    // The pop-up is opened a second time to see that it now offers the opposite, and that it still
    // begins on "Reply" and not on removing the friend.
    Use(chat, "Out of sight");
    EXPECT_TRUE(ShowsText(chat, "Remove friend"));
    ExpectFramed("Reply");
    PressPad(PadButton::Start, 1);
    ExpectBackCloses(chat);
}

TEST_F(GamepadRoadTest, WhoeverHasWrittenInTheChatStandsOnItsButtonAfterIt)
{
    StartServer();
    Begin();
    const SceneObject& opener = View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here();
    Use(opener);
    Type("Hello");
    Press(Key::Enter);
    Run(0.5);
    // Typing has switched to the keyboard. This press returns to the gamepad before B closes the
    // chat, and the opener must still be remembered.
    PressPad(PadButton::Left);
    PressPad(PadButton::B, 1.5);
    EXPECT_EQ(&Selection::Current()->Here(), &opener);
}

TEST_F(GamepadRoadTest, AFeeIsChangedInTheClanWindow)
{
    constexpr KELWindow clans = KELWindow::Clans;
    OpenOwnClan();
    Use(clans, "Fees");
    Use(clans, "Change my fee");
    MoveFocusTo(*View(clans).Here().Find("Page/Fees/Change/Plate/Share/Slider"));
    for (PadButton button : {PadButton::Right, PadButton::Down, PadButton::Right, PadButton::A})   // raise, confirm
        PressPad(button, 1);
    // The founder is the first member. Only a raise is required, so the test doesn't depend on the
    // step of the slider.
    EXPECT_GT(Me().Profile()["ClanInfo"]["members"].Items().at(0)["fee"].Int(), 0);
    Use(clans, "Members");
    ExpectBackCloses(clans);
}

TEST_F(GamepadRoadTest, AClanChoosesAnotherBonus)
{
    constexpr KELWindow clans = KELWindow::Clans;
    OpenOwnClan();
    Use(clans, "Research");
    const std::string page = "Page/Research/";
    Use(View(clans, page + "Bonus/Card").Here());
    Use(View(clans, page + "Details/Background2/Action").Here());
    Picture("pad-clan-bonus");
    // Read before the confirmation, because the test only demands that the bonus differs
    // afterwards, whichever the second card holds.
    const int before = Me().Profile()["ClanInfo"]["enabledBuff"].Int();
    Use(*View(clans).Here().Find(page + "Replacing/Scroll/Cards")->Children().at(1));
    Use(View(clans, page + "Replacing/Confirm").Here());
    EXPECT_NE(Me().Profile()["ClanInfo"]["enabledBuff"].Int(), before);
    ExpectBackCloses(clans);
}

TEST_F(GamepadRoadTest, ALongNotificationIsReadToItsEnd)
{
    constexpr KELWindow window = KELWindow::Notification;
    StartServer();
    Begin();
    KELGUI::Show({window});   // with a long sample text
    Run(1);
    ExpectFocusInSight(window);
    const ScrollView& message = *View(window).Here().Find("Main/Message")->Get<ScrollView>();
    MoveFocusTo(View(window, "Main/Bar").Here());
    Picture("pad-notification-bar");
    // Stops at the end of the text or after nine presses. The check below then fails if the bar
    // hasn't led all the way down.
    for (int presses = 0; presses < 9 && message.Position().y > 0; ++presses)
        PressPad(PadButton::Down);
    EXPECT_FLOAT_EQ(message.Position().y, 0);
    Use(View(window, "Main/Buttons/Accept").Here());
    EXPECT_FALSE(KELGUI::WindowExists(window));
}

TEST_F(GamepadRoadTest, TheFocusStaysOnTheClanThatIsChosenInTheStandings)
{
    constexpr KELWindow clans = KELWindow::Clans;
    StartServer();
    for (const char* name : {"Tin", "Scrap"})
    {
        // The founders are called "Tinman" and "Scrapman", so neither name equals that of a clan
        // in the list.
        TestClient founder = OtherPlayer(name + std::string("man"));
        founder.SendForm("/public/clan", "name=" + std::string(name) + "&slogan=&image=clan_1");
    }
    Begin();
    Me().SendForm("/public/clan", "name=Rust&slogan=&image=clan_1");
    Restart();
    PressPad(PadButton::Up);
    Use(KELWindow::Hangar, "Clans");
    for (const char* name : {"Scrap", "Tin"})
    {
        Use(clans, name);
        // The row is compared by name and text and not by address, so the test also holds if
        // choosing a clan builds the rows again.
        EXPECT_EQ(Selection::Current()->Here().Name, "ClanRatingLine");
        EXPECT_EQ(Selection::Current()->Here().GetBelow<Text>(Inactive::Skip)->Content(), name);
    }
}

TEST_F(GamepadRoadTest, WhoeverPressesAOnAndOnPaysForNothingElse)
{
    // The first car starts without items, which leaves an upgrade to buy in the part about the
    // shop.
    EditTable("rules",
        [](Json& rules) { rules.At("readyPlayer").At("vehicles").Items().front().Set("items", Json::List({})); });
    StartServer();
    // Five presses, half a second apart, like a player who keeps hitting A without looking.
    const auto press = [this] {
        for (int presses = 0; presses < 5; ++presses)
            PressPad(PadButton::A, 0.5);
    };
    // Silver and gold are compared together, so that a payment in either is noticed.
    const auto wealth = [] { return std::pair(Balance().Silver(), Balance().Gold()); };
    for (const auto& [window, control] : {std::pair(KELWindow::Hangar, "TasksPlace/Tasks"),
             {KELWindow::PanelTop, "Balances/Gold"}, {KELWindow::PanelTop, "Balances/Silver"},
             {KELWindow::PanelTop, "Balances/Premium"}, {KELWindow::PanelBot, "Upgrades/Button"},
             {KELWindow::Hangar, "CarsPlace/Cars"}, {KELWindow::Hangar, "MapPlace/Map"}})
    {
        // Each round begins anew in the hangar, so the presses of the round before have no
        // influence.
        Begin();
        MoveFocusTo(View(window, control).Here());
        const auto before = wealth();
        press();
        // Only the last part of the path goes into the name: "Balances/Gold" gives
        // "pad-on-and-on-Gold".
        Picture("pad-on-and-on-" + std::filesystem::path(control).filename().string());
        EXPECT_EQ(wealth(), before) << control;
    }

    const auto useCard = [this] { Use(*View(KELWindow::TavroTree).Here().Find("Tree/Scroll/Cards/Twinfork")); };
    Begin();
    Use(View(KELWindow::Hangar, "CarsPlace/Cars").Here());
    useCard();
    PressPad(PadButton::B, 1);
    EXPECT_EQ(Selection::Current()->Here().Name, "Twinfork") << "where the player was";
    press();
    Picture("pad-on-and-on-card");
    // The ready player starts with 100'000 silver, so the untouched sum means that none of the
    // five presses has bought the car.
    EXPECT_EQ(Balance().Silver(), 100'000) << "the car was bought";

    Begin();
    Use(View(KELWindow::Hangar, "CarsPlace/Cars").Here());
    useCard();
    Picture("pad-preview");
    // Puts another control right before the button in the history of the focus. After the purchase
    // the frame must not fall back to it.
    MoveFocusTo(View(KELWindow::PanelTop, "Balances/Premium").Here());
    MoveFocusTo(View(KELWindow::TavroTree, "Bottom/Action").Here());
    PressPad(PadButton::A, 0.5);
    EXPECT_EQ(Selection::Current()->Here().Name, "Back") << "and not what was framed before the button";
    press();
    Picture("pad-on-and-on-buying");
    // The car costs 10'000, so 90'000 is exactly one purchase out of 100'000. The further presses
    // land on "Back", which has the focus since then.
    EXPECT_EQ(Balance().Silver(), 90'000) << "bought once, and not sold";
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::MessageBox)) << "which asks whether to sell it";

    Begin();
    Use(View(KELWindow::PanelBot, "Upgrades/Button").Here());
    MoveFocusTo(View(KELWindow::Shop, "Info/Buy").Here());
    const auto [silver, gold] = wealth();
    press();
    Picture("pad-on-and-on-upgrading");
    // Here one purchase is wanted, since the player went to the button himself. Gold must stay the
    // same, because the next offer in that place is the speed-up.
    EXPECT_LT(Balance().Silver(), silver) << "an upgrade";
    EXPECT_EQ(Balance().Gold(), gold) << "its speed-up";

    constexpr int patchKit = 50;
    Use(KELWindow::Shop, "Consumables");
    MoveFocusTo(View(KELWindow::Shop, "Info/Buy").Here());
    const int64_t beforeKit = Balance().Silver();
    press();
    Picture("pad-on-and-on-supplies");
    // Five presses may cost 50 and no more: after the first one the button must not sell the
    // supply that moves up.
    EXPECT_EQ(Balance().Silver(), beforeKit - patchKit) << "the next supply, which takes its place on the page";
}

TEST_F(GamepadRoadTest, AFriendIsNotRemovedByTheNextPress)
{
    constexpr KELWindow popup = KELWindow::PopupPlayer;
    OpenRatingsWith("Sandpiper");
    const SceneObject& row = View(KELWindow::Rating).Controller().GetChild(KELItem::Rating, -1)->Here();
    // In the first round A adds the friend. In the second the pop-up must begin on the profile,
    // because the place of the first entry is now taken by the one that removes him.
    for (const char* framed : {"UI_AddFriend", "UI_PlayerProfile"})
    {
        Use(row);
        ASSERT_TRUE(KELGUI::WindowExists(popup));
        ExpectFramed(KELGUI::Localize(framed));
        PressPad(PadButton::A, 1);
    }
}

TEST_F(GamepadRoadTest, WhoeverAgreesGoesOnWithTheNextPress)
{
    StartServer();
    Begin();
    KELGUI::Show({KELWindow::License});
    Run(1);
    const SceneObject& ticket = *View(KELWindow::License).Here().Find("Ticket");
    // The window begins on the tick, and ticking moves the focus to "Accept", so two presses of A
    // are enough. The detour to the link shows that the text can be reached as well.
    EXPECT_EQ(Selection::Current()->Here().Name, "Tick");
    MoveFocusTo(*ticket.Find("Box/Main/Text/Links/Link0"));   // what he agrees to
    Picture("agreement-link");
    Use(*ticket.Find("Tick"));
    EXPECT_EQ(Selection::Current()->Here().Name, "Accept");
    PressPad(PadButton::A, 1);
    EXPECT_FALSE(KELGUI::WindowExists(KELWindow::License));
}

/// Otherwise the second press would cancel the search for a battle, or start one behind the page that the first has
/// left.
TEST_F(GamepadRoadTest, ASecondPressDoesNotReachTheNextScreen)
{
    StartServer();
    Begin();
    MoveFocusTo(View(KELWindow::PanelBot, "Battle/Button").Here());
    const auto pressTwice = [this] {
        // Only 0.15 passes before the second press, while the screen is still changing; the longer
        // wait after it lets the outcome settle.
        PressPad(PadButton::A, 0.15);
        PressPad(PadButton::A, 1);
    };
    pressTwice();
    EXPECT_TRUE(KELGUI::WindowExists(KELWindow::MatchMaker));
    // Ends the search, so that the second case starts from the hangar without it.
    PressPad(PadButton::B, 1);
    NIMBOManager::Layout(VNPage::Map);
    Run(1.5);
    MoveFocusTo(View(KELWindow::PanelTop, "Back").Here());
    pressTwice();
    EXPECT_EQ(NIMBOManager::Instance()->Page(), VNPage::Hangar);
}

TEST_F(GamepadRoadTest, ADoublePressAnswersOnlyOneRequestToJoin)
{
    constexpr KELWindow chat = KELWindow::Chat;
    OpenOwnClan();
    // Two requests are needed: once the first is refused, the second takes its place under the
    // same button, where a double press would hit it.
    for (const char* name : {"Adaline", "Bobcat"})
    {
        others.push_back(OtherPlayer(name));
        // The clan with this id is the one that OpenOwnClan has founded.
        Request(others.back(), DataKey::ClanActionAddRequest, {{"clanId", "1"}});
    }
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/ChatPlace/Chat").Here());
    Use(View(chat, "Page/Tabs/Clan").Here());
    MoveFocusTo(View(chat, "Page/Rooms/Offer/Refuse").Here());
    Run(0.5);
    PressPad(PadButton::A, 0.1);
    PressPad(PadButton::A, 1);
    EXPECT_TRUE(View(chat, "Page/Rooms/Offer").Here().IsActive()) << "the other player still waits for his answer";
}

/// Although the focus was on a price when the player left it for another page.
TEST_F(GamepadRoadTest, TheBankNeverOpensOnAPrice)
{
    constexpr KELWindow bank = KELWindow::Donation;
    StartServer();
    Begin();
    // The first round opens a bank that hasn't been visited. It leaves with the focus on a price,
    // so the second round tests what the bank does with that memory.
    for (const VNPage next : {VNPage::Tree, VNPage::Hangar})
    {
        Use(View(KELWindow::PanelTop, "Balances/Silver").Here());
        ExpectFocusInSight(bank);
        // The prices are told from the other controls by their DeliberatePress.
        EXPECT_FALSE(Selection::Current()->Here().Get<DeliberatePress>());
        MoveFocusTo(*View(bank).Here().Find("Row/Cards")->Children().front()->Find("Buy"));
        NIMBOManager::Layout(next);
        Run(1.5);
    }
}

TEST_F(GamepadRoadTest, TheBankSellsTheSameAgainOnlyOnPurpose)
{
    constexpr KELWindow bank = KELWindow::Donation;
    StartServer();
    Begin();
    Use(View(KELWindow::PanelTop, "Balances/Silver").Here());
    Use(bank, KELGUI::Localize("UI_Donation_Silver"));
    const auto moveToPrice = [this] {
        MoveFocusTo(*View(bank).Here().Find("Row/Cards")->Children().at(1)->Find("Buy"));
    };
    const int64_t before = Balance().Silver();
    moveToPrice();
    // The pauses grow from a double press to unhurried ones, and none of the later presses may buy
    // again as long as the focus hasn't been moved there anew.
    for (const double pause : {0.2, 0.6, 1., 1.})
        PressPad(PadButton::A, pause);
    const int64_t bought = Balance().Silver() - before;
    EXPECT_GT(bought, 0);
    moveToPrice();
    PressPad(PadButton::A, 1);
    // This also proves that the four presses bought only once. If a pack holds 100, they bring 100
    // and the last press makes it 200, twice the first sum. Had they bought twice, the first sum
    // would be 200 and the total 300 instead of 400.
    EXPECT_EQ(Balance().Silver(), before + 2 * bought);
}
