/*
 * Checks that bot names are dealt out in a repeating cycle, without names of present players, and
 * that bad entries or an absent section are survived.
 */
#include "game/interfaces/bots/BotNames.h"
#include "game/core/json/JsonPrefs.h"
#include "tests/EngineTest.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakePlayerListInfo.h"
#include "tests/fakes/FakeUIPlayer.h"

using namespace engine;
using namespace KV;

TEST_F(EngineTest, BotNamesComeInTurn)
{
    Ref<FakeMainData> mainData = New<FakeMainData>();
    Ref<FakePlayerListInfo> players = New<FakePlayerListInfo>();
    mainData->playerListInfo = players;
    BotNames three(*JsonPrefs::Parse(R"({"bots": {"names": [{"name": "A", "countryCode": "RU"},
        {"name": "B", "countryCode": "us"}, {"name": "C", "countryCode": "us"}]}})"),
        *mainData);
    std::string first;
    std::string second;
    for (int i = 0; i < 3; ++i)
        first += three.GetName(true).Name;
    for (int i = 0; i < 3; ++i)
        second += three.GetName(true).Name;
    // Three draws go once round the list, so the second round must repeat the first. Only the set
    // of names is fixed, not which comes first, hence the sorting.
    EXPECT_EQ(first, second);
    std::ranges::sort(first);
    EXPECT_EQ(first, "ABC");

    Ref<FakeUIPlayer> namesake = New<FakeUIPlayer>();
    namesake->name = "B#17";   // shown as "B"
    players->playersData = {namesake};
    for (int i = 0; i < 3; ++i)
        EXPECT_NE(three.GetName(true).Name, "B");

    Expect("Error while parsing separate bot name");
    // B has no country code and is dropped with one log line, while A stays usable and its "RU"
    // comes out in lower case.
    BotNames cut(
        *JsonPrefs::Parse(R"({"bots": {"names": [{"name": "A", "countryCode": "RU"}, {"name": "B"}]}})"), *mainData);
    EXPECT_EQ(cut.GetName(true).Country, "ru");
    Expect("There is no 'bots' section in parsed data");
    EXPECT_EQ(BotNames(JsonPrefs(), *mainData).GetName(true).Name, "");
}
