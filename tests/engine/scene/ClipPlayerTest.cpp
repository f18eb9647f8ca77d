/*
 * Plays clips on an object made from a JSON template and checks what they do to its children, to
 * numbers and to operations called by name, and which clip a table of choices picks. Make has to
 * come first in a test: it writes and loads the template and sets object, clips and log. The tests
 * then let time pass with Run or Frame and compare transforms, or what ClipLog has recorded. A
 * usual frame lasts 0.02 s, and several expected values depend on that.
 */
#include "engine/scene/ClipPlayer.h"
#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
// Target of the operations that the clips name as "ClipLog.Note" and so on. The level starts at
// -1, which no curve in these tests gives, so a test can tell whether it was set at all. End and
// Again act on the object and its player while that player is still calling events.
class ClipLog final : public Component
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields.Operation("Note", this, &ClipLog::Note).Operation("End", this, &ClipLog::End);
        fields.Operation("Again", this, &ClipLog::Again).Operation("SetLevel", this, &ClipLog::SetLevel);
    }
    void SetLevel(float value) { level = value; }
    void Note(int value) { notes.push_back(value); }
    void End() { Destroy(Here()); }
    void Again() { Here().Get<ClipPlayer>()->Play("Move"); }

    std::vector<int> notes;
    float level = -1;
};
ENGINE_CLASS(ClipLog)

class ClipPlayerTest : public EngineTest
{
protected:
    // Both arguments are pasted into the template as JSON text, so they must be complete values:
    // an object for the player and an array for the children.
    void Make(const std::string& player,
        const std::string& children = R"([{ "name": "Arm", "children": [{ "name": "Hand" }] }])")
    {
        Write("resources/Thing.object.json",
            R"({ "ClipPlayer": )" + player + R"(, "ClipLog": {}, "children": )" + children + "}");
        Frame();
        object = Services::Active().Create(*Resources::Load<Template>("Thing"));
        clips = object->Get<ClipPlayer>();
        log = object->Get<ClipLog>();
    }
    Vec3 Arm() { return object->Find("Arm")->LocalPosition(); }

    Ref<SceneObject> object;
    Ref<ClipPlayer> clips;
    Ref<ClipLog> log;
};

TEST_F(ClipPlayerTest, ChildrenMoveTurnScaleAndSwitchFromKeyToKey)
{
    Make(R"({ "clips": { "Move": { "moves": {
        "Arm": [{ "at": 0, "position": [0, 0, 0], "scale": [1, 1, 1] }, { "at": 1, "position": [2, 0, 4], "scale": [3, 1, 1] }],
        "Arm/Hand": [{ "at": 0, "active": false, "rotation": [0, 0, 0] }, { "at": 0.6, "active": true }, { "at": 1, "rotation": [0, 720, 0] }] } } } })");
    Ref<SceneObject> hand = object->Find("Arm/Hand");
    // The clip states no length, so the time of its last key counts.
    EXPECT_EQ(clips->Length("Move"), 1);
    clips->Play();
    EXPECT_FALSE(hand->IsActive());   // at once, or it would be seen for a moment
    Run(0.5);
    EXPECT_TRUE(SameAs(Arm(), {1, 0, 2}));
    EXPECT_NEAR(object->Find("Arm")->LocalScale().x, 2, 0.01);
    EXPECT_FALSE(hand->IsActive());
    Run(0.125);
    EXPECT_TRUE(hand->IsActive());
    // After 31 frames the clip stands at 0.62 s: 0.62 * 720 = 446.4 degrees, read back as 86.4.
    // The key at 0.6 has no rotation and so doesn't break the turn from 0 to 1.
    EXPECT_NEAR(hand->LocalAngles().y, 0.62f * 720 - 360, 0.5);
    Run(0.5);
    EXPECT_TRUE(SameAs(Arm(), {2, 0, 4}));
    EXPECT_FALSE(clips->IsPlaying("Move"));
}

TEST_F(ClipPlayerTest, NumbersRunAlongTheirCurves)
{
    Make(
        R"({ "clips": { "Fill": { "loop": true, "length": 2, "numbers": { "ClipLog.SetLevel": [[0, 2], [1, 4]] } } } })");
    EXPECT_EQ(log->level, -1);
    clips->Play();
    EXPECT_EQ(log->level, 2);
    Run(0.5);
    EXPECT_NEAR(log->level, 3, 0.01);
    // At 1.5 s the curve is past its last key and holds 4. At 2.25 s the second round stands at
    // 0.25, which gives 2 + 0.25 * 2 = 2.5.
    Run(1);
    EXPECT_EQ(log->level, 4);
    Run(0.75);
    EXPECT_NEAR(log->level, 2.5f, 0.05);
}

TEST_F(ClipPlayerTest, AClipMaySwitchOffItsOwnObject)
{
    Make(
        R"({ "clips": { "Vanish": { "moves": { ".": [{ "at": 0.1, "active": false }] }, "events": [{ "at": 0.1, "call": "ClipLog.Note" }] } } })");
    clips->Play();
    Run(0.2);
    EXPECT_FALSE(object->IsActive());
    // The key and the event are both due at 0.1. The key is applied first, and an object that it
    // switched off gets no more events.
    EXPECT_TRUE(log->notes.empty());
}

TEST_F(ClipPlayerTest, ALoopWithoutLengthGoesRoundOnceInAFrame)
{
    Make(
        R"({ "clips": { "Spin": { "length": 1e-30, "loop": true, "moves": { "Arm": [{ "at": 0, "position": [1, 2, 3] }] } } } })");
    // A round of 1e-30 s would fit into one frame more often than could ever be counted, so this
    // test only ends if the player doesn't go through the rounds one by one.
    clips->Play("Spin");
    Run(0.1);
    EXPECT_EQ(Arm(), (Vec3{1, 2, 3}));
}

TEST_F(ClipPlayerTest, EventsCallOperationsOnceInEachRound)
{
    Make(R"({ "clips": {
        "Round": { "length": 0.5, "loop": true, "events": [
            { "at": 0.5, "call": "ClipLog.Note", "value": 3 }, { "at": 0, "call": "ClipLog.Note" }, { "at": 0.25, "call": "ClipLog.Note", "value": 2 }] } } })");
    clips->Play("Round");
    // Play itself calls nothing: even the event at 0 waits for the next frame.
    EXPECT_TRUE(log->notes.empty());
    Run(0.9);
    // The events are listed out of order but called by time. The first 0.5 s give 0, 2 and 3, the
    // last one at the very end of the round; the next 0.4 s give 0 and 2. An event without a value
    // passes 0.
    EXPECT_EQ(log->notes, (std::vector<int>{0, 2, 3, 0, 2}));
    object->SetActive(false);
    EXPECT_FALSE(clips->IsPlaying("Round"));
    object->SetActive(true);
    Run(1);
    // Being active again doesn't resume the clip, so there are still five notes.
    EXPECT_EQ(log->notes.size(), 5u);

    clips->Play("Round");
    Frame(0.28);   // all that a long frame covers
    EXPECT_EQ(log->notes.size(), 7u);
    Time().Scale = 0;
    Run(1);
    EXPECT_EQ(log->notes.size(), 7u);
}

TEST_F(ClipPlayerTest, AnEventMayStartAnotherClipOrEndTheObject)
{
    Make(R"({ "clips": {
        "First": { "events": [{ "at": 0.1, "call": "ClipLog.Again" }, { "at": 0.1, "call": "ClipLog.Note" }] },
        "Move": { "events": [{ "at": 0.2, "call": "ClipLog.End" }] } } })");
    clips->Play("First");
    Run(0.16);
    EXPECT_TRUE(clips->IsPlaying("Move"));
    // Again replaces First while its events are being called, so the Note due at the same moment
    // is dropped.
    EXPECT_TRUE(log->notes.empty());
    Run(0.3);
    EXPECT_FALSE(object);
}

TEST_F(ClipPlayerTest, BlendingGoesOverEvenly)
{
    Make(R"({ "clips": { "Left": { "length": 1, "moves": { "Arm": [{ "at": 0, "position": [-1, 0, 0] }] } },
        "Right": { "length": 1, "moves": { "Arm": [{ "at": 0, "position": [1, 0, 0] }] } } } })");
    clips->Play("Left");
    Frame();
    clips->BlendTo("Right", 0.2f);
    // The blend of 0.2 s takes ten frames, so the arm goes from -1 to 1 in steps of 0.2 and then
    // stays there.
    for (float expected : {-0.8f, -0.6f, -0.4f, -0.2f, 0.f, 0.2f, 0.4f, 0.6f, 0.8f, 1.f, 1.f})
    {
        Frame();
        EXPECT_NEAR(Arm().x, expected, 0.001);
    }
}

TEST_F(ClipPlayerTest, ATableChoosesByTriggersAndValues)
{
    Make(R"({ "clips": { "Stand": { "length": 1, "loop": true }, "Walk": { "length": 1, "loop": true },
            "Run": { "length": 1, "loop": true }, "Fall": { "length": 1, "loop": true }, "Shoot": { "length": 0.1 } },
        "choices": [{ "when": "IsFalling", "play": "Fall" }, { "when": "Speed", "above": 5, "play": "Run" },
            { "when": "Speed", "above": 0.1, "below": 5.5, "play": "Walk", "blend": 0.1 }, { "when": "Shoot", "play": "Shoot" },
            { "play": "Stand" }] })");
    auto playing = [&] {
        for (const char* name : {"Stand", "Walk", "Run", "Fall", "Shoot"})
            if (clips->IsPlaying(name))
                return name;
        return "nothing";
    };
    EXPECT_STREQ(playing(), "Stand") << "the default starts by itself";
    clips->SetFloat("Speed", 3);
    EXPECT_STREQ(playing(), "Walk");
    // The speed of 3 still fits Walk, but the rows are tried from the top and the one for Fall
    // comes first.
    clips->SetBool("IsFalling", true);
    EXPECT_STREQ(playing(), "Fall");
    clips->SetBool("IsFalling", false);
    clips->SetFloat("Speed", 8);
    EXPECT_STREQ(playing(), "Run");

    clips->Trigger("Shoot");
    clips->SetFloat("Speed", 9);
    // The row for Run stands higher and its condition holds, yet the triggered clip isn't
    // interrupted, not even by a new value. After its 0.1 s the table chooses by the values again.
    EXPECT_STREQ(playing(), "Shoot");
    Run(0.15);
    EXPECT_STREQ(playing(), "Run");
    clips->Trigger("Unknown");
    EXPECT_STREQ(playing(), "Run");

    object->SetActive(false);
    EXPECT_STREQ(playing(), "nothing");
    object->SetActive(true);
    // The values outlast the deactivation: the speed is still 9, so the table comes to Run and not
    // to the default.
    EXPECT_STREQ(playing(), "Run");
}

TEST_F(ClipPlayerTest, WhatItCannotFindIsNamedWhenItLoads)
{
    // The messages have to be announced before the steps that cause them. Playing Move afterwards
    // shows that a clip with missing targets does no harm.
    Expect("ClipPlayer: there is no Leg that Move could move");
    Expect("there is no operation ClipLog.Hum that Move could call");
    Expect("there is no operation ClipLog.Sing that Move could call");
    Expect("has no clip Dance");
    Make(
        R"({ "clips": { "Move": { "moves": { "Leg": [] }, "numbers": { "ClipLog.Hum": [] }, "events": [{ "at": 0.1, "call": "ClipLog.Sing" }] } } })");
    clips->Play("Dance");
    clips->Play("Move");
    Run(0.2);
}
}
