/*
 * Checks how the data container takes in the server's summary, passes its parts on to subscribers
 * and later fills vehicles and shells from the catalogue it keeps. SendSummary has to come before
 * ApplyUnit and ApplyConsumable, since the catalogue arrives with the summary. Offers come from
 * the game options and bought vehicles from the fake profile, and both are set before the asset
 * they concern is applied.
 */
#include "engine/resources/Resources.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/RoutineManager.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/consumables/ConsumableEntity.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/chat/INotificationDispatcher.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/progression/IUIDailyBonus.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStore.h"
#include "tests/game/data/ServerOptions.h"

using namespace engine;
using namespace KV;

namespace
{
class DataContainerTest : public GameTest
{
protected:
    void SetUp() override
    {
        // The files are written before GameTest::SetUp, as the container itself is built from one
        // of these templates when the services are installed. The Ghost has the id 77, which the
        // catalogue does not contain.
        Write("resources/Vehicles.assets.json", R"({ "Dustfinch": { "VehicleHangar": { "id": 1 } },
            "Twinfork": { "VehicleHangar": { "id": 6 } }, "Ghost": { "VehicleHangar": { "id": 77 } } })");
        Write("resources/Shells.assets.json", R"({ "Lead": { "ConsumableEntity": { "id": 1 } },
            "Hot": { "ConsumableEntity": { "id": 2 } } })");
        Write("resources/DataContainer.object.json", R"({ "DataContainer": {} })");
        GameTest::SetUp();
        container = Services::Project().Get<IDataContainer>();
        container->AddSubscriber(listener);
    }
    void Install(Binder& bind) override
    {
        bind.Contract<IRoutineManager>().To<RoutineManager>();
        bind.Contract<ISender>("SenderConsumablesCoolDown").To<SenderBase>();
        bind.Contract<IDataContainer>().FromTemplate("DataContainer").AtOnce();
    }
    // Loading an asset does not connect it with the services, so Fill has to do that before the
    // container works with it.
    template<class T> T& Load(const std::string& path)
    {
        Ref<T> asset = Resources::Load<T>(path);
        Services::Project().Fill(*asset);
        return *asset;
    }
    /// Sends the shipped catalogue together with the given hangar slots and daily bonus days.
    void SendSummary(const char* slots = "{}", const char* days = "[]")
    {
        Ref<ILogger> logger = Services::Project().Get<ILogger>("gameData");
        // The summary has five parts: its kind, the hangar slots, the catalogue, the daily bonus
        // days and a price of 50 gold. The defaults stand for a server that sends neither slots
        // nor days.
        gameData->Event(Message::ServerDataReceived,
            {ServerDataType::SummaryData, *Json::Parse(slots),
                New<UnitsDB::UnitsDB>(ServerOptions()["TavroData"], logger), *Json::Parse(days),
                New<CurrencyValue>(CurrencyType::Gold, 50)});
    }

    Ref<FakeGameData> gameData = Fake<FakeGameData>();
    Ref<FakeMainData> mainData = Fake<FakeMainData>();
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    Ref<FakeStore> store = Fake<FakeStore>();
    Ref<FakeService<IDataHandler>> dataHandler = Fake<FakeService<IDataHandler>>();
    Ref<FakeService<INotificationDispatcher>> notifications = Fake<FakeService<INotificationDispatcher>>();
    Ref<FakeListener> listener = New<FakeListener>();
    Ref<IDataContainer> container;
};
}

TEST_F(DataContainerTest, ThePartsOfTheSummaryGoOn)
{
    SendSummary(R"({"startAmount": 3, "slots": [{"price": {"value": 100}}, {}]})",
        R"([{"day": 1, "price": {"currency": "silver", "value": 500}}])");
    // Slots, daily bonus and price go out as separate messages, in this order. The catalogue is
    // not announced but kept for later calls.
    ASSERT_EQ(listener->heard.size(), 3u);
    const Params& slots = listener->heard[0].second;
    EXPECT_EQ(PickByValue<ServerDataType>(slots), ServerDataType::Slots);
    EXPECT_EQ(PickByValue<int>(slots), 3);
    auto prices = PickByValue<std::vector<Ref<CurrencyValue>>>(slots);
    ASSERT_EQ(prices.size(), 2u);
    EXPECT_EQ(prices[0]->ToString(), "Gold: 100");
    // The empty slot keeps its place with a price of 0, so positions in the list still match the
    // slots. A slot price that names no currency is gold.
    EXPECT_EQ(prices[1]->ToString(), "Gold: 0");
    auto days = PickByValue<std::vector<Ref<IUIDailyBonus>>>(listener->heard[1].second);
    EXPECT_EQ(days.at(0)->Currency()->ToString(), "Silver: 500");
    EXPECT_EQ(PickByValue<CurrencyValue>(listener->heard[2].second)->ToString(), "Gold: 50");

    SendSummary();   // the catalogue is kept even without slots
    VehicleHangar& vehicle = Load<VehicleHangar>("Vehicles/Dustfinch");
    container->ApplyUnit(vehicle);
    EXPECT_EQ(vehicle.Unit()->Name(), "Dustfinch");
}

TEST_F(DataContainerTest, AFailedStepDoesNotEndTheOthers)
{
    // Each step deals with its own failure: the text "free" is no slot and 5 is no day, and both
    // are logged. Only the price of 50 gold goes out, and the catalogue is kept as well.
    Expect("the hangar slots can't be read");
    Expect("the daily bonus can't be read");
    SendSummary(R"({"slots": ["free"]})", "[5]");
    ASSERT_EQ(listener->heard.size(), 1u);
    EXPECT_EQ(PickByValue<ServerDataType>(listener->heard[0].second), ServerDataType::RewardsData);
    EXPECT_NO_THROW(container->GetBuff(ServerOptions()["TavroData"]["buffs"].Items()[0]["id"].Int()));
}

TEST_F(DataContainerTest, AVehicleGetsItsEntryItsOffersAndItsProgress)
{
    // The offer is for vehicle 6 alone, so vehicle 1 below shows the values without any offer.
    // Discounts are given in percent and stored as fractions: 25 becomes 0.25.
    GameData::options->vehicleOffersList =
        *Json::Parse(R"([{"id": 6, "discount": 25, "discountExp": 10, "endTime": 777}])");
    SendSummary();
    VehicleHangar& starter = Load<VehicleHangar>("Vehicles/Dustfinch");
    container->ApplyUnit(starter);
    // The profile has no upgrades for vehicle 1, so it counts as not bought and its modules stand
    // at level -1.
    EXPECT_EQ(starter.Status(), Status::Examined);
    EXPECT_EQ(starter.ExpaFactor(), 1);
    EXPECT_EQ(starter.SalePercent(), 0);
    VehicleModule& gun = starter.Modules().Item(ModuleType::Cannon);
    EXPECT_EQ(gun.CurrentLevel()->Current(), -1);
    ASSERT_EQ(gun.LevelsAmount(), 4);
    // These numbers are those of the shipped catalogue for the last of the four levels, and have
    // to be changed together with it.
    EXPECT_EQ(gun.Levels()[3]->Price()->ToString(), "Silver: 9000");
    EXPECT_EQ(gun.Levels()[3]->BoostPrice()->ToString(), "Gold: 40");
    EXPECT_EQ(gun.Levels()[3]->UpgradeTime()->Current(), 1800);
    EXPECT_EQ(gun.Levels()[3]->Parameters()[Setting::Damage]->Current(), 3.6f);

    // Vehicle 6 has two cannon levels and one armor level, and its armor is being improved for
    // another 60 seconds. The end has to lie in the future for the armor to count as in progress.
    Ref<VehicleUpgrades> upgrades =
        New<VehicleUpgrades>(6, VehicleUpgrades::Levels{{ModuleType::Cannon, 2}, {ModuleType::Armor, 1}},
            ModuleType::Armor, GameData::CurrentTimeStamp() + 60);
    upgrades->SetStatus(Status::Bought);
    profile->vehiclesUpgrades.Set(6, upgrades);
    profile->doubleExpVehicles = {6};
    VehicleHangar& bought = Load<VehicleHangar>("Vehicles/Twinfork");
    container->ApplyUnit(bought);
    EXPECT_EQ(bought.Status(), Status::Bought);
    // The factor is doubled because the profile lists vehicle 6 among those with double
    // experience.
    EXPECT_EQ(bought.ExpaFactor(), 2);
    EXPECT_EQ(bought.SalePercent(), 0.25f);
    EXPECT_EQ(bought.SalePercentDiscountExp(), 0.1f);
    EXPECT_EQ(bought.SaleEndTime(), 777);
    // The profile counts levels, while CurrentLevel is an index from zero: two levels give 1, and
    // none gives the -1 seen above.
    EXPECT_EQ(bought.Modules().Item(ModuleType::Cannon).CurrentLevel()->Current(), 1);
    EXPECT_FALSE(bought.Modules().Item(ModuleType::Cannon).InProgress());
    EXPECT_TRUE(bought.Modules().Item(ModuleType::Armor).InProgress());

    VehicleHangar& ghost = Load<VehicleHangar>("Vehicles/Ghost");
    Expect("Unit 77 is not found in server units!");
    // A vehicle that the catalogue lacks gets a substitute entry with the id -1 and is marked as
    // underdone, so its entry can be read without a check for null.
    container->ApplyUnit(ghost);
    EXPECT_TRUE(ghost.IsUnderdone());
    EXPECT_EQ(ghost.Unit()->Id(), -1);
}

TEST_F(DataContainerTest, ShellsGetTheirRecordDiscountAndLimits)
{
    // The offer is for shell 2 alone; shell 1 must keep a discount of 0.
    GameData::options->decalOffersList = *Json::Parse(R"([{"id": 2, "discount": 20}])");
    SendSummary();
    for (const char* name : {"Shells/Lead", "Shells/Hot"})
    {
        ConsumableEntity& shell = Load<ConsumableEntity>(name);
        container->ApplyConsumable(shell);
        // The shells have to be in the main data before a vehicle is applied, because ApplyUnit is
        // what gives them their limits for that vehicle.
        mainData->consumables.push_back(shell);
    }
    EXPECT_EQ(mainData->consumables[0]->Discount(), 0);
    EXPECT_EQ(mainData->consumables[1]->Discount(), 0.2f);
    container->ApplyUnit(Load<VehicleHangar>("Vehicles/Dustfinch"));
    // Takes the first entry for the Dustfinch, the vehicle with the id 1 that GetLimit is asked
    // about.
    const Json dustfinch = ServerOptions()["TavroData"]["tavro"].Items()[0];
    // Shell 1 gets the vehicle's limit for silver shells and shell 2 the one for gold shells.
    EXPECT_EQ(mainData->consumables[0]->GetLimit(1), dustfinch["maxSilverShells"].Int());
    EXPECT_EQ(mainData->consumables[1]->GetLimit(1), dustfinch["maxGoldShells"].Int());
}
