/*
 * Follows consumables from the catalogue to their use in battle. A definition joins a local file
 * with the server's record and gives texts, limits and prices, while GetWorkConsumable makes the
 * owned item that has an amount, an owner and timers. Consumables collects such items by id and by
 * slot. Tests that need other data send a changed catalogue with SendSummary and then call Load on
 * the definition, which reads the new record. Battle, buffs and the vehicle in battle are fakes,
 * and a listener records the messages.
 */
#include "game/interfaces/data/consumables/Consumables.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Settings.h"
#include "game/data/consumables/ConsumableEntity.h"
#include "game/data/consumables/UserConsumable.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/fakes/FakeBuffDispatcher.h"
#include "tests/fakes/FakeUnitBehaviour.h"
#include "tests/game/data/GarageTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Returns the test catalogue with some keys of some consumables replaced.
Json With(std::initializer_list<std::pair<int, Json>> changes, const Json& buffs = Json::List())
{
    Json catalogue = GarageTest::Catalogue();
    // The list of buffs is replaced as a whole, so without the second argument the catalogue has
    // none.
    catalogue.Set("buffs", buffs);
    for (const auto& [id, change] : changes)
        for (Json& item : catalogue.At("consumables").Items())
            if (item["id"].Int() == id)
                for (const auto& [key, value] : change.Members())
                    item.Set(key, value);
    return catalogue;
}

// Gives the owned items a vehicle in battle whose hangar side is vehicle 1, and lets one listener
// hear both the unit and the cool-down service.
class ConsumablesTest : public GarageTest
{
protected:
    void SetUp() override
    {
        // The base class comes first, because the lines below need its vehicles and services.
        GarageTest::SetUp();
        Vehicle(1)->ChangeStatus(Status::Bought);
        battleVehicle->unitBattle = Vehicle(1).As<IUnitBattle>();
        battleVehicle->unitBattle->AddSubscriber(listener);
        services.coolDowns->AddSubscriber(listener);
    }
    Ref<UserConsumable> Item(int id)
    {
        Ref<UserConsumable> item = Definition(id)->GetWorkConsumable().As<UserConsumable>();
        // An item without an owner can't be used, so each one gets the fake vehicle at once.
        item->SetOwner(battleVehicle);
        return item;
    }
    /// Updates the item's timers as the battle controller does. Returns whether it is idle afterwards.
    bool Wait(UserConsumable& item, double seconds)
    {
        // Time passes in steps of a quarter second, so 9 seconds make 36 frames. Only the result
        // of the last step is returned, and a wait of zero seconds returns false.
        bool isIdle = false;
        for (double passed = 0; passed < seconds; passed += 0.25)
        {
            Frame(0.25);
            isIdle = item.TimersUpdate();
        }
        return isIdle;
    }
    void Use(UserConsumable& item) { item.Use(*battle, *buffs); }

    Ref<FakeUnitBehaviour> battleVehicle = New<FakeUnitBehaviour>();
    Ref<FakeBattleController> battle = New<FakeBattleController>();
    Ref<FakeBuffDispatcher> buffs = New<FakeBuffDispatcher>();
    Ref<FakeListener> listener = New<FakeListener>();
};
}

// Collections

TEST_F(ConsumablesTest, ItemsAreFoundByIdAndBySlot)
{
    Ref<UserConsumable> lead = Item(1);
    Ref<UserConsumable> hot = Item(2);
    Ref<UserConsumable> paint = Item(20);
    Consumables items;
    items.AddBySlot(8, lead);
    items.AddBySlot(0, paint);
    // The slot -1 means that the item is in the collection but in no slot.
    items.AddBySlot(-1, hot);
    EXPECT_EQ(items.GetBySlot(8), lead);
    EXPECT_EQ(items.GetByID(2), hot);
    EXPECT_EQ(hot->SlotID(), -1);
    EXPECT_EQ(items.GetBySlotType<IConsumable>(ConsumableSlotType::Ammunition), lead);
    // Two items count here although hot is in no slot: the search goes by the item's slot type and
    // not by where it sits.
    EXPECT_EQ(items.GetListBySlotType<IConsumableBattle>(ConsumableSlotType::Ammunition).size(), 2u);

    // Putting an item into an occupied slot displaces the old one from the slot only. It stays in
    // the collection until Remove is called.
    items.AddBySlot(8, hot);
    EXPECT_EQ(items.GetBySlot(8), hot);
    EXPECT_TRUE(items.GetByID(1));   // still found by id
    items.Remove(1);

    // A clone has its own lists but shares the items. A changed amount or owner is therefore seen
    // through both, while removing items from one collection leaves the other as it was.
    Ref<Consumables> copy = items.Clone();
    hot->ChangeAmount(5, true);
    EXPECT_EQ(copy->GetByID(2)->Amount()->Whole(), 5);
    copy->Init(*battleVehicle);
    EXPECT_EQ(hot->Owner(), Ref<IUnitBehaviour>(battleVehicle));

    Ref<UserConsumable> other = Item(2);
    // The values flow from the argument into the collection that is called, so other takes over
    // the amount of hot.
    Consumables(std::vector<Ref<IConsumable>>{other}).ApplyParams(items);
    EXPECT_EQ(other->Amount(), hot->Amount());
    EXPECT_EQ(items.GetHangarList().size(), 2u);

    // With true, paint in slot 0 stays; with false, it goes as well.
    items.RemoveAll(true);
    EXPECT_EQ(items.GetList(), std::vector<Ref<IConsumable>>{paint});
    items.RemoveAll(false);
    EXPECT_TRUE(items.SlotIsEmpty(0));
    EXPECT_EQ(copy->Dict().Count(), 2u);

    // The same duplicate is treated in two ways. A list of IConsumable reports it and keeps the
    // first item, while a list of IConsumableBattle reports it and throws.
    Expect("Дублирующий ID рсходника: 1, lead");
    EXPECT_EQ(Consumables(std::vector<Ref<IConsumable>>{lead, Item(1)}).GetByID(1), lead);
    Expect("Дублирующий ID рсходника: 1, lead");
    EXPECT_THROW(Consumables(std::vector<Ref<IConsumableBattle>>{lead, Item(1)}), std::invalid_argument);
    // The fields are filled by position: id, slot, count.
    EXPECT_EQ(UniversalParams({7, 2, 10}).ToConsumableJson().Write(), R"({"consumableId":7,"slotId":2,"count":10})");
}

// Definitions

TEST_F(ConsumablesTest, DefinitionsJoinTheirFileWithTheServersRecord)
{
    EXPECT_EQ(mainData->Consumables().size(), 6u);   // the server doesn't sell the seventh
    Ref<IConsumableEntity> kit = Definition(11);
    EXPECT_EQ(kit->Name(), "kit");
    EXPECT_EQ(kit->Description(), "No_Description");
    EXPECT_TRUE(Definition(2)->IsGolden());
    EXPECT_EQ(Definition(1)->GetLimit(1), 40);
    EXPECT_EQ(Definition(2)->GetLimit(1), 10);
    EXPECT_EQ(kit->GetLimit(1), -666);
}

TEST_F(ConsumablesTest, ADefinitionRefusesTheOperationsOfOwnedItems)
{
    ConsumableEntity& kit = *Definition(11).As<ConsumableEntity>();
    // Each call below must log its own error. The calls still return, so a mistaken use of a
    // definition doesn't end the game.
    for (const char* error : {"ChangeAmount in Entity!! o_O kit", "CanUse on Entity!", "Use in Entity!! kit",
             "SetActive in Entity!! kit", "Entity TimersUpdate: kit", "ChangeStatus in Entity!! kit"})
        Expect(error);
    kit.ChangeAmount(1, false);
    EXPECT_FALSE(kit.CanUse(*buffs));
    kit.Use(*battle, *buffs);
    kit.SetActive(true);
    EXPECT_TRUE(kit.TimersUpdate());
    kit.ChangeStatus(Status::Bought);
    // The refused calls have left no trace: amount, status and the battle's abilities are as
    // before.
    EXPECT_EQ(kit.Amount()->Current(), -1);
    EXPECT_EQ(kit.Status(), Status::Unlocked);
    EXPECT_TRUE(battle->activeAbilities.empty());
}

// Shows that the slot type decides which source the text comes from: the same 90 seconds give a
// time, a fixed text or infinity.
TEST_F(ConsumablesTest, DurationsAreTexts)
{
    struct Case
    {
        int slotType;
        Json settings;
        double lifetime;   // hours
        const char* text;
    };
    // Builds a settings list with a single entry, whose maximum is the duration in seconds.
    auto lasting = [](int64_t seconds) {
        return *Json::Parse(
            R"([{"setting": 1, "value": {"min": 0, "current": 0, "max": )" + std::to_string(seconds) + "}}]");
    };
    // 90 seconds are shown as 1 and 30, while 90,000,000 seconds, or 25,000 hours, count as
    // endless. Slot type 7 reads the lifetime instead: 26 hours become 1 day and 2 hours, and a
    // lifetime of 0 is endless.
    const Case cases[] = {
        {2, lasting(90), 0, "01 U. 30 U."},
        {2, lasting(90'000'000), 0, "UI_Infinity"},
        {2, Json::List(), 0, ""},
        {3, lasting(90), 0, "UI_Duration_Provisions"},
        {5, lasting(90), 0, "UI_Infinity"},
        {7, Json::List(), 0, "UI_Infinity"},
        {7, Json::List(), 26, "1 U. 02 U."},
    };
    for (const Case& example : cases)
    {
        SCOPED_TRACE(example.text);
        SendSummary(With({{11,
            Json::Object(
                {{"slotType", example.slotType}, {"settings", example.settings}, {"lifetime", example.lifetime}})}}));
        // The definition takes up the catalogue just sent only when it is loaded again.
        Definition(11)->Load(-1);
        EXPECT_EQ(Definition(11)->Duration(), example.text);
    }
}

TEST_F(ConsumablesTest, PricesFollowDamageAndOffers)
{
    Ref<IConsumableEntity> kit = Definition(11);
    EXPECT_EQ(kit->CurrentPrice()->ToString(), "Silver: 100");
    // 15 % off 100 leaves 85. The owned item follows its definition, but the base price and the
    // selling price stay as they were.
    kit->SetDiscount(0.15f);
    EXPECT_EQ(kit->CurrentPrice()->ToString(), "Silver: 85");
    EXPECT_EQ(kit->GetWorkConsumable()->CurrentPrice()->ToString(), "Silver: 85");
    EXPECT_EQ(kit->BasePrice()->ToString(), "Silver: 100");
    EXPECT_EQ(kit->SellPrice()->ToString(), "Silver: 50");

    // The later of two entries for a vehicle wins. The badger's damage has no range, which must not divide by zero.
    Json prices = *Json::Parse(R"([{"units": [1, 2], "price": {"currency": "Silver", "value": 9}},
        {"units": [1, 2], "price": {"currency": "Gold", "value": 1}, "sellPrice": {"currency": "Silver", "value": 1},
         "useDamageCalculatedPrice": true, "minDamageMultiplier": 10, "maxDamageMultiplier": 20, "sellMultiplier": 0.5}])");
    Json catalogue = With({{1, Json::Object({{"prices", prices}})}, {2, Json::Object({{"prices", prices}})}});
    catalogue.At("tavro").Items()[1].Set("cannonUpgrades", *Json::Parse(R"([{"primaryGain": 0}])"));
    SendSummary(catalogue);
    for (int id : {1, 2})
    {
        // Definitions and vehicles are both renewed, as the price depends on the item's record and
        // on the vehicle's damage.
        Definition(id)->Load(-1);
        Vehicle(id)->Init();
    }
    auto price = [&](int id, int vehicle, bool sell) {
        return Definition(id)->GetPrice(*Vehicle(vehicle), sell, true)->ToString();
    };
    // Damage 10 times the multiplier 10 times the value 1 makes 100. With 50 % more damage the
    // second item costs 150.
    EXPECT_EQ(price(1, 1, false), "Gold: 100");   // the fox's minimum damage is 10
    EXPECT_EQ(price(2, 1, false), "Gold: 150");   // these shells add 50 % damage
    // Selling has its own currency and halves the result: 1 times 100 times 0.5.
    EXPECT_EQ(price(1, 1, true), "Silver: 50");
    EXPECT_EQ(price(1, 2, false), "Gold: 400");

    // A vehicle that no price entry names gives an error in the log and a price of zero, not a
    // failure.
    Expect("Consumable '1' does not contain price for unit '[6] - Bear'!");
    EXPECT_EQ(price(1, 6, false), "Silver: 0");
}

TEST_F(ConsumablesTest, TheShopShowsWhatAnItemWouldChange)
{
    std::vector<Ref<IUIParameter>> lines = Definition(40).As<IUIConsumable>()->UIParameters();
    // Stops on another size, since the lines are then read by index.
    ASSERT_EQ(lines.size(), 4u);
    EXPECT_EQ(lines[2]->ParameterName(), Setting::MovingSpeed);
    EXPECT_FLOAT_EQ(lines[2]->DeltaValue(), 5);
    // The fraction refers to the present speed: 5 more is 0.1 of 50.
    EXPECT_FLOAT_EQ(lines[2]->DeltaPercent(), 0.1f);

    // Once the item is installed, the shop compares the vehicle with itself and finds no change.
    // The installed item answers the opposite question, so its delta is negative.
    Vehicle(1)->OnInstallConsumable(13, 40, 1, 1, 0, true);
    lines = Definition(40).As<IUIConsumable>()->UIParameters();
    EXPECT_EQ(lines[2]->DeltaValue(), 0);   // already installed
    Ref<UserConsumable> wheels = Vehicle(1)->InstalledConsumables().GetBySlot(13).As<UserConsumable>();
    EXPECT_NEAR(wheels->GetAppliedDeltas(*Vehicle(1)).at(0)->DeltaValue(), -5, 0.01);   // the loss on removing them
    EXPECT_EQ(Definition(2).As<IUIConsumable>()->UIParameters().size(), 1u);   // shells change the damage only
}

TEST_F(ConsumablesTest, ApplyingAnItemRaisesOrAddsParameters)
{
    Definition(14)->Apply(*Vehicle(1));
    Definition(11)->Apply(*Vehicle(1));
    EXPECT_EQ(Vehicle(1)->Settings()[Setting::HP]->Max(), 110);
    EXPECT_EQ(Vehicle(1)->Settings()[Setting::Cooldown]->Max(), 30);
    EXPECT_EQ(Definition(11)->GetParameter(Setting::Duration)->Value()->Max(), 10);
    // A setting that the item lacks still gives a parameter object; only its value is empty.
    EXPECT_FALSE(Definition(11)->GetParameter(Setting::HP)->Value());
}

// Use

TEST_F(ConsumablesTest, AUsedItemWorksThenCoolsDown)
{
    Ref<UserConsumable> kit = Item(11);
    kit->ChangeAmount(3, true);
    Use(*kit);
    EXPECT_TRUE(kit->IsActive());
    EXPECT_TRUE(kit->Used());
    EXPECT_EQ(battle->activeAbilities.size(), 1u);
    Params used = listener->Last(Message::ConsumableUsed);
    EXPECT_EQ(PickByValue<int>(used), 11);
    // The second argument of PickByValue is an index among the floats: first the working time of
    // 10 seconds, then the cool-down of 30.
    EXPECT_EQ(PickByValue<float>(used, 0), 10);
    EXPECT_EQ(PickByValue<float>(used, 1), 30);
    // A use while the item is still working is ignored and sends no message.
    Use(*kit);
    EXPECT_EQ(listener->Count(Message::ConsumableUsed), 1);

    // After 9 of 10 seconds nothing has changed. Two more end the work and start the cool-down,
    // reported with true, and another 30 end that too, reported with false. Only then is the item
    // idle and ready for use.
    EXPECT_FALSE(Wait(*kit, 9));
    EXPECT_EQ(listener->Count(Message::ConsumableCoolDownStatusChanged), 0);
    EXPECT_FALSE(Wait(*kit, 2));
    EXPECT_FALSE(kit->IsActive());
    EXPECT_TRUE(PickByValue<bool>(listener->Last(Message::ConsumableCoolDownStatusChanged)));
    EXPECT_TRUE(Wait(*kit, 30));
    EXPECT_FALSE(PickByValue<bool>(listener->Last(Message::ConsumableCoolDownStatusChanged)));
    Use(*kit);
    EXPECT_EQ(listener->Count(Message::ConsumableUsed), 2);
    // Reset drops the running timers, so the item is idle without waiting.
    kit->Reset();
    EXPECT_TRUE(kit->TimersUpdate());
}

TEST_F(ConsumablesTest, BuffsDecideWhetherAnItemHelps)
{
    // The item may be used only while a buff from destroyBuffs is active and none from
    // blockingBuffs is. When both are active, the blocking one decides.
    SendSummary(With({{11, Json::Object({{"blockingBuffs", Json::List({1})}, {"destroyBuffs", Json::List({2})}})}},
        *Json::Parse(R"([{"id": 1}, {"id": 2}])")));
    Definition(11)->Load(-1);
    UnitsDB::IBuff& blocking = Services::Project().Get<IDataContainer>()->GetBuff(1);
    UnitsDB::IBuff& ended = Services::Project().Get<IDataContainer>()->GetBuff(2);
    Ref<UserConsumable> kit = Item(11);
    EXPECT_FALSE(kit->CanUse(*buffs));   // the buff that it ends is not active
    buffs->active = {ended};
    EXPECT_TRUE(kit->CanUse(*buffs));
    buffs->active = {ended, blocking};
    EXPECT_FALSE(kit->CanUse(*buffs));
    // Use makes the same check itself, so a caller that skipped CanUse changes nothing.
    Use(*kit);
    EXPECT_FALSE(kit->Used());

    kit->SetOwner(nullptr);
    Expect("kit UserConsumable Owner == null");
    EXPECT_FALSE(kit->CanUse(*buffs));
}

TEST_F(ConsumablesTest, SpecialShellsNeedShells)
{
    // Type 5 makes the kit depend on ammunition in the vehicle, which has none at first.
    SendSummary(With({{11, Json::Object({{"type", 5}})}}));
    Definition(11)->Load(-1);
    Ref<UserConsumable> kit = Item(11);
    Expect("kit, has no ammo: ");
    Use(*kit);
    EXPECT_FALSE(kit->Used());

    Vehicle(1)->OnInstallConsumable(8, 1, 5, 5, 0, true);
    // The fake vehicle has its own collection, so shells installed in the hangar count in battle
    // only after this line.
    battleVehicle->installedBattleConsumables = Vehicle(1)->InstalledConsumables().Clone();
    Use(*kit);
    EXPECT_TRUE(kit->Used());
    EXPECT_TRUE(kit->Action());
}

TEST_F(ConsumablesTest, AnAmountIsNeverShownBelowZero)
{
    Ref<UserConsumable> lead = Item(1);
    EXPECT_EQ(lead->Amount()->Current(), 0);
    lead->ChangeAmount(3, true);
    lead->ChangeAmount(5, false);
    EXPECT_EQ(lead->Amount()->Current(), 8);
    // 3 and 5 make 8, and taking 9 away would leave -1, which Amount shows as 0.
    lead->ChangeAmount(-9, false);
    EXPECT_EQ(lead->Amount()->Current(), 0);
}
