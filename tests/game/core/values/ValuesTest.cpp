/*
 * Pins down the arithmetic of the game's values: a number with bounds, named sets of such numbers,
 * experience levels, exact money amounts and typed reading of JSON answers. Bounded numbers are
 * written as minimum, current, maximum throughout. Sets hold them by reference, so a change made
 * through one holder is seen by the others. Much of what is checked is which operations clamp,
 * which round, and what an unreadable input gives.
 */
#include "game/core/json/Extract.h"
#include "game/core/values/Currency.h"
#include "game/core/values/LevelCalculator.h"
#include "game/core/values/Price.h"
#include "game/core/values/Settings.h"

using namespace engine;
using namespace KV;

namespace
{
// The result of Parse is dereferenced at once, so the text has to be a valid number.
Decimal D(const char* text) { return *Decimal::Parse(text); }

TEST(Clamper, RoundsUpScalesAndDrawsWithinItsRange)
{
    Clamper value(0.1f, -2.7f, 3);
    // Rounds each part up, 0.1 to 1 and -2.7 to -2, and leaves the current value outside its
    // bounds.
    value.ToInt();
    EXPECT_EQ(value.ToString(), "(1, -2, 3)");
    // A quarter of the way from 1 to 3.
    EXPECT_EQ(value.GetByPercent(0.25f), 1.5f);
    value.Randomize();
    EXPECT_TRUE(value.Current() >= 1 && value.Current() <= 3);
    // Whatever was drawn is at least 1, so ten times it passes the maximum and ends at 3.
    EXPECT_EQ((value *= 10).Vector2(), Vec2(3, 3));
}

TEST(Clamper, BoundsCountOnlyWhenAnOperationClamps)
{
    Clamper value(2, 9, 5);
    EXPECT_EQ(value.Current(), 9);
    value.Clamp();
    EXPECT_EQ(value.Current(), 5);
    // With the bounds reversed, the lower bound wins.
    value.Set(5, 9, 2);
    value.Clamp();
    EXPECT_EQ(value.Current(), 5);

    value.Set(0, 4, 10);
    // Adding another bounded number sums all three parts without clamping, whereas a plain number
    // changes only the current one and clamps: 4 + 7 stops at 10.
    EXPECT_EQ((value + Clamper(1, 1, 1)).Vector3(), (Vec3{1, 5, 11}));
    EXPECT_EQ((value += 7).Current(), 10);
    EXPECT_EQ((value -= 20).Current(), 0);
    value.SetCurrent(4);
    // Dividing by zero gives infinity, which is clamped to the maximum.
    EXPECT_EQ((value /= 0).Current(), 10);
    // An empty range gives 0 instead of dividing by zero, and a value above its maximum gives more
    // than 1.
    EXPECT_EQ(Clamper(5, 5, 5).Percent(), 0);
    EXPECT_EQ(Clamper(0, 15, 10).Percent(), 1.5f);
    EXPECT_EQ(Clamper(0, -2.7f, 0).Whole(), -2);
    EXPECT_EQ(Clamper(0, 2.5f, 100).ToString(), "(0, 2.5, 100)");
    // A missing or unreadable part becomes -1.
    EXPECT_EQ(Clamper(*Json::Parse(R"({"min": 1, "max": "x"})")).Vector3(), (Vec3{1, -1, -1}));
}

TEST(Settings, ASetSharesItsValuesAndCachesNineOfThem)
{
    Settings set;
    auto hp = New<Clamper>(0, 5, 10);
    set.Add(Setting::HP, hp);
    hp->SetCurrent(6);
    EXPECT_EQ(set[Setting::HP]->Current(), 6);
    set[Setting::Damage]->SetCurrent(3);   // an absent name gives a temporary value
    EXPECT_FALSE(set.Contains(Setting::Damage));

    auto other = New<Clamper>(7);
    // For a cached name, Set changes only what the lookup finds. The list of values keeps the
    // first object, and Init brings the lookup back to it.
    set.Set(Setting::HP, other);
    EXPECT_EQ(set[Setting::HP], other);
    EXPECT_EQ(set.Values()[0], hp);
    set.Init(false);
    EXPECT_EQ(set[Setting::HP], hp);

    set.Add(Setting::Accelerate, Clamper(1));
    set.Set(Setting::Accelerate, other);
    EXPECT_EQ(set[Setting::Accelerate]->Current(), 7);
    EXPECT_EQ(set.TryGetValue(Setting::Accelerate), other);
    // Null together with both flags removes the entry.
    set.Set(Setting::Accelerate, nullptr, true, true);
    EXPECT_FALSE(set.Contains(Setting::Accelerate));
}

TEST(Settings, Arithmetic)
{
    Settings one, other;
    one.Add(Setting::HP, Clamper(0, 5, 10));
    other.Add(Setting::HP, Clamper(0, 7, 10));
    other.Add(Setting::Damage, Clamper(0, 3, 3));
    // A common name is summed without clamping, (0, 5, 10) + (0, 7, 10) = (0, 12, 20). A name only
    // the other set has is taken over as the same object, not as a copy.
    one += other;
    EXPECT_EQ(one[Setting::HP]->Vector3(), (Vec3{0, 12, 20}));
    EXPECT_EQ(one.TryGetValue(Setting::Damage), other.TryGetValue(Setting::Damage));

    Settings cage, full;
    cage.Add(Setting::Cage, Clamper(0, 2, 12));
    full.Add(Setting::Cage, Clamper(0, 1, 2.034f));
    cage.Koef(full);
    EXPECT_EQ(cage.Values()[0]->Current(), 7);
    EXPECT_EQ(Settings().ToString(), "");
    EXPECT_EQ(other.ToLineString({Setting::Damage}), "<color=orange>2</color>: (0, 3, 3); \n");
}

TEST(Settings, OperationsOnCommonNamesClamp)
{
    struct Case
    {
        void (*apply)(Settings& one, const Settings& other);
        Vec3 damage;
    };
    // Each case starts from (2, 6, 10) and, where it uses the other set, (1, 8, 3). Subtraction
    // gives (1, -2, 7), clamped to (1, 1, 7), and multiplication (2, 48, 30), clamped to (2, 30,
    // 30). A plain factor leaves the bounds alone: 6 * 3 stops at 10 and 6 / 4 is lifted to 2.
    const Case cases[] = {
        {[](Settings& one, const Settings& other) { one -= other; }, {1, 1, 7}},
        {[](Settings& one, const Settings& other) { one *= other; }, {2, 30, 30}},
        {[](Settings& one, const Settings& other) { one.Addition(other); }, {3, 13, 13}},
        {[](Settings& one, const Settings&) { one *= 3.f; }, {2, 10, 10}},
        {[](Settings& one, const Settings&) { one /= 4.f; }, {2, 2, 10}},
        {[](Settings& one, const Settings&) { one.Multiply(Clamper(1, 2, 3)); }, {2, 12, 30}},
    };
    for (const Case& example : cases)
    {
        Settings one, other;
        one.Add(Setting::Damage, Clamper(2, 6, 10));
        other.Add(Setting::Damage, Clamper(1, 8, 3));
        other.Add(Setting::RPM, Clamper(5));
        example.apply(one, other);
        EXPECT_EQ(one[Setting::Damage]->Vector3(), example.damage) << &example - cases;
        // Unlike +=, these operations don't take over a name that only the other set has.
        EXPECT_FALSE(one.Contains(Setting::RPM));
    }
}

TEST(Price, TextForms)
{
    const Price price{1500, PriceCurrency::Gold};
    EXPECT_EQ(price.SpriteName(), "gold");
    EXPECT_EQ(price.ToString(), "(currency: Gold, value = 1500)");
}

TEST(Settings, ArraysCarryTheCurrentNumbers)
{
    Settings set;
    set.Add(Setting::Damage, Clamper(1, 2, 3));
    // Only the current number 2 goes into the array, so the bounds are rebuilt as 0 and 2.
    EXPECT_EQ(Settings(set.GetNamesAsObjectArray(), set.GetValuesAsObjectArtay())[Setting::Damage]->Vector3(),
        (Vec3{0, 2, 2}));
}

TEST(LevelCalculator, ExperienceAndLevel)
{
    LevelCalculator levels;
    // The pairs sit on both sides of a threshold: 914 is the last point of level 2 and 915 the
    // first of level 3. Negative experience counts as level 1, and 34 isn't exceeded even by two
    // thousand million.
    const std::pair<int, int> cases[] = {{-500, 1}, {0, 1}, {499, 1}, {500, 2}, {914, 2}, {915, 3}, {1499, 3},
        {1500, 4}, {65535499, 33}, {65535500, 34}, {2000000000, 34}};
    for (auto [expa, level] : cases)
        EXPECT_EQ(levels.GetLevelFromExpa(expa), level) << expa;
    levels.SetExperience(914);
    EXPECT_EQ(levels.Clamper()->Vector3(), (Vec3{500, 914, 914}));
    levels.SetExperience(700);
    // Here the numbers count from the start of the level: 700 - 500 = 200 out of 914 - 500 = 414.
    EXPECT_EQ(levels.GetExpFromLevel(2)->Vector3(), (Vec3{0, 200, 414}));
}

TEST(Currency, AmountsAreExact)
{
    CurrencyValue value(CurrencyType::Gold, 7);
    // The operator cuts the product to a whole amount towards zero, 3.5 to 3 and -3.5 to -3, while
    // Multiply keeps the fraction.
    EXPECT_EQ((value * D("0.5")).Amount(), Decimal(3));
    EXPECT_EQ((CurrencyValue(CurrencyType::Gold, -7) * D("0.5")).Amount(), Decimal(-3));
    value.Multiply(D("0.5"));
    EXPECT_EQ(value.Amount().ToText(), "3.5");
    CurrencyValue tenth(CurrencyType::Silver, 30);
    tenth.Multiply(Decimal(0.1));
    EXPECT_EQ(tenth.Amount(), Decimal(3));
    tenth.SetAmount(D("0.1"));
    tenth.ChangeAmount(D("0.2"));
    // Binary floating point would miss 0.3 here.
    EXPECT_EQ(tenth.Amount(), D("0.3"));

    CurrencyValue gold(*Json::Parse(R"({"currency": "GOLD", "value": 250.10})"));
    // The currency's name is matched without regard to case, and the amount keeps its trailing
    // zero.
    EXPECT_EQ(gold.Name(), "Gold: 250.10");
    gold.SetStringCurrency("EUR");
    EXPECT_EQ(gold.StringCurrency(), "EUR");
    // A copy takes its text from the currency type, so the text set by hand isn't carried over.
    EXPECT_EQ(gold.Clone()->StringCurrency(), "Gold");
}

TEST(Currency, ABalanceGoesByItsIndex)
{
    Currency balance;
    balance.Add(CurrencyType::Silver, 5);
    balance.Add(CurrencyType::Silver, 7);
    balance.Add(CurrencyType::Gold, 10);
    CurrencyValue price(CurrencyType::Gold, 5);
    // The answer is no until Gold() has been read once, although 10 is there. Decals behave
    // likewise, even for a price of 0.
    EXPECT_FALSE(balance.HasEnough(price));
    EXPECT_EQ(balance.Gold(), 10);
    EXPECT_TRUE(balance.HasEnough(price));
    // The second amount of silver counts, not the sum of both.
    EXPECT_EQ(balance.Silver(), 7);
    CurrencyValue nothing(CurrencyType::Decals, 0);
    EXPECT_FALSE(balance.HasEnough(nothing));
    EXPECT_EQ(balance.Decals(), 0);
    EXPECT_TRUE(balance.HasEnough(nothing));
    EXPECT_EQ(balance.Count(), 3);
    balance.Item(CurrencyType::Silver).SetAmount(D("99.99"));
    EXPECT_EQ(balance.Silver(), 99);
    EXPECT_EQ(balance.Clone()->Silver(), 99);
}

TEST(Extract, FieldsOfAnswers)
{
    const Json answer =
        *Json::Parse(R"({"a": 2.5, "b": 3.5, "c": "12", "d": "x", "e": null, "f": 3000000000, "g": "TRUE",
        "h": "gold", "i": 99, "j": [1], "k": 5})");
    // Halves go to the even neighbour, 2.5 to 2 and 3.5 to 4. Text with a number is accepted.
    // Other text, null, a number too large for int and a missing key give the default.
    const std::pair<const char*, int> whole[] = {
        {"a", 2}, {"b", 4}, {"c", 12}, {"d", 7}, {"e", 7}, {"f", 7}, {"none", 7}};
    for (auto [key, value] : whole)
        EXPECT_EQ(ExtractOrDefault(answer, key, 7), value) << key;
    EXPECT_EQ(ExtractOrDefault(answer, "f", int64_t(0)), 3000000000);
    EXPECT_TRUE(ExtractOrDefault(answer, "g", false));
    EXPECT_EQ(ExtractOrDefault(answer, "h", CurrencyType::None), CurrencyType::Gold);
    // A number becomes the enum value as it is, while a text that names no currency gives the
    // default.
    EXPECT_EQ(int(ExtractOrDefault(answer, "i", CurrencyType::None)), 99);
    EXPECT_EQ(ExtractOrDefault(answer, "d", CurrencyType::Exp), CurrencyType::Exp);
    EXPECT_EQ(ExtractOrDefault(answer, "j", "none"), "none");
    EXPECT_EQ(ExtractOrDefault(answer, "k", "none"), "5");
    int unread = 1;
    // The last argument decides whether a value that is present but unreadable counts as a
    // failure.
    EXPECT_TRUE(Extract(answer, "d", unread, false));
    EXPECT_FALSE(Extract(answer, "d", unread, true));
    EXPECT_FALSE(Extract(Json(), "d", unread, false));
}
}
