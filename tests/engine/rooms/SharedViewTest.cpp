/*
 * Checks objects that clients spawn into a room and keep alike through shared views: their ids and
 * owners, calls, states and movement. Gadget records its steps, calls and states as text or
 * numbers, and the fixture writes the templates that the clients spawn from. Spawn gives the
 * caller its object at once, while the other members get a copy in their made list after some
 * frames. A forger, which writes raw frames instead of using a client, covers what a client would
 * refuse to send.
 */
#include "engine/rooms/SharedView.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/physics/RigidBody.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/ISpawned.h"
#include "engine/rooms/IStateSource.h"
#include "engine/rooms/TransformSync.h"
#include "engine/roomservice/ILink.h"
#include "engine/roomservice/RoomFrames.h"
#include "tests/engine/rooms/RoomsTest.h"

using namespace engine;

ENGINE_ENUM(Paint, Red, Blue)

namespace
{
/// Notes its steps and what it hears through its view.
class Gadget final : public Component, public virtual ISpawned, public virtual IStateSource
{
public:
    void StepCreate() override
    {
        // The record begins with whether the client was injected by the time of this step. Calls
        // of "Paint" through the view need the handler registered below.
        log += m_rooms ? "create " : "not injected ";
        Here().Get<SharedView>()->Handle("Paint", *this, &Gadget::Take);
    }
    void OnSpawned(int sender, double, SharedView& view) override
    {
        log += "spawned by " + std::to_string(sender) + " " + Value(view.Values()).Text() + " ";
    }
    void StepStart() override { log += "start"; }
    void Take(Paint paint, const std::string& text) { log += NameOf(paint) + text; }
    // State 0 leaves the list empty and nothing is sent for it, so a test can begin with a silent
    // object.
    void WriteState(ValueList& out) override
    {
        if (state != 0)
            out = {state};
    }
    void ReadState(const ValueList& in) override { reads.push_back(PickByValue<int>(in)); }

    std::string log;
    int state = 0;
    std::vector<int> reads;

private:
    Injected<RoomClient> m_rooms;
};
ENGINE_CLASS(Gadget)

struct SharedViewTest : RoomsTest
{
    Ref<RoomsPlayer> a, b, c;

    void SetUp() override
    {
        // The templates differ in who may own them: Flag goes to a member, Game to the room, and
        // Bare has no view and can't be spawned at all.
        Write("resources/Flag.object.json", R"({ "SharedView": { "observed": ["."] }, "Gadget": {} })");
        Write(
            "resources/Game.object.json", R"({ "SharedView": { "owner": "Room", "observed": ["."] }, "Gadget": {} })");
        Write("resources/Bare.object.json", R"({ "Gadget": {} })");
        RoomsTest::SetUp();
        a = Add("A");
        b = Add("B");
        c = Add("C");
    }
    void TearDown() override
    {
        World::Current().DestroyAll(World::Current().SceneRoot());   // before the players' services
        RoomsTest::TearDown();
    }
    /// Lets a member into the room of `a` that only speaks in frames, and so may break every rule.
    Ref<ILink> AddForger()
    {
        Ref<ILink> forger = AddRaw();
        FrameWriter hello(ToService::Hello);
        hello.Byte(roomProtocol);
        for (const char* text : {"", "1", ""})
            hello.Text(text);
        FrameWriter join(ToService::Join);
        join.Text(a->client->CurrentRoom()->Name());
        join.Text("forger");
        EXPECT_TRUE(a->client->Codec().Write(join, ValueMap()));
        // Neither frame waits for an answer, so what a caller sends next follows the join on the
        // same link.
        forger->Send(hello.Take());
        forger->Send(join.Take());
        return forger;
    }
    std::string SpawnFrame(int view, const std::string& path)
    {
        FrameWriter spawn(ToService::Spawn);
        spawn.Int(view);
        spawn.Text(path);
        for (const Value& value : ValueList{Vec3(), Rotation(), ValueList()})
            EXPECT_TRUE(a->client->Codec().Write(spawn, value));
        return spawn.Take();
    }
    std::string PoseFrame(int view, double time, Vec3 position)
    {
        FrameWriter states(ToService::States);
        states.Double(time);
        states.Short(1);
        states.Int(view);
        // The count-and-value form gives a list with one entry, which is itself the list of
        // position and rotation.
        EXPECT_TRUE(a->client->Codec().Write(states, ValueList(1, ValueList{position, Rotation()})));
        return states.Take();
    }
    static Gadget& GadgetOf(const Ref<RoomsPlayer>& player, size_t index = 0)
    {
        // The index is the order in which this player's objects were made. If one never came, at
        // throws instead of reading past the end.
        return *player->made.at(index)->Get<Gadget>();
    }
    static SharedView& ViewOf(const Ref<RoomsPlayer>& player, size_t index = 0)
    {
        return *player->made.at(index)->Get<SharedView>();
    }
};
}

TEST_F(SharedViewTest, SpawnedObjectsAreEverywhereAndGoWithTheirOwner)
{
    EXPECT_FALSE(a->client->Spawn("Flag", {}, {}, Owner::Me, {}));
    Gather({a, b});
    Ref<SceneObject> flag = a->client->Spawn("Flag", {1, 2, 3}, {}, Owner::Me, {7});
    // No frame has passed since the spawn, so "start" is still missing; b's record below has it.
    EXPECT_EQ(flag->Get<Gadget>()->log, "create spawned by 1 [7] ");
    a->client->Spawn("Game", {}, {}, Owner::Room, {});
    Run(0.1);
    ASSERT_EQ(b->made.size(), 2u);
    EXPECT_EQ(GadgetOf(b).log, "create spawned by 1 [7] start");
    EXPECT_EQ(b->made[0]->Position(), (Vec3{1, 2, 3}));
    // A member's ids begin at its number times 1000 plus 1, so member 1 gets 1001 and member 3
    // gets 3001. The room's begin at 100.
    EXPECT_EQ(ViewOf(b, 0).Id(), 1001);
    EXPECT_EQ(ViewOf(b, 1).Id(), 100);
    EXPECT_TRUE(ViewOf(a, 0).IsMine() && ViewOf(a, 1).IsMine());
    EXPECT_FALSE(ViewOf(b, 0).IsMine() || ViewOf(b, 1).IsMine());

    // One that code made with an id of its own goes too.
    SceneObject& vehicle = MakeObject("Clone");
    // The view has to find b's client before it can take an id. 1002 lies in the range of member
    // 1, so this object goes when a leaves, though b made it.
    vehicle.SetServices(&b->services);
    EXPECT_TRUE(vehicle.Add<SharedView>().SetId(1002));
    Ref<SceneObject> clone = vehicle;

    c->client->Connect("1");
    Run(0.1);
    c->client->Join(a->client->CurrentRoom()->Name());
    Run(0.1);
    EXPECT_EQ(c->made.size(), 2u);   // kept for those who come later

    a->client->Disconnect();
    Run(0.1);
    EXPECT_FALSE(b->made[0] || clone || c->made[0]);
    EXPECT_TRUE(b->made[1] && c->made[1]);
    EXPECT_TRUE(ViewOf(b, 1).IsMine());   // it is master now
    EXPECT_TRUE(flag);   // what the leaver had stays for its last window
    // 100 is still in use, so the room's next id is 101. c is not the master and gets 0, which
    // stands for no id.
    EXPECT_EQ(b->client->NewViewId(Owner::Room), 101);
    EXPECT_EQ(c->client->NewViewId(Owner::Room), 0);
    EXPECT_EQ(c->client->NewViewId(Owner::Me), 3001);
}

TEST_F(SharedViewTest, OnlyTemplatesThatSaySoAreSpawned)
{
    Gather({a, b});
    // Bare has no view, Flag is not for the room, Game is not for a member, and the last path
    // leads out of the resources folder.
    for (auto [path, owner] :
        {std::pair("Bare", Owner::Me), {"Flag", Owner::Room}, {"Game", Owner::Me}, {"../project", Owner::Me}})
    {
        Expect("can't be spawned");
        EXPECT_FALSE(a->client->Spawn(path, {}, {}, owner, {}));
    }
    Run(0.1);
    EXPECT_EQ(a->made.size() + b->made.size(), 0u);

    AddForger()->Send(SpawnFrame(3001, "Bare"));
    // Expected twice, because a and b each receive the forged spawn and refuse it on their own.
    Expect("can't be spawned");
    Expect("can't be spawned");
    Run(0.1);
    EXPECT_EQ(a->made.size() + b->made.size(), 0u);
}

TEST_F(SharedViewTest, CallsRunHereAtOnceThenThere)
{
    Gather({a, b});
    a->client->Spawn("Flag", {}, {}, Owner::Me, {});
    Run(0.1);
    GadgetOf(a).log = GadgetOf(b).log = "";
    // The caller's own handler runs within Call, so the record is checked before any frame has
    // passed.
    ViewOf(a).Call("Paint", Receivers::All, {Paint::Blue, "!"});
    EXPECT_EQ(GadgetOf(a).log, "Blue!");
    ViewOf(b).Call("Paint", Receivers::Others, {Paint::Blue, "?"});
    // These three calls go out but leave no trace in a's record, which ends up with just "Blue!"
    // and "Blue?".
    ViewOf(b).Call("Paint", Receivers::Others, {Paint::Blue});   // too little
    ViewOf(b).Call("Paint", Receivers::Others, {"Blue", "?"});   // not what it takes
    ViewOf(b).Call("Wash", Receivers::Others, {Paint::Blue, "?"});   // unknown
    Run(0.1);
    EXPECT_EQ(GadgetOf(a).log + " " + GadgetOf(b).log, "Blue!Blue? Blue!");
}

TEST_F(SharedViewTest, StatesAreSentWhileTheyChangeAndOnceMore)
{
    Gather({a, b});
    a->client->Spawn("Flag", {}, {}, Owner::Me, {});
    Run(0.5);
    EXPECT_TRUE(GadgetOf(b).reads.empty());   // nothing written

    GadgetOf(a).state = 5;
    Run(1);
    // The changed state is sent, then repeated once, and after that the rest of the second stays
    // silent.
    EXPECT_EQ(GadgetOf(b).reads, (std::vector<int>{5, 5}));
    GadgetOf(b).state = 9;   // not its own
    Run(1);
    EXPECT_EQ(GadgetOf(b).reads.size(), 2u);
    EXPECT_TRUE(GadgetOf(a).reads.empty());

    c->client->Connect("1");
    Run(0.1);
    c->client->Join(a->client->CurrentRoom()->Name());
    Run(1);
    EXPECT_EQ(GadgetOf(c).reads, (std::vector<int>{5, 5}));   // who enters gets all

    for (int i = 0; i < 50; ++i)
    {
        GadgetOf(a).state = 100 + i;
        Run(0.02);
    }
    // 50 frames of 0.02 s make one second, so about 20 new states come on top of the 2 that c had
    // read before.
    EXPECT_NEAR(double(GadgetOf(c).reads.size()), 22, 2);   // 20 a second
}

TEST_F(SharedViewTest, ANewMasterGoesOnWithTheStatesOfTheRoom)
{
    Gather({a, b, c});
    a->client->Spawn("Game", {}, {}, Owner::Room, {});
    GadgetOf(a).state = 1;
    Run(0.5);
    GadgetOf(b).state = 2;
    // c has already read the 1 that a sent. Without clearing, the comparison would also see the
    // states of the old master.
    GadgetOf(c).reads.clear();
    a->client->PassMaster(2);
    Run(0.5);
    // b goes on with the 2 from its own copy, not with the 1 of the former master, and a now reads
    // like any other member.
    EXPECT_EQ(GadgetOf(c).reads, (std::vector<int>{2, 2}));
    EXPECT_EQ(GadgetOf(a).reads, (std::vector<int>{2, 2}));
}

TEST_F(SharedViewTest, ASecondViewWithAnIdIsRefused)
{
    Gather({a});
    a->client->Spawn("Flag", {}, {}, Owner::Me, {});
    SceneObject& object = MakeObject();
    object.SetServices(&a->services);
    Expect("the view id 1001 is taken");
    EXPECT_FALSE(object.Add<SharedView>().SetId(1001));
    // The id becomes free once the frame has carried out the destruction. The view refused before
    // can then take it.
    Destroy(a->made[0]);
    Frame();
    EXPECT_TRUE(object.Get<SharedView>()->SetId(1001));
}

TEST_F(SharedViewTest, CopiesFollowTheirOwnerAndStandWhereItStands)
{
    Write("resources/Car.object.json", R"({ "SharedView": { "observed": ["."] }, "TransformSync": {} })");
    Gather({a, b});
    Ref<SceneObject> car = a->client->Spawn("Car", {}, {}, Owner::Me, {});
    auto drive = [&](double seconds, float speed) {
        // Adding 0.5 rounds to the nearest frame, so a product just below a whole number does not
        // lose one.
        for (int frames = int(seconds * 50 + 0.5); frames > 0; --frames)
        {
            car->SetPosition(car->Position() + Vec3{speed * 0.02f, 0, 0});
            Frame();
        }
    };
    drive(1, 10);
    SceneObject& copy = *b->made.at(0);
    // The car stands at 10 after a second. The copy trails by 0.16 + 0.02 s, which at speed 10 is
    // 1.8, so it should be near 8.2.
    EXPECT_NEAR(copy.Position().x, 10 - 10 * 0.18, 0.25);   // 0.16 s and a frame behind
    car->SetTurn(Rotation::FromAngles({0, 90, 0}));
    drive(1, 0);
    EXPECT_NEAR(copy.Position().x, 10, 1e-4);
    EXPECT_NEAR(copy.Angles().y, 90, 0.1);

    // When nothing comes any more it goes on for a while and then waits.
    drive(0.5, 10);
    a->link->Cut();
    Run(3);
    // The car stopped at 15, its last half second having added 5. The copy runs on by about 4, or
    // 0.4 s at speed 10, and stays there for the rest of the 3 s.
    EXPECT_NEAR(copy.Position().x, 15 + 4, 0.7);
    // Drops the poses received so far. The position set next would otherwise give way to them
    // again.
    b->made[0]->Get<TransformSync>()->Clear();
    copy.SetPosition({});
    Run(0.1);
    EXPECT_EQ(copy.Position(), Vec3());
}

TEST_F(SharedViewTest, CopiesPushNoHarderInLongFrames)
{
    Write("resources/Car.object.json",
        R"({ "SharedView": { "observed": ["."] }, "TransformSync": {}, "RigidBody": { "kinematic": true } })");
    Gather({a, b});
    Ref<SceneObject> car = a->client->Spawn("Car", {}, {}, Owner::Me, {});
    Run(0.1);
    const RigidBody& copy = *b->made.at(0)->Get<RigidBody>();
    for (double frame : {0.016, 0.02, 0.125, 0.16})
        for (double time = 0; time < 2; time += frame)
        {
            car->SetPosition(car->Position() + Vec3{10 * float(frame), 0, 0});
            Frame(frame);
            // The first second after a change of frame length is left out, as the copy needs time
            // to settle. From then on its speed must be the car's 10, however long a frame is.
            if (time > 1)
                EXPECT_NEAR(copy.Velocity().x, 10, 1) << frame;
        }
}

TEST_F(SharedViewTest, CopiesGoToTheNewestPoseWhateverTimesAreClaimed)
{
    constexpr int view = 3001;
    Write("resources/Car.object.json", R"({ "SharedView": { "observed": ["."] }, "TransformSync": {} })");
    Gather({a, b});
    Ref<ILink> forger = AddForger();
    forger->Send(SpawnFrame(view, "Car"));
    Run(0.1);
    const SceneObject& copy = *a->made.at(0);
    const double smallest = std::numeric_limits<double>::denorm_min(), huge = 1e300;
    // Equal times, a tiny gap, a gap of 2e300 and times running backwards: a speed worked out from
    // such pairs could overflow or divide by zero.
    const std::pair<double, double> claims[] = {{0, smallest}, {-huge, -huge}, {-huge, huge}, {huge, huge}, {huge, 0}};
    for (auto [first, second] : claims)
    {
        SCOPED_TRACE(Format("{0}, {1}", first, second));
        forger->Send(PoseFrame(view, first, {0, 3, 0}));
        forger->Send(PoseFrame(view, second, {-50, 3, 0}));
        Run(0.3);
        // A comparison with NaN is false, so this fails for a broken position as well as for a
        // distant one.
        EXPECT_LT(Distance(copy.Position(), {0, 3, 0}), 60);   // a number, and not far from the poses

        for (int repeat = 0; repeat < 2; ++repeat)
        {
            // An honest time, possibly far below the huge one claimed before, must still win, and
            // the copy has to end exactly on this pose.
            forger->Send(PoseFrame(view, a->client->Time(), {7, 0, 0}));
            Run(0.3);
        }
        EXPECT_EQ(copy.Position(), (Vec3{7, 0, 0}));
    }
}

TEST_F(SharedViewTest, OfflineTheClientAnswersItself)
{
    a->client->Connect("1");
    Run(0.2);
    a->log.clear();
    a->client->SetOffline(true);
    a->client->Connect("1");   // does nothing
    EXPECT_TRUE(a->client->Create({.properties = {{"map", 60}}}));
    EXPECT_TRUE(a->client->IsConnected() && a->client->IsMaster() && a->client->IsOffline());
    EXPECT_EQ(a->client->Me().actor, 1);
    Frame();
    // Going offline ends the existing connection first. Create takes effect within the call, as
    // the checks above show, but the listener hears of it in the next frame.
    EXPECT_EQ(a->Log(), "disconnected, created, entered");

    Ref<Room> room = a->client->CurrentRoom();
    room->SetProperties({{"x", 1}});
    room->SetOpen(false);
    Run(0.2);
    EXPECT_EQ(room->Properties(), (ValueMap{{"map", 60}, {"x", 1}}));
    EXPECT_FALSE(room->IsOpen());
    // Events can't be sent offline, not even to all, while the call through the view below still
    // runs on the own object.
    EXPECT_FALSE(a->client->Send(1, 1, Receivers::All));
    a->client->Spawn("Game", {}, {}, Owner::Room, {});
    ViewOf(a).Call("Paint", Receivers::All, {Paint::Red, ""});
    EXPECT_EQ(GadgetOf(a).log, "create spawned by 1 [] Red");
    EXPECT_TRUE(ViewOf(a).IsMine());

    // Ends the offline room as well, so the client reports "left" and can then connect to the
    // service as before.
    a->client->SetOffline(false);
    EXPECT_FALSE(a->client->IsConnected());
    Run(0.2);
    EXPECT_EQ(a->Log(), "left, disconnected");
    a->client->Connect("1");
    Run(0.2);
    EXPECT_EQ(a->Log(), "connected, lobby, list");
}
