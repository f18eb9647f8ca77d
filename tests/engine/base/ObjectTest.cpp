/*
 * Checks the two ways an object can live. One made by New lives as long as a Ref holds it, and one
 * made by MakeOwned ends with its owner, after which the Refs left over read as none. A Weak
 * doesn't keep an object alive. Racer counts its end through `ended`, which shows when it ends and
 * that it does so once.
 */
#include "engine/base/objects/Object.h"

using namespace engine;

namespace
{
struct IDriver
{
    virtual ~IDriver() = default;
    virtual int Skill() const = 0;
};
struct INamed
{
    virtual ~INamed() = default;
};
struct Racer : Object, virtual INamed, virtual IDriver
{
    int* ended = nullptr;
    Ref<Racer> friendOfIt;
    Weak<Racer> rival;

    explicit Racer(int* ended = nullptr) : ended(ended) {}
    ~Racer() override
    {
        // When this Ref goes, the object has lost its last holder a second time, which must not
        // end it again.
        Ref<Racer> self(this);   // taken and dropped while it ends
        if (ended)
            ++*ended;
    }
    int Skill() const override { return 5; }
};
}

TEST(Object, RecordsLiveAsLongAsARef)
{
    int ended = 0;
    Ref<IDriver> driver = New<Racer>(&ended);
    Ref<Racer> racer = driver.As<Racer>();
    Weak<IDriver> weak = driver;
    EXPECT_EQ(driver->Skill(), 5);
    EXPECT_EQ(racer.As<INamed>(), driver);
    driver = nullptr;
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(weak.Lock() == racer);

    racer->rival = racer;
    racer = nullptr;
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(weak);
    EXPECT_TRUE(weak.WasSet());
    EXPECT_FALSE(weak.Lock());
}

TEST(Object, WhatHasAnOwnerReadsNoneOnceItIsGone)
{
    int ended = 0;
    Owned<Racer> owned = MakeOwned<Racer>(&ended);
    Ref<IDriver> driver = *owned;
    Ref<Racer> racer = *owned;
    const void* identity = racer.Identity();
    EXPECT_TRUE(driver == racer);

    owned.reset();
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(driver);
    // A Ref whose object is gone equals an empty one, yet WasSet and Identity still tell the two
    // apart.
    EXPECT_TRUE(driver == nullptr && driver == Ref<Racer>());
    EXPECT_TRUE(driver.WasSet());
    EXPECT_FALSE(Ref<Racer>().WasSet());
    EXPECT_EQ(racer.Identity(), identity);
    EXPECT_FALSE(driver.As<Racer>());
    try
    {
        driver->Skill();
        FAIL();
    }
    catch (const std::logic_error& error)
    {
        // The message names the type of the Ref, not the class of the object.
        EXPECT_STREQ(error.what(), "there is no IDriver");
    }
}

TEST(Object, ChainsOfRecordsEndTogether)
{
    int ended = 0;
    Ref<Racer> first = New<Racer>(&ended);
    first->friendOfIt = New<Racer>(&ended);
    first->friendOfIt->rival = first;
    // The source of this assignment lies inside the record that it releases, so the second record
    // must be held before the first one goes.
    first = first->friendOfIt;   // the only holder of the second goes while it is taken over
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(first->rival);
    first = nullptr;
    EXPECT_EQ(ended, 2);
}

TEST(Object, CopiesAreObjectsOfTheirOwn)
{
    Ref<Racer> racer = New<Racer>();
    Racer copy = *racer;
    EXPECT_NE(copy.Serial(), racer->Serial());
    EXPECT_FALSE(Ref<Racer>(copy) == racer);
}

TEST(Object, SeesManyClassesAsAnInterface)
{
    struct Plain : Object
    {
    };
    struct Other : virtual INamed, Object, virtual IDriver
    {
        int Skill() const override { return 1; }
    };
    Ref<Object> objects[] = {New<Racer>(), New<Plain>(), New<Other>()};
    // The classes are asked in turn and repeatedly, so an answer found for one may not be given to
    // another.
    for (int round = 0; round < 3; ++round)
    {
        EXPECT_EQ(objects[0].As<IDriver>()->Skill(), 5);
        EXPECT_FALSE(objects[1].As<IDriver>());
        EXPECT_EQ(objects[2].As<IDriver>()->Skill(), 1);
    }
}
