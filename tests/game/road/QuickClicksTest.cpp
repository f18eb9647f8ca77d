#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/input/Gamepads.h"
#include "engine/input/Pointer.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/controls/TextField.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/progression/windows/ItemTask.h"
#include "game/progression/windows/WndTasks.h"
#include "game/settings/windows/SettingsInput.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/SampleWorldTest.h"
#include "tests/game/road/WithGamepad.h"

using namespace engine;
using namespace KV;

namespace
{
enum class Device
{
    Mouse,
    Finger,
    Gamepad,
};

struct Burst
{
    std::string name;
    Device device;
    int presses;
    double interval;   // s from one press to the next
    int pressesBeforeAnswer = 0;   // how many a slow server leaves time for
    double frame = 0.02;   // s; with long frames the game stands still between the presses
};

/// An impatient player, who presses each button that takes money again before he can have seen the answer.
class QuickClicksTest : public WithGamepad<SampleWorldTest>, public testing::WithParamInterface<Burst>
{
protected:
    static constexpr KELWindow hangar = KELWindow::Hangar, bank = KELWindow::Donation, shop = KELWindow::Shop,
                               clans = KELWindow::Clans, chat = KELWindow::Chat, box = KELWindow::MessageBox,
                               deal = KELWindow::GlobalMessageBox;

    struct PayingButton
    {
        std::string name;
        std::function<KELView&()> find;   // goes to it from the hangar
        bool sellsAgain = false;   // the same or something else
    };

    std::vector<PayingButton> PayingButtons()
    {
        return {
            {"a silver pack", [this]() -> KELView& { return InBank("Silver"); }, /*sellsAgain*/ true},
            {"premium", [this]() -> KELView& { return InBank("Premium"); }, /*sellsAgain*/ true},
            {"gold", [this]() -> KELView& { return InBoxOf(InBank("Gold")); }},
            {"a kit", [this]() -> KELView& { return OfKit(); }},
            {"an upgrade, then its speed-up", [this]() -> KELView& { return InShop("Upgrades", 0); },
                /*sellsAgain*/ true},
            {"a speed-up, then an upgrade", [this]() -> KELView& { return Pressed(InShop("Upgrades", 0)); },
                /*sellsAgain*/ true},
            {"a paint", [this]() -> KELView& { return InShop("Camouflage", 1); }},
            {"wheels", [this]() -> KELView& { return InShop("Wheels", 1); }},
            {"a consumable's sale", [this]() -> KELView& { return InBoxOf(InShop("Consumables", 0)); }},
            {"research, then the car", [this]() -> KELView& { return InTree("Kettle"); }, /*sellsAgain*/ true},
            {"a slot", [this]() -> KELView& { return OfSlot(); }},
            {"a car", [this]() -> KELView& { return InTree("Twinfork"); }},
            {"an exchange", [this]() -> KELView& { return OnMap(1); }},
            {"a bonus", [this]() -> KELView& { return OnMap(3); }},
            {"stickers", [this]() -> KELView& { return OfStickers(); }},
            {"another task", [this]() -> KELView& { return OfTask(); }},
            {"a gift to the clan",
                [this]() -> KELView& {
                    return InClan(2, {"Coffers/Coffers/Contribute", "Coffers/Contribution/Plate/GoldSlider/Plus"},
                        "Coffers/Contribution/Confirm");
                }},
            {"the clan's upkeep",
                [this]() -> KELView& {
                    return InClan(2, {"Coffers/Upkeep/Payment/Standard"}, "Coffers/Paying/Confirm");
                }},
            {"places in the clan",
                [this]() -> KELView& { return InClan(1, {"Members/Card/Enlarge"}, "Members/Increase/Confirm"); }},
            {"the clan's research",
                [this]() -> KELView& {
                    return InClan(3, {"Research/Details/Upgrade"}, "Research/Upgrading/BackgroundLine/Buttons/Confirm");
                }},
            {"a new name", [this]() -> KELView& { return OfName(); }},
        };
    }

    /// With money for everything, also in the clan's coffers.
    void BeginRich()
    {
        SetStartValue("Silver", 1'000'000);
        SetStartValue("Gold", 5000);
        SetStartValue("ExperiencePoints", 100'000);
        Begin();
        FoundRichClan();
    }

    void FoundRichClan()
    {
        TestClient me = Me();
        me.SendForm("/public/clan", "name=Night+Shift&slogan=Awake&image=clan_3");
        Request(me, DataKey::ClanActionContribute,
            {{"prices", R"([{"currency": "Gold", "value": "100"}, {"currency": "Silver", "value": "50000"}])"}});
    }

    /// Presses on the button's place, whatever is there meanwhile. Counts the server's charges.
    int ChargesOfBurst(const KELView& button)
    {
        const Burst& burst = GetParam();
        Aim(button);
        Json wealth = Wealth();
        int charges = 0;
        for (int press = 1; press <= burst.presses; ++press)
        {
            HoldServer(press <= burst.pressesBeforeAnswer);
            PressOnce(burst.interval, burst.frame);
            if (press > burst.pressesBeforeAnswer)
                charges += std::exchange(wealth, Wealth()) != wealth;
        }
        Run(1 - burst.interval);
        return charges + (wealth != Wealth());
    }

    bool IsChargedByOnePress()
    {
        const Json wealth = Wealth();
        PressOnce(1);
        return Wealth() != wealth;
    }

    void GoHome()
    {
        auto isAway = [] { return IsOpen(box) || IsOpen(deal) || NIMBOManager::Instance()->Page() != VNPage::Hangar; };
        for (int step = 0; step < 8 && isAway(); ++step)
        {
            Press(Key::Esc);
            Settle();
        }
        Pointer::MoveBy({5, 5});   // wakes the mouse after a gamepad
        Run(0.6);
    }

    /// The server's record of the player's and his clan's money.
    Json Wealth()
    {
        const Json profile = Me().Profile();
        return Json::List(
            {profile["Silver"], profile["Gold"], profile["ExperiencePoints"], profile["ClanInfo"]["coffersAccount"]});
    }

    void Aim(const KELView& button)
    {
        m_place = PixelOf(button.Here());
        if (GetParam().device == Device::Gamepad)
        {
            PressPad(PadButton::Y);   // the mouse has led here
            Selection::Select(button.Here().Get<VNController>()->Selectable());
        }
        else
            PointAt(button.Here());
        Run(0.6);
    }

    void PressOnce(double interval, double frame = 0.02)
    {
        constexpr double pressed = 0.02;   // s
        SetButton(true);
        Run(pressed);
        SetButton(false);
        Run(interval - pressed, frame);
    }

    void SetButton(bool isDown)
    {
        if (GetParam().device == Device::Mouse)
            Pointer::Set(0, isDown);
        else if (GetParam().device == Device::Gamepad)
            Gamepads::Set(PadButton::A, isDown);
        else if (isDown)
            Touches::Set(1, m_place);
        else
            Touches::Lift(1);
    }

    // The ways to the buttons

    KELView& Pressed(KELView& button)
    {
        Click(button);
        Settle();
        return button;
    }
    KELView& InBoxOf(KELView& button)
    {
        Pressed(button);
        return View(box, "Main/Accept");
    }
    KELView& InBank(const std::string& tab)
    {
        OpenBank(tab);
        return *View(bank).Here().Find("Row/Cards")->Children().front()->Find("Buy")->Get<KELView>();
    }
    KELView& OfKit()
    {
        OpenBank("Offers");
        UseText(bank, "5.99 chits");
        return InBoxOf(View(KELWindow::Kit, "Buy"));
    }
    KELView& InShop(const std::string& tab, size_t card)
    {
        OpenShop(tab);
        UseCard(card);
        return View(shop, "Info/Buy");
    }
    KELView& InTree(const std::string& car)
    {
        OpenTree();
        Preview(car);
        return View(KELWindow::TavroTree, "Bottom/Action");
    }
    KELView& OfSlot()
    {
        KELGUI::Event(KELEvent::BuySlot);   // its card may lie beyond the screen's edge
        Settle();
        return View(box, "Main/Accept");
    }
    void OpenMap()
    {
        Use(hangar, "MapPlace/Map");
        Run(1);
    }
    KELView& OnMap(int production)
    {
        OpenMap();
        Pressed(ProductionButton(production));
        return View(deal, "Center/Buttons/Accept");
    }
    KELView& OfStickers()
    {
        Use(KELWindow::PanelTop, "Balances/ChatPlace/Chat");
        Use(chat, "Page/Input/Smile");
        return View(chat, "Page/Stickers/Buy");
    }
    KELView& OfTask()
    {
        UseText(hangar, "Tasks");
        const VNController& task = *KELGUI::GetWindowController(KELWindow::Tasks).As<WndTasks>()->GetItem(2);
        KELView& replace = *task.Here().Find("Action")->Get<KELView>();
        Pressed(InBoxOf(replace));   // the first one is free
        return InBoxOf(replace);
    }
    KELView& InClan(int tab, const std::vector<std::string>& way, const std::string& button)
    {
        UseText(hangar, "Clans");
        Pressed(View(clans).Controller().GetChild(KELItem::TabClans, tab)->View());
        for (const std::string& step : way)
            Use(clans, "Page/" + step);
        return View(clans, "Page/" + button);
    }
    KELView& OfName()
    {
        Use(KELWindow::PanelTop, "Balances/OtherPlace/Other");
        Use(KELWindow::PanelTop, "Balances/OtherPlace/Menu/Settings");
        SettingsInput& line = *View(KELWindow::Settings).Here().GetBelow<SettingsInput>(Inactive::Skip);
        Click(line.Input().Here());
        Type("son");
        Settle();
        return *line.Here().Find("Change")->Get<KELView>();
    }

private:
    Vec2 m_place;   // where the finger taps
};

INSTANTIATE_TEST_SUITE_P(, QuickClicksTest,
    testing::Values(Burst{"Mouse60", Device::Mouse, 5, 0.06}, Burst{"Mouse120", Device::Mouse, 4, 0.12},
        Burst{"Mouse350", Device::Mouse, 2, 0.35}, Burst{"Finger200SlowServer", Device::Finger, 5, 0.2, 3},
        Burst{"Gamepad120", Device::Gamepad, 4, 0.12}, Burst{"MouseInLongFrames", Device::Mouse, 5, 0.62, 0, 0.6}),
    [](const auto& burst) { return burst.param.name; });
}

TEST_P(QuickClicksTest, BuyOneThingAndALaterClickBuysAgain)
{
    BeginRich();
    for (const PayingButton& button : PayingButtons())
    {
        SCOPED_TRACE(button.name);
        EXPECT_EQ(ChargesOfBurst(button.find()), 1);
        Picture("quick-" + GetParam().name + "-" + button.name);
        if (button.sellsAgain)
            EXPECT_EQ(IsChargedByOnePress(), GetParam().device != Device::Gamepad) << "whose focus has left the price";
        GoHome();
    }
}

TEST_P(QuickClicksTest, AnswerNoQuestionThatTheyHaveRaised)
{
    SetStartValue("TavroSlots", 3);
    Begin();
    EXPECT_EQ(ChargesOfBurst(InTree("Twinfork")), 0);
    EXPECT_TRUE(ShowsText(box, "The garage is full"));
    GoHome();
    OpenMap();
    EXPECT_EQ(ChargesOfBurst(ProductionButton(1)), 0);
    EXPECT_TRUE(IsOpen(deal));
}

namespace
{
/// The server's prices rise after the player has seen them, as when a sale ends at this moment.
class RisenPricesTest : public QuickClicksTest
{
protected:
    void RaisePricesOnServer()
    {
        EditTable("options", [this](Json& options) {
            m_options = options;
            RaisePrices(options, 2);
        });
        StartServer();
    }

    void LowerPricesOnServer()
    {
        EditTable("options", [this](Json& options) { options = m_options; });
        StartServer();
    }

    /// By the currency's name.
    std::map<std::string, int64_t> Balances()
    {
        const Json profile = Me().Profile();
        return {{"Silver", profile["Silver"].Whole()}, {"Gold", profile["Gold"].Whole()},
            {"Exp", profile["ExperiencePoints"].Whole()}};
    }

private:
    Json m_options;
    int m_filter = Log::AddHandler([](const Log::Line& line, const auto& next) {
        constexpr const char* refusal[] = {"Error on response", "INTERNAL_INVALID_PARAMETERS", "Сервак не позволил"};
        if (std::ranges::none_of(refusal, [&](const char* text) { return line.text.find(text) != std::string::npos; }))
            next(line);
    });
};

INSTANTIATE_TEST_SUITE_P(, RisenPricesTest, testing::Values(Burst{"Mouse", Device::Mouse, 1, 1}),
    [](const auto& burst) { return burst.param.name; });
}

TEST_P(RisenPricesTest, NoButtonTakesMoreThanItShows)
{
    BeginRich();
    for (const PayingButton& button : PayingButtons())
    {
        SCOPED_TRACE(button.name);
        const KELView& view = button.find();
        Aim(view);
        const PriceTag::Prices shown = PriceTag::On(view);
        if (shown.empty())   // it costs none of the game's money; the kit unlocks the car that is researched later
        {
            PressOnce(1);
            GoHome();
            continue;
        }
        EXPECT_TRUE(view.IsEnabled());
        std::map<std::string, int64_t> least = Balances();
        for (const Ref<CurrencyValue>& price : shown)
            least[NameOf(price->Type())] -= price->AmountWhole();
        RaisePricesOnServer();
        PressOnce(1);
        Picture("risen-" + button.name);
        for (const auto& [currency, balance] : Balances())
            EXPECT_GE(balance, least[currency]) << currency;
        LowerPricesOnServer();
        GoHome();
    }
}
