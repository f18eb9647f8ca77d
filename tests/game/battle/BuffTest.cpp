/*
 * Checks how buffs, consumables, damage absorption and crit zones change the parameters of a car,
 * and when these changes end. The fixture writes buffs and consumables into the options table with
 * DefineBuff() and EditConsumable(), which must happen before Enter() starts the battle. The tests
 * then add buffs through the dispatcher or use items, let game time run to just before and just
 * after an expected end, and compare the settings and hit points. The last test applies impacts to
 * a plain parameter set without a battle.
 */
#include "engine/physics/Collider.h"
#include "game/battle/buffs/impacts/ImpactFactory.h"
#include "game/battle/damage/CritZoneController.h"
#include "game/battle/teams/TeamManager.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/DamageCalculator.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/IImpact.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/data/consumables/ConsumableType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
constexpr int fire = 3, power = 10001, shield = 10004;
constexpr int leadShells = 1, patchKit = 11, hotMix = 12, scrapShield = 13;
constexpr int nobody = -1;

struct BuffTest : BattleTest
{
    /// `members` are further members of the buff's entry, as JSON.
    void DefineBuff(
        int id, ImpactType impact, float seconds, Setting changed, const Json& value, const std::string& members = "")
    {
        // The extra members are parsed first and the common keys are set afterwards. The name of
        // the changed setting serves twice, as the buff's type and as the key of its value beside
        // the duration.
        Json buff = *Json::Parse("{" + members + "}");
        buff.Set("id", id);
        buff.Set("icon", "buff_patch");
        buff.Set("buffType", NameOf(changed));
        buff.Set("impactType", NameOf(impact));
        buff.Set("settings", Json::Object({{"duration", seconds}, {NameOf(changed), value}}));
        EditTable("options", [&](Json& options) { options.At("TavroData").At("buffs").Add(buff); });
    }

    // An id that matches no consumable changes nothing and gives no error.
    void EditConsumable(int id, const std::function<void(Json&)>& edit)
    {
        EditTable("options", [&](Json& options) {
            for (Json& consumable : options.At("TavroData").At("consumables").Items())
                if (consumable["id"].Int() == id)
                    edit(consumable);
        });
    }

    void Enter()
    {
        SetBots(3);
        EnterBattle();
        Truce();
    }

    // Gives the buff to the player's own car. The result tells whether it was accepted: it is
    // false for an unknown id and while another effect keeps the buff off.
    static bool Add(int buffId, int performer = nobody, bool fake = false)
    {
        return Service<IBuffDispatcher>().AddBuff(Me().BuffController(), performer, buffId, 0, false, fake);
    }

    static bool Has(int buffId) { return bool(Me().BuffController()->GetActiveBuff(buffId)); }
    static float Own(Setting name) { return Me().Settings()[name]->Current(); }
    static IConsumableBattle& Item(int id)
    {
        return *Me().InstalledBattleConsumables().GetByID(id).As<IConsumableBattle>();
    }
};

TEST_F(BuffTest, TheShippedBuffsActForTheirTimes)
{
    Enter();
    const float damage = Own(Setting::Damage);
    const int full = HitPoints(Me());
    const auto& listed = Service<BattleDataContainer>().ActiveBuffs;

    Add(power);
    Add(shield);
    EXPECT_FLOAT_EQ(Own(Setting::Damage), damage * 1.3f);
    EXPECT_EQ(DamageCalculator::CalculateDamageWithDamageAbsorption(100, Me()), 50);
    Run(3.5);
    Add(power);   // restarts the timer, and adds nothing
    EXPECT_FLOAT_EQ(Own(Setting::Damage), damage * 1.3f);
    ASSERT_EQ(listed.Count(), 2u);
    // The power buff was added first, but its restart has put it behind the shield.
    EXPECT_EQ(listed[1]->Type(), Setting::Damage);
    // The shield is checked 3.5 + 4.4 = 7.9 s and then 8.3 s after its start. The power buff
    // counts from its restart: it still acts after 4.4 + 0.4 + 5.5 = 10.3 s and is gone after 10.9
    // s.
    Run(4.4);
    EXPECT_TRUE(Has(shield));
    Run(0.4);
    EXPECT_EQ(DamageCalculator::CalculateDamageWithDamageAbsorption(100, Me()), 100);
    Run(5.5);
    EXPECT_TRUE(Has(power));
    Run(0.6);
    EXPECT_FLOAT_EQ(Own(Setting::Damage), damage);
    EXPECT_EQ(listed.Count(), 0u);

    Add(fire, Enemies().at(0)->OwnerID());
    Run(6);
    EXPECT_EQ(HitPoints(Me()), full - 4 * 15);

    // The loss of 400 makes room for the repair, so that full health does not cut it short. Five
    // portions of a twentieth restore a quarter of the full hit points.
    Hit(Me(), *Enemies().at(0), 400);
    Run(0.5);
    const int hurt = HitPoints(Me());
    Me().UseConsumable(patchKit);
    Run(7);
    EXPECT_EQ(HitPoints(Me()), hurt + 5 * full / 20);
    // Since the first use 7 + 27 = 34 s have passed, short of 5 s of action plus 30 s of rest.
    // After 1.5 s more, at 35.5 s, the kit works again and its first portion arrives at once.
    Run(27);
    Me().UseConsumable(patchKit);
    EXPECT_EQ(HitPoints(Me()), hurt + 5 * full / 20) << "it rests for 30 s after its 5";
    Run(1.5);
    Me().UseConsumable(patchKit);
    EXPECT_GT(HitPoints(Me()), hurt + 5 * full / 20);
}

TEST_F(BuffTest, FewFramesChangeNeitherTheTimeNorTheStrengthOfABuff)
{
    constexpr int patchKitBuff = 509;
    constexpr float frame = 0.25f;
    Enter();
    const int full = HitPoints(Me());
    Hit(Me(), *Enemies().at(0), 400);
    Run(0.5);
    const int hurt = HitPoints(Me());
    Add(power);
    Add(patchKitBuff);
    // Steps of 0.25 s add up without rounding in a float, so 4.5 s are exactly 18 frames. All five
    // portions of the repair must still arrive although so few frames are run.
    const auto runSlowly = [&](float seconds) {
        for (float passed = 0; passed < seconds; passed += frame)
            Frame(frame);
    };
    runSlowly(4.5f);
    EXPECT_TRUE(Has(patchKitBuff));
    runSlowly(0.5f);
    EXPECT_FALSE(Has(patchKitBuff));
    EXPECT_EQ(HitPoints(Me()), hurt + 5 * full / 20);
    runSlowly(4);
    EXPECT_TRUE(Has(power));
    runSlowly(1.5f);
    EXPECT_FALSE(Has(power));
}

TEST_F(BuffTest, AChangeOfAmmunitionKeepsADamageBuff)
{
    Enter();
    const float plain = Own(Setting::Damage);
    Add(power);
    // Switches to other shells and back, after which the damage must still carry the factor 1.3
    // exactly once.
    Press(Key::Digit2);
    Press(Key::Digit1);
    EXPECT_FLOAT_EQ(Own(Setting::Damage), plain * 1.3f);
    Await("its end", [] { return !Has(power); });
    EXPECT_FLOAT_EQ(Own(Setting::Damage), plain);
}

TEST_F(BuffTest, EachImpactTypeEndsInItsOwnWay)
{
    enum
    {
        // The order matters: the values count up from 901, which makes Slowing 904, the number
        // written out in the JSON of Antidote below.
        Delayed = 901,
        Instant,
        Lasting,
        Slowing,
        Antidote,
        Cutter,
        SharpShells
    };
    DefineBuff(Delayed, ImpactType::Delayer, 2, Setting::MovingSpeed, 10);
    DefineBuff(Instant, ImpactType::Timer, 0, Setting::MovingSpeed, 10);
    DefineBuff(Lasting, ImpactType::Permanent, 0, Setting::MovingSpeed, 10);
    DefineBuff(Slowing, ImpactType::Timer, 6, Setting::MovingSpeed, -10, R"("isNegative": true)");
    DefineBuff(Antidote, ImpactType::Timer, 2, Setting::Fuel, 0, R"("destroyBuffs": [904])");
    DefineBuff(Cutter, ImpactType::Permanent, 0, Setting::DebuffTimeCutter, 0.5, R"("addParameter": true)");
    DefineBuff(
        SharpShells, ImpactType::Timer, 1, Setting::CritFactor, "50%", R"("forShells": true, "percentChange": true)");
    Enter();
    const float speed = Me().Settings()[Setting::MovingSpeed]->Max();
    auto gain = [&] { return Me().Settings()[Setting::MovingSpeed]->Max() - speed; };

    // A timer of 0 s is gone after the next frames and takes its change with it, as the gain of 0
    // further down shows.
    Add(Instant);
    Run(0.1);
    EXPECT_FALSE(Has(Instant));
    // The delayed buff does nothing for 2 s, then adds its 10 for good and disappears: the gain is
    // 0 at 1.9 s and 10 at 2.1 s.
    Add(Delayed);
    Run(1.9);
    EXPECT_EQ(gain(), 0);
    Run(0.2);
    EXPECT_EQ(gain(), 10);
    EXPECT_FALSE(Has(Delayed));
    Add(Lasting);
    Service<IBuffDispatcher>().RemoveBuff(*Me().BuffController(), Lasting);
    EXPECT_EQ(gain(), 20) << "neither is taken back";

    // Slowing would lower the gain from 20 to 10, but Antidote removes it at once and refuses it
    // for its own 2 s. With the cutter, the 6 s of the debuff shrink to 3, so it still acts at 2.8
    // s and has ended at 3.2 s.
    Add(Slowing);
    Add(Antidote);
    EXPECT_EQ(gain(), 20);
    EXPECT_FALSE(Add(Slowing));
    Run(2.2);
    Add(Cutter);
    EXPECT_TRUE(Add(Slowing));
    Run(2.8);
    EXPECT_EQ(gain(), 10);
    Run(0.4);
    EXPECT_EQ(gain(), 20) << "the cutter halves a debuff's time";

    Add(SharpShells);
    EXPECT_EQ(Item(leadShells).Settings()[Setting::CritFactor]->Current(), 1.5);
    Run(1.2);
    EXPECT_EQ(Item(leadShells).Settings()[Setting::CritFactor]->Current(), 1);

    Unit performer = Enemies().at(0);
    // Even halved, this debuff would last 3 s. That it is gone after 1.1 s can therefore come just
    // from the death of its performer.
    Add(Slowing, performer->OwnerID());
    Kill(*performer, Me());
    Run(1.1);
    EXPECT_FALSE(Has(Slowing)) << "it ends with its performer";

    const int full = HitPoints(Me());
    // A fake buff is listed as burning but takes no hit points.
    Add(fire, nobody, true);
    Run(6);
    EXPECT_TRUE(Service<IBuffDispatcher>().HasFakeBuff(*Me().BuffController(), Setting::BurningDamage, true));
    EXPECT_EQ(HitPoints(Me()), full);

    Expect("Buff with id '77' not found");
    EXPECT_FALSE(Add(77));
}

TEST_F(BuffTest, ConsumablesPutOutFireAndChangeShellsForATime)
{
    EditConsumable(scrapShield, [](Json& item) {
        item.Set("impactType", int(ImpactType::BuffDestroyer));
        item.Set("destroyBuffs", Json::List({fire}));
    });
    EditConsumable(hotMix, [](Json& item) {
        item.Set("type", int(ConsumableType::ShellChanger));
        item.Set("buffs", Json::List({fire}));
        item.Set("settings", Json::Object({{"duration", 3}, {"critFactor", 2}}));
    });
    EditConsumable(patchKit, [](Json& item) { item.Set("impactType", int(ImpactType::Permanent)); });
    Enter();

    const size_t buffs = Me().ActiveBuffs().size();
    Me().UseConsumable(patchKit);
    EXPECT_EQ(Item(patchKit).Settings()[Setting::Duration]->Max(), -1);
    EXPECT_EQ(Me().ActiveBuffs().size(), buffs) << "a permanent item is part of the car's parameters already";

    // Using the shield puts the fire out and also keeps new fire off for about 6 s: it is refused
    // after 5.8 s and accepted after 6.3 s.
    Add(fire);
    Me().UseConsumable(scrapShield);
    EXPECT_FALSE(Has(fire));
    Run(5.8);
    EXPECT_FALSE(Add(fire));
    Run(0.5);
    EXPECT_TRUE(Add(fire));

    // The mix adds its 2 to the shells' crit factor of 1 and lends them its fire. Both must be
    // taken back after 3 s.
    Me().UseConsumable(hotMix);
    EXPECT_EQ(Item(leadShells).Settings()[Setting::CritFactor]->Current(), 3);
    EXPECT_EQ(Item(leadShells).Buffs().size(), 1u);
    Run(3.1);
    EXPECT_EQ(Item(leadShells).Settings()[Setting::CritFactor]->Current(), 1);
    EXPECT_EQ(Item(leadShells).Buffs().size(), 0u);
    EXPECT_EQ(Item(2).Buffs().size(), 1u) << "hot shells keep their own fire";
}

TEST_F(BuffTest, ThePlaceOfAClansSupplyIsEmptyWithoutAClan)
{
    EditConsumable(hotMix, [](Json& item) { item.Set("isClansOnly", true); });
    Enter();
    // The neighbouring item shows that just the clan's supply is missing, not the whole set.
    EXPECT_TRUE(Me().InstalledBattleConsumables().GetByID(scrapShield));
    EXPECT_FALSE(Me().InstalledBattleConsumables().GetByID(hotMix));
}

TEST_F(BuffTest, AStealthBuffTakesAnEnemyOffTheMarkersUntilItIsSeen)
{
    constexpr int stealth = 901;
    DefineBuff(stealth, ImpactType::Timer, 5, Setting::Detectability, 0);
    Enter();
    Unit enemy = Enemies().at(0);
    TeamManager& markers = *Ref(Service<ITeamManager>()).As<TeamManager>();
    // Goes to the dispatcher directly, because Add() serves the player's own car. The buff lasts 5
    // s, so it is still running when the aiming below brings the enemy back onto the markers.
    Service<IBuffDispatcher>().AddBuff(enemy->BuffController(), nobody, stealth, 0, false, false);
    Run(0.2);
    EXPECT_FALSE(enemy->IsDetected());
    EXPECT_EQ(std::ranges::count(markers.UnitsBattle(), enemy), 0);
    markers.UnitAimed(enemy, Me(), true);
    EXPECT_EQ(std::ranges::count(markers.UnitsBattle(), enemy), 1);
}

TEST_F(BuffTest, AbsorptionIsTakenInTwoSteps)
{
    Enter();
    auto taken = [](int damage) { return DamageCalculator::CalculateDamageWithDamageAbsorption(damage, Me()); };
    // Damage beyond the car's hit points is cut down to what it has left.
    EXPECT_EQ(taken(5000), HitPoints(Me()));
    // The steps multiply: 100 loses 20 percent and becomes 80, then half of that and becomes 40. A
    // sum of both shares would give 30.
    Me().Settings().Add(Setting::DefaultDamageAbsorption, Clamper(0.2f));
    Me().Settings().Add(Setting::DamageAbsorption, Clamper(0.5f));
    EXPECT_EQ(taken(100), 40);

    // The probability concerns the second step alone, so about 300 of 1000 hits take 40 and the
    // others 80.
    Me().Settings().Add(Setting::DamageAbsorptionProbability, Clamper(0.3f));
    std::map<int, int> counts;
    for (int hit = 0; hit < 1000; ++hit)
        ++counts[taken(100)];
    EXPECT_NEAR(counts[40], 300, 50);
    EXPECT_EQ(counts[40] + counts[80], 1000);
}

TEST_F(BuffTest, ACritZoneHoldsItsBuffUntilItHasRepairedItself)
{
    constexpr int deepWater = 200;
    EditContent("bundles/units/01_bmp-1/Battle.object.json", [](Json& car) {
        car.Set("CritZoneController", *Json::Parse(R"({ "critZones": [{ "type": "Tower", "collider": "Body/Turret",
            "parameters": { "HP": 100 }, "buffs": [{ "paramValue": 0.3, "buffs": [200] }] }] })"));
    });
    Enter();
    Collider& turret = *Me().Body()->Find("Turret")->Get<Collider>();
    // Wears the zone down by the amount and then lets the controller decide about its buffs, since
    // this check is a separate call.
    auto damage = [&](int amount) {
        Me().DamageCritZones(-amount, {CritZoneType::Tower});
        Me().CritZoneController()->CheckOnBuffs(*Me().BuffController(), Service<IBuffDispatcher>(), turret, nobody);
    };
    Unit enemy = Enemies().at(0);
    Park(Me(), {0, 0, -6});
    Park(*enemy, {0, 0, 8}, 180);
    // A damage of 5 lets the player's car survive the shell that the test waits for.
    enemy->Settings()[Setting::Damage]->Set(5, 5, 5);
    const int full = HitPoints(Me());
    Await(
        "a shell", [&] { return HitPoints(Me()) < full; }, 40);
    Truce();
    EXPECT_EQ(Me().CalcDamage(100, turret, enemy), 100) << "shells neither wear a zone out nor hurt more there";
    // The zone starts with 100 and its buff with a share of 0.3. After 69 it has 31 left, just
    // above the limit; 6 more leave 25 and start the buff. Had the shell taken its 5 from the
    // zone, 26 would remain after the 69 and the buff would come too early.
    damage(0);
    damage(69);
    EXPECT_FALSE(Has(deepWater));
    Expect("Start buff by critZone: 200");
    damage(6);
    EXPECT_TRUE(Has(deepWater));

    // Brings the zone to 0. It repairs itself about 4 s later, to 50 and not to 100, and the buff
    // ends with that.
    damage(25);
    Run(3.9);
    EXPECT_TRUE(Has(deepWater));
    Run(0.3);
    EXPECT_FALSE(Has(deepWater));
    CritZoneController& zones = *Me().CritZoneController().As<CritZoneController>();
    EXPECT_EQ(zones.GetCritZoneByCollider(turret)->Health()->Current(), 50);
    zones.ChangeHealth(-10, turret);
    EXPECT_EQ(zones.GetCritZoneByCollider(turret)->Health()->Current(), 40);
    zones.RepairAll();
    EXPECT_EQ(zones.GetCritZoneByCollider(turret)->Health()->Current(), 100);
}

using ImpactTest = EngineTest;

TEST_F(ImpactTest, ImpactsChangeAPlainParameterSet)
{
    Start();
    Component& runner = MakeObject().Add<ImpactFactory>();
    auto delta = New<Settings>(std::vector{Setting::Duration, Setting::Count}, std::vector{1.f, 3.f});
    delta->Add(Setting::HP, Clamper(0.1f, 0.1f, 0.1f));

    // The type, then the hit points at once and after four seconds
    for (auto [type, atOnce, later] :
        {std::tuple(ImpactType::Permanent, 60, 60), {ImpactType::Timer, 60, 50}, {ImpactType::Periodic, 60, 80}})
    {
        // Each type gets a fresh set with 50 of 100 hit points. The change of 0.1 means a tenth of
        // the maximum, so 60 follows at once. The timer takes it back after 1 s, while the
        // periodic impact applies it three times in all: 60, 70, 80.
        Ref<Settings> target = New<Settings>();
        target->Add(Setting::HP, Clamper(50, 100));
        ImpactFactory::CreateImpact({type, delta})->Begin({target, &runner});
        EXPECT_EQ((*target)[Setting::HP]->Current(), atOnce);
        Run(4);
        EXPECT_EQ((*target)[Setting::HP]->Current(), later) << NameOf(type);
    }
    // The factory makes no impact for a delayer, so a caller has to expect an empty result.
    EXPECT_FALSE(ImpactFactory::CreateImpact({ImpactType::Delayer, delta}));
}
}
