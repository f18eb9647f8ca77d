/*
 * Checks which vehicle the showroom displays and how it is dressed. The fixture writes bundles,
 * vehicles and kits as JSON, fills the fake main data from them and then makes a ModelsDispatcher.
 * The tests change what a vehicle has installed, send events through the fake UI or store, and
 * compare the scene with one line of text from Seen. Models load in background jobs, so Tell and
 * TellStore wait after their event; an event sent straight to a fake and checked on the next line
 * must show its result at once.
 */
#include "engine/base/Background.h"
#include "engine/base/text/Text.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/resources/Resources.h"
#include "game/core/bus/Message.h"
#include "game/core/text/TextTools.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/economy/kits/CamouflageEntity.h"
#include "game/economy/kits/DecalEntity.h"
#include "game/economy/showroom/ModelsDispatcher.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/vehicles/hangar/Model.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeSceneManager.h"
#include "tests/fakes/FakeStore.h"
#include "tests/fakes/FakeUI.h"

using namespace engine;
using namespace KV;

namespace
{
// WriteCar puts the real name in place of NAME. The order of the children is the order of the
// words in Seen, whatever order the kits were put on in. Stock, with the wheel id 0, is what shows
// while no other wheels are on.
constexpr const char* car =
    R"({ "name": "NAME", "active": false, "MaterialsContainer": {}, "BodykitController": {}, "Model": {},
    "children": [
        { "name": "carbody_paint", "DrawnMesh": { "mesh": "./body" } },
        { "name": "Star", "StickerKit": { "id": 30 } }, { "name": "Skull", "StickerKit": { "id": 31 } },
        { "name": "Stock", "WheelKit": { "id": 0 } }, { "name": "Spikes", "WheelKit": { "id": 40 } },
        { "name": "Horns", "VisualModuleKit": { "id": 50 } }] })";

/// Two vehicles whose models come from bundles, and what they can wear. Vehicle 3 has no bundle.
class ShowroomTest : public GameTest
{
protected:
    void SetUp() override
    {
        Write("project.json", R"({ "palette": { "rust": "#AA5522" } })");
        // The manifest names units/03, but no files are written for it here, so loading it fails
        // until a test calls WriteCar for it.
        Write("../store/Linux/Linux/AssetBundleManifest.json", R"({ "units/01": { "hash": "1" },
            "units/02": { "hash": "2" }, "units/03": { "hash": "3" }, "units/common/camouflages": { "hash": "4" } })");
        for (const char* unit : {"01", "02"})
            WriteCar(unit);
        Write("../store/Linux/units/common/camouflages/Masks.sprites.json", R"({ "Dune": {}, "Night": {} })");
        Write("resources/Vehicles.assets.json", R"({ "Dustfinch": { "VehicleHangar": { "id": 1 } },
            "Tinhorn": { "VehicleHangar": { "id": 2 } } })");
        // Dune has two colour sets, a general one in #FFCC00 and one for Winter in #FFFFFF, so
        // that a test can switch between them. Night has only the general one.
        Write("resources/Kits.assets.json", R"({
            "*": { "StandardCamouflageEntity": {} },
            "Dune": { "StandardCamouflageEntity": { "id": 20,
                "colorSets": [{ "colors": [{ "propertyKey": "_CamColor", "color": "#FFCC00" }] },
                    { "location": "Winter", "colors": [{ "propertyKey": "_CamColor", "color": "#FFFFFF" }] }] } },
            "Night": { "StandardCamouflageEntity": { "id": 21,
                "colorSets": [{ "colors": [{ "propertyKey": "_CamColor", "color": "#000033" }] }] } } })");
        Write("resources/Decals.assets.json", R"({ "Star": { "DecalEntity": { "id": 30 } },
            "Skull": { "DecalEntity": { "id": 31 } } })");
        Write("resources/Parts.assets.json", R"({ "Spikes": { "WheelEntity": { "id": 40 } },
            "Horns": { "VisualModuleEntity": { "id": 50 } } })");
        GameTest::SetUp();
        AssetBundleManager::SetSourceAssetBundleURL(folder / "store");
        AssetBundleManager::Initialize();
        LoadWait();

        // The maps are keyed by the ids in the JSON above, which are the numbers the tests use: 1
        // and 2 for vehicles, 20 and 21 for paints, 30 and 31 for decals.
        for (const Ref<VehicleHangar>& vehicle : Resources::LoadAll<VehicleHangar>("Vehicles"))
        {
            vehicles[vehicle->ID()] = vehicle;
            mainData->unitsByID[vehicle->ID()] = vehicle;
            mainData->hangarUnits.push_back(vehicle);
        }
        mainData->selectedHangarUnit = vehicles[1];
        for (const Ref<CamouflageEntity>& kit : Resources::LoadAll<CamouflageEntity>("Kits"))
            mainData->camouflages[kit->ID()] = kit;
        for (const Ref<DecalEntity>& kit : Resources::LoadAll<DecalEntity>("Decals"))
            mainData->decals[kit->ID()] = kit;
        // These keys are typed by hand and must equal the ids written for Spikes and Horns in
        // Parts.
        mainData->wheels[40] = Resources::Load<IConsumable>("Parts/Spikes");
        mainData->visualModules[50] = Resources::Load<IConsumable>("Parts/Horns");
        // Made last, so that the bundles, vehicles and kits are already there when it runs its
        // first frame.
        showroom = Make<ModelsDispatcher>("Showroom");
        Frame();
    }
    void Install(Binder& bind) override
    {
        Ref<ModelsDispatcher::Settings> settings = New<ModelsDispatcher::Settings>();
        // Must be the name of the vehicle list that SetUp writes under resources.
        settings->pathToEntities = "Vehicles";
        bind.Contract<ModelsDispatcher::Settings>().FromInstance(settings);
    }
    // The mesh is painted "rust", which the palette in project.json sets to #AA5522. That is why a
    // car without camouflage reads as #AA5522 in Seen.
    void WriteCar(const std::string& unit)
    {
        Write("../store/Linux/units/" + unit + "/Hangar.object.json", Replaced(car, "NAME", "Car" + unit));
        Write("../store/Linux/units/" + unit + "/body.mesh.json",
            R"({ "paint": "rust", "parts": [{ "box": [1, 1, 1], "color": "paint" }] })");
    }
    // Changes only what the vehicle has installed and sends nothing, so the tests follow it with
    // an event that makes the showroom look again. They use slot 0 for paint, 1 for a decal and 13
    // for wheels.
    void Wear(int unit, int slot, const Ref<IConsumable>& kit)
    {
        vehicles[unit]->InstalledConsumables().AddBySlot(slot, kit);
    }
    /// Bundles are read beside the frames.
    void LoadWait()
    {
        // A finished job may be taken up only in the next frame, and that frame may start another
        // job. So waiting and running a frame take turns, instead of one wait for all.
        for (int i = 0; i < 60; ++i)
        {
            while (backgroundJobs > 0)
                std::this_thread::yield();
            Frame();
        }
    }
    void Tell(Message message, Params parameters = {})
    {
        ui->Event(message, parameters);
        LoadWait();
    }
    void TellStore(StoreActionType action, int kit)
    {
        // Kits are reported as a list of lines, here with a single one, while the vehicle events
        // in FollowsTheStore carry a bare id.
        std::vector<Ref<UniversalParams>> lines = {New<UniversalParams>(Params{kit, 0, 1})};
        store->Event(Message::StoreCallBack, {action, StoreItemType::Consumable, lines});
        LoadWait();
    }

    /// "Car01 #FFCC00 Star Stock": each visible model, its paint and the kits that show.
    std::string Seen() const
    {
        std::string seen;
        // Hidden models are left out. Two visible ones would be joined by a comma, so a test that
        // expects one car also proves that no second one is in view.
        for (const Ref<Model>& model : FindAll<Model>(Inactive::Skip))
        {
            seen += (seen.empty() ? "" : ", ") + model->Here().Name;
            // A part with a mesh gives its paint, whether it is active or not; a part without one
            // gives its name, and only while it is active.
            for (const Ref<SceneObject>& part : model->Here().Children())
                if (Ref<DrawnMesh> body = part->Get<DrawnMesh>())
                    seen += " " + ToHex(body->OwnMaterial().GetColour("_CamColor"));
                else if (part->IsActive())
                    seen += " " + part->Name;
        }
        return seen;
    }

    // The fakes are created with the fixture object, before SetUp runs, so SetUp can fill them.
    Ref<FakeMainData> mainData = Fake<FakeMainData>();
    Ref<FakeStore> store = Fake<FakeStore>();
    Ref<FakeUI> ui = Fake<FakeUI>();
    Ref<FakeProfile> profile = Fake<FakeProfile>();
    Ref<FakeSceneManager> scenes = Fake<FakeSceneManager>();
    std::map<int, Ref<VehicleHangar>> vehicles;
    Ref<ModelsDispatcher> showroom;
};
}

TEST_F(ShowroomTest, ShowsTheSelectedVehicleInWhatItWears)
{
    Wear(1, 0, mainData->camouflages[20].As<IConsumable>());
    Wear(1, 1, mainData->decals[31].As<IConsumable>());
    Wear(1, 13, mainData->wheels[40]);
    Wear(2, 0, mainData->camouflages[21].As<IConsumable>());
    Tell(Message::DataInited, {true});
    EXPECT_EQ(Seen(), "Car01 #FFCC00 Skull Spikes");
    Tell(Message::TankTreePreview, {true, 2});
    EXPECT_EQ(Seen(), "Car02 #000033 Stock");
    // A preview changes the vehicle on display but not the player's own choice: the display is at
    // 2 while the Own view stays at 1. Ending the preview goes back to that choice.
    EXPECT_EQ(showroom->SelectedUnit(), 2);
    EXPECT_EQ(showroom->GetSelectedUnit(ViewType::Own), 1);
    EXPECT_EQ(showroom->GetEntity(2)->ID(), 2);
    Expect("id: 9, mode: Store");
    EXPECT_FALSE(showroom->GetEntity(9));
    Tell(Message::TankTreePreview, {false});
    EXPECT_EQ(Seen(), "Car01 #FFCC00 Skull Spikes");

    vehicles[1]->InstalledConsumables().RemoveAll(false);   // another player has signed in
    // Vehicle 1 is already on display. Choosing it again must still dress it anew from what it has
    // installed now.
    Tell(Message::UnitHangarSelected, {1});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Stock");
}

TEST_F(ShowroomTest, TheLastChoiceWinsHoweverLongItLoads)
{
    // No wait between the two, so vehicle 1 is still loading when 2 is chosen. Its model must not
    // appear when it arrives late.
    ui->Event(Message::UnitHangarSelected, {1});
    ui->Event(Message::UnitHangarSelected, {2});
    LoadWait();
    EXPECT_EQ(Seen(), "Car02 #AA5522 Stock");
    ui->Event(Message::UnitHangarSelected, {1});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Stock");   // at once: it has loaded meanwhile
}

TEST_F(ShowroomTest, AVehicleWithoutAModelLeavesTheLastOneInViewAndCanBeChosenAgain)
{
    Tell(Message::UnitHangarSelected, {1});
    Expect("Can't load Hangar from units/03");
    Expect("Failed downloading bundle units/03");
    Tell(Message::UnitHangarSelected, {3});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Stock");
    // The failure must not be remembered: once the files exist, the same choice loads the bundle
    // and shows the car.
    WriteCar("03");
    Tell(Message::UnitHangarSelected, {3});
    EXPECT_EQ(Seen(), "Car03 #AA5522 Stock");
}

TEST_F(ShowroomTest, WhatIsTriedOnGoesWhenTheShopCloses)
{
    Wear(1, 1, mainData->decals[31].As<IConsumable>());
    Tell(Message::DataInited, {true});
    Tell(Message::WindowOpened, {KELWindow::Shop});
    // Trying on installs nothing. When the shop closes, only the decal 31 that vehicle 1 really
    // wears comes back, with bare paint and stock wheels.
    Tell(Message::CamouflageSelected, {20});
    Tell(Message::DecalSelected, {30});
    Tell(Message::WheelsSelected, {40});
    Tell(Message::VisualModuleSelected, {50});
    EXPECT_EQ(Seen(), "Car01 #FFCC00 Star Spikes Horns");
    // Type 2 brings out Dune's Winter colours, so only the paint changes and the other kits stay
    // on.
    Tell(Message::CamouflageType, {2});
    EXPECT_EQ(Seen(), "Car01 #FFFFFF Star Spikes Horns");
    Tell(Message::WindowClosed, {KELWindow::Shop});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Skull Stock");
}

TEST_F(ShowroomTest, FollowsTheStore)
{
    TellStore(StoreActionType::SuccessBuy, 20);   // nothing is on display yet
    Tell(Message::DataInited, {true});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Stock");
    for (int kit : {20, 30, 40, 50})
        TellStore(StoreActionType::SuccessBuy, kit);
    EXPECT_EQ(Seen(), "Car01 #FFCC00 Star Spikes Horns");
    // Paint 21 takes the place of 20, selling 30 removes Star, and the end of 40 brings back
    // Stock. Horns stays, because no event names kit 50.
    TellStore(StoreActionType::Install, 21);
    TellStore(StoreActionType::SuccessSell, 30);
    store->Event(Message::ConsumableDeath, {40, std::vector<Ref<IUIConsumable>>()});
    EXPECT_EQ(Seen(), "Car01 #000033 Stock Horns");
    // Selling the vehicle leaves its model in view but bare. Buying it dresses it from its
    // installed kits, by then only the paint put on in between.
    store->Event(Message::StoreCallBack, {StoreActionType::SuccessSell, StoreItemType::Vehicle, 1});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Stock");
    Wear(1, 0, mainData->camouflages[20].As<IConsumable>());
    store->Event(Message::StoreCallBack, {StoreActionType::SuccessBuy, StoreItemType::Vehicle, 1});
    EXPECT_EQ(Seen(), "Car01 #FFCC00 Stock");
}

TEST_F(ShowroomTest, APaintThatEndsOnAnotherCarStays)
{
    Wear(1, 0, mainData->camouflages[20].As<IConsumable>());
    Tell(Message::DataInited, {true});
    // Vehicle 1 still has paint 20 installed, so the event must concern another car's paint. The
    // id alone is not enough to strip it; once the kit is gone from the vehicle, the same event
    // does.
    store->Event(Message::ConsumableDeath, {20, std::vector<Ref<IUIConsumable>>()});
    EXPECT_EQ(Seen(), "Car01 #FFCC00 Stock");
    vehicles[1]->InstalledConsumables().RemoveAll(false);
    store->Event(Message::ConsumableDeath, {20, std::vector<Ref<IUIConsumable>>()});
    EXPECT_EQ(Seen(), "Car01 #AA5522 Stock");
}
