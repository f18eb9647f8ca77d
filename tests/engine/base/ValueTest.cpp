/*
 * Checks Value, which holds something of a type known only at run time, and the functions that
 * pick arguments of a type out of a ValueList. Nothing is converted: an int isn't read as a float,
 * nor an enum as an int. Objects are held by reference, so they can be asked for as a base class
 * or an interface, and a Value reads as empty once its object is gone.
 */
#include "engine/base/Value.h"

#include "engine/base/maths/Decimal.h"

using namespace engine;

ENGINE_ENUM(Fuel, None, Petrol, Diesel)

namespace
{
struct IPart
{
    virtual ~IPart() = default;
};
struct A : Object, virtual IPart
{
};
struct B : A
{
};
struct C : B
{
};
}

TEST(Value, KeepsItsRunTimeType)
{
    // Many of these hold a 1, yet each equals only itself, as the type takes part in the
    // comparison.
    const Value values[] = {true, uint8_t(1), 1, int64_t(1), 1.f, 1.0, Decimal(1), "1", Vec3::One, Fuel::Petrol,
        std::vector<int>{1}, ValueList{1}, OrderedMap<int, int>{{1, 1}}, Rotation(),
        std::vector<std::string>(50, "long")};
    for (const Value& a : values)
        for (const Value& b : values)
            EXPECT_EQ(a == b, &a == &b) << a.Text() << " " << b.Text();

    EXPECT_FALSE(values[9].Is<int>());
    EXPECT_THROW(values[2].As<float>(), std::logic_error);
    EXPECT_EQ(values[2].Or(2.5f), 2.5f);
    Value copy = values[14];
    Value moved = std::move(copy);
    EXPECT_TRUE(copy.IsEmpty());
    EXPECT_EQ(moved.As<std::vector<std::string>>().size(), 50u);
    // The new content lies inside the old, which must live until the text has been taken out of
    // it.
    moved = moved.As<std::vector<std::string>>()[0];
    EXPECT_EQ(moved.As<std::string>(), "long");
}

TEST(Value, HoldsObjectsByReference)
{
    Owned<C> owned = MakeOwned<C>();
    Value value = &*owned;
    EXPECT_TRUE(value.Is<C>() && value.Is<A>() && value.Is<IPart>() && !value.Is<std::string>());
    EXPECT_EQ(value.ClassOf().Name(), "C");
    EXPECT_TRUE(value.As<IPart>() == Ref<A>(*owned));
    owned.reset();
    EXPECT_TRUE(value.IsEmpty());
    EXPECT_EQ(value, Value());

    Value record = Ref<B>(New<B>());
    EXPECT_TRUE(record.Is<B>());
    EXPECT_FALSE(record.Is<C>());
}

TEST(Value, PicksByValue)
{
    // The index counts only values of the wanted type: the ints are 5 and 7, so index 1 gives 7
    // and index 2 gives the default, 0.
    const ValueList values = {Fuel::Diesel, 5, "text", Value(), 7, 2.5f};
    EXPECT_EQ(PickByValue<int>(values), 5);
    EXPECT_EQ(PickByValue<int>(values, 1), 7);
    EXPECT_EQ(PickByValue<int>(values, 2), 0);
    EXPECT_EQ(PickByValue<int>(values, -1), 0);
    EXPECT_EQ(PickByValue<std::string>(values), "text");
    EXPECT_EQ(PickByValue<Fuel>(values), Fuel::Diesel);
    EXPECT_EQ(PickByValue<Fuel>(values, 1), Fuel::None);
    EXPECT_EQ(PickByValue<double>(values), 0);
    EXPECT_FALSE(PickByValue<A>(values));
    EXPECT_TRUE(Holds<float>(values));
    EXPECT_FALSE(Holds<float>(values, 1));

    Ref<B> b = New<B>();
    Ref<C> c = New<C>();
    EXPECT_TRUE(PickByValue<A>({c, b}, 1) == b);   // each counts once
    // The index counts objects of whatever class, so 0 means b, which is no C.
    EXPECT_THROW(PickByValue<C>({b, c}), std::logic_error);
    EXPECT_TRUE(PickByValue<C>({b, c}, 1) == c);
}

TEST(Value, PicksByStepCountsAnObjectForEachOfItsClasses)
{
    Ref<A> a = New<A>();
    Ref<C> c = New<C>();
    const ValueList values = {3, c, a};
    // c counts once each as C, B and A, so steps 0 to 2 give c and step 3 gives a.
    for (int i = 0; i < 3; ++i)
    {
        EXPECT_TRUE(PickByStep<A>(values, i) == c);
        EXPECT_TRUE(PickByStep<IPart>(values, i) == c);
    }
    EXPECT_TRUE(PickByStep<A>(values, 3) == a);
    EXPECT_FALSE(PickByStep<A>(values, 4));
    EXPECT_TRUE(HoldsByStep<A>(values, 3));
    EXPECT_FALSE(HoldsByStep<A>(values, 4));
    EXPECT_TRUE(PickByStep<C>({a, c}) == c);   // an object of a base class doesn't count
    EXPECT_EQ(PickByStep<int>(values), 3);
    EXPECT_EQ(PickByStep<int>(values, -1), 0);
    EXPECT_EQ(PickByStep<float>(values), 0);
}

TEST(Value, ServesAsKey)
{
    ValueMap map = {{"a", 1}, {1, "one"}, {2, Fuel::Petrol}};
    EXPECT_EQ(map.At("a"), Value(1));
    EXPECT_EQ(map.At(1), Value("one"));
    // The key 1 is an int, and a float of the same value is a different key.
    EXPECT_FALSE(map.Has(1.f));
}
