/*
 * Tests the building blocks under the pages: switches that show and hide objects, objects that
 * follow a player's flags, rich text tags, and a dictionary whose tables have prime sizes.
 * PartsTest describes its objects in JSON, which is written before Start and created after it, and
 * then reads the result through Active. The remaining tests work on plain values and need no
 * scene.
 */
#include "engine/scene/inject/Services.h"
#include "game/ui/framework/parts/KELDictionary.h"
#include "game/ui/framework/parts/PanelSwitch.h"
#include "game/ui/framework/parts/PlayerStateVisualizer.h"
#include "game/ui/framework/parts/RichText.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

class PartsTest : public EngineTest
{
protected:
    // Joins the names of those objects that are active, in the order given: "ab" for a, b, c means
    // that c is hidden. Each name must exist below root, since the found object is used without a
    // check.
    std::string Active(std::initializer_list<const char*> names)
    {
        std::string active;
        for (const char* name : names)
            if (root->Find(name)->IsActive())
                active += name;
        return active;
    }
    Ref<SceneObject> root;
};

TEST_F(PartsTest, PanelsFollowOneAnother)
{
    // Index 1 opens B at the start, which hides b. Each panel hides the object with its own
    // letter, so the missing letter tells which panel is open.
    Write("resources/Panels.object.json", R"({ "PanelSwitch": { "initialPanelIndex": 1, "panels": [
        { "key": "A", "hideOnOpen": ["a"] }, { "key": "B", "hideOnOpen": ["b"] }, { "key": "C", "hideOnOpen": ["c"] }] },
        "children": [{ "name": "a" }, { "name": "b" }, { "name": "c" }] })");
    Start();
    root = Services::Active().Create("Panels");
    Ref<PanelSwitch> panels = root->Get<PanelSwitch>();
    std::string told;
    panels->OnPanelChanged().Add(
        &*root, [&](int place, std::string key) { told += key + std::to_string(place) + " "; });
    // The first step goes from B to C. C is the last, so the second step changes nothing and does
    // not go round to A.
    panels->ButtonNextClicked();
    panels->ButtonNextClicked();
    EXPECT_EQ(Active({"a", "b", "c"}), "ab");
    panels->Hide("A");
    // Hiding the open panel C falls back to B. B is told with place 0, because A is hidden too and
    // no longer counts.
    panels->Hide("C");
    EXPECT_EQ(Active({"a", "b", "c"}), "ac");
    // A hidden panel cannot be opened, so nothing is added to told.
    panels->SwitchTo("A");
    EXPECT_EQ(told, "C2 B0 ");
}

TEST_F(PartsTest, AnAdvancedPanelStaysHiddenWhileEitherSwitchHidesIt)
{
    // Two switches act on a: Inner directly, and Outer through the advanced panel of Inner.
    Write("resources/Switches.object.json", R"({ "children": [
        { "name": "Outer", "PanelSwitch": { "panels": [{ "key": "show" }, { "key": "hide", "hideAdvancedPanelsOnOpen": ["Inner"] }] } },
        { "name": "Inner", "PanelSwitch": { "advancedPanel": { "panel": "a" },
            "panels": [{ "key": "show" }, { "key": "hide", "hideOnOpen": ["a"] }] } },
        { "name": "a" }] })");
    Start();
    root = Services::Active().Create("Switches");
    // Each step holds the switch, the key and what is active afterwards. In the third step Inner
    // asks for show but Outer still hides, and in the fifth it is the other way round. The object
    // appears only in the sixth, when both are at show.
    const std::tuple<const char*, const char*, const char*> steps[] = {{"Outer", "hide", ""}, {"Inner", "hide", ""},
        {"Inner", "show", ""}, {"Inner", "hide", ""}, {"Outer", "show", ""}, {"Inner", "show", "a"},
        {"Outer", "hide", ""}, {"Outer", "show", "a"}};
    for (const auto& [name, key, active] : steps)
    {
        root->Find(name)->Get<PanelSwitch>()->SwitchTo(key);
        EXPECT_EQ(Active({"a"}), active) << name << " " << key;
    }
}

TEST_F(PartsTest, ObjectsFollowFlags)
{
    // The entry for a lists two flags, the one for b lists none, and the one for c lists a flag
    // that the test never sets.
    Write("resources/Player.object.json", R"({ "PlayerStateVisualizer": { "states": [
        { "states": ["Online", "Vip"], "gameObjectsToSetActive": ["a"] }, { "gameObjectsToSetActive": ["b"] },
        { "states": ["Offline"], "gameObjectsToSetActive": ["c"] }] },
        "children": [{ "name": "a" }, { "name": "b" }, { "name": "c" }] })");
    Start();
    root = Services::Active().Create("Player");
    Ref<PlayerStateVisualizer> player = root->Get<PlayerStateVisualizer>();
    player->SetState(PlayerVisualState(int(PlayerVisualState::Online) | int(PlayerVisualState::Vip)));
    EXPECT_EQ(Active({"a", "b", "c"}), "ab");
    // Without Vip the object a goes off, so an entry needs all of its flags and not just one. The
    // entry without flags stays on.
    player->SetState(PlayerVisualState::Online);
    EXPECT_EQ(Active({"a", "b", "c"}), "b");
}

TEST(RichTextTest, WrapsFromTheInsideOut)
{
    // The nesting is fixed and does not follow the input: colour is innermost, then size, then the
    // styles in their listed order, although size was given last. The case of a key does not
    // matter, and "odd", which has no value, is skipped.
    EXPECT_EQ(RichText::RichString("x", "Color:yellow;style:b,i;size:40;odd"),
        "<i><b><size=40><color=yellow>x</color></size></b></i>");
    EXPECT_EQ(RichText::RichString("x", ""), "x");
}

TEST(KELDictionaryTest, KeepsItsOrderAndItsSizes)
{
    KELDictionary<std::string, int> map;
    std::vector<int> sizes;
    for (int i = 0; i < 40; ++i)
    {
        map.Add(std::to_string(i), i);
        // Notes the capacity only when it changes. Each growth at least doubles the table and ends
        // on a prime, from 3 to 7, 17 and 37, and 40 entries are enough to outgrow 37.
        if (sizes.empty() || sizes.back() != map.Capacity())
            sizes.push_back(map.Capacity());
    }
    EXPECT_EQ(sizes, std::vector({3, 7, 17, 37, 89}));

    KELDictionary<std::string, int> few;
    for (const char* key : {"a", "b", "c"})
        few.Add(key, 1);
    few.Remove("a");
    EXPECT_EQ(few.Keys(), std::vector<std::string>({"b", "c"}));
    // The new entry takes the place that "a" left free. Keys are listed by place and not by age,
    // so d comes first.
    few.Add("d", 2);
    EXPECT_EQ(few.Keys(), std::vector<std::string>({"d", "b", "c"}));
    EXPECT_EQ(few.Get("x", 7), 7);
    // Add refuses a key that exists, while Set below replaces its value.
    EXPECT_THROW(few.Add("d", 3), std::invalid_argument);

    auto walk = few.GetEnumerator();
    EXPECT_TRUE(walk.MoveNext());
    // Replacing a value counts as a change too, so the walk that has begun must stop with an
    // exception.
    few.Set("d", 3);
    EXPECT_THROW(walk.MoveNext(), std::logic_error);

    FieldList fields;
    // Fields serves both directions: a list made without a source collects the entries, and one
    // made from a source reads them back.
    few.Fields(fields);
    Json written = std::move(fields.Written());
    FieldContext context("test");
    FieldSource source(written, context, "map");
    FieldList reading(source);
    KELDictionary<std::string, int> read;
    read.Fields(reading);
    EXPECT_EQ(read["d"], 3);
    EXPECT_EQ(read.Count(), 3);
}

TEST(KELDictionaryTest, CopiesItsLiveEntries)
{
    using Dictionary = KELDictionary<std::string, int>;
    Dictionary map(std::map<std::string, int>{{"a", 1}, {"b", 2}, {"c", 3}});
    // A pair is removed by its key alone: the stored value is 2, not 9. Contains does compare the
    // value, so {"a", 2} is not found.
    EXPECT_TRUE(map.Remove(Dictionary::Pair{"b", 9}));
    EXPECT_FALSE(map.ContainsValue(2));
    EXPECT_FALSE(map.Contains({"a", 2}));
    EXPECT_EQ(map.AsDictionary(), (std::unordered_map<std::string, int>{{"a", 1}, {"c", 3}}));

    std::vector<Dictionary::Pair> array(3);
    // Starts at index 1, leaves element 0 as it was and skips the gap of b. Starting at 2, the two
    // entries would need four elements, so that call throws.
    map.CopyTo(array, 1);
    EXPECT_EQ(array, (std::vector<Dictionary::Pair>{{}, {"a", 1}, {"c", 3}}));
    EXPECT_THROW(map.CopyTo(array, 2), std::invalid_argument);

    map.Clear();
    map.Add({"d", 4});
    EXPECT_EQ(map.Values(), std::vector{4});
    // Reading an absent key throws, unlike std::map, whose operator would insert it.
    EXPECT_THROW(map["a"], std::out_of_range);
}

TEST(PrimeHelperTest, GivesSizesOfTables)
{
    EXPECT_EQ(PrimeHelper::GetPrime(0), 3);
    // 9 and 10 are not prime, so the first fitting size from 8 upward is 11.
    EXPECT_EQ(PrimeHelper::GetPrime(8), 11);
    EXPECT_EQ(PrimeHelper::GetPrime(7199370), 7199371);
    EXPECT_THROW(PrimeHelper::GetPrime(-1), std::invalid_argument);
}
