#pragma once

#include "game/interfaces/data/IDataHandler.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "tests/fakes/FakeGameData.h"
#include "tests/game/data/LinkTest.h"
#include "tests/game/data/PlayerServices.h"

/// Three vehicles and what they can carry, with numbers that no change of the game's balance touches.
///
/// | vehicle   | status    | HP  | Damage     | Speed | opens |
/// | 1 Fox     | Default   | 100 | 10, 20, 30 | 50    | 2     |
/// | 2 Badger  | Locked    | 200 | 40, 40, 40 | 40    |       |
/// | 6 Bear    | Unlocked  | 300 | 60, 60, 60 | 30    |       |
///
/// | consumable | slot type   | effect                          | price      |
/// | 1 lead     | Ammunition  |                                 | silver 2   |
/// | 2 hot      | Ammunition  | Damage + 50 %                   | gold 1     |
/// | 11 kit     | Consumables | 10 s, then 30 s to wait         | silver 100 |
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

    /// The game server's summary, as the options bring it.
    static void SendSummary(const engine::Json& catalogue);
    engine::Ref<KV::IUnitHangar> Vehicle(int id) { return mainData->GetUnitHangar(id); }
    engine::Ref<KV::IConsumableEntity> Definition(int id) { return mainData->GetConsumableByID(id); }

    PlayerServices services;
    engine::Ref<FakeService<KV::IDataHandler>> dataHandler = engine::New<FakeService<KV::IDataHandler>>();
    engine::Ref<KV::FakeGameData> gameData = engine::New<KV::FakeGameData>();
    engine::Ref<KV::IMainData> mainData;
};
