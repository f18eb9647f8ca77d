/*
 * Checks how the clan classes read JSON that is partly malformed, and what they derive from it.
 * The tests feed literal JSON into a clan, its settings or the league standings, then compare
 * names, sizes and sums. Bad entries are expected to be skipped while their neighbours stay. The
 * last test writes a resource and restarts the engine to see which objects a visual state switches
 * on and off.
 */
#include "engine/base/text/Json.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/clans/windows/items/ClanStateVisualizer.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/ClanSettings.h"
#include "game/interfaces/clans/Clans.h"
#include "game/interfaces/clans/IUIClanMember.h"
#include "game/interfaces/clans/IUIClansLeague.h"
#include "game/ui/framework/parts/ClanVisualState.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
class ClanModelTest : public EngineTest
{
protected:
    void SetUp() override { Start(); }

    static Json Parsed(const std::string& text) { return Json::Parse(text).value(); }
    static Ref<Clan> ClanOf(const std::string& text) { return Clan::Create(JsonPrefs(Parsed(text))); }
    // Puts a space after every name, so "A C D " ends in one and an empty list gives an empty
    // string. It works for any list whose entries point to something with a Name.
    template<class List> static std::string NamesOf(const List& list)
    {
        std::string names;
        for (const auto& entry : list)
            names += entry->Name() + " ";
        return names;
    }
};
}

TEST_F(ClanModelTest, EntriesThatAreNoObjectsAreSkipped)
{
    const Ref<Clan> clan = ClanOf(R"({
        "members": [{ "nickName": "A", "fee": 10 }, "B", { "nickName": "C", "fee": 30 }, { "nickName": "D", "fee": 10 }],
        "contributions": [7, { "nickName": "A", "time": 5 }] })");
    EXPECT_EQ(NamesOf(clan->Members()), "A C D ");
    // Fees are sorted from high to low, 30 before 10, and the equal fees of A and D keep the order
    // of the members.
    EXPECT_EQ(NamesOf(clan->Fees()), "C A D ");
    EXPECT_EQ(clan->Contributions().size(), 1u);

    const ClanSettings settings(Parsed(R"({ "places": [{ "places": 5 }, 6, { "places": 7 }] })"));
    ASSERT_EQ(settings.Places.size(), 2u);
    EXPECT_EQ(settings.Places[1].Places, 7);
}

TEST_F(ClanModelTest, AnUpkeepTotalOfZeroFollowsFromThePriceOfOnePlace)
{
    const Ref<Clan> clan =
        ClanOf(R"({ "maxMembersCount": 25, "maintenancePriceTotal": { "currency": "Silver", "value": 0 },
        "maintenancePricePerSlot": { "currency": "silver", "value": 30 } })");
    // 25 places at 30 each make 750. The price per place spells its currency in lower case, yet
    // the total reports "Silver".
    EXPECT_EQ(clan->MaintenancePriceTotal()->ToString(), "Silver: 750");
    // No premium price is given, so no total may be made up for it.
    EXPECT_FALSE(clan->MaintenancePriceTotalPremium());
}

TEST_F(ClanModelTest, StandingsFillTheLeaguesThatTheyName)
{
    Clans clans;
    // Neither "3", whose value is a string, nor "5", whose id is 4, yields a league, which leaves
    // two. In the first league the 3 among the places is dropped, leaving one award.
    clans.SetAwards(Parsed(R"({ "1": { "id": 1, "places": [{ "price": { "currency": "Gold", "value": 9 } }, 3] },
        "2": { "id": 2 }, "3": "broken", "5": { "id": 4 } })"));
    ASSERT_EQ(clans.LeaguesCurrent().size(), 2u);
    EXPECT_EQ(clans.LeaguesCurrent()[0]->Awards().size(), 1u);

    // One Clans object takes all the answers, so the steps build on each other. Without a
    // "current" list the first leaves everything empty, even last week's. The second skips the
    // unknown league 3 and finds the second league by the name "Gold". In the third, a result of 0
    // keeps B and C, and the id "1" works as text.
    const std::pair<const char*, const char*> steps[] = {// an answer, then this week's two leagues and last week's
        {R"({ "previous": [{ "leagueId": 1, "result": [{ "name": "A" }] }] })", "||"},
        {R"({ "current": [5, { "leagueId": 3, "result": [{ "name": "X" }] },
              { "leagueId": "Gold", "result": [{ "name": "B" }, "junk", { "name": "C" }] }] })",
            "|B C |"},
        {R"({ "current": [{ "leagueId": 2, "result": 0 }, { "leagueId": "1", "result": [{ "name": "D" }] }],
              "previous": [{ "leagueId": 1, "result": [{ "name": "A" }] }] })",
            "D |B C |A "}};
    for (const auto& [answer, expected] : steps)
    {
        clans.SetLeagueData(Parsed(answer));
        EXPECT_EQ(NamesOf(clans.LeaguesCurrent()[0]->Places()) + "|" + NamesOf(clans.LeaguesCurrent()[1]->Places()) +
                "|" + NamesOf(clans.LeaguesPrevious()[0]->Places()),
            expected);
    }
}

TEST_F(ClanModelTest, TheVisualizerShowsWhatBelongsToAllFlagsOfAnEntry)
{
    // Own starts inactive and Both active, so each has to change for the test to pass.
    Write("resources/Badge.object.json", R"({
        "ClanStateVisualizer": { "states": [{ "states": ["Self"], "gameObjectsToSetActive": ["Own"] },
          { "states": ["Self", "None"], "gameObjectsToSetActive": ["Both"] }] },
        "children": [{ "name": "Own", "active": false }, { "name": "Both" }] })");
    // SetUp has already started the engine, so it is started anew with the file in place.
    Stop();
    Start();
    Ref<SceneObject> badge = Services::Project().Create("Badge");
    badge->Get<ClanStateVisualizer>()->SetState(ClanVisualState::Self);
    EXPECT_TRUE(badge->Find("Own")->IsActive());
    // The second entry lists None besides Self, so Self alone does not meet it and its object is
    // switched off.
    EXPECT_FALSE(badge->Find("Both")->IsActive());
}
