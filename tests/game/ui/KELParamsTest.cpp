/*
 * Checks KELParams, a bag whose values are read by their type and their place among the values of
 * that type, or by a name. The tests cover what happens when the type, place or name doesn't
 * match, how objects count for their base classes, and how one bag takes over the contents, names
 * and ID of another. The bag from Empty has rules of its own until it holds a value.
 */
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "tests/Standard.h"

using namespace engine;
using namespace KV;

namespace
{
class Base : public Object
{
};
class Middle : public Base
{
};
class Derived final : public Middle
{
};

TEST(KELParamsTest, ReadsByTypeAndPlace)
{
    Ref<KELParams> param = KELParams::New({1, "text", KELWindow::Shop, Value(), 2});
    EXPECT_EQ(param->Count(), 4);   // the empty value is skipped
    // Places count only among values of the asked type: 1 and 2 are the integers 0 and 1, and the
    // text and the window between them don't count.
    EXPECT_EQ(param->Get<int>(1), 2);
    EXPECT_EQ(param->Get<int>(-1), 0);
    EXPECT_EQ(param->Get<std::string>(1), "");
    EXPECT_EQ(param->Float(), 0);   // types are never converted
    EXPECT_FALSE(param->Contains<VNPage>());
    EXPECT_EQ(param->GetLast<int>(), 2);
    EXPECT_TRUE(param->Contains(KELWindow::Shop));
    EXPECT_EQ(param->ToString(), "Param: {id=''; List(4): { 1 text Shop 2}}");
}

TEST(KELParamsTest, AnObjectCountsForEachClassUpToTheAskedOne)
{
    Ref<Derived> derived = New<Derived>();
    Ref<Base> base = New<Base>();
    Ref<KELParams> param = KELParams::New({derived, base});
    // Derived counts three times, as Derived, Middle and Base, and takes the places 0 to 2, so
    // base comes at 3. Asked for Middle, the same object counts twice and base not at all.
    EXPECT_EQ(param->Get<Base>(2), derived);
    EXPECT_EQ(param->Get<Base>(3), base);
    EXPECT_EQ(param->GetLast<Base>(), base);
    EXPECT_EQ(param->GetList<Middle>().size(), 2u);
    // With false each object counts once, which puts base at place 1. By name, false means that a
    // Derived isn't found as a Base.
    EXPECT_EQ(param->Get<Base>(1, {}, false), base);
    EXPECT_EQ(param->GetTypeAt(1), &Class::Of<Base>());

    param->AddByID("record", derived);
    EXPECT_EQ(param->GetByID<Base>("record"), derived);
    EXPECT_FALSE(param->GetByID<Base>("record", {}, false));
}

TEST(KELParamsTest, AFallbackMustHaveExactlyTheAskedType)
{
    EXPECT_EQ(KELParams::New()->Get<float>(0, 2.5f), 2.5f);
    // The fallback 2 is an int, not a float, so it is dropped and the result is 0.
    EXPECT_EQ(KELParams::New()->Get<float>(0, 2), 0);
    // The empty bag ignores a fallback when it is read by place, but honours it when read by name.
    EXPECT_EQ(KELParams::Empty()->Get<float>(0, 2.5f), 0);
    EXPECT_EQ(KELParams::Empty()->GetByID<float>("delay", 2.5f), 2.5f);
}

TEST(KELParamsTest, TakesTheContentsOfAnotherBag)
{
    Ref<KELParams> inner = KELParams::New({7});
    inner->AddByID("delay", 0.5f).ID("inner");
    // A bag among the values is unpacked: its values and names move in, its ID doesn't.
    Ref<KELParams> param = KELParams::New({inner, 8});
    EXPECT_EQ(param->GetParam(), ValueList({7, 8}));
    EXPECT_EQ(param->GetByID<float>("delay"), 0.5f);
    EXPECT_FALSE(param->HasID());

    // Merge takes the ID as well and appends 7 a second time.
    param->Merge(*inner);
    EXPECT_EQ(param->GetID<std::string>(), "inner");
    EXPECT_EQ(param->GetID<int>(), 0);
    Ref<KELParams> clone = param->Clone();
    clone->Add({9});
    EXPECT_EQ(param->GetParam(), ValueList({7, 8, 7}));
    // The ID is replaced even by a bag that has none, so merging can clear it.
    param->Merge(*KELParams::New());
    EXPECT_FALSE(param->HasID());
}

TEST(KELParamsTest, SetReplacesAllOfTheSameType)
{
    Ref<KELParams> param = KELParams::New({true, 5, false});
    // Both booleans go and the new one is appended, so it ends up behind the 5.
    param->Set(true);
    EXPECT_EQ(param->GetParam(), ValueList({5, true}));
}

TEST(KELParamsTest, NamedValuesHaveExactlyTheirType)
{
    Ref<KELParams> param = KELParams::New();
    param->AddByID("delay", 1);
    EXPECT_EQ(param->GetByID<float>("delay", 2.5f), 2.5f);
    EXPECT_EQ(param->TryGetByID<float>("delay"), std::nullopt);
    EXPECT_EQ(param->GetByID<int>("delay"), 1);
    EXPECT_EQ(param->GetByID<int>("other", 3), 3);
}

TEST(KELParamsTest, TheEmptyBagTakesNoNamesUntilItHoldsAValue)
{
    Ref<KELParams> param = KELParams::Empty();
    // None of the three calls has an effect on the empty bag. Add is what makes it usable, so it
    // has to come before AddByID.
    param->AddByID("delay", 1.f).Set(true).Merge(*KELParams::New({1}));
    EXPECT_EQ(param->Count(), 0);
    EXPECT_FALSE(param->ContainsByID("delay"));
    EXPECT_EQ(param->ToString(), "Param: {id=''; param is NULL}");
    param->Add({5}).AddByID("delay", 1.f);
    EXPECT_TRUE(param->ContainsByID("delay"));
    EXPECT_EQ(param->Int(), 5);
}
}
