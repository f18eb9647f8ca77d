/*
 * Tests the object behind IUI, which stands between the services' messages and the interface's
 * events. A message sent through mainData should come out as a KELEvent recorded in events, and an
 * event raised with KELGUI::Event should come out as a message heard by service. Run moves time
 * forward, so the timed checks depend on the seconds added up since the step that started them.
 * Other tests read the state that the bridge keeps: slot groups, current units, the sale timer and
 * the canvas scale.
 */
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/economy/IUIFullScreenSale.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/NIMBOHangarData.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/fakes/FakePlayerListInfo.h"
#include "tests/fakes/FakeUnitBehaviour.h"
#include "tests/game/ui/UIPageTest.h"

using namespace engine;
using namespace KV;

namespace
{
// A sale whose only real data are its time and its new flag. The other getters return empty values
// and the other setters drop their input, so a test that needs a price or a text must extend this
// class first.
class FakeSale final : public Object, public virtual IUIFullScreenSale
{
public:
    explicit FakeSale(int time, bool isNew) : m_time(time), m_isNew(isNew) {}
    int Time() const override { return m_time; }
    std::vector<std::string> Description() const override { return {}; }
    Ref<CurrencyValue> Price() const override { return {}; }
    std::string StringID() const override { return {}; }
    int ID() const override { return 0; }
    Ref<engine::Sprite> Sprite() const override { return {}; }
    Ref<CurrencyValue> OldPrice() const override { return {}; }
    std::string PriceString() const override { return {}; }
    void SetPriceString(const std::string& text) override {}
    void SetPriceValueString(const std::string& currency, const Decimal& amount) override {}
    void SetDescription(const std::string& line) override {}
    void SetPrice(const CurrencyValue& price) override {}
    void SetOldPrice(Ref<CurrencyValue> price) override {}
    bool IsNew() const override { return m_isNew; }
    // Clears the flag that IsNew reports, so a sale marked as seen stops being new for whoever
    // asks next.
    void SetSeen() override { m_isNew = false; }

private:
    int m_time;
    bool m_isNew;
};

class NIMBOStaticTest : public UIPageTest
{
protected:
    void SetUp() override
    {
        UIPageTest::SetUp();
        Prefs::Set("KELDebugPath", "none");   // silences the errors for the windows that this test lacks
        KELDebug::GetInstance();
        mainData->playerListInfo = New<FakePlayerListInfo>();
        ui = Services::Project().Get<IUI>();
        ui->AddSubscriber(service);
        // Drops whatever was recorded during set-up, so the counts in the tests start from zero.
        events->heard.clear();
    }
    /// Sends a message to the bridge, as a service does.
    void Say(Message message, const Params& parameters) { mainData->Event(message, parameters); }

    Ref<IUI> ui;
    Ref<FakeListener> service = New<FakeListener>();   // subscribed to the bridge
};

TEST_F(NIMBOStaticTest, SlotGroupsFollowOneAnother)
{
    const std::vector<ConsumableSlotType> types = Members<ConsumableSlotType>();
    // Begins at types[1], so a type's place in this list differs from its index among the enum's
    // members. Mixing up the two would give a wrong group below.
    mainData->consumableTypes = {types[1], types[2], types[3]};
    // Runs parallel to consumableTypes: types[1] has 2 slots, types[2] has 3 and types[3] has 1.
    // Laid end to end, the groups start at slots 0, 2 and 5.
    mainData->consumableSlotsCount = {2, 3, 1};
    EXPECT_EQ(ui->CurrentSlotGroupSlotsCount(), 0) << "no slot type is selected yet";
    KELGUI::Event(KELEvent::ShopTab, {types[3]});
    // The start is the sum of the groups before the selected one, 2 + 3 = 5.
    EXPECT_EQ(ui->CurrentSlotGroupStartIndex(), 5);
    EXPECT_EQ(ui->CurrentSlotGroupSlotsCount(), 1);
}

TEST_F(NIMBOStaticTest, ABackgroundCoversTheHangarWhileItsMapChanges)
{
    const KELWidget& background = *Manager().View().GetWidget("Background");
    Say(Message::ChangingHangarMap, {});
    // At 4.9 seconds the cover is still opaque, at 5.15 it is fading and at 5.4 it is switched
    // off. A change to the hold or fade time must keep to these three moments, or the steps here
    // must change with it.
    Run(4.9);
    EXPECT_TRUE(background.Widget().Here().IsActive());
    EXPECT_EQ(background.Alpha(), 1);
    Run(0.25);
    EXPECT_LT(background.Alpha(), 0.9f);
    Run(0.25);
    EXPECT_FALSE(background.Widget().Here().IsActive());
}

TEST_F(NIMBOStaticTest, TheDebugLabelShowsOneLineForEachKey)
{
    const KELWidget& label = *Manager().View().GetWidget("Debug");
    KELGUI::Debug("fps", 60, true);
    KELGUI::Debug("ping", 12, true);
    // Lines follow the order in which the keys were first given, with a break between them but
    // none after the last.
    EXPECT_EQ(label.Content(), "fps: 60\nping: 12");
    KELGUI::ClearDebugKey("fps");
    EXPECT_EQ(label.Content(), "ping: 12");
}

TEST_F(NIMBOStaticTest, AMessageBecomesAnEventAndDoesNotComeBack)
{
    Say(Message::UnitHangarSelected, {7});
    // The parameters pass through unchanged, here the single value 7.
    EXPECT_EQ(events->Last(KELEvent::UnitHangarSelected)->GetParam(), ValueList{7});
    Say(Message::BuySmileKitChanged, {});   // its event has a different name
    EXPECT_EQ(events->Count(KELEvent::SmileKitBought), 1);
    Say(Message::Death, {1});   // not in the converter table
    EXPECT_EQ(events->Count(KELEvent::Cheat), 0);
    // What came from a service goes to the interface only. If the bridge also passed it on to its
    // subscribers, services would hear their own messages again.
    EXPECT_TRUE(service->heard.empty());

    // The opposite direction: an event raised by the interface does reach the subscriber, together
    // with its parameters.
    KELGUI::Event(KELEvent::BuyUnit, {3});
    EXPECT_EQ(service->Last(Message::BuyUnit), Params{3});
}

TEST_F(NIMBOStaticTest, WindowsHearOnlyAnswersThatAreForThem)
{
    Say(Message::DataResponse, {DataType::Server, DataKey::BuyUnit});
    // The same answer twice still raises nothing. The key is BuyUnit in all three messages, so it
    // is the type, Server or UI, that decides whether windows hear it.
    Say(Message::DataResponse, {DataType::Server, DataKey::BuyUnit});
    EXPECT_EQ(events->Count(KELEvent::DataResponse), 0);
    Say(Message::DataResponse, {DataType::UI, DataKey::BuyUnit});
    EXPECT_EQ(events->Count(KELEvent::DataResponse), 1);
}

TEST_F(NIMBOStaticTest, TheThirdOwnVehicleBringsTheBattleBack)
{
    auto other = New<FakeUnitBehaviour>(), own = New<FakeUnitBehaviour>();
    own->isMine = true;
    Say(Message::UnitBattleCreated, {other});
    // A vehicle whose isMine was not set raises no event for the interface.
    EXPECT_EQ(events->Count(KELEvent::UnitBattleCreated), 0);
    // Expected running totals, not numbers per pass: the first two reports of the own vehicle
    // request no layout, the third makes the total 1 and the fourth makes it 2.
    for (int layouts : {0, 0, 1, 2})
    {
        Say(Message::UnitBattleCreated, {own});
        EXPECT_EQ(events->Count(KELEvent::LayoutRequest), layouts);
    }
    EXPECT_EQ(ui->CurrentBattleUnit(), own);
    // After the return to the hangar the next own vehicle is silent again, so the total stays at
    // 2.
    KELGUI::Event(KELEvent::ToHangar);
    Say(Message::UnitBattleCreated, {own});
    EXPECT_EQ(events->Count(KELEvent::LayoutRequest), 2);
}

TEST_F(NIMBOStaticTest, TheVehicleOfTheHangarTalksWithTheInterface)
{
    Ref<VehicleHangar> car = Resources::Load<VehicleHangar>("Entities/HangarVehicles/Tavro/Dustfinch");
    // Selected before the data object is created, because that object makes the selected vehicle
    // the current unit.
    mainData->selectedHangarUnit = car;
    Ref<SceneObject> data = Services::Active().Create("UI/BattleData");
    Run(0.9);
    EXPECT_EQ(events->Count(KELEvent::DataInited), 0);   // the first DataInited is delayed by a second
    // 0.9 + 0.3 = 1.2 seconds, which is past the delay.
    Run(0.3);
    EXPECT_EQ(events->Last(KELEvent::DataInited)->GetParam(), ValueList{true});
    EXPECT_EQ(ui->CurrentUnit(), car);
    car->Event(Message::BalanceChanged);
    EXPECT_EQ(events->Count(KELEvent::BalanceChanged), 1);

    // The next scene's holder registers before the old one is destroyed.
    Ref<VehicleHangar> next = Resources::Load<VehicleHangar>("Entities/HangarVehicles/Tavro/Kettle");
    mainData->selectedHangarUnit = next;
    Ref<SceneObject> nextData = Services::Active().Create("UI/BattleData");
    // For this frame both data objects exist. Removing the old one afterwards must not clear the
    // unit that the new one has set.
    Frame();
    Destroy(*data);
    Frame();
    EXPECT_EQ(ui->CurrentUnit(), next);
    car->Event(Message::BalanceChanged);
    EXPECT_EQ(events->Count(KELEvent::BalanceChanged), 1) << "the old one is still heard";
    // Only the current vehicle adds to the count, which goes from 1 to 2. The message from car
    // just before left it alone.
    next->Event(Message::BalanceChanged);
    EXPECT_EQ(events->Count(KELEvent::BalanceChanged), 2);

    // With the last data object gone there is no unit data left, and the vehicle must be
    // unsubscribed too, so its next message leaves the count at 2.
    Destroy(*nextData);
    Frame();
    EXPECT_FALSE(ui->DataExists());
    next->Event(Message::BalanceChanged);
    EXPECT_EQ(events->Count(KELEvent::BalanceChanged), 2);
}

TEST_F(NIMBOStaticTest, EachNewSaleIsShownAndTheNearestEndIsCounted)
{
    std::vector<Ref<IUIFullScreenSale>> sales;
    // Two of the three sales are new, which gives two layout requests. The nearest end, 3 seconds,
    // belongs to the sale that is not new, so the timer has to look at all of them.
    for (auto [time, isNew] : {std::pair(30, true), {3, false}, {60, true}})
        sales.push_back(New<FakeSale>(time, isNew));
    KELGUI::Event(KELEvent::FullScreenSale, {sales});
    EXPECT_EQ(events->Count(KELEvent::LayoutRequest), 2);
    EXPECT_EQ(ui->SaleMinTime(), 3);
    Time().Sleep(2);   // the computer is suspended
    // Sleep and Run add up to 4.1 seconds, more than the 3 that were left, while the 2.1 seconds
    // run here would not be enough. The timer must therefore count suspended time as well.
    Run(2.1);
    // 3 - 4.1 is below zero, but the time left is reported as 0, and the expiry is announced once.
    EXPECT_EQ(ui->SaleMinTime(), 0);
    EXPECT_EQ(events->Count(KELEvent::DiscountExpired), 1);
}

TEST_F(NIMBOStaticTest, ADesktopsScreenHoldsMore)
{
    ui->SetPCScale(true);
    // Repeated on purpose: the scale is set, not multiplied again. 1920 x 1080 times 1.5 is 2880 x
    // 1620, while applying it twice would give 4320 x 2430.
    ui->SetPCScale(true);
    EXPECT_EQ(ui->Canvas()->ReferenceResolution(), Vec2({2880, 1620}));
    EXPECT_EQ(ui->CanvasCoefficient(), 1.5f);
    EXPECT_EQ(KELGUI::ResolutionScale(), 1.5f);
    ui->SetPCScale(false);
    EXPECT_EQ(ui->Canvas()->ReferenceResolution(), Vec2({1920, 1080}));
    EXPECT_EQ(KELGUI::ResolutionScale(), 1);
}
}
