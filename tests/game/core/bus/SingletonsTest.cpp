/*
 * Checks two kinds of singleton: one creates its instance on demand and initialises whichever
 * object takes that role, the other is null until one is made and destroys duplicates.
 */
#include "game/core/bus/Singletons.h"

#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct Lazy final : NodeSingleton<Lazy>
{
    void Init() override { ++inits; }
    int inits = 0;
};

struct Unique final : SingletonNodeBehaviour<Unique>
{
};

struct SingletonsTest : GameTest
{
};

TEST_F(SingletonsTest, WhicheverBecomesTheInstanceIsInitialisedOnce)
{
    Ref<Lazy> first = Lazy::instance();
    Ref<Lazy> second = Make<Lazy>();
    EXPECT_TRUE(first->Here().Name.starts_with("Temp Instance of "));
    EXPECT_EQ(Lazy::instance().inits, 1);
    // It exists but isn't the instance, so Init hasn't run.
    EXPECT_EQ(second->inits, 0);

    Destroy(first->Here());
    Frame();
    // With the first one gone, the waiting object takes over and is initialised now.
    EXPECT_EQ(Ref(Lazy::instance()), second);
    EXPECT_EQ(Lazy::instance().inits, 1);
}

TEST_F(SingletonsTest, ADuplicateDestroysItsObject)
{
    Expect("do not exist");
    EXPECT_FALSE(Unique::Instance());

    Ref<Unique> first = Make<Unique>();
    Expect("Second Destroyed (Duplicate)");
    Ref<Unique> second = Make<Unique>("Second");
    Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(Unique::Instance(), first);
}
}
