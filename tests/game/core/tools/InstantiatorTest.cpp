/*
 * Checks a component that creates an object for each file in a resource folder, by itself when it
 * starts or on demand for a given component type. The first test follows the automatic way up to
 * the message and the removal; the second configures the component from a file and asks for the
 * objects itself.
 */
#include "game/core/tools/Instantiator.h"

#include "game/core/bus/Message.h"
#include "game/core/text/Counter.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeService.h"

using namespace engine;
using namespace KV;

namespace
{
struct InstantiatorTest : GameTest
{
    void SetUp() override
    {
        Write("resources/Buttons/Ask.object.json", R"({ "position": [1, 2, 3], "Counter": {} })");
        Write("resources/Buttons/Thank.object.json", "{}");
        GameTest::SetUp();
        panel = MakeObject("Panel");
        panel->SetPosition({10, 0, 0});
    }
    Ref<SceneObject> panel;
};

TEST_F(InstantiatorTest, FillsItsObjectWhenItStarts)
{
    // The folder is read only once a frame runs, which leaves time to subscribe.
    Instantiator& instantiator = Instantiator::Create(*panel, "Buttons");
    Ref<FakeListener> listener = New<FakeListener>();
    instantiator.AddSubscriber(listener);
    EXPECT_FALSE(instantiator.Instantiated());
    Run(0.02);
    EXPECT_TRUE(instantiator.Instantiated());
    EXPECT_EQ(listener->Count(Message::Instantiated), 1);
    ASSERT_EQ(panel->ChildCount(), 2);
    EXPECT_EQ(panel->Child(1)->Name, "Thank");
    // The position in the file is relative to the panel: (10, 0, 0) + (1, 2, 3).
    EXPECT_EQ(panel->Find("Ask")->Position(), Vec3(11, 2, 3));

    instantiator.DestroyAll();
    Run(0.02);
    EXPECT_EQ(panel->ChildCount(), 0);
}

TEST_F(InstantiatorTest, LeavesAPlaceForWhatIsThereOrLacksThePart)
{
    // The method None keeps it from filling at the start, and check makes it skip a name that
    // already exists in the scene.
    Write("resources/Panel.object.json",
        R"({ "Instantiator": { "path": "Buttons", "check": true, "setParent": false, "method": "None" } })");
    MakeObject("Ask");
    Ref<Instantiator> instantiator = Services::Active().Create("Panel")->Get<Instantiator>();
    Run(0.02);
    EXPECT_FALSE(instantiator->Instantiated());
    // Both places are null: Ask was already there, and Thank is created but has no Counter.
    EXPECT_EQ(instantiator->InstantiateAll<Counter>(), (std::vector<Ref<Counter>>(2)));
    EXPECT_TRUE(FindObject("Thank"));
    EXPECT_EQ(instantiator->Here().ChildCount(), 0);
}
}
