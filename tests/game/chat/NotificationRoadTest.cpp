/*
 * Runs the game in a sample world and checks what a player sees of notifications: windows after a
 * battle, pointers at controls, the upgrade and actions badges, and the registration for push
 * messages. A test first edits rules, start values or content, then starts or restarts the game,
 * drives it by keys, clicks or bus events, and reads the result back from the open windows. The
 * fixture's helpers carry the shared steps, such as fighting a battle or reading a badge. Edits
 * come before the start that is meant to pick them up.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/chat/push/PushWoosh.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/chat/INotification.h"
#include "game/interfaces/chat/INotificationDispatcher.h"
#include "game/interfaces/chat/NotificationState.h"
#include "game/interfaces/chat/NotificationType.h"
#include "game/interfaces/chat/UINotificationPointer.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "server/http/HttpListener.h"
#include "tests/fakes/FakeService.h"
#include "tests/fakes/social/FakePushService.h"
#include "tests/game/road/SampleWorldTest.h"

#include <gmock/gmock-more-matchers.h>

using namespace engine;
using namespace KV;
using testing::ElementsAre;

// The push test writes this class name as a key into the PushWoosh object's content file and then
// finds the resulting object in the world.
ENGINE_CLASS(FakePushService)

/// The server's notifications, the small notices, the hangar's badges and the push registration.
class NotificationRoadTest : public SampleWorldTest
{
protected:
    static constexpr KELWindow notice = KELWindow::Notification;

    /// Fights a battle and closes the windows that come before the notifications. Returns those windows.
    std::vector<KELWindow> FightAndReturn(Key closing = Key::Esc)
    {
        EnterBattle();
        QuitBattle();
        Run(3);
        ReturnToHangar();
        std::vector<KELWindow> closed;
        // The loop ends when the notification opens, when no listed window is left, or after ten
        // closed windows. The last limit keeps a window that ignores the key from hanging the
        // test.
        while (!IsOpen(notice) && !WaitingWindows().empty() && closed.size() < 10)
        {
            // More than one waiting window at a time counts as a failure, since they are expected
            // to follow one another. It is an EXPECT, so the loop still goes on with the first of
            // them.
            EXPECT_EQ(WaitingWindows().size(), 1u);
            closed.push_back(WaitingWindows().front());
            Press(closing);
            // The next window may open only after the current one has closed, so the game gets
            // time before the condition is tested again.
            Run(1);
        }
        return closed;
    }
    /// The open windows among those that wait for the player after a battle.
    static std::vector<KELWindow> WaitingWindows()
    {
        using enum KELWindow;
        // The order here is that of the result, not the order in which windows opened. A new kind
        // of window after a battle has to be added, or FightAndReturn would neither see nor close
        // it.
        std::vector windows{BattleResult, AdvertisingModule, RankUp, DailyBonus, FullScreenSale, notice};
        std::erase_if(windows, std::not_fn(IsOpen));
        return windows;
    }
    // Gives the asset name of the sprite, which is "Empty" while no picture has been loaded.
    std::string ShownPicture() { return View(notice, "Main").GetWidget("Image")->Image()->Sprite()->AssetName; }

    KELView& Badge() { return View(KELWindow::PanelBot, "Upgrades/Badge"); }
    /// "!", a percentage, or "more" for the arrow that says that upgrades are left.
    std::string BadgeSign()
    {
        // A closed badge gives an empty string, which keeps it apart from an open badge without
        // any live sign, reported as "?".
        if (!Badge().IsOpened())
            return "";
        // The texts go before the icon: a live, non-empty Value wins over Percent, and the arrow
        // counts only when neither has anything to show.
        for (const char* name : {"Value", "Percent"})
            if (KELWidget& text = *Badge().GetWidget(name); text.Widget().IsLive() && !text.Content().empty())
                return text.Content();
        return Badge().GetWidget("Icon")->Widget().IsLive() ? "more" : "?";
    }
    // Buys with whatever module the shop shows on opening, as none is picked here. The card stays
    // selected afterwards, so the last call decides which car the badge describes.
    void UpgradeGunOfCard(size_t card)
    {
        UseCard(card);
        OpenShop("Upgrades");
        Use(KELWindow::Shop, "Info/Buy");
        Back();
    }
};

TEST_F(NotificationRoadTest, NotificationsComeInTurnAfterABattleUntilTheyAreAnswered)
{
    // Port 0 lets the system choose a free port. The real number is known only once the listener
    // runs, which is why the list below carries HOST as a placeholder.
    server::HttpListener pictures{"127.0.0.1", 0, {}};
    pictures.Start([](server::HttpRequest request, server::HttpListener::Reply reply) {
        // Any other path gets a plain text body, so the first notification's picture address
        // answers but holds no image.
        if (request.Path == "/car.png")
            reply({.Type = "image/png", .File = "content/resources/UI/Sprites/Tavro/Q2/car_dustfinch.png"});
        else
            reply({.Body = "no picture"});
    });
    // The bare string among the notifications and the 5 among the buttons are to be skipped
    // without losing their neighbours. The button names differ in case, "proceed" and "Proceed",
    // and the first entry has no buttons at all.
    const std::string list = R"([
        { "id": 1, "header": "Broken/", "text": "Its picture is none.", "imageUri": "HOST/broken.png" },
        "no notification",
        { "id": 2, "header": "Weekend rally/Double experience until Monday", "imageUri": "HOST/car.png",
          "text": "The wind has dropped over Dry Basin. Every battle there brings twice the experience.",
          "buttons": [{ "button": "proceed", "action": { "value": "https://example.invalid/rally" } }, 5, { "button": "Close" }] },
        { "id": 3, "header": "Third", "buttons": [{ "button": "Proceed", "action": { "value": "https://example.invalid/3" } },
          { "button": "Close" }] }])";
    EditTable("rules", [&](Json& rules) {
        rules.Set("notifications",
            *Json::Parse(Replaced(list, "HOST", "http://127.0.0.1:" + std::to_string(pictures.Port()))));
    });
    SetBots(1);
    FightAndReturn();

    // A header with nothing after its slash stays whole, and a notification without buttons still
    // gets Close.
    EXPECT_THAT(VisibleTexts(notice), ElementsAre("Broken/", "Its picture is none.", "Close"));
    EXPECT_EQ(ShownPicture(), "Empty");
    Press(Key::Esc);
    Settle();
    // Here the slash splits the header into two lines. Close comes before Read more although the
    // list names them the other way round.
    EXPECT_THAT(VisibleTexts(notice),
        ElementsAre("Weekend rally", "Double experience until Monday", testing::_, "Close", "Read more"));
    EXPECT_NE(ShownPicture(), "Empty");
    Picture("notification");
    // Following the link also answers the notification, so the third one takes its place at once.
    UseText(notice, "Read more");
    EXPECT_EQ(OpenedAddress(), "https://example.invalid/rally");
    EXPECT_TRUE(ShowsText(notice, "Third"));

    Restart();   // with the third unanswered
    // Only the third may return: the first was answered by Esc and the second by its button, and
    // both answers must have outlived the restart.
    FightAndReturn();
    EXPECT_TRUE(ShowsText(notice, "Third"));
    UseText(notice, "Close");
    EXPECT_THAT(WaitingWindows(), testing::IsEmpty());
    EXPECT_FALSE(IsOpen(KELWindow::MessageBox));
}

TEST_F(NotificationRoadTest, AmountsAreNamedInTheLanguageThatThePlayerHasChosen)
{
    SetStartValue(
        "OwnNotifications", *Json::Parse(R"([{ "id": 1, "header": "UI_Mail_Tasks_Title", "text": "UI_Mail_Tasks_Text",
        "amounts": [{ "currency": "Silver", "value": 700 }] }])"));
    SetStartValue("LanguageIndex", int(SystemLanguage::Russian));   // on an English device
    Begin();
    ASSERT_TRUE(RunUntilOpen(notice, 5));
    // The amount must follow the chosen language, not the device's: 700 with currency Silver
    // becomes "700 серебра".
    EXPECT_TRUE(ShowsText(notice, "700 серебра")) << testing::PrintToString(VisibleTexts(notice));
}

TEST_F(NotificationRoadTest, TheWelcomeWaitsForTwoRanksAndTheBonus)
{
    locale = "ru_RU.UTF-8";
    // With the stored answers removed, the welcome counts as not yet answered for the new player.
    EditTable("rules", [](Json& rules) {
        rules.At("readyPlayer").Remove("answeredNotifications");
        for (Json& task : rules.At("dailyTasks").Items())
            task.Set("amount", 100'000);   // another notification tells of finished ones
    });
    SetBots(1);
    Begin();
    TestClient me = Me();
    // The battles are fought through a separate client for the same player, so the running game
    // does not see the levels rise.
    for (int battle = 0; battle < 2; ++battle)   // the game learns of these two levels with its own battle's end
        Fight({&me, 1}, 60);
    // A day has to pass for the daily bonus to be due along with the rank windows.
    Later(Day);
    const std::vector<KELWindow> closed = FightAndReturn(Key::Enter);
    // RankUp stands twice because the matcher needs a separate element for each entry: a single
    // rank window would not satisfy it.
    EXPECT_THAT(closed, testing::IsSupersetOf({KELWindow::RankUp, KELWindow::RankUp, KELWindow::DailyBonus}));
    EXPECT_THAT(WaitingWindows(), ElementsAre(notice));
    EXPECT_THAT(VisibleTexts(notice), ElementsAre("С почином", "Первые бои позади", testing::_, testing::_));
    Picture("welcome-ru");
    Press(Key::Enter);
    Run(1);
    EXPECT_FALSE(IsOpen(notice));
}

TEST_F(NotificationRoadTest, APointerStandsAtItsControlAndLeavesBehindASmallNotice)
{
    locale = "ru_RU.UTF-8";   // the longer texts
    Begin();
    // The index picks one control of a group, as with 0 for EquipGroup; the other two rows pass
    // -1. The arrow is the widget expected to be live for that type.
    const struct
    {
        NPointerType type;
        KELItem target;
        int index;
        const char* arrow;
        std::string text;
    } cases[] = {
        {NPointerType::Chat, KELItem::ButtonChat, -1, "ArrowR", "Другие водители ждут в чате"},
        {NPointerType::Rating, KELItem::ButtonRating, -1, "ArrowL", "Вы поднялись в рейтинге"},
        {NPointerType::Camouflage, KELItem::EquipGroup, 0, "ArrowB",
            "У машины есть пустая ячейка. Заполните её перед боем, и вы продержитесь дольше."},
    };
    for (const auto& [type, target, index, arrow, text] : cases)
    {
        SCOPED_TRACE(NameOf(type));
        KELGUI::Event(
            KELEvent::LayoutRequest, {KELWindow::NotificationPointer, New<UINotificationPointer>(text, type)});
        Settle();
        Picture("pointer-" + NameOf(type));
        KELWidget& tip = *View(KELWindow::NotificationPointer).GetWidget(arrow);
        EXPECT_TRUE(tip.Widget().IsLive());
        // The place is taken into the control's own coordinates and measured from its centre. The
        // smaller distance must be near zero: (-80, 0.4) gives 0.4 and passes, while (-80, 30)
        // gives 30 and fails. This tests the alignment, not the side on which the arrow stands.
        const LayoutRect& control = KELGUI::GetController(target, index)->Rect();
        const Vec3 tipPlace = tip.Widget().Here().Position();
        const Vec2 fromMiddle = control.ToLocal({tipPlace.x, tipPlace.y}) - control.Rect().Centre();
        EXPECT_NEAR(std::min(std::abs(fromMiddle.x), std::abs(fromMiddle.y)), 0, 1) << "in line with the control";

        // The pointer has to go by itself, without a key press. The small notice then appears with
        // the same text for all three types, and must close too before the next case starts.
        ASSERT_TRUE(RunUntilClosed(KELWindow::NotificationPointer, 4));
        Settle();
        EXPECT_TRUE(ShowsText(KELWindow::NotificationMini, KELGUI::Localize("UI_PointerJoke")));
        Picture("mini");
        ASSERT_TRUE(RunUntilClosed(KELWindow::NotificationMini, 4));
        Settle();
    }
}

TEST_F(NotificationRoadTest, TheModuleBadgeFollowsTheSelectedCarAndItsWarningsSurviveARestart)
{
    Begin();
    EXPECT_EQ(BadgeSign(), "more");
    Picture("badge-more");
    // Card 0 comes last, so it is the selected one whose progress is read next.
    for (size_t card : {2, 1, 0})
        UpgradeGunOfCard(card);
    Run(10);
    // The pattern takes 1% to 99%, so neither 0% nor 100% would pass.
    EXPECT_THAT(BadgeSign(), testing::MatchesRegex("[1-9][0-9]?%"));
    Picture("badge-progress");
    Later(Hour);
    Run(2);
    EXPECT_EQ(BadgeSign(), "!");
    Picture("badge-done");

    Restart();
    // Selecting a car must not clear its warning: card 1 is shown here and still has "!" at the
    // end of the test.
    for (size_t card : {0, 1, 2})
    {
        UseCard(card);
        EXPECT_EQ(BadgeSign(), "!") << "card " << card;
    }
    OpenShop("Upgrades");
    Picture("badge-shop");
    Back();
    // Opening the shop clears the warning of card 2, the last one selected, and leaves that of
    // card 1 alone.
    EXPECT_EQ(BadgeSign(), "more");
    UseCard(1);
    EXPECT_EQ(BadgeSign(), "!");
}

TEST_F(NotificationRoadTest, TheActionsAndTasksBadgesKeepTheirOwnStates)
{
    Begin();
    auto announce = [&](NotificationType type, NotificationState state) {
        Tell(Service<INotificationDispatcher>(), Message::Notification, {type, state});
        Settle();
    };
    auto showsActionsBadge = [&] { return View(KELWindow::Hangar, "ActionsPlace/Note").IsOpened(); };
    announce(NotificationType::Actions, NotificationState::Warning);
    EXPECT_TRUE(showsActionsBadge());
    announce(NotificationType::Actions, NotificationState::Inactive);
    EXPECT_FALSE(showsActionsBadge());

    Ref<FakeListener> listener = New<FakeListener>();
    Service<INotificationDispatcher>().AddSubscriber(listener);
    announce(NotificationType::Tasks, NotificationState::Warning);
    // The object is kept and read again below, so the change made by the click must reach this
    // same notification.
    Ref<INotification> tasks = PickByValue<INotification>(listener->Last(Message::NotificationUpdate));
    EXPECT_EQ(tasks->State(), NotificationState::Warning);
    EXPECT_FALSE(showsActionsBadge());
    Use(KELWindow::Hangar, "TasksPlace/Tasks");
    EXPECT_EQ(tasks->State(), NotificationState::Default);
}

TEST_F(NotificationRoadTest, AWindowWithoutContentShowsASampleThatScrolls)
{
    Begin();
    // The request carries the window alone, with no notification, which makes the window fall back
    // on its sample.
    KELGUI::Event(KELEvent::LayoutRequest, {notice});
    Settle();
    EXPECT_TRUE(ShowsText(notice, "TEST WINDOW"));
    Picture("notification-long");
    const ScrollView& message = *View(notice).Here().AllBelow<ScrollView>(Inactive::Skip).at(0);
    // Content taller than the view is what gives the window something to scroll.
    EXPECT_GT(message.Content().Height(), message.Rect().Height());
    Press(Key::Esc);
    EXPECT_TRUE(RunUntilClosed(notice, 1));
}

TEST_F(NotificationRoadTest, OnlyARegisteredDeviceIsTaggedWithThePlayer)
{
    // Looked up afresh at each use, since useService restarts the game between the checks.
    auto push = [] { return FindFirst<PushWoosh>(Inactive::Skip); };
    auto useService = [&](const std::string& token) {
        EditContent("resources/_ProjectContext/PushWoosh.object.json", [&](Json& object) {
            object.Remove("NoPushService");
            object.Set("FakePushService", Json::Object({{"token", token}}));
            object.At("PushWoosh").Set("applicationCode", "app");
        });
        Restart();
        return FindFirst<FakePushService>(Inactive::Skip);
    };
    Begin();
    EXPECT_FALSE(push()->IsInitialized());
    EXPECT_THAT(push()->TokenString(), testing::EndsWith("this platform has no push service"));

    EXPECT_EQ(useService("")->tags.Count(), 0u);

    Ref<FakePushService> service = useService("token");
    EXPECT_EQ(push()->TokenString(), "token");
    const std::string region = Service<IProfile>().Region();
    // The id is sent as text but the level as a number, and the comparison covers the whole
    // object, so an additional tag would fail too.
    EXPECT_EQ(service->tags, Json::Object({{"playerId", "1"}, {"playerLevel", 4}, {"region", region}}));
    EXPECT_EQ(service->userId, "1");
    // Calls the handler that the game gave to the service, as if a message had arrived. The text
    // is kept unparsed.
    service->callbacks.received(R"({"title":"Hello"})");
    EXPECT_EQ(push()->NotificationString(), R"({"title":"Hello"})");
    push()->UnregisterForPushNotifications();
    EXPECT_FALSE(push()->IsInitialized());
    // The order matters: the application code and sender are set before the device registers.
    EXPECT_THAT(service->calls, ElementsAre("code app", "sender ", "register", "unregister"));

    service = useService("token");
    // The final value is false, and the restart below depends on it.
    for (bool isOn : {false, true, false})
    {
        KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::Main, GameSettingsParameter::Notifications, isOn});
        Run(0.1);
        EXPECT_EQ(push()->IsInitialized(), isOn);
    }
    NIMBOManager::Layout(VNPage::Settings);   // the options are saved when this window closes
    Run(1);
    Press(Key::Esc);
    // With notifications saved as off, the new start still sets the code and sender but never
    // registers.
    EXPECT_THAT(useService("token")->calls, ElementsAre("code app", "sender "));
}
