/*
 * Checks, on a small tree made anew for each test, how objects are found by interface, path and
 * tag, what a new parent does to a transform, and how being active depends on the tree above. The
 * component Mark is empty and only gives the searches by IMark something to find. Names and NameOf
 * turn results into strings of object names, with "-" for nothing, so they compare easily.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/scene/inject/Services.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
class IMark
{
public:
    virtual ~IMark() = default;
};

class Mark : public Component, public virtual IMark
{
};
ENGINE_CLASS(Mark)

/// A tree in which B is inactive, with C and D below it:  A ( B ( C D ) E ( F ) )
class SceneObjectTest : public EngineTest
{
protected:
    void SetUp() override
    {
        Write("resources/Tree.object.json", R"({ "name": "A", "children": [
            { "name": "B", "active": false, "Mark": {}, "tag": "T",
              "children": [{ "name": "C", "Mark": {} }, { "name": "D" }] },
            { "name": "E", "tag": "T", "children": [{ "name": "F", "Mark": {}, "tag": "T" }] }] })");
        Frame();
        tree = Services::Active().Create("Tree");
    }

    template<class T> static std::string Names(const std::vector<Ref<T>>& parts)
    {
        std::string names;
        for (const Ref<T>& part : parts)
            names += NameOf(part);
        return names;
    }
    static std::string NameOf(const Ref<SceneObject>& object) { return object ? object->Name : "-"; }
    template<class T> static std::string NameOf(const Ref<T>& part)
    {
        // The part may be known only by an interface, which has no object of its own, so the way
        // to the name leads through Component.
        return part ? part.template As<Component>()->Here().Name : "-";
    }

    Ref<SceneObject> tree;
};

TEST_F(SceneObjectTest, SearchesStartWithTheObjectAndGoDepthFirst)
{
    struct Case
    {
        const char* from;
        const char* withInactive;
        const char* activeOnly;
        const char* above;
    };
    // B is inactive, which hides it and C from a search that skips inactive objects. D has no
    // Mark, so the search above it ends at B; neither E nor A has one, hence "-".
    for (const Case& c : {Case{"B", "BC", "", "B"}, Case{"B/C", "C", "", "C"}, Case{"B/D", "", "", "B"},
             Case{"E", "F", "F", "-"}, Case{"E/F", "F", "F", "F"}})
    {
        Ref<SceneObject> from = tree->Find(c.from);
        ASSERT_TRUE(from) << c.from;
        EXPECT_EQ(Names(from->AllBelow<IMark>(Inactive::Include)), c.withInactive) << c.from;
        EXPECT_EQ(Names(from->AllBelow<IMark>(Inactive::Skip)), c.activeOnly) << c.from;
        EXPECT_EQ(NameOf(from->GetAbove<IMark>()), c.above) << c.from;
    }
    EXPECT_EQ(NameOf(tree->GetBelow<IMark>(Inactive::Include)), "B");
    EXPECT_EQ(NameOf(tree->GetBelow<IMark>(Inactive::Skip)), "F");
    // A path starts at the children of the object, so C is found only as "B/C".
    EXPECT_FALSE(tree->Find("C"));
    EXPECT_FALSE(tree->Find("B/X"));

    EXPECT_FALSE(FindObject("C"));
    // B has the tag too and comes first, but it is inactive and the search by tag passes it over.
    EXPECT_EQ(NameOf(FindByTag("T")), "E");
    EXPECT_EQ(Names(FindAllByTag("T")), "EF");
    Destroy(tree->Find("E"));
    // A destroyed object is out of the lists and searches at once, without waiting for a frame. F
    // goes with E.
    EXPECT_EQ(Names(tree->Children()), "B");
    EXPECT_FALSE(FindByTag("T"));
}

TEST_F(SceneObjectTest, ANewParentKeepsThePlaceInTheWorldOrTheLocalOne)
{
    SceneObject& parent = MakeObject("P");
    parent.SetPosition({10, 0, 0});
    parent.SetAngles({0, 90, 0});
    parent.SetLocalScale({2, 2, 2});
    SceneObject& child = *tree->Find("E");
    child.SetPosition({1, 2, 3});
    uint32_t moves = child.MoveCount();
    child.SetParent(parent);
    EXPECT_TRUE(SameAs(child.Position(), {1, 2, 3})) << child.Position();
    EXPECT_TRUE(SameAs(child.WorldScale(), Vec3::One)) << child.WorldScale();
    // The count changes although the place in the world is the same.
    EXPECT_NE(child.MoveCount(), moves);

    child.SetLocalPosition({1, 0, 0});
    // The parent doubles the offset of 1 along x and its turn by 90 degrees points it along -z:
    // (10, 0, 0) + (0, 0, -2).
    EXPECT_TRUE(SameAs(child.Position(), {10, 0, -2})) << child.Position();
    child.SetParent(tree, Keep::Local);
    // The local position (1, 0, 0) is kept, and as the tree stands at the origin it is now the one
    // in the world.
    EXPECT_TRUE(SameAs(child.Position(), {1, 0, 0})) << child.Position();
    tree->SetParent(child);   // a circle is refused
    EXPECT_FALSE(tree->Parent());

    child.SetLocalAngles({100, 350, 20});   // beyond what a rotation alone could tell
    Vec3 angles = child.LocalAngles();
    angles.y = 10;
    child.SetLocalAngles(angles);
    // Angles are read back as they were set, so changing y alone leaves 100 and 20 untouched.
    EXPECT_EQ(child.LocalAngles(), (Vec3{100, 10, 20}));
}

TEST_F(SceneObjectTest, WhatLeavesAnInactiveTreeToStayIsActive)
{
    Ref<SceneObject> c = tree->Find("B/C");
    // Staying takes C out from below B, so nothing above it keeps it inactive any more.
    c->StayAcrossScenes();
    EXPECT_TRUE(c->IsActiveInTree());
    EXPECT_TRUE(c->Get<Mark>()->IsLive());
    EXPECT_FALSE(c->Parent());
}
}
