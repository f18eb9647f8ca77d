/*
 * Checks that a record without a Fields method of its own is read through the one it inherits,
 * once from a plain struct and once from a class template. Each asset passes its root on by name,
 * and both are loaded as entries of one table file.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
/// A data asset with a nested record that inherits its only field.
struct ExtendedClassTest final : Asset
{
    struct BaseClass
    {
        std::vector<Vec2> list;
        void Fields(FieldList& fields) { fields("list", list); }
    };
    struct NestedClass : BaseClass
    {
    };

    NestedClass root;
    void Fields(FieldList& fields) override { fields("root", root); }
};
ENGINE_CLASS(ExtendedClassTest)

/// The same with a class template as the base.
struct ExtendedGenericTest final : Asset
{
    template<class T> struct BaseClass
    {
        std::vector<T> list;
        void Fields(FieldList& fields) { fields("list", list); }
    };
    // Has no members of its own: list and Fields come from BaseClass<Vec2>, and the reader has to
    // accept ChildClass through them.
    struct ChildClass : BaseClass<Vec2>
    {
    };

    ChildClass root;
    void Fields(FieldList& fields) override { fields("root", root); }
};
ENGINE_CLASS(ExtendedGenericTest)

TEST_F(EngineTest, NestedRecordsReadTheFieldsOfTheirBase)
{
    Write("resources/Samples.assets.json", R"({ "Plain": { "ExtendedClassTest": { "root": { "list": [[1, 2]] } } },
        "Generic": { "ExtendedGenericTest": { "root": { "list": [[3, 4]] } } } })");
    Start();
    EXPECT_EQ(Resources::Load<ExtendedClassTest>("Samples/Plain")->root.list, std::vector{Vec2(1, 2)});
    EXPECT_EQ(Resources::Load<ExtendedGenericTest>("Samples/Generic")->root.list, std::vector{Vec2(3, 4)});
}
}
