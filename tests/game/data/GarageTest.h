#pragma once

#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/PlayerServices.h"

/// A fixed catalogue of three vehicles and six consumables, independent of the game's balance.
///
/// | vehicle   | status    | HP  | Damage     | Speed | opens |
/// | 1 Fox     | Default   | 100 | 10, 20, 30 | 50    | 2     |
/// | 2 Badger  | Locked    | 200 | 40, 40, 40 | 40    |       |
/// | 6 Bear    | Unlocked  | 300 | 60, 60, 60 | 30    |       |
///
/// | consumable | slot type   | effect                          | price      |
/// | 1 lead     | Ammunition  |                                 | silver 2   |
/// | 2 hot      | Ammunition  | Damage + 50 %                   | gold 1     |
/// | 11 kit     | Consumables | active 10 s, cooldown 30 s      | silver 100 |
/// | 14 tonic   | Provisions  | HP + 10 %                       | silver 40  |
/// | 20 paint   | Camouflages | MovingSpeed + 20 %              | silver 500 |
/// | 40 wheels  | Wheels      | MovingSpeed + 10 %              | silver 500 |
class GarageTest : public LinkTest
{
public:
    static engine::Json Catalogue();

protected:
    GarageTest();
    void Install(engine::Binder& bind) override;
    void SetUp() override;

    /// Sends the catalogue to DataContainer, as the options reader does.
    static void SendSummary(const engine::Json& catalogue);
    engine::Ref<KV::IUnitHangar> Vehicle(int id) { return mainData->GetUnitHangar(id); }
    engine::Ref<KV::IConsumableEntity> Definition(int id) { return mainData->GetConsumableByID(id); }

    PlayerServices services;
    engine::Ref<FakeService<KV::IDataHandler>> dataHandler = engine::New<FakeService<KV::IDataHandler>>();
    engine::Ref<KV::FakeGameData> gameData = engine::New<KV::FakeGameData>();
    engine::Ref<KV::IMainData> mainData;
};
