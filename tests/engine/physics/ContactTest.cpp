#include "engine/physics/Contact.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/physics/PhysicsTest.h"

using namespace engine;

namespace
{
/// Notes what its object is told, as "began Wall". An action can answer the first note.
class Listener : public Component
{
public:
    void ContactBegan(const Contact& contact) override
    {
        velocity = contact.RelativeVelocity;
        points = {contact.Points.begin(), contact.Points.end()};
        Note("began ", contact.Other.Name);
    }
    void ContactEnded(const Contact& contact) override { Note("ended ", contact.Other.Name); }
    void TriggerEntered(Collider& other) override { Note("entered ", other.Here().Name); }
    void TriggerStayed(Collider& other) override { ++stayed; }
    void TriggerLeft(Collider& other) override { Note("left ", other.Here().Name); }

    std::string Notes() { return std::exchange(*notes, ""); }

    std::shared_ptr<std::string> notes = std::make_shared<std::string>();   // also to be read after its end
    std::function<void()> answer;
    std::vector<ContactPoint> points;
    Vec3 velocity;
    int stayed = 0;

private:
    void Note(const char* what, const std::string& whom)
    {
        *notes += (notes->empty() ? "" : ", ") + (what + whom);
        if (answer)
            std::exchange(answer, nullptr)();
    }
};

class ContactTest : public PhysicsTest
{
protected:
    SceneObject& Body(const char* name, Vec3 place, Vec3 velocity = {})
    {
        SceneObject& object = Box(name, place, Vec3::One);
        RigidBody& body = object.Add<RigidBody>();
        body.Falls = false;
        body.SetVelocity(velocity);
        return object;
    }
    SceneObject& Trigger(Vec3 place, Vec3 size)
    {
        SceneObject& object = Box("Trigger", place, size);
        object.Get<BoxShape>()->SetTrigger(true);
        return object;
    }
};

TEST_F(ContactTest, BothSidesHearOfAContactWithTheSpeedBeforeIt)
{
    SceneObject& wall = Box("Wall", {3, 0, 0}, {1, 4, 4});
    SceneObject& body = Body("Body", {0, 0, 0}, {10, 0, 0});
    SceneObject& bumper = Box("Bumper", {0.6f, 0, 0}, {0.4f, 0.5f, 0.5f}, body);
    Listener& atWall = wall.Add<Listener>();
    Listener& atBody = body.Add<Listener>();
    Listener& atBumper = bumper.Add<Listener>();
    Run(0.5);

    EXPECT_EQ(atBody.Notes(), "began Wall");
    EXPECT_EQ(atBody.velocity, Vec3(-10, 0, 0));
    ASSERT_FALSE(atBody.points.empty());
    EXPECT_EQ(&atBody.points[0].Own.Here(), &bumper);
    EXPECT_NEAR(Distance(atBody.points[0].Normal, {-1, 0, 0}), 0, 1e-3f);
    EXPECT_NEAR(atBody.points[0].Point.x, 2.5f, 0.2f);
    EXPECT_EQ(atWall.Notes(), "began Body");
    EXPECT_EQ(atWall.velocity, Vec3(10, 0, 0));
    EXPECT_NEAR(Distance(atWall.points[0].Normal, {1, 0, 0}), 0, 1e-3f);
    EXPECT_EQ(atBumper.Notes(), "");   // the object with the body is told

    body.Get<RigidBody>()->SetVelocity({-5, 0, 0});
    Run(0.2);
    EXPECT_EQ(atBody.Notes(), "ended Wall");
    EXPECT_EQ(atWall.Notes(), "ended Body");
}

TEST_F(ContactTest, AContactIsToldOnceWhileItLasts)
{
    Floor();
    SceneObject& body = Body("Body", {0, 0.6f, 0});
    body.Get<RigidBody>()->Falls = true;
    Listener& listener = body.Add<Listener>();
    Run(3);
    EXPECT_EQ(listener.Notes(), "began Floor");
}

TEST_F(ContactTest, AKinematicBodyHitByAnotherMayTurnDynamicInsideTheNotice)
{
    SceneObject& sign = Body("Sign", {2, 0, 0});
    Ref<RigidBody> held = sign.Get<RigidBody>();
    held->Kinematic = true;
    Listener& listener = sign.Add<Listener>();
    listener.answer = [&] { held->Kinematic = false; };
    SceneObject& car = Body("Car", {0, 0, 0}, {10, 0, 0});
    Run(0.5);
    EXPECT_EQ(listener.Notes(), "began Car");
    EXPECT_NEAR(sign.Position().x, 2, 0.01f);   // it was still held when it was hit
    car.Get<RigidBody>()->SetVelocity({10, 0, 0});
    Run(0.5);
    EXPECT_GT(sign.Position().x, 3);
}

TEST_F(ContactTest, ATriggerReportsEachColliderToBothSidesAndToTheBody)
{
    SceneObject& trigger = Trigger({4, 0, 0}, {2, 2, 2});
    SceneObject& body = Body("Body", {0, 0, 0}, {10, 0, 0});
    SceneObject& tail = Box("Tail", {-2, 0, 0}, {0.5f, 0.5f, 0.5f}, body);
    Listener& atTrigger = trigger.Add<Listener>();
    Listener& atBody = body.Add<Listener>();
    Listener& atTail = tail.Add<Listener>();
    Run(1);
    EXPECT_EQ(atTrigger.Notes(), "entered Body, entered Tail, left Body, left Tail");
    EXPECT_EQ(atBody.Notes(), "entered Trigger, entered Trigger, left Trigger, left Trigger");
    EXPECT_EQ(atTail.Notes(), "entered Trigger, left Trigger");
    EXPECT_NEAR(atTail.stayed, 11, 1);   // 2.5 metres, 0.2 in each step
    EXPECT_NEAR(body.Get<RigidBody>()->Velocity().x, 10, 1e-3f);
}

TEST_F(ContactTest, WhoSeesWhom)
{
    struct Case
    {
        const char* what;
        bool hasBody, isKinematic, isTrigger;
        const char* layer;
        const char* notes;
    };
    for (const Case& c : {
             Case{"body", true, false, false, "Car", "entered It"},
             Case{"kinematic body", true, true, false, "Car", "entered It"},
             Case{"no body", false, false, false, "Car", ""},
             Case{"two triggers", true, false, true, "Car", ""},
             Case{"layers that don't touch", true, false, false, "Ghost", ""},
         })
    {
        SceneObject& trigger = Trigger({0, 0, 0}, {2, 2, 2});
        Listener& listener = trigger.Add<Listener>();
        SceneObject& it = Box("It", {0.5f, 0, 0}, Vec3::One);
        it.Layer = Layers::Number(c.layer);
        it.Get<BoxShape>()->SetTrigger(c.isTrigger);
        if (c.hasBody)
        {
            RigidBody& body = it.Add<RigidBody>();
            body.Falls = false;
            body.Kinematic = c.isKinematic;
        }
        Run(0.1);
        EXPECT_EQ(listener.Notes(), c.notes) << c.what;
        Destroy(trigger);
        Destroy(it);
        Frame();
    }
}

TEST_F(ContactTest, APairEndsForAnyReasonAndTheOneThatStaysIsTold)
{
    struct Case
    {
        const char* what;
        void (*end)(SceneObject&);
    };
    for (const Case& c : {
             Case{"moved",
                 [](SceneObject& body) {
                     body.SetPosition({50, 0, 0});
                 }},
             Case{"switched off", [](SceneObject& body) { body.Get<BoxShape>()->SwitchOn(false); }},
             Case{"deactivated", [](SceneObject& body) { body.SetActive(false); }},
             Case{"destroyed", [](SceneObject& body) { Destroy(body); }},
             Case{"on another layer", [](SceneObject& body) { body.Layer = Layers::Number("Ghost"); }},
         })
    {
        SceneObject& trigger = Trigger({0, 0, 0}, {2, 2, 2});
        Listener& listener = trigger.Add<Listener>();
        Ref<SceneObject> body = Body("Body", {0, 0, 0});
        Run(0.1);
        EXPECT_EQ(listener.Notes(), "entered Body");
        c.end(*body);
        Run(0.04);
        EXPECT_EQ(listener.Notes(), "left Body") << c.what;
        Destroy(trigger);
        Destroy(body);
        Frame();
    }
}

TEST_F(ContactTest, ANoticeMayDestroyWhatOthersAreStillToHearOf)
{
    SceneObject& trigger = Trigger({0, 0, 0}, {4, 4, 4});
    SceneObject& a = Body("A", {-1, 0, 0});
    SceneObject& b = Body("B", {1, 0, 0});
    Listener& listener = trigger.Add<Listener>();
    Listener& atB = b.Add<Listener>();
    std::shared_ptr<std::string> notes = listener.notes;
    listener.answer = [&] {
        Destroy(a);
        Destroy(trigger);
    };
    Run(0.1);
    EXPECT_EQ(*notes, "entered A");   // and nothing after its end
    EXPECT_EQ(atB.Notes(), "entered Trigger, left Trigger");
}
}
