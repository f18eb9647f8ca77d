/*
 * Checks in which order components are created, activated, started, run in each frame, deactivated
 * and destroyed, and how templates, new parents, scene switches and failing listeners affect this.
 * Every Noter adds its step and its object's name to the shared list, and Steps() returns the list
 * as one line and empties it, so a test sees just what happened since it last asked. A call of
 * Steps() whose result is ignored clears away what the test isn't about. SetUp writes the files,
 * lets one frame pass and empties the list.
 */
#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/InputPlayer.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/inject/Binder.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
std::vector<std::string> steps;

std::string Steps()
{
    std::string all;
    for (const std::string& step : std::exchange(steps, {}))
        all += (all.empty() ? "" : " ") + step;
    return all;
}

/// Notes its steps as "create:Name". An action can be tied to one of them.
class Noter : public Component
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields("other", other)("hides", hides);
    }
    void StepCreate() override { Note("create"); }
    void StepActivate() override { Note("activate"); }
    void StepStart() override { Note("start"); }
    void StepFrame() override { Note("frame"); }
    void StepDeactivate() override { Note("deactivate"); }
    void StepDestroy() override
    {
        Note("destroy");
        // A component may still use its neighbours while it is destroyed: "alone" would show up if
        // the one referred to were already gone, and no expected line contains it.
        if (other.WasSet() && !other)
            Note("alone");
    }

    Ref<Noter> other;
    std::string hides;   // the step in which its object deactivates itself
    std::string takes;   // the step in which it hangs another object below its own
    Ref<SceneObject> taken;

private:
    void Note(const std::string& step)
    {
        // The step is noted before its action, so whatever the action sets off stands behind it,
        // as in "start:H deactivate:H deactivate:I".
        steps.push_back(step + ":" + Here().Name);
        if (step == hides)
            Here().SetActive(false);
        if (step == takes && taken)
            taken->SetParent(Here());
    }
};
ENGINE_CLASS(Noter)

class LifeTest : public EngineTest
{
protected:
    void SetUp() override
    {
        Write("project.json", R"({ "firstScene": "first" })");
        Write("scenes/first.scene.json", R"({ "objects": [] })");
        Write("resources/Tree.object.json", R"({ "name": "A", "Noter": { "other": "C" },
            "children": [{ "name": "B", "active": false, "Noter": {} }, { "name": "C", "Noter": { "other": "." } }] })");
        Write("resources/Hider.object.json",
            R"({ "name": "H", "Noter": { "hides": "start" }, "children": [{ "name": "I", "Noter": {} }] })");
        Frame();
        steps.clear();
    }
};

TEST_F(LifeTest, AComponentCanBeAddedByItsName)
{
    SceneObject& object = MakeObject("A");
    Ref<Component> part = object.Add("Noter");
    EXPECT_EQ(Steps(), "create:A activate:A");
    EXPECT_EQ(part, object.Get<Noter>());
    Expect("no component Nobody");
    EXPECT_FALSE(object.Add("Nobody"));
}

TEST_F(LifeTest, TheStepsOfATemplateComeParentFirstAndTheStartWaits)
{
    Ref<SceneObject> tree = Services::Active().Create("Tree");
    // B is inactive in the template, so it is created with the others but not activated. The
    // starts wait for the next frame.
    EXPECT_EQ(Steps(), "create:A create:B create:C activate:A activate:C");
    EXPECT_EQ(tree->Get<Noter>()->other->Here().Name, "C");
    Frame();
    EXPECT_EQ(Steps(), "start:A start:C frame:A frame:C");

    tree->Find("B")->SetActive(true);
    EXPECT_EQ(Steps(), "activate:B");
    tree->SetActive(false);
    EXPECT_EQ(Steps(), "deactivate:A deactivate:B deactivate:C");
    Frame();
    EXPECT_EQ(Steps(), "");
    tree->SetActive(true);
    Frame();
    // Only B starts, since a start happens once in a life and A and C have had theirs. B joined
    // the frame steps last and so comes behind C, although it stands before C in the tree.
    EXPECT_EQ(Steps(), "activate:A activate:B activate:C start:B frame:A frame:C frame:B");

    Destroy(tree);
    // Destroying twice counts once. The object stays usable until the end of the next frame, as
    // the lines below show.
    Destroy(tree);
    EXPECT_TRUE(tree);
    EXPECT_EQ(Steps(), "");
    Frame();
    EXPECT_FALSE(tree);
    EXPECT_EQ(Steps(), "deactivate:A deactivate:B deactivate:C destroy:A destroy:B destroy:C");
}

TEST_F(LifeTest, AStartThatHidesItsTreeWithholdsTheStartsBelow)
{
    Ref<SceneObject> hider = Services::Active().Create("Hider");
    Steps();
    Frame();
    EXPECT_EQ(Steps(), "start:H deactivate:H deactivate:I");
    hider->SetActive(true);
    Frame();
    EXPECT_EQ(Steps(), "activate:H activate:I start:I frame:H frame:I");
}

TEST_F(LifeTest, AChildThatLeavesADestroyedTreeSurvives)
{
    Ref<SceneObject> tree = Services::Active().Create("Tree");
    Ref<SceneObject> child = tree->Find("C");
    Frame();
    Steps();
    Destroy(tree);
    child->SetParent(nullptr);
    Frame();
    EXPECT_TRUE(child);
    EXPECT_FALSE(child->IsDying());
    // C has left the tree and gets its frame step, whereas the dying A gets none. B was never
    // active, so it is destroyed without being deactivated.
    EXPECT_EQ(Steps(), "frame:C deactivate:A destroy:A destroy:B");
}

TEST_F(LifeTest, WhatComesBelowADestroyedObjectGoesWithIt)
{
    Noter& going = MakeObject("G").Add<Noter>();
    SceneObject& early = MakeObject("E").Add<Noter>().Here();
    SceneObject& late = MakeObject("L").Add<Noter>().Here();
    Frame();
    Steps();
    going.takes = "destroy";
    going.taken = late;
    Destroy(going.Here());
    early.SetParent(going.Here());
    Services::Active().Create("Tree", {.parent = going.Here()});   // nothing begins there any more
    going.Here().Add<Noter>();
    EXPECT_EQ(Steps(), "");
    Frame();
    // L still belongs to nobody when the frame steps run, so it gets one. G takes it in only
    // during its own destroy step, and L is then ended after the others. E came below G earlier
    // and goes with it. The new tree and the added Noter leave no step at all.
    EXPECT_EQ(Steps(), "frame:L deactivate:G deactivate:E destroy:G destroy:E deactivate:L destroy:L");
    Frame();
    EXPECT_EQ(Steps(), "");
}

TEST_F(LifeTest, AListenerThatFailsEndsNeitherTheFrameNorTheProgram)
{
    Ref<Noter> noter = MakeObject("N").Add<Noter>();
    noter->Here().StayAcrossScenes();
    // Each listener throws its own name, so every message expected below proves that its listener
    // was called and its error reported.
    auto fail = [](const char* what) { return [what] { throw std::runtime_error(what); }; };
    Scenes::Activated().Add(&*noter, fail("activation"));
    InputPlayer::Get().SourcesUpdated.Add(&*noter, fail("sources"));
    App::Quitting->Add(&*noter, fail("quitting"));
    for (const char* line : {"activation", "sources", "quitting"})
        Expect(line);
    SceneLoad load = Scenes::Load("first");
    Frame();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(Steps(), "create:N activate:N start:N frame:N");
    InputPlayer::Get().SourcesUpdated.Clear();
    Stop();
    EXPECT_EQ(Steps(), "deactivate:N destroy:N");
}

TEST_F(LifeTest, ASceneSwitchEndsTheOldSceneBeforeTheNewOneIsMade)
{
    Services::Active().Create("Tree");
    MakeObject("Stays").Add<Noter>().Here().StayAcrossScenes();
    Write("scenes/second.scene.json", R"({ "objects": [{ "name": "N", "Noter": {} }] })");
    Frame();
    Steps();
    Scenes::Activated().Add(&*FindObject("Stays"), [] { steps.push_back("activated:" + Scenes::ActiveName()); });
    Scenes::Load("first");
    // The later request wins: the steps below contain a single switch, to the second scene. Until
    // the frame comes, the old scene remains the active one.
    SceneLoad load = Scenes::Load("second");
    EXPECT_EQ(Scenes::ActiveName(), "first");
    Frame();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(Steps(),
        "deactivate:A deactivate:C destroy:A destroy:B destroy:C create:N activate:N activated:second start:N "
        "frame:Stays frame:N");

    Expect("third");
    SceneLoad missing = Scenes::Load("third");
    Frame();
    // A load that fails leaves the current scene and its objects as they were.
    EXPECT_TRUE(missing.HasFailed());
    EXPECT_EQ(Scenes::ActiveName(), "second");
    EXPECT_TRUE(FindObject("N"));
}
}
