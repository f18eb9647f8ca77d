/*
 * Checks one hangar vehicle through its life: prices and research, module upgrades, consumables,
 * expiring paint and the spawn record made from it. The tests act as the store and the player by
 * sending messages to the vehicle, and read what it sends out from a listener subscribed to it.
 * Its parameters are built in layers, base values first, then modules, then consumables, so many
 * tests change one layer and compare the sums. The last tests replace the sample garage with the
 * shipped vehicles and compare them with the server's own table.
 */
#include "engine/base/Files.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Currency.h"
#include "game/core/values/Settings.h"
#include "game/data/catalogue/TankModuleInfos.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/VehicleInfo.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "tests/game/data/GarageTest.h"
#include "tests/game/data/ServerOptions.h"

using namespace engine;
using namespace KV;

namespace
{
using Lines = std::vector<Ref<UniversalParams>>;

class VehicleTest : public GarageTest
{
protected:
    void SetUp() override
    {
        // The garage has to exist before vehicle 1 can be fetched from it, and the listener must
        // subscribe before a test sends anything.
        GarageTest::SetUp();
        fox = Vehicle(1).As<VehicleHangar>();
        fox->AddSubscriber(listener);
    }
    /// Returns the lines of the last store request, as "id/slot/count".
    std::vector<std::string> LastLines(StoreActionType action)
    {
        // Each matching request replaces the lines of the one before, so the last one remains. An
        // empty result means that no such request was heard since the listener was last cleared,
        // or that it had no lines.
        std::vector<std::string> texts;
        for (const auto& [message, parameters] : listener->heard)
            if (message == Message::StoreAction && PickByValue<StoreActionType>(parameters) == action)
            {
                texts.clear();
                for (const Ref<UniversalParams>& line : PickByValue<Lines>(parameters))
                    texts.push_back(std::to_string(line->Get<int>(0)) + "/" + std::to_string(line->Get<int>(1)) + "/" +
                        std::to_string(line->Get<int>(2)));
            }
        return texts;
    }
    void Tell(Message message, Params parameters) { KV::Tell(*fox, message, parameters); }
    // Plays the store's reply to a request, with a single line of item id, slot and count; a sale
    // has a negative count.
    void Answer(StoreActionType action, int id, int slotID, int count)
    {
        Tell(Message::StoreCallBack,
            {action, StoreItemType::Consumable, Lines{New<UniversalParams>(Params{id, slotID, count})}});
    }
    // Reads a parameter as minimum, current value and maximum, in that order.
    Vec3 Of(Setting name) { return fox->Settings()[name]->Vector3(); }

    Ref<VehicleHangar> fox;
    Ref<FakeListener> listener = New<FakeListener>();
};
}

TEST_F(VehicleTest, ParametersAreBaseModulesAndConsumables)
{
    EXPECT_EQ(fox->Status(), Status::Examined);   // researched from the start
    EXPECT_EQ(Of(Setting::Damage), (Vec3{10, 20, 30}));

    // Levels count from zero: level 0 of the cannon adds 4 and level 1 adds 8, so 10/20/30 becomes
    // 18/28/38. Level 0 of the armor adds 20 to the 100 HP.
    fox->Modules().Item(ModuleType::Cannon).SetLevel(1);
    fox->Modules().Item(ModuleType::Armor).SetLevel(0);
    fox->RefreshParameters();
    EXPECT_EQ(Of(Setting::Damage), (Vec3{18, 28, 38}));   // the cannon also raises the minimum
    EXPECT_EQ(Of(Setting::HP), (Vec3{0, 120, 120}));

    fox->OnInstallConsumable(5, 14, 1, 1, 0, true);
    fox->OnInstallConsumable(0, 20, 1, 1, 0, true);
    EXPECT_EQ(Of(Setting::HP), (Vec3{0, 132, 132}));
    EXPECT_EQ(Of(Setting::MovingSpeed), (Vec3{0, 60, 60}));
    // The three layers stay apart: 100 HP at the base, 120 with modules, 132 with consumables.
    // Installing a consumable must not leak into the two lower ones.
    EXPECT_EQ(fox->UnconsumabledSettings()[Setting::HP]->Max(), 120);
    EXPECT_EQ((*fox->BaseSettings())[Setting::HP]->Max(), 100);

    std::vector<Ref<IUIParameter>> lines = fox->UIParameters(false, true);
    ASSERT_EQ(lines.size(), 4u);
    // The third number is the end of the bar, not the vehicle's own maximum. The delta of 32 is
    // measured from the base of 100, so it holds the armor's 20 and the consumables' 12.
    EXPECT_EQ(lines[0]->Value()->Vector3(), (Vec3{0, 132, 500}));
    EXPECT_EQ(lines[0]->DeltaValue(), 32);
    EXPECT_EQ(lines[1]->ParameterName(), Setting::Damage);   // with the first ammunition
    EXPECT_EQ(lines[1]->Value()->Current(), 38);
}

TEST_F(VehicleTest, ShellsChangeItsDamage)
{
    EXPECT_EQ(fox->GetDamageByShell(Definition(1), true, false)->Vector3(), (Vec3{10, 20, 30}));
    // The second shell scales all three numbers by 1.5.
    EXPECT_EQ(fox->GetDamageByShell(Definition(2), true, false)->Vector3(), (Vec3{15, 30, 45}));
    EXPECT_EQ(fox->GetDamageByShell(Definition(11), true, false)->Vector3(), (Vec3{10, 20, 30}));   // not a shell
    // A missing shell is reported, yet the caller still gets the plain damage and not null.
    Expect("GetDamageByShell() Consumable == null");
    EXPECT_EQ(fox->GetDamageByShell(nullptr, true, false)->Vector3(), (Vec3{10, 20, 30}));
}

TEST_F(VehicleTest, PricesFollowStatusAndSale)
{
    // The empty sale text stands for no sale price at all.
    struct Case
    {
        Status status;
        float discount;
        float discountExp;
        const char* price;
        const char* sale;
    };
    // A locked vehicle is priced in experience and uses the experience discount: 100 less a fifth
    // is 80. An examined one is priced in silver and uses the other discount: 1000 less a quarter
    // is 750. Once the vehicle is bought, neither discount gives a sale price.
    const Case cases[] = {
        {Status::Locked, 0.25f, 0.2f, "Exp: 100", "Exp: 80"},
        {Status::Examined, 0.25f, 0.2f, "Silver: 1000", "Silver: 750"},
        {Status::Examined, 0.7f, 0, "Silver: 1000", "Silver: 300"},   // not exact as a float
        {Status::Examined, 0, 0.2f, "Silver: 1000", ""},
        {Status::Bought, 0.25f, 0.2f, "Silver: 1000", ""},
        {Status::Installed, 0.25f, 0.2f, "Gold: 666", ""},
    };
    for (const Case& example : cases)
    {
        SCOPED_TRACE(NameOf(example.status));
        fox->ChangeStatus(example.status);
        fox->SetSalePercent(example.discount);
        fox->SetSalePercentDiscountExp(example.discountExp);
        // A sale needs an end that lies ahead. The same discounts with an end one minute ago must
        // give no sale.
        fox->SetSaleEnd(int64_t(GameData::CorrectedCurrentTimeStamp()) + 60);
        EXPECT_EQ(fox->CurrentPrice()->ToString(), example.price);
        EXPECT_EQ(fox->SalePrice() ? fox->SalePrice()->ToString() : "", example.sale);
        fox->SetSaleEnd(int64_t(GameData::CorrectedCurrentTimeStamp()) - 60);
        EXPECT_FALSE(fox->SaleExists());
    }
}

TEST_F(VehicleTest, ADiscountLeavesTheCataloguePriceAlone)
{
    fox->SetDiscount(0.25f);
    EXPECT_EQ(fox->CurrentPrice()->AmountWhole(), 750);
    // Asked twice on purpose: if the discount were taken from the stored price, the second answer
    // would be lower, at about 562.
    EXPECT_EQ(fox->CurrentPrice()->AmountWhole(), 750);
    EXPECT_EQ(fox->SilverPrice(), 1000);
}

TEST_F(VehicleTest, ResearchAsksForWhatItOpens)
{
    // Research starts from Unlocked and ends at Examined by the time the call returns. The request
    // lists the vehicles that the research opens, here 2, and not the id of the researched
    // vehicle, which is 1.
    fox->ChangeStatus(Status::Unlocked);
    fox->Research();
    Params request = dataHandler->Last(Message::DataRequest);
    EXPECT_EQ(PickByValue<DataKey>(request), DataKey::UnlockVehicle);
    auto form = PickByValue<OrderedMap<std::string, engine::Value>>(request);
    EXPECT_EQ(form.At("unitId").As<std::vector<int>>(), std::vector{2});
    EXPECT_EQ(fox->Status(), Status::Examined);

    Vehicle(2)->Unlock();
    EXPECT_EQ(Vehicle(2)->Status(), Status::Unlocked);
}

TEST_F(VehicleTest, ExperienceIsRoundedHalfToEven)
{
    fox->SetExpaFactor(1.5f);
    // 3 times 1.5 is 4.5, halfway between two whole numbers, and the even one is taken; rounding
    // halves up would give 5.
    fox->ChangeExpa(3);
    EXPECT_EQ(fox->Expa(), 4);
}

// Modules

TEST_F(VehicleTest, AnUpgradeTakesItsTimeAndItsPriceFalls)
{
    VehicleModule& cannon = fox->Modules().Item(ModuleType::Cannon);
    EXPECT_EQ(cannon.CurrentPrice()->ToString(), "Silver: 100");
    // The time given is the moment when the upgrade ends, not its length. From here on the price
    // is for finishing early, so it changes from silver to gold.
    cannon.SetRemainTime(GameData::CurrentTimeStamp() + 1800, *fox);
    EXPECT_EQ(cannon.Status(), Status::InProgress);
    EXPECT_EQ(fox->WaitingModuleType(), ModuleType::Cannon);
    EXPECT_EQ(cannon.CurrentPrice()->ToString(), "Gold: 50");   // half an hour of an hour that costs 100

    // Half a second is left, worth about 0.014 gold, but the price doesn't fall below one whole
    // coin while the upgrade runs.
    Run(1799.5, 0.5);
    EXPECT_EQ(cannon.CurrentPrice()->ToString(), "Gold: 1");
    // Cleared so that the count below covers just the completion.
    listener->heard.clear();
    Run(1.5, 0.5);
    EXPECT_FALSE(cannon.InProgress());
    EXPECT_EQ(cannon.CurrentLevel()->Whole(), 0);
    // The finished upgrade reaches the vehicle's parameters without a call to RefreshParameters()
    // from here: level 0 adds 4 to each number.
    EXPECT_EQ(Of(Setting::Damage), (Vec3{14, 24, 34}));
    EXPECT_EQ(listener->Count(Message::ModuleBought), 1);
    EXPECT_GT(services.notifications->Count(Message::Notification), 0);

    // A new upgrade is started so that a boost has something to finish. The last value of the
    // message is the vehicle's id, and only a match ends the wait.
    cannon.SetRemainTime(GameData::CurrentTimeStamp() + 1800, *fox);
    Tell(Message::StoreCallBack, {StoreActionType::SuccessBoost, StoreItemType::Module, ModuleType::Cannon, 2});
    EXPECT_TRUE(cannon.InProgress());   // the boost was for another vehicle
    Tell(Message::StoreCallBack, {StoreActionType::SuccessBoost, StoreItemType::Module, ModuleType::Cannon, 1});
    EXPECT_FALSE(cannon.InProgress());
}

TEST_F(VehicleTest, ModulesTellWhatTheNextLevelBrings)
{
    VehicleModule& armor = fox->Modules().Item(ModuleType::Armor);
    armor.SetLevel(0);
    fox->RefreshParameters();
    std::vector<Ref<IUIParameter>> lines = armor.UIParameters();
    // From level 0 to level 1 the armor gains another 20 HP; the delta is the step to the next
    // level, not the sum so far.
    EXPECT_EQ(lines.at(0)->DeltaValue(), 20);
    fox->OnInstallConsumable(0, 20, 1, 1, 0, true);   // a paint that doesn't change the damage
    EXPECT_EQ(fox->Modules().Item(ModuleType::Cannon).UIParameters().at(1)->DeltaValue(), 4);

    // A level beyond the list is cut to the last index, here 2.
    armor.SetLevel(7);
    EXPECT_EQ(armor.CurrentLevel()->Whole(), 2);
    EXPECT_TRUE(armor.IsMaxUpgrade());
    EXPECT_EQ(armor.Status(), Status::Installed);
    // There is no next level at the top, and the first one is returned in its place. Code that
    // shows the next level has to ask IsMaxUpgrade() first.
    EXPECT_EQ(armor.NextLevel(), armor.Levels()[0]);
    EXPECT_TRUE(armor.ProgressTime()->IsZero());
    Expect("Module status is Installed!!!");
    // Buying a complete module is reported and goes no further, so the store hears nothing.
    Tell(Message::BuyModule, {ModuleType::Armor});
    EXPECT_EQ(listener->Count(Message::StoreAction), 0);

    // Level -1 means not upgraded, so the gain is the whole of the first level.
    armor.SetLevel(-1);   // the same car of a player who has not upgraded it
    EXPECT_EQ(armor.GetDelta(Setting::HP)->Max(), armor.Levels()[0]->Parameters()[Setting::HP]->Max());
}

TEST_F(VehicleTest, AModuleWithoutLevelsCountsAsComplete)
{
    VehicleModule& engine = fox->Modules().Item(ModuleType::Engine);
    EXPECT_TRUE(engine.IsMaxUpgrade());
    // Without levels CurLvl() still returns an object, with no parameters in it, while
    // CurrentPrice() reports the empty list and returns null.
    EXPECT_EQ(engine.CurLvl()->Parameters().Count(), 0);
    EXPECT_EQ(fox->GetMaxUpgradeLevel(ModuleType::Engine), 0);
    EXPECT_EQ(fox->GetMaxUpgradeLevel(ModuleType::Cannon), 3);
    Expect("Engine levels count is 0!");
    EXPECT_FALSE(engine.CurrentPrice());
    engine.Apply(fox->Settings(), false);
    EXPECT_EQ(Of(Setting::HP), (Vec3{0, 100, 100}));
}

TEST_F(VehicleTest, CatalogueGainsAreAddedAndTakenBack)
{
    // Pairs the cannon with two parameters: the primary gain goes to Damage and the secondary one
    // to RoF.
    TankModules::modules->Set(
        ModuleType::Cannon, {ModuleType::Cannon, VehicleParameter::Damage, VehicleParameter::RoF});
    OrderedMap<VehicleParameter, float> values{{VehicleParameter::Damage, 10}};
    fox->ApplyModule(values, ModuleType::Cannon, 1, true);   // no Info yet
    Ref<VehicleInfo> info = New<VehicleInfo>();
    info->cannonUpgrades = {{1, 2}, {3, 4}};
    fox->SetInfo(info);
    // Catalogue levels count from 1 here, unlike SetLevel() of a module, which counts from 0. With
    // two upgrades listed, 0 and 3 are outside and leave the values alone, as do a missing Info
    // and a module without upgrades.
    for (int outside : {0, 3})
        fox->ApplyModule(values, ModuleType::Cannon, outside, true);
    fox->ApplyModule(values, ModuleType::Armor, 1, true);
    EXPECT_EQ(values.Values(), std::vector{10.f});

    // Level 2 adds 3 to the damage of 10 and creates the missing RoF entry with 4. Taking back
    // level 1 subtracts its own gains, 1 and 2, and leaves 12 and 2. Just the named level counts,
    // not those below it.
    fox->ApplyModule(values, ModuleType::Cannon, 2, true);
    EXPECT_EQ(values.Values(), (std::vector{13.f, 4.f}));
    fox->ApplyModule(values, ModuleType::Cannon, 1, false);
    EXPECT_EQ(values.Values(), (std::vector{12.f, 2.f}));
}

// Consumables

TEST_F(VehicleTest, SellingTheLastItemRemovesIt)
{
    EXPECT_TRUE(fox->BuySellConsumableStoreCallback(*Definition(11), 1));
    fox->OnInstallConsumable(2, 11, 2, 2, 0, true);
    // One sold item leaves some behind, so the slot stays filled; the next sale uses them up and
    // empties the slot as well.
    EXPECT_FALSE(fox->BuySellConsumableStoreCallback(*Definition(11), -1));
    EXPECT_FALSE(fox->InstalledConsumables().SlotIsEmpty(2));
    EXPECT_FALSE(fox->BuySellConsumableStoreCallback(*Definition(11), -2));
    EXPECT_TRUE(fox->InstalledConsumables().SlotIsEmpty(2));
}

TEST_F(VehicleTest, RequestsToTheStoreFollowWhatIsOwned)
{
    // The message has two forms. With a count it asks for exactly that change; without one the
    // vehicle decides from what it owns whether to buy, sell or install.
    Tell(Message::BuyConsumable, {1, 8, 5, ConsumableSlotType::Ammunition});
    EXPECT_EQ(LastLines(StoreActionType::Buy), std::vector<std::string>{"1/8/5"});
    fox->OnInstallConsumable(2, 11, 1, 1, 0, true);
    Tell(Message::BuyConsumable, {11, 2, ConsumableSlotType::Consumables});   // a second click sells
    EXPECT_EQ(LastLines(StoreActionType::Buy), std::vector<std::string>{"11/2/-1"});
    // Cleared so that an empty list proves that both messages were dropped. An explicit count can
    // be out of date by the time it arrives, so it is checked against what is owned now.
    listener->heard.clear();
    Tell(Message::BuyConsumable, {11, 2, 1, ConsumableSlotType::Consumables});   // it has come since he wanted to buy
    Tell(Message::BuyConsumable, {12, 2, -1, ConsumableSlotType::Consumables});   // it has gone since he wanted to sell
    EXPECT_TRUE(listener->heard.empty());

    fox->OnInstallConsumable(-1, 20, 1, 1, 0, true);   // owned, but not installed
    EXPECT_EQ(fox->GetConsumableStatus(20), Status::Bought);
    // Owned paint is put on, not paid for again: the request is Install with a count of 0, and no
    // Buy goes out.
    Tell(Message::BuyConsumable, {20, 0, ConsumableSlotType::Camouflages});
    EXPECT_EQ(LastLines(StoreActionType::Install), std::vector<std::string>{"20/0/0"});
    EXPECT_TRUE(LastLines(StoreActionType::Buy).empty());

    fox->OnInstallConsumable(0, 20, 1, 1, 0, true);
    EXPECT_EQ(fox->GetConsumableStatus(20), Status::Installed);
    listener->heard.clear();
    // Unlike the consumable above, paint that is already on is not sold by a second click.
    Tell(Message::BuyConsumable, {20, 0, ConsumableSlotType::Camouflages});
    Tell(Message::ConsumableInstall, {40, 1});   // not on the vehicle
    EXPECT_TRUE(listener->heard.empty());
    Tell(Message::ConsumableInstall, {11, 3});
    // This request holds plain values and not a list of lines, so it is compared whole and not
    // through LastLines().
    EXPECT_EQ(
        listener->Last(Message::StoreAction), (Params{StoreActionType::Install, StoreItemType::Consumable, 1, 11, 3}));
}

TEST_F(VehicleTest, TheStoresAnswersFillAndEmptySlots)
{
    Answer(StoreActionType::SuccessBuy, 1, 8, 10);
    // A second purchase adds to the slot, 10 and 5 making 15, and doesn't replace what is there.
    Answer(StoreActionType::SuccessBuy, 1, 8, 5);
    EXPECT_EQ(fox->InstalledConsumables().GetBySlot(8)->Amount()->Whole(), 15);
    EXPECT_TRUE(fox->HasAmmo());
    EXPECT_EQ(fox->ConsumeblesCost()->Silver(), 15);
    Answer(StoreActionType::SuccessSell, 1, 8, -15);
    EXPECT_TRUE(fox->InstalledConsumables().SlotIsEmpty(8));
    EXPECT_FALSE(fox->HasAmmo());
    // The sale is announced by the same message as the two purchases, hence three.
    EXPECT_EQ(listener->Count(Message::ConsumableBought), 3);

    // Wheels change the speed from 50 to 55 through their slot, but don't join the owned
    // consumables.
    Answer(StoreActionType::Install, 40, 13, 1);
    EXPECT_EQ(Of(Setting::MovingSpeed), (Vec3{0, 55, 55}));
    EXPECT_FALSE(fox->HasConsumable(40));   // wheels are not kept
    Expect("Расходка с ID 77 не найдена");
    Answer(StoreActionType::SuccessBuy, 77, 9, 1);
    EXPECT_TRUE(fox->InstalledConsumables().SlotIsEmpty(9));
}

TEST_F(VehicleTest, PaintPeelsOffWhenItsTimeIsOver)
{
    int now = int(GameData::CorrectedCurrentTimeStamp());
    fox->OnInstallConsumable(0, 20, 1, 1, now + 100, true);
    fox->OnInstallConsumable(0, 20, 1, 1, now + 3, true);   // the later expiry message wins
    // Each paint has one expiry time, so the second installation replaces the entry instead of
    // adding another.
    EXPECT_EQ(fox->ConsumablesDeathTimes().Count(), 1u);
    EXPECT_NEAR(fox->GetBoughtConsumable(20).As<IConsumableHangar>()->LifeTime(), 3, 1);
    // Expiry takes the paint from the slot and from what is owned, and the speed returns to 50 as
    // the parameters are worked out again.
    Run(5, 0.5);
    EXPECT_TRUE(fox->InstalledConsumables().SlotIsEmpty(0));
    EXPECT_FALSE(fox->HasConsumable(20));
    EXPECT_EQ(Of(Setting::MovingSpeed), (Vec3{0, 50, 50}));
}

TEST_F(VehicleTest, OldPaintTakesNoNewPaintWithIt)
{
    // Item 14 is turned into a second paint in the catalogue, which must be sent again before the
    // vehicle can treat it as one.
    Json catalogue = Catalogue();
    for (Json& item : catalogue.At("consumables").Items())
        if (item["id"].Int() == 14)
            item.Set("slotType", int(ConsumableSlotType::Camouflages));
    SendSummary(catalogue);
    Definition(14)->Load(-1);

    fox->OnInstallConsumable(0, 20, 1, 1, int(GameData::CorrectedCurrentTimeStamp()) + 3, true);
    // The new paint takes slot 0 while the time of the old one is still running. When that ends,
    // the slot may be emptied only if it still holds the expired paint.
    Answer(StoreActionType::Install, 14, 0, 1);
    Run(5, 0.5);
    EXPECT_FALSE(fox->HasConsumable(20));
    EXPECT_EQ(fox->InstalledConsumables().GetBySlot(0)->ID(), 14);
}

TEST_F(VehicleTest, RefillingIsOneChoiceForThreeSlots)
{
    // For this ammunition slot the call changes neither value and sends no request.
    fox->SetAutoBuy(ConsumableSlotType::Ammunition, false, 8);
    EXPECT_EQ(dataHandler->Count(Message::DataRequest), 0);
    EXPECT_EQ(fox->GetAutoBuy(ConsumableSlotType::Ammunition)->Values(), (std::vector{true, true}));

    // One slot is named, but all three consumable slots turn off together. The request still
    // carries only the named slot.
    fox->SetAutoBuy(ConsumableSlotType::Consumables, false, 3);
    EXPECT_EQ(fox->GetAutoBuy(ConsumableSlotType::Consumables)->Values(), (std::vector{false, false, false}));
    auto form = PickByValue<OrderedMap<std::string, std::string>>(dataHandler->Last(Message::DataRequest));
    EXPECT_EQ(form.At("unitId"), "1");
    EXPECT_EQ(form.At("json"), R"([{"slotType":2,"autoRefill":false,"slotId":3}])");
    EXPECT_FALSE(fox->GetAutoBuy(ConsumableSlotType::Provisions));
}

TEST_F(VehicleTest, ItsSpawnRecordReadsItsPresentParameters)
{
    // Added by hand so that the record has an absorption to read; HP and damage come from the
    // vehicle's base maximums, 100 and 30.
    fox->Settings().Add(Setting::DamageAbsorption, Clamper(0.25f));
    TankData data(3, false, SocialPlatform::Undefined, "", fox->Settings(), 0, 0, 12, 0, 0, fox);
    EXPECT_EQ(data.maxArmor, 100);
    EXPECT_EQ(data.attack, 30);
    EXPECT_EQ(data.unitId, 1);
    EXPECT_EQ(TankData::Serialize(data)[36], 0x3E);   // the first byte of 0.25f
    // With a vehicle attached the setter writes through to its settings, so the value is found
    // there afterwards.
    data.SetDebuffTimeCutter(0.5f);
    EXPECT_EQ(fox->Settings()[Setting::DebuffTimeCutter]->Current(), 0.5f);

    Ref<TankData> copy = TankData::Deserialize(TankData::Serialize(data));
    EXPECT_EQ(copy->DamageAbsorption(), 0.25f);
    // The copy first uses the absorption carried in its bytes. Once a vehicle is attached, that
    // vehicle's own parameter counts, and vehicle 2 has none.
    copy->SetUnitBattle(Vehicle(2).As<IUnitBattle>());
    EXPECT_EQ(copy->DamageAbsorption(), 0);
}

namespace
{
/// The shipped vehicles with the server's own catalogue.
class ShippedVehicleTest : public GarageTest
{
protected:
    // The constructor runs before SetUp(), so the shipped files are in place when the project is
    // started.
    ShippedVehicleTest()
    {
        for (std::string file : {"GlobalMax.asset", "Tavro.assets"})
        {
            file = "resources/Entities/HangarVehicles/" + file + ".json";
            Write(file, ReadFile("content/" + file).value());
        }
    }
    void SetUp() override
    {
        // Goes past the setup of GarageTest to that of LinkTest, so mainData has to be fetched
        // here, before the summary is sent.
        LinkTest::SetUp();
        mainData = Services::Project().Get<IMainData>();
        SendSummary(ServerOptions()["TavroData"]);
        Frame();
    }
};
}

TEST_F(ShippedVehicleTest, TheBarsEndAtTheBestWithAllUpgrades)
{
    // With no vehicles both maps would stay empty and compare equal, so the test would pass
    // without checking anything.
    ASSERT_FALSE(mainData->HangarUnits().empty());
    std::map<Setting, float> best, ends;
    for (const Ref<IUnitHangar>& vehicle : mainData->HangarUnits())
    {
        // The top level is one less than the number of levels. Modules without levels are skipped,
        // as the result would be -1.
        for (const Ref<VehicleModule>& module : vehicle->Modules().Modules())
            if (module->LevelsAmount() > 0)
                module->SetLevel(module->LevelsAmount() - 1);
        vehicle.As<VehicleHangar>()->RefreshParameters();
        for (Setting name : mainData->DisplayingParameters())
        {
            best[name] = std::max(best[name], vehicle->Settings()[name]->Max());
            // Overwritten for each vehicle, so the comparison uses the answer given last, when all
            // have been upgraded.
            ends[name] = vehicle->GetMaxParameter(name);
        }
    }
    EXPECT_EQ(ends, best);
}

TEST_F(ShippedVehicleTest, TheServersTableHasTheSameCarsWithFairUpgrades)
{
    // Both maps go from name to "id/level/place in the tree", so one comparison finds a car
    // missing on either side as well as one that differs.
    std::map<std::string, std::string> places, served;
    for (const Ref<IUnitHangar>& vehicle : mainData->HangarUnits())
        places[vehicle->Name()] =
            Format("{0}/{1}/{2}", vehicle->ID(), vehicle->Level(), vehicle.As<VehicleHangar>()->TreePos());

    const std::pair<const char*, Setting> upgrades[] = {{"cannonUpgrades", Setting::Damage},
        {"armorUpgrades", Setting::HP}, {"tracksUpgrades", Setting::BatteringDamage}};
    // A named copy that outlives the loops, which hold references into it.
    const Json tables = ServerOptions()["TavroData"];
    for (const Json& car : tables["tavro"].Items())
    {
        const std::string& name = car["tankName"].Text();
        served[name] = Format("{0}/{1}/{2}", car["id"].Int(), car["level"].Int(), car["treePos"].Int());
        for (const auto& [module, raised] : upgrades)
        {
            // Finds the base value that the module raises; a car with upgrades must list that
            // setting, as the result is used without a check.
            auto base = std::ranges::find(
                car["settings"].Items(), int(raised), [](const Json& entry) { return entry["setting"].Int(); });
            // The share grows by 5% of the base with each level: for a base of 200 the gains are
            // 10, 20, 30. The tolerance is just over half a tenth, enough for gains rounded to one
            // decimal.
            for (double share = 0; const Json& level : car[module].Items())
                EXPECT_NEAR(
                    level["primaryGain"].Number(), (*base)["value"]["current"].Number() * (share += 0.05), 0.051)
                    << name << ", " << module;
        }
    }
    EXPECT_EQ(places, served);
}
