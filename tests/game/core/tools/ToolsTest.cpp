#include "game/core/tools/HelpTools.h"
#include "game/core/tools/Interface.h"
#include "game/core/tools/ListInt.h"
#include "game/core/tools/MiscTools.h"

using namespace engine;
using namespace KV;

namespace
{
TEST(MiscTools, PricesRoundToSteps)
{
    const std::tuple<const char*, int, int> cases[] = {
        {"1234.9", 100, 1200}, {"1250", 100, 1200}, {"1251", 100, 1300}, {"-1260", 100, -1200}, {"7", 5, 5}};
    for (auto [value, step, rounded] : cases)
        EXPECT_EQ(MiscTools::Round(*Decimal::Parse(value), step), rounded) << value;
}

TEST(MiscTools, WeightsDecide)
{
    for (int i = 0; i < 50; ++i)
    {
        EXPECT_EQ(MiscTools::GetRandomIndex({0, 5, 0}), 1);
        EXPECT_EQ(MiscTools::GetRandomIndex({0, 0}), 0);
        EXPECT_EQ(MiscTools::GetRandomFromSeveral<char>({0, 0, 0}, {'a', 'b', 'c'}, 1)[0], 'c');
        EXPECT_EQ(MiscTools::GetRandomFromSeveral<char>({3, 0}, {'a', 'b'}, 1)[0], 'a');
    }
    int first = 0;
    for (int i = 0; i < 1000; ++i)
        first += MiscTools::GetRandomIndex({1, 1}) == 0;
    EXPECT_NEAR(first, 500, 100);
}

TEST(HelpTools, AxesAndAngles)
{
    EXPECT_EQ(HelpTools::ApplySensitivity(0.3f, 0.5f), 0.3f);
    EXPECT_NEAR(HelpTools::ApplySensitivity(0.5f, 0), 0.125f, 1e-6f);
    EXPECT_NEAR(HelpTools::ApplySensitivity(-0.5f, 1), -0.814f, 0.001f);
    EXPECT_NEAR(HelpTools::ApplySensitivity(1, 1), 0.981f, 0.001f);
    EXPECT_EQ(HelpTools::ClampAngle(350, -30, 30), 350);
    EXPECT_EQ(HelpTools::ClampAngle(100, -30, 30), 30);
}

TEST(ListInt, PacksSmallNumbers)
{
    AETools::ListInt list(4);
    for (int value : {1, 2, 3})
        list.Add(value);
    EXPECT_EQ(list.Serialize(), -3295);
    AETools::ListInt read(4, -3295);
    EXPECT_EQ(std::vector<int>(read.begin(), read.end()), (std::vector{1, 2, 3}));
    EXPECT_EQ(AETools::ListInt(32, -1).Count(), 0);
    EXPECT_EQ(AETools::ListInt(32, 5)[0], 5);
    AETools::ListInt wide(16);
    for (int value : {1, 2, 3})
        wide.Add(value);
    EXPECT_EQ(wide.Count(), 2);
}

TEST(Interface, FollowsTheGameWithoutItsStore)
{
    EXPECT_EQ(ClearGameFlags(Game::DustlineAmazon), Game::Dustline);
    EXPECT_EQ(ToInterface(Game::HullstormAmazon), Interface::Hullstorm);
    EXPECT_EQ(ToInterface(Game::Undefined), Interface::Undefined);
}
}
