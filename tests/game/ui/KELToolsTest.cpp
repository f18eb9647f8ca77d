/*
 * Checks the helpers of KELTools for numbers, times, texts, enumerations and collections, mostly
 * with tables of input and expected text, and KELMeasure along with them. Most tests need no
 * engine. Those for the ray cast and for random choice start one with Start before the first call.
 */
#include "game/interfaces/ui/KELTools.h"
#include "engine/base/maths/Decimal.h"
#include "engine/physics/Physics.h"
#include "engine/render/Screen.h"
#include "engine/scene/inject/Services.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELKeys.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELViewType.h"
#include "game/ui/framework/core/KELMeasure.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
TEST(KELToolsTest, ShowsAmountsInGroupsOrThousands)
{
    struct Case
    {
        int64_t amount;
        const char *whole, *isShort;
    };
    // The short form cuts instead of rounding and drops a zero: 1999 gives 1.9k and 1050 gives 1k.
    // It begins at 1000 on either side of zero, so -123 stays whole.
    for (const Case& c :
        {Case{0, "0", "0"}, {999, "999", "999"}, {1000, "1 000", "1k"}, {1050, "1 050", "1k"}, {1999, "1 999", "1.9k"},
            {123456789, "123 456 789", "123456.7k"}, {-123, "-123", "-123"}, {-1234, "-1 234", "-1.2k"}})
    {
        EXPECT_EQ(KELTools::CurrencyFormat(c.amount), c.whole);
        EXPECT_EQ(KELTools::CurrencyFormat(c.amount, true), c.isShort);
    }
    EXPECT_EQ(KELTools::CurrencyFormat(*Decimal::Parse("1500.99")), "1 500");
    EXPECT_EQ(KELTools::ToDottedString(123456789), "123.456.789");
    // Groups are counted in letters, not bytes: four Cyrillic letters split into one and three.
    EXPECT_EQ(KELTools::InsertSeparator("цена", "-"), "ц-ена");
}

TEST(KELToolsTest, TellsTheTimeInWords)
{
    struct Case
    {
        int seconds, periods;
        const char* text;
    };
    // The number of periods limits the units shown: 90061 s is 1 day, 1 hour, 1 minute and 1
    // second, and 2 periods keep the day and the hour. With 3 periods an hour is followed by its
    // zero minutes and seconds, while with 5 the zero minutes of 3605 s are left out.
    for (const Case& c :
        {Case{0, 4, "00 UI_Seconds"}, {0, 1, ""}, {-1, 4, "<0"}, {86400, 1, "1 UI_Day_1"},
            {90061, 2, "1 UI_Day_1 01 UI_Hours"}, {3661, 2, "01 UI_Hours 01 UI_Minutes"}, {5, 2, "05 UI_Seconds"},
            {3600, 3, "01 UI_Hours 00 UI_Minutes 00 UI_Seconds"}, {3605, 5, "01 UI_Hours 05 UI_Seconds"}, {100, 6, ""}})
        EXPECT_EQ(KELTools::GetTimeString(c.seconds, {.periodsCount = c.periods}), c.text)
            << c.seconds << ", " << c.periods;
    // 125 s is 2 minutes and 5 seconds. The names are untranslated keys here, so their first
    // letter is U for both.
    EXPECT_EQ(KELTools::GetTimeString(125, {.shortening = true, .dots = true}), "02 U. 05 U.");
    EXPECT_EQ(KELTools::GetTimeString(100, {.secondsOnly = true}), "100 UI_Seconds");

    // Hours and days appear only once they are reached, and days have no leading zero.
    for (auto [seconds, text] : {std::pair{0, "00"}, {60, "01:00"}, {3600, "01:00:00"}, {86400, "1:00:00:00"}})
        EXPECT_EQ(KELTools::GetDigitTimeString(seconds), text);
    // Two parts of 1:01:01:01 are kept, together with the colon after them.
    EXPECT_EQ(KELTools::GetDigitTimeString(90061, 2), "1:01:");

    std::string forms;
    // The last character of the key is the plural form. 1, 21, 101 and 121 take form 1, while 11
    // and 111 take form 3 like 5; 2, 4 and 22 take form 2, but 12 doesn't.
    for (int days : {0, 1, 2, 4, 5, 11, 12, 21, 22, 100, 101, 111, 114, 121})
        forms += KELTools::GetLocatizedDays(days, false, true).back();
    EXPECT_EQ(forms, "31223331231331");
}

TEST(KELToolsTest, ColoursNumbersOutsideOfTags)
{
    // The 20 inside the tag stays as it is, or the tag would break. A point or a comma belongs to
    // the number.
    EXPECT_EQ(KELTools::ColorText("1.5x, <size=20>1,500", Colour::Red),
        "<color=#ff0000>1.5</color>x, <size=20><color=#ff0000>1,500</color>");
    EXPECT_EQ(KELTools::ColorToBracketCode(Colour::Red), "[ff0000]");
}

TEST(KELToolsTest, FindsItsWayThroughNumbersAndLists)
{
    EXPECT_EQ(KELTools::GetRomanNumber(13), "XIII");
    // 13 is the last number that is known; beyond it the text is empty.
    EXPECT_EQ(KELTools::GetRomanNumber(14), "");
    // Two items of 40 with a gap of 10 take 90, from -45 to 45, so the centre of the first is at
    // -45 + 20 = -25.
    EXPECT_EQ(KELTools::GetCenteredItemsPosition(2, 0, 40, 10), -25);
    EXPECT_EQ(KELTools::Value10Degree(100), 1);
    EXPECT_EQ(KELTools::Value10Degree(101), 2);
    // Halves go to the even number, so 2.5 becomes 2 and not 3.
    EXPECT_EQ(KELTools::Round(Vec2{2.5f, -2.5f}), Vec2({2, -2}));
    EXPECT_EQ(KELTools::SubList(std::vector{1, 2, 3, 4, 5}, 3), std::vector({4, 5}));
    // A count that reaches past the end is cut to what is there.
    EXPECT_EQ(KELTools::SubList(std::vector{1, 2, 3}, 1, 9), std::vector({2, 3}));
    // A step back from the first key comes round to the other end.
    EXPECT_EQ(KELTools::EnumMath<KELKeys>(0, -1), KELKeys::Right);
    EXPECT_EQ(KELTools::EnumMath<KELKeys>(5, 3), KELKeys::Esc);
    EXPECT_EQ(KELTools::GetInverseViewEvent(KELViewEvent::Close), KELViewEvent::Open);
    // An event without an opposite is returned unchanged.
    EXPECT_EQ(KELTools::GetInverseViewEvent(KELViewEvent::Click), KELViewEvent::Click);
    EXPECT_EQ(KELTools::GetInverseAnimationEvent(KELAnimationEvent::MouseIn), KELAnimationEvent::MouseOut);
}

TEST(KELToolsTest, MergesAndCompletesCollections)
{
    OrderedMap<std::string, int> map, added;
    map.Set("a", 1);
    added.Set("b", 2);
    added.Set("a", 3);
    KELTools::MergeDict(map, added);
    // The keys are written first, then the values. The value of a is replaced without moving it,
    // and b is appended.
    EXPECT_EQ(KELTools::ToStringF(map), "a b 3 2 ");

    std::vector types{KELViewType::Item};
    // Missing values are added behind those already there, so Item keeps its first place.
    EXPECT_EQ(KELTools::AddEnumValues(types), std::vector({KELViewType::Item, KELViewType::Root, KELViewType::Window}));
    EXPECT_EQ(KELTools::GetKELParamsList({4, 5}).at(1)->Int(), 5);
}

TEST(KELMeasureTest, TellsOfChangesWithinItsLimits)
{
    auto measure = New<KELMeasure>(0.f, 10.f, 9.f, "fuel");
    std::vector<int> told;
    measure->OnChanged.Add(&*measure, [&](int difference) { told.push_back(difference); });
    *measure += 5;
    *measure += 1;
    *measure -= 4;
    EXPECT_EQ(measure->current, 6);
    // The first step reaches the limit of 10. The next can't change anything and isn't told, and
    // the last goes from 10 to 6.
    EXPECT_EQ(told, std::vector({5, -4}));
}

class KELToolsSceneTest : public EngineTest
{
};

TEST_F(KELToolsSceneTest, RayCastHitFindsTheObjectAtAScreenPoint)
{
    Write("resources/Scene.object.json", R"({ "children": [
        { "name": "Camera", "Camera": { "far": 50 } },
        { "name": "Box", "position": [0, 0, 100], "BoxShape": { "size": [2, 2, 2] } }] })");
    Start();
    Screen::SetSize({800, 600});
    SceneObject& box = *Services::Active().Create("Scene")->Find("Box");
    Frame();
    // The box is 100 away and the camera sees only 50 far, but the middle of the screen still has
    // to hit it.
    EXPECT_TRUE(KELTools::RayCastHit({400, 300}, box)) << "also beyond the camera's far plane";
    EXPECT_FALSE(KELTools::RayCastHit({10, 10}, box));
    EXPECT_FALSE(KELTools::RayCastHit({10, 10}).What);
}

class KELToolsChanceTest : public EngineTest
{
};

TEST_F(KELToolsChanceTest, PicksWithinTheAskedRange)
{
    Start();
    std::vector<int> list{1, 2, 2, 3};
    for (int i = 0; i < 200; ++i)
    {
        int drawn = KELTools::GetRandom(3, 5);
        EXPECT_TRUE(drawn == 3 || drawn == 4);
        // The end is excluded, so only the places 1 and 2 can be drawn, and both hold a 2.
        EXPECT_EQ(KELTools::GetAtRandom(list, 1, 3), 2);
        EXPECT_LT(std::abs(KELTools::GetRandomF(2, true)), 2);
    }
    // An empty range gives its lower bound.
    EXPECT_EQ(KELTools::GetRandom(5, 5), 5);
    // A start behind the last item gives the default value of the type.
    EXPECT_EQ(KELTools::GetAtRandom(list, 4), 0);
    // With true the drawn item is also removed. Whichever 2 it was, the list left over is the
    // same.
    EXPECT_EQ(KELTools::GetAtRandom(list, 1, 3, true), 2);
    EXPECT_EQ(list, std::vector({1, 2, 3}));
}
}
