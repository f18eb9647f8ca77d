/*
 * Sets up a battle in which each bot drives a car chosen by the test. EnterWithBots replaces the
 * service that chooses the cars once the battle is loaded, then enters, waits for the start and
 * calls a truce.
 */
#include "tests/game/bots/BotBattleTest.h"

#include "game/bots/states/PatrolStates.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/bots/IBotChooserUnit.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"

using namespace engine;
using namespace KV;

namespace
{
struct FixedCars final : Object, virtual IBotChooserUnit
{
    explicit FixedCars(std::vector<int> cars) : cars(std::move(cars)) {}

    Ref<IUnitBattle> ChooseUnit(BotController& bot) override
    {
        // Bot 900 gets the first car of the list, 901 the second. An id beyond the list throws.
        return Services::Active().Get<IMainData>()->GetUnitBattle(cars.at(bot.ID() - 900));
    }

    std::vector<int> cars;
};
}

void BotBattleTest::SetDispatcher(const std::string& field, Json value)
{
    EditContent("styles/battle/bots.object.json", [&](Json& bots) { bots.At("BotDispatcher").Set(field, value); });
}

void BotBattleTest::EnterWithBots(const std::vector<int>& cars)
{
    SetBots(int(cars.size()));
    LoadBattle();
    // The old binding goes before the new one comes, and both steps precede the player's choice of
    // a car.
    Services::Active().Unbind<IBotChooserUnit>();
    Services::Active().Bind().Contract<IBotChooserUnit>().FromInstance(New<FixedCars>(cars));
    ChooseCar(Dustfinch);
    Await(
        "the battle's start", [] { return Battle().BattleStarted(); }, 60);
    Truce();
}

BotController& BotBattleTest::Player(int botId)
{
    return *Service<IPlayerListController>().GetPlayerController(botId).As<BotController>();
}

// Car throws for a bot without a unit, so the unit is looked up first.
bool BotBattleTest::IsAlive(int botId) { return Battle().Units().Get(botId) && !Car(botId).IsDestroyed(); }

void BotBattleTest::TakeTheWheel(int botId) { BotState::Enter<WaitingForStartState>(Behaviour(botId)); }
