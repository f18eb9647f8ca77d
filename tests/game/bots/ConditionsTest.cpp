/*
 * Checks the conditions under which bots use consumables, with fake units in place of a battle.
 * The fixture binds the fakes and installs the bots' services around them. DataExpressions takes a
 * snapshot of the units on Update, and expressions read that snapshot, so a change to a unit
 * counts only after the next Update. The second test follows the whole path from the options
 * through conditions and cool-downs to the callback that names a consumable.
 */
#include "engine/scene/inject/Services.h"
#include "game/bots/conditions/BotConsumablesConditionsFromModel.h"
#include "game/bots/conditions/DataExpressions.h"
#include "game/bots/conditions/TacticalExpressionParams.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/bots/ITacticalExpressionByUnit.h"
#include "game/interfaces/bots/IUseConsumableBotEvent.h"
#include "game/interfaces/data/GameData.h"
#include "game/wiring/BotsInstaller.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeBattleController.h"
#include "tests/fakes/FakeUnitBehaviour.h"

using namespace engine;
using namespace KV;
using namespace KV::TacticalExpressions;

namespace
{
/// Bot 900 has 40 % of its health and aims at 901, who stands 11 metres away and aims back. 902 aims at nobody.
struct ConditionsTest : EngineTest
{
    void SetUp() override
    {
        Start();
        Binder bind = Services::Active().Bind();
        bind.Contract<IBattleController>().FromInstance(battle);
        bind.Contract<ISender>("SenderConsumablesCoolDown").FromInstance(coolDowns);
        DI::BotsInstaller(DI::BotsInstaller::Scene::Battle).Install(bind);

        for (auto [id, team, x] : {std::tuple(900, 0, 0.f), {901, 1, 11.f}, {902, 0, -30.f}})
        {
            Ref<FakeUnitBehaviour> unit = New<FakeUnitBehaviour>();
            unit->data->SetPlayerID(id);
            unit->team = team;
            unit->position = {x, 0, 0};
            unit->isBot = true;
            battle->units.Set(id, unit);
            SetHealth(id, 100);
        }
        SetHealth(900, 40);
        // The two aim points hold references to each other's units, a ring that reference counting
        // alone can't free. TearDown has to cut it on one side.
        Unit(900).aimPoint = AimPointInfo({}, Ref<IUnitBehaviour>(Unit(901)));
        Unit(901).aimPoint = AimPointInfo({}, Ref<IUnitBehaviour>(Unit(900)));
    }

    void TearDown() override
    {
        Unit(900).aimPoint = {};   // 900 and 901 keep each other alive
    }

    FakeUnitBehaviour& Unit(int id) { return *battle->units.At(id).As<FakeUnitBehaviour>(); }
    // The upper limit is 100, so a health value is also its percentage.
    void SetHealth(int id, float health) { Unit(id).Settings().Set(Setting::HP, New<Clamper>(health, 100.f)); }

    Ref<FakeBattleController> battle = New<FakeBattleController>();
    Ref<SenderBase> coolDowns = New<SenderBase>();
};

TEST_F(ConditionsTest, EveryExpressionReadsTheSnapshot)
{
    // Each row holds the bot, the type, the operator, the value and the expected answer. For 900,
    // numberAttackingGoal is 0 because only 900 itself aims at 901. A radius of 10 is clean and
    // one of 11 isn't, as 901 stands at exactly 11. The square of 50000 is 2,500,000,000, above
    // the largest signed 32-bit number, 2,147,483,647.
    const std::tuple<int, std::string, std::string, int, bool> cases[] = {
        {900, "health", "<", 50, true},
        {900, "health", ">=", 41, false},
        {901, "health", "=>", 150, true},   // an unknown operator is "=", and a percentage ends at 100
        {901, "goalHealth", "<=", 40, true},
        {902, "goalHealth", "<>", 40, false},   // no goal
        {900, "aimed", "<", 1, true},
        {902, "aimed", "=", 2, true},   // anything but 1 asks for false
        {900, "goalAimingOnAlly", "=", 1, true},
        {900, "distanceToGoal", "=", 11, true},
        {900, "distanceToGoal", "<", 50000, true},   // its square needs 64 bits
        {900, "isRadiusClean", "=", 10, true},
        {900, "isRadiusClean", "=", 11, false},
        {900, "numberAttacking", "=", 1, true},
        {902, "numberAttacking", ">", 0, false},
        {900, "numberAttackingGoal", "=", 0, true},
        {900, "typeTankOfGoal", "=", 0, true},
        {900, "burning", "=", 1, false},
        {900, "debuff", "=", 0, true},
        {900, "detected", "=", 1, true},
    };
    // Has to be set before Update, or the snapshot would show 900 as not detected.
    Unit(900).isDetected = true;
    Services::Active().Get<DataExpressions>()->Update();
    SetHealth(900, 90);   // not seen before the next update

    auto factories = Services::Active().All<ITacticalExpressionByUnitFactory>();
    for (const auto& [bot, type, comparison, value, holds] : cases)
    {
        auto factory = std::ranges::find(factories, type, [](const auto& each) { return each->Type(); });
        ASSERT_NE(factory, factories.end()) << type;
        EXPECT_EQ((*factory)->Create({comparison, value})->IsTrue(Unit(bot)), holds)
            << bot << type << comparison << value;
    }
}

TEST_F(ConditionsTest, AConsumableIsUsedWhenItsConditionsTurnTrueAndAgainAfterItsCoolDown)
{
    const TacticalExpressionModel hurt{"health", "<", 50};
    // All conditions of a consumable must hold together. The unknown "mood" is dropped, which
    // leaves 11 with "health < 50" alone. The three consumables share that condition, so only it
    // and "health < 20" remain, which makes two.
    GameData::options->useConsumablesBotsModel = {
        {11, {hurt, {"mood", "=", 1}}}, {12, {hurt, {"health", "<", 20}}}, {13, {hurt}}};
    Expect("Клиент не поддерживает тип условия mood");
    auto conditions = Services::Active().Get<Bot::Conditions::BotConsumablesConditionsFromModel>()->GetConditions();
    EXPECT_EQ(conditions.size(), 2u);

    std::vector<int> used;
    auto event = Services::Active().Make<Bot::Consumables::IUseConsumableBotEvent>();
    // The bot doesn't carry 13, so it must not be reported although its condition holds.
    event->ToNotifyWhenToUseConsumables(900, {1, 11, 12}, [&](int id) { used.push_back(id); });
    auto check = [&] {
        Services::Active().Get<DataExpressions>()->Update();
        for (const auto& condition : conditions)
            condition->Check();
        // Returns what was reported since the last call and empties the list, so each check sees
        // only new reports.
        return std::exchange(used, {});
    };
    auto coolDown = [&](int player, bool isRunning) {
        coolDowns->Event(Message::ConsumableCoolDownStatusChanged, {11, player, isRunning});
    };

    // At 40 % only the condition of 11 holds. The second check reports nothing, since a condition
    // that stays true doesn't turn true again.
    EXPECT_EQ(check(), std::vector{11});
    EXPECT_TRUE(check().empty());
    coolDown(900, true);
    // The end of another player's cool-down must not free the item of 900. If it did, 11 would
    // turn up in the next check beside 12.
    coolDown(901, false);
    SetHealth(900, 10);
    EXPECT_EQ(check(), std::vector{12});
    coolDown(900, false);
    // No check runs here: the message itself brings the reports. It names only 11, yet 12 comes
    // again too, as its conditions also hold and no cool-down of its own was started.
    EXPECT_EQ(used, (std::vector{11, 12}));
}
}
