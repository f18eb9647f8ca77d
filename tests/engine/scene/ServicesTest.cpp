/*
 * Checks how services are bound, made, shared and injected, in the project and in a scene. The
 * components add a sign to the shared string order when they are created: a capital letter or a
 * number if their collaborator was already injected, a small letter or a dash if not. The fixture
 * empties order and writes the project, scene and template files in its constructor, because Start
 * reads them; tests that want no first scene overwrite project.json before they call it.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/inject/Binder.h"
#include "tests/EngineTest.h"

using namespace engine;

namespace
{
std::string order;

class IFirst
{
public:
    virtual std::string Name() = 0;
};
class ISecond
{
public:
    virtual IFirst* Other() = 0;
};
class INumber
{
public:
    virtual int Number() = 0;
};

class Second;

class First : public Component, public virtual IFirst
{
public:
    std::string Name() override { return "project"; }
    void StepCreate() override { order += m_second ? "F" : "f"; }

private:
    Injected<ISecond> m_second;
};
ENGINE_CLASS(First)

class Second : public Component, public virtual ISecond
{
public:
    IFirst* Other() override { return &*m_first; }
    void StepCreate() override { order += m_first ? "S" : "s"; }

private:
    Injected<IFirst> m_first;
};
ENGINE_CLASS(Second)

class Mirror : public Component
{
public:
    void StepCreate() override { Services::Active().Create("Mirrored"); }
};
ENGINE_CLASS(Mirror)

class Counted final : public Object, public virtual INumber
{
public:
    // The default lets the container make one by To<Counted>(), where no number is given.
    explicit Counted(int number = 0) : m_number(number) {}
    int Number() override { return m_number; }

private:
    int m_number;
};

class SceneFirst final : public Object, public virtual IFirst
{
public:
    std::string Name() override { return "scene"; }
};

class SceneInstaller final : public Installer
{
public:
    void Install(Binder& bind) override { bind.Contract<IFirst>().To<SceneFirst>(); }
};
ENGINE_CLASS(SceneInstaller)

class Consumer : public Component
{
public:
    Injected<IFirst> first;
    Injected<INumber> number{"two"};
    // Without Optional, a contract that nobody has bound is reported when it is injected; this one
    // just stays empty.
    Injected<ISecond> missing{Optional};
};
ENGINE_CLASS(Consumer)

/// Three of them need each other in a circle.
template<int number> class IRing
{
public:
    virtual ~IRing() = default;
};

template<int number> class Ring final : public Component, public virtual IRing<number>
{
public:
    void StepCreate() override { order += m_next ? std::to_string(number) : "-"; }

private:
    // 0 needs 1, 1 needs 2 and 2 needs 0 again.
    Injected<IRing<(number + 1) % 3>> m_next;
};

class ServicesTest : public EngineTest
{
protected:
    ServicesTest()
    {
        order.clear();
        Write("project.json", R"({ "firstScene": "first" })");
        Write(
            "scenes/first.scene.json", R"({ "installer": { "SceneInstaller": {} }, "objects": [{ "Consumer": {} }] })");
        Write("scenes/bound.scene.json", R"({ "bind": ["Second"], "objects": [{ "name": "Here", "Second": {} }] })");
        Write("resources/Both.object.json", R"({ "First": {}, "Second": {} })");
    }
};

TEST_F(ServicesTest, ServicesThatNeedEachOtherAreInjectedBeforeAnyIsCreated)
{
    Start({.Name = "test", .Install = [](Binder& bind) {
               bind.Contract<IFirst>().To<First>().OnNewObject().AtOnce();
               bind.Contract<ISecond>().FromTemplate("Both");
           }});
    Services& services = Services::Project();
    // The First that is made at once needs ISecond, so the template's two components are created
    // before it. All letters are capitals, so no one was created before its collaborator was
    // injected.
    EXPECT_EQ(order, "FSF");   // the template brings a First of its own
    // The Second of the template gets the First that is bound as a service, not the one beside it
    // on its own object.
    EXPECT_EQ(services.Get<ISecond>()->Other(), &*services.Get<IFirst>());
}

TEST_F(ServicesTest, InACircleCollaboratorsAreCreatedFirst)
{
    Start({.Name = "test", .Install = [](Binder& bind) {
               bind.Contract<IRing<0>>().To<Ring<0>>().AtOnce();
               bind.Contract<IRing<1>>().To<Ring<1>>();
               bind.Contract<IRing<2>>().To<Ring<2>>();
           }});
    // Ring 0 is asked for first but waits for 1, which waits for 2. As 2 needs the 0 that is
    // already being made, the circle closes there and creation runs backwards.
    EXPECT_EQ(order, "210");
}

TEST_F(ServicesTest, ASceneBindingHidesTheProjects)
{
    Start({.Name = "test", .Install = [](Binder& bind) {
               bind.Contract<INumber>("one").FromInstance(New<Counted>(1));
               bind.Contract<INumber>("two").FromFunction([](Services&) { return New<Counted>(2); });
               bind.Contract<IFirst>().To<First>();
           }});
    Frame();
    Ref<Consumer> consumer = FindFirst<Consumer>(Inactive::Skip);
    // The scene's installer binds IFirst as well, and its binding is asked before that of the
    // project.
    EXPECT_EQ(consumer->first->Name(), "scene");
    EXPECT_EQ(consumer->number->Number(), 2);
    EXPECT_FALSE(consumer->missing);
    EXPECT_EQ(Services::Project().Has<ISecond>(), false);

    std::vector<int> numbers;
    for (const Ref<INumber>& number : Services::Active().All<INumber>())
        numbers.push_back(number->Number());
    EXPECT_EQ(numbers, (std::vector{1, 2}));

    Expect("nothing is bound to");
    // Both numbers are bound under a name, and a request without a name doesn't fall back on
    // either of them.
    EXPECT_FALSE(Services::Active().Get<INumber>());
}

TEST_F(ServicesTest, ComponentsOfASceneAreBoundToAllTheirInterfaces)
{
    Expect("nothing is bound to");   // the project's First can't see the scene's
    Start({.Name = "test", .Install = [](Binder& bind) { bind.Contract<IFirst>().To<First>(); }}, {"--scene", "bound"});
    Frame();
    // The scene file lists Second under "bind", which makes the component on the object Here
    // available as ISecond.
    EXPECT_EQ(Services::Active().Get<ISecond>().As<Component>()->Here().Name, "Here");
    EXPECT_EQ(Services::Active().Get<ISecond>()->Other()->Name(), "project");
}

TEST_F(ServicesTest, WhatOutlivesItsSceneIsServedByTheProject)
{
    Write("project.json", "{}");
    Write("resources/Window.object.json", "{}");
    Start({.Name = "test", .Install = [](Binder& bind) { bind.Contract<IFirst>().To<First>(); }});
    Services::Project().Bind().Contract<ISecond>().To<Second>();
    Scenes::Load("first");
    Expect("nothing is bound to");   // the number that the scene's consumer wants
    Frame();
    Ref<SceneObject> window = Services::Active().Create("Window");
    window->StayAcrossScenes();
    EXPECT_EQ(window->Add<Second>().Other()->Name(), "scene");

    Scenes::Load("bound");
    Frame();
    // The window is the same, but the scene whose installer offered SceneFirst is gone, so a
    // component added now gets the project's First.
    EXPECT_EQ(window->Add<Second>().Other()->Name(), "project");
}

TEST_F(ServicesTest, ATemplateThatCreatesItselfIsLeftOutAtSomeDepth)
{
    Write("project.json", "{}");
    Write("resources/Mirrored.object.json", R"({ "Mirror": {} })");
    Start();
    Expect("functions call each other without end");
    // Each copy creates the next in its create step. The chain is cut off somewhere with the
    // message above, and the outermost object is still complete.
    EXPECT_TRUE(Services::Active().Create("Mirrored")->Get<Mirror>());
}

TEST_F(ServicesTest, TheSceneTreeDoesNotGrowTooDeep)
{
    Write("project.json", "{}");
    Write("resources/Window.object.json", "{}");
    Start();
    // The closure keeps the last object between its calls, so the second call goes on below the
    // 900 levels of the first. The limit therefore lies between 900 and 1100.
    auto nest = [last = Ref<SceneObject>()](int times) mutable {
        for (int i = 0; i < times; ++i)
            last = Services::Active().Create("Window", {.parent = last});
    };
    EXPECT_NO_THROW(nest(900));
    EXPECT_THROW(nest(200), std::runtime_error);
}

TEST_F(ServicesTest, OnlyRecordsOfTheContainerAreInjected)
{
    struct Record final : Object
    {
        Injected<INumber> number;
    };
    Start({.Name = "test", .Install = [](Binder& bind) { bind.Contract<INumber>().To<Counted>(); }});
    // Make fills the Injected fields of a plain object too. New knows no container, so the field
    // stays empty and reading it gives the message.
    EXPECT_TRUE(Services::Active().Make<Record>()->number);
    Expect("INumber was made by New, which leaves it empty: use Services::Make");
    EXPECT_FALSE(New<Record>()->number);
}

TEST_F(ServicesTest, SharingSaysHowManyInstancesThereAre)
{
    Start({.Name = "test", .Install = [](Binder& bind) {
               bind.Contract<INumber>("a").To<Counted>();
               bind.Contract<INumber>("b").To<Counted>();
               bind.Contract<INumber>("own").To<Counted>().PerBinding();
               bind.Contract<INumber>("each").To<Counted>().PerConsumer();
           }});
    Services& services = Services::Project();
    // By default one instance of a class serves several bindings. PerBinding gives a binding its
    // own, which stays the same from call to call, and PerConsumer makes a new one for each
    // request.
    EXPECT_EQ(services.Get<INumber>("a"), services.Get<INumber>("b"));
    EXPECT_NE(services.Get<INumber>("a"), services.Get<INumber>("own"));
    EXPECT_EQ(services.Get<INumber>("own"), services.Get<INumber>("own"));
    EXPECT_NE(services.Make<INumber>("each"), services.Make<INumber>("each"));
}
}
