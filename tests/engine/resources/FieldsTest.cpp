/*
 * Writes small JSON files, loads them and compares the objects they become, along with the log
 * lines or exceptions for files that are wrong. Paint covers assets, Switch covers components with
 * events and references, and Move is a record nested in both. Their Fields methods tie JSON names
 * to members, and the members are filled through them. Expected log lines are announced before the
 * call that causes them.
 */
#include "engine/resources/Fields.h"
#include "engine/base/maths/Curve.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
// The values are separate bits, so a JSON list of names can be combined in one Shade: ["Light",
// "Deep"] gives 1 + 4 = 5.
ENGINE_ENUM(Shade, Light = 1, Dark = 2, Deep = 4)

struct Move
{
    // Names the field that identifies a record when JSON gives the list as an object: "Close": {
    // "time": 5 } changes the record called Close, and an unknown key such as "Kill" adds one.
    static constexpr const char* KeyField = "name";

    std::string name;
    float time = 1;
    std::vector<int> values;

    void Fields(FieldList& fields) { fields("name", name)("time", time)("values", values); }
};

class Paint final : public Asset
{
public:
    void Fields(FieldList& fields) override
    {
        fields("shade", shade)("shades", shades)("place", place)("colour", colour)("curve", curve)("moves", moves)(
            "other", other)("others", others)("byShade", byShade)("layers", layers)("limit", limit);
    }
    void StepLoad() override { ++loads; }

    Shade shade = Shade::Light;
    Shade shades = Shade::Light;
    // A start value unlike zero shows whether a read touched it: [1, 2] gives (1, 2, 0), while a
    // refused value leaves (9, 9, 9).
    Vec3 place{9, 9, 9};
    Colour colour;
    Curve curve;
    std::vector<Move> moves;
    Ref<Paint> other;
    std::vector<Ref<Paint>> others;
    OrderedMap<Shade, float> byShade;
    LayerMask layers;
    std::optional<int> limit;
    int loads = 0;
};
ENGINE_CLASS(Paint)

class Switch : public Component
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        // The setter doubles what it gets, so a size of 3 that ends as 6 went through it exactly
        // once.
        fields("turned", turned)("target", target)("moves", moves)(
            "size", [this] { return size; }, [this](int value) { size = value * 2; });
        fields("named", named);
        // Events name these in JSON as "Switch.Count" or "Switch.Add". Count ignores the event's
        // argument and Add takes it, so counted tells which of them ran.
        fields.Operation("Count", this, &Switch::Count).Operation("Add", this, &Switch::Add);
    }
    void Count() { ++counted; }
    void Add(int value) { counted += value; }

    Action<int> turned;
    Ref<SceneObject> target;
    OrderedMap<std::string, Ref<SceneObject>> named;
    std::vector<Move> moves;
    int size = 1;
    int counted = 0;
};
ENGINE_CLASS(Switch)

class FieldsTest : public EngineTest
{
protected:
    FieldsTest()
    {
        // Layers are numbered by their place in this list, so Player is 2 and its mask 1 << 2 = 4.
        // The palette lets a colour be given as "sand".
        Write("project.json", R"({ "layers": ["Default", "Terrain", "Player"], "palette": { "sand": "#FF8000" } })");
    }
};

constexpr const char* whole = R"({ "Paint": { "shade": "Dark", "shades": ["Light", "Deep"], "place": [1, 2],
    "colour": "sand", "curve": [[0, 1], [2, 3]], "moves": [{ "name": "a", "values": [1, 2] }], "other": "./Plain",
    "others": "Paints/*", "byShade": { "Deep": 2.5, "Light": 1 }, "layers": ["Player"], "limit": 4 } })";

TEST_F(FieldsTest, EveryKindIsReadAndACopyHoldsTheSame)
{
    Write("resources/Paints/Whole.asset.json", whole);
    Write("resources/Paints/Plain.asset.json", R"({ "Paint": {} })");
    Start();
    Ref<Paint> paint = Resources::Load<Paint>("Paints/Whole");
    ASSERT_TRUE(paint);
    for (const Ref<Paint>& one : {paint, Resources::Copy(paint)})
    {
        EXPECT_EQ(one->AssetName, "Whole");
        EXPECT_EQ(one->loads, 1);
        EXPECT_EQ(one->shade, Shade::Dark);
        EXPECT_EQ(int(one->shades), 5);
        EXPECT_EQ(one->place, (Vec3{1, 2, 0}));
        // Green of #FF8000 is 128 / 255, about 0.502.
        EXPECT_NEAR(one->colour.g, 0.5f, 0.01f);
        EXPECT_EQ(one->curve.At(1), 2);
        EXPECT_EQ(one->moves.at(0).values, (std::vector{1, 2}));
        EXPECT_EQ(one->moves[0].time, 1);
        EXPECT_EQ(one->other, Resources::Load<Paint>("Paints/Plain"));
        EXPECT_EQ(one->others.size(), 2u);
        // The order of the file is kept, though Deep has the larger value.
        EXPECT_EQ(one->byShade.Keys(), (std::vector{Shade::Deep, Shade::Light}));
        EXPECT_EQ(one->layers, LayerMask(4));
        EXPECT_EQ(one->limit, 4);
    }
    EXPECT_NE(Resources::Copy(paint), paint);
}

TEST_F(FieldsTest, ABrokenFieldGivesOneLineWithItsPlaceAndTheRestIsRead)
{
    Write("resources/P.asset.json",
        R"({ "Paint": { "shade": "Pale", "place": "here", "colour": "mud", "limit": 3, "layers": "Player",
        "moves": [{ "name": "a", "tme": 2 }], "other": "None", "others": [7], "curve": 5, "gone": 1 } })");
    Start();
    Expect("P.asset.json: shade: unknown name: Pale");
    Expect("P.asset.json: place: ");
    Expect("P.asset.json: colour: ");
    Expect("P.asset.json: layers: ");
    Expect("P.asset.json: curve: ");
    Expect("P.asset.json: others.[]: ");
    Expect("P.asset.json: moves.[]: there is no field tme");
    Expect("P.asset.json: other: there is no None");
    Expect("there is no field gone");
    Ref<Paint> paint = Resources::Load<Paint>("P");
    EXPECT_EQ(paint->limit, 3);
    EXPECT_EQ(paint->place, (Vec3{9, 9, 9}));
    EXPECT_EQ(paint->moves.at(0).name, "a");

    // 1e7 would fit a 32-bit int, so the accepted range is narrower than the type. One component
    // out of range refuses the whole vector, and place keeps its old values.
    Write("resources/Vast.asset.json", R"({ "Paint": { "limit": 1e7, "place": [1, -1e30, 1] } })");
    Expect("Vast.asset.json: limit: the number is out of range: 1e7");
    Expect("Vast.asset.json: place: a number is out of range: [1,-1e30,1]");
    EXPECT_EQ(Resources::Load<Paint>("Vast")->place, (Vec3{9, 9, 9}));

    Write("resources/Cut.asset.json", R"({ "Paint": { "shade")");
    Expect("Cut.asset.json: ");
    EXPECT_FALSE(Resources::Load<Paint>("Cut"));
}

TEST_F(FieldsTest, TablesFillAFolderInOrder)
{
    // The entry "*" is no asset but gives the others of its file their defaults: Zed takes limit 7
    // and Alf puts 8 over it. Cars+more adds to the same folder, where N_{1-2} stands for N_1 and
    // N_2 with the number in place of {n}.
    Write("resources/Cars.assets.json",
        R"({ "*": { "Paint": { "limit": 7 } }, "Zed": { "Paint": {} }, "Alf": { "Paint": { "limit": 8 } } })");
    Write("resources/Cars+more.assets.json", R"({ "N_{1-2}": { "Paint": { "limit": "{n}", "place": ["{i}"] } } })");
    Start();
    std::string all;
    for (const Ref<Paint>& paint : Resources::LoadAll<Paint>("Cars"))
        all += paint->AssetName + std::to_string(*paint->limit) + " ";
    // Each name is followed by its limit, so N_11 is N_1 with limit 1. Zed stands before Alf as in
    // the file, not by alphabet.
    EXPECT_EQ(all, "N_11 N_22 Zed7 Alf8 ");
    EXPECT_EQ(Resources::Load<Paint>("Cars/Zed"), Resources::Load<Paint>("/resources/Cars/Zed"));
    EXPECT_FALSE(Resources::Load<Paint>("Cars/Missing"));
}

TEST_F(FieldsTest, TemplatesExtendOthersAndBindEventsToOperations)
{
    Write("styles/base.object.json", R"({ "name": "Base", "tag": "T", "Switch": { "size": 3, "turned": ["Switch.Count"],
        "moves": [{ "name": "Open", "time": 2 }, { "name": "Close", "time": 3 }] },
        "children": [{ "name": "A", "position": [1, 2, 3] }, { "name": "B" }] })");
    // Over changes the base by name: the child B is matched and extended, while A is taken over as
    // it is. The list turned replaces the one of the base. The places in many become children
    // numbered from 0, so B/1 is the second one, with 90 as its angle about y.
    Write("resources/Over.object.json",
        R"({ "extends": "styles/base", "Switch": { "turned": ["Switch.Add", "B:Switch.Add"],
        "target": "B/1", "moves": { "Close": { "time": 5 }, "Kill": {} } },
        "children": [{ "name": "B", "layer": "Player", "Switch": {}, "many": { "at": [[1, 0, 0], [2, 0, 0, 90]] } }] })");
    Start();
    Ref<SceneObject> made = Services::Active().Create("Over");
    ASSERT_TRUE(made);
    EXPECT_EQ(made->Name, "Base");
    EXPECT_EQ(made->Tag, "T");
    EXPECT_EQ(made->Find("A")->Position(), (Vec3{1, 2, 3}));
    Ref<Switch> button = made->Get<Switch>();
    EXPECT_EQ(button->size, 6);
    EXPECT_EQ(button->target->Angles().y, 90);
    EXPECT_EQ(button->target->Layer, 2);
    button->turned(5);
    // 5 and not 6: the Switch.Count of the base would have added 1.
    EXPECT_EQ(button->counted, 5);
    EXPECT_EQ(made->Find("B")->Get<Switch>()->counted, 5);

    std::string moves;
    for (const Move& move : button->moves)
        moves += move.name + std::to_string(int(move.time)) + " ";
    EXPECT_EQ(moves, "Open2 Close5 Kill1 ");
}

TEST_F(FieldsTest, AFileThatStandsForTooMuchIsRefused)
{
    // Small files can ask for much: 201 places times a tag of 100,000 letters are about 20 million
    // letters, and Crowd lists 200,001 children.
    std::string places = "[]", children = "{}";
    for (int i = 0; i < 200; ++i)
        places += ",[]";
    for (int i = 0; i < 200'000; ++i)
        children += ",{}";
    Write("resources/Copies.object.json",
        R"({ "many": { "tag": ")" + std::string(100'000, 'a') + R"(", "at": [)" + places + "] } }");
    Write("resources/Crowd.object.json", R"({ "children": [)" + children + "] }");
    Start();
    for (const char* name : {"Copies", "Crowd"})
        EXPECT_THROW(Services::Active().Create(name), std::runtime_error) << name;
}

TEST_F(FieldsTest, FilesThatNameEachOtherWithoutEndAreRefused)
{
    std::string open, close, paints;
    for (int i = 0; i < 90; ++i)
    {
        // Each file nests just 90 objects, but the innermost extends the next file, so 200 files
        // add up to 18,000 levels.
        open += R"({ "children": [)";
        close += "] }";
    }
    for (int i = 0; i < 200; ++i)
        Write("resources/Deep" + std::to_string(i) + ".object.json",
            open + R"({ "extends": "Deep)" + std::to_string(i + 1) + R"(" })" + close);
    // Each of the 9,000 paints refers to the next, so loading the first would lead along the whole
    // chain. The entry "last" is there to follow the trailing comma, which JSON doesn't allow
    // before a closing brace.
    for (int i = 0; i < 9'000; ++i)
        paints +=
            '"' + std::to_string(i) + R"(": { "Paint": { "other": "Paints/)" + std::to_string(i + 1) + R"(" } }, )";
    Write("resources/Paints.assets.json", "{ " + paints + R"("last": { "Paint": {} } })");
    Start();
    EXPECT_THROW(Services::Active().Create("Deep0"), std::runtime_error);
    EXPECT_THROW(Resources::LoadAsset("Paints/0"), std::runtime_error);
}

TEST_F(FieldsTest, AMapHoldsReferences)
{
    Write("resources/Board.object.json", R"({ "Switch": { "named": { "a": "A", "b": "B", "c": "A" } },
        "children": [{ "name": "A" }, { "name": "B" }] })");
    Start();
    Ref<SceneObject> made = Services::Active().Create("Board");
    EXPECT_EQ(made->Get<Switch>()->named.At("a"), made->Find("A"));
    EXPECT_EQ(made->Get<Switch>()->named.At("b"), made->Find("B"));
}

TEST_F(FieldsTest, AStyleKeepsItsReferencesInsideAnotherTemplate)
{
    // A path is looked up from the object whose file wrote it. Way/Knob from the style starts at
    // A, although Two has a Knob of its own; A/Way, written in Two, starts at the root even though
    // it stands in B.
    Write("styles/knob.object.json", R"({ "Switch": { "target": "Way/Knob", "turned": ["Switch.Count"] },
        "children": [{ "name": "Way", "children": [{ "name": "Knob" }] }] })");
    Write("resources/Two.object.json", R"({ "Switch": {}, "children": [{ "name": "Knob" },
        { "name": "A", "extends": "styles/knob" }, { "name": "B", "extends": "styles/knob", "Switch": { "target": "A/Way" } }] })");
    Start();
    Ref<SceneObject> made = Services::Active().Create("Two");
    Ref<Switch> a = made->Find("A")->Get<Switch>();
    EXPECT_EQ(a->target, made->Find("A/Way/Knob"));
    EXPECT_EQ(made->Find("B")->Get<Switch>()->target, made->Find("A/Way"));
    a->turned(1);
    EXPECT_EQ(a->counted, 1);
    EXPECT_EQ(made->Get<Switch>()->counted, 0);
}

TEST_F(FieldsTest, ABrokenTemplateIsMadeWithoutWhatIsWrong)
{
    // Each of the six mistakes gives a line of its own and the rest is made: C exists although its
    // style is missing.
    Write("resources/Odd.object.json", R"({ "Nothing": {}, "colour": 1, "layer": "Sky", "Switch": { "target": "Away",
        "turned": ["Switch.Fly"] }, "children": [{ "name": "C", "extends": "styles/none" }] })");
    Start();
    for (const char* line : {"there is no component Nothing", "an object has no colour", "there is no layer Sky",
             "there is no Away of the right kind", "there is no operation Switch.Fly",
             "there is no styles/none to extend"})
        Expect(line);
    EXPECT_TRUE(Services::Active().Create("Odd")->Find("C"));
}
}
