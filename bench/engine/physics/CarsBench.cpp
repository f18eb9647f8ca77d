/*
 * Times one physics step of the same scene twice: OurCars builds it from scene objects and
 * components, CarsOnBullet from plain Bullet bodies with the wheels computed by hand. Both take
 * the ground, the starting places, the wheel places and the driving constants from the shared
 * helpers. The box sizes and the centre of mass are written out in each, so a change to one has to
 * be repeated in the other. Setup happens before the loop over the state and isn't timed.
 */
#include "engine/base/text/Json.h"
#include "engine/meshes/Mesh.h"
#include "engine/physics/BoxShape.h"
#include "engine/physics/MeshShape.h"
#include "engine/physics/PhysicsWheel.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"
#include "engine/program/Program.h"
#include "engine/scene/World.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <benchmark/benchmark.h>
#include <btBulletDynamicsCommon.h>

// One physics step of 20 cars with four wheels each, which drive in circles on hills of 20,000 triangles. Ours stands
// beside the same written directly on Bullet. "car" is what one of them costs.

using namespace engine;

namespace
{
constexpr int cars = 20;
constexpr float mass = 1000;
// Radians per second about the vertical axis: a full circle takes about 10.5 s, and at a speed of
// 8 its radius is about 13 m.
constexpr float turnRate = 0.6f;
constexpr float drive = 400;   // newton metres on each wheel, while slower than this:
constexpr float speed = 8;
constexpr Vec3 wheelPlaces[] = {{-0.9f, 0.5f, 1.25f}, {0.9f, 0.5f, 1.25f}, {-0.9f, 0.5f, -1.25f}, {0.9f, 0.5f, -1.25f}};

// A grid of five columns and four rows, 12 m apart: car 0 stands at x -24, z -24 and car 19 at x
// 24, z 12. The height of 1.5 clears the hills, which rise to at most 0.6.
Vec3 PlaceOf(int car) { return {(car % 5 - 2) * 12.f, 1.5f, (car / 5 - 2) * 12.f}; }

// A square from -80 to 80 m on both axes, with 101 x 101 vertices and two triangles for each of
// the 100 x 100 cells.
MeshData Hills()
{
    constexpr int cells = 100;
    constexpr float size = 1.6f;
    MeshData hills;
    for (int i = 0; i <= cells; ++i)
        for (int k = 0; k <= cells; ++k)
        {
            float x = (i - cells / 2) * size;
            float z = (k - cells / 2) * size;
            hills.Vertices.push_back({.Position = {x, 0.6f * std::sin(x * 0.15f) * std::cos(z * 0.12f), z}});
        }
    for (uint32_t i = 0; i < cells; ++i)
        for (uint32_t k = 0; k < cells; ++k)
        {
            // Vertices lie in runs of 101 along z, so the neighbour in x is 101 further on: cell i
            // = 1, k = 2 has corner 103 and right 204.
            uint32_t corner = i * (cells + 1) + k;
            uint32_t right = corner + cells + 1;
            // This order makes both triangles face upwards. The wheel rays of CarsOnBullet ignore
            // back faces and would pass through the ground if it were reversed.
            for (uint32_t index : {corner, corner + 1, right, right, corner + 1, right + 1})
                hills.Indices.push_back(index);
        }
    return hills;
}

void CountCars(benchmark::State& state)
{
    // An inverted rate is time divided by count: if a step takes 100 µs, "car" shows 5 µs.
    state.counters["car"] = benchmark::Counter(
        double(state.iterations()) * cars, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}

/// Sets the turn and the motor in every step, as the game's cars do.
class Driver : public Component
{
public:
    // Looks the parts up once, so they have to exist by then; OurCars adds the driver after the
    // turret and the wheels.
    void StepCreate() override
    {
        body = Here().Get<RigidBody>();
        turret = Here().Find("Body/Turret");
        wheels = Here().AllBelow<PhysicsWheel>(Inactive::Skip);
    }
    void StepPhysics() override
    {
        Vec3 turning = body->AngularVelocity();
        // Replaces the turn about the vertical axis alone, so the hills can still pitch and roll
        // the car.
        body->SetAngularVelocity({turning.x, turnRate, turning.z});
        bool isSlow = Dot(body->Velocity(), Here().Forward()) < speed;
        for (const Ref<PhysicsWheel>& wheel : wheels)
            wheel->MotorTorque = isSlow ? drive : 0;
        // Moves the turret's collider within the car in each step. On the Bullet side the turret
        // stays fixed in the shared shape.
        turret->SetLocalAngles({0, turret->LocalAngles().y + 1, 0});
    }

private:
    Ref<RigidBody> body;
    Ref<SceneObject> turret;
    std::vector<Ref<PhysicsWheel>> wheels;
};

// Takes full edge lengths and a place relative to the parent. The turret thus sits at 0.8 + 0.85 =
// 1.65 above the car's origin.
SceneObject& AddBox(const char* name, Ref<SceneObject> parent, Vec3 place, Vec3 size)
{
    SceneObject& object = MakeObject(name, parent);
    object.SetLocalPosition(place);
    object.Add<BoxShape>().SetSize(size);
    return object;
}

void OurCars(benchmark::State& state)
{
    Program program({.Name = "bench"}, {"--headless", "--content", std::filesystem::temp_directory_path()});
    Layers::Set(*Json::Parse(R"(["Default"])"), *Json::Parse(R"({ "Default": ["Default"] })"));
    Owned<Mesh> hills = MakeOwned<Mesh>(Hills());
    SceneObject& ground = MakeObject("Ground");
    ground.SetStatic(true);
    ground.Add<MeshShape>().SetMesh(*hills);
    for (int i = 0; i < cars; ++i)
    {
        SceneObject& car = MakeObject("Car");
        car.SetPosition(PlaceOf(i));
        car.Add<RigidBody>().Mass = mass;
        SceneObject& body = AddBox("Body", car, {0, 0.8f, 0}, {1.7f, 0.8f, 3.7f});
        AddBox("Turret", body, {0, 0.85f, 0}, {0.9f, 0.5f, 0.8f});
        for (Vec3 place : wheelPlaces)
        {
            SceneObject& wheel = MakeObject("Wheel", car);
            wheel.SetLocalPosition(place);
            wheel.Add<PhysicsWheel>();
        }
        car.Get<RigidBody>()->SetCentreOfMass({0, 0.3f, 0});
        car.Add<Driver>();
    }
    World& world = World::Current();
    PhysicsWorld& physics = PhysicsWorld::Current();
    world.StartWaiting();
    for (auto _ : state)
    {
        // The parts of a step are called directly, in place of a whole program frame, so nothing
        // else of a frame is timed.
        physics.BeginStep();
        world.PhysicsSteps();
        physics.Step();
    }
    CountCars(state);
    // A height beyond 2 either way means that the car fell through the hills or was thrown off
    // them, and the times would be of a different scene.
    if (std::abs(FindObject("Car")->Position().y) > 2)
        state.SkipWithError("the cars have left the ground");
}
BENCHMARK(OurCars)->Unit(benchmark::kMicrosecond);

void CarsOnBullet(benchmark::State& state)
{
    // These hooks are global to the process, so any that the engine has set would be called for
    // this world's plain bodies too.
    gCompoundChildShapePairCallback = gCompoundCompoundChildShapePairCallback =
        nullptr;   // the engine's ask its colliders
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase pairs;
    btSequentialImpulseConstraintSolver solver;
    // The world keeps pointers to the four objects above, so they are declared before it and
    // destroyed after it.
    btDiscreteDynamicsWorld world(&dispatcher, &pairs, &solver, &configuration);
    world.setGravity({0, -9.81f, 0});
    world.setForceUpdateAllAabbs(false);

    MeshData hills = Hills();
    // Bullet reads the vertices and indices in place, so the hills must outlive the shape. The
    // stride of a whole MeshVertex skips the fields other than the position.
    btTriangleIndexVertexArray triangles(int(hills.Triangles()), reinterpret_cast<int*>(hills.Indices.data()),
        3 * sizeof(int), int(hills.Vertices.size()), &hills.Vertices[0].Position.x, sizeof(MeshVertex));
    btBvhTriangleMeshShape groundShape(&triangles, true);
    btCollisionObject ground;
    ground.setCollisionShape(&groundShape);
    world.addCollisionObject(&ground);

    auto at = [](float x, float y, float z) { return btTransform(btQuaternion::getIdentity(), {x, y, z}); };
    // Bullet takes half the edge lengths: 0.85 stands for the width of 1.7 in OurCars.
    btBoxShape bodyShape({0.85f, 0.4f, 1.85f});
    btBoxShape turretShape({0.45f, 0.25f, 0.4f});
    btCompoundShape carShape;
    carShape.addChildShape(at(0, 0.5f, 0), &bodyShape);   // from the centre of mass
    carShape.addChildShape(at(0, 1.35f, 0), &turretShape);
    btVector3 inertia;
    carShape.calculateLocalInertia(mass, inertia);
    std::vector<std::unique_ptr<btRigidBody>> bodies;
    for (int i = 0; i < cars; ++i)
    {
        bodies.push_back(std::make_unique<btRigidBody>(mass, nullptr, &carShape, inertia));
        Vec3 place = PlaceOf(i);
        // PlaceOf gives the car's origin, while Bullet places a body by its centre of mass, 0.3
        // higher.
        bodies.back()->setCenterOfMassTransform(at(place.x, place.y + 0.3f, place.z));
        // Keeps Bullet from putting a slow car to sleep, which would take its work out of the
        // measured step.
        bodies.back()->setActivationState(DISABLE_DEACTIVATION);
        world.addRigidBody(bodies.back().get());
    }

    const PhysicsWheel wheel;   // for its start values
    for (auto _ : state)
    {
        for (const std::unique_ptr<btRigidBody>& body : bodies)
        {
            const btMatrix3x3& axes = body->getWorldTransform().getBasis();
            btVector3 up = axes.getColumn(1);
            btVector3 forward = axes.getColumn(2);
            float load = 0;
            for (Vec3 place : wheelPlaces)
            {
                // From the centre of mass to the top of the suspension, turned into world
                // directions, as applyForce expects it.
                btVector3 arm = axes * btVector3(place.x, place.y - 0.3f, place.z);
                btVector3 from = body->getCenterOfMassPosition() + arm;
                btVector3 to = from - up * (wheel.Travel + wheel.Radius);
                btCollisionWorld::ClosestRayResultCallback hit(from, to);
                hit.m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
                // The ray sees static objects alone, so no wheel rests on a car.
                hit.m_collisionFilterMask = btBroadphaseProxy::StaticFilter;
                world.rayTest(from, to, hit);
                if (!hit.hasHit())
                    continue;
                // How far the wheel's centre hangs below its mount. With a travel of 0.3, a radius
                // of 0.4 and a hit at 0.8 of the ray it is 0.56 - 0.4 = 0.16; ground nearer than
                // the radius gives 0.
                float hang = std::max(0.f, hit.m_closestHitFraction * (wheel.Travel + wheel.Radius) - wheel.Radius);
                float push =
                    wheel.Spring * (wheel.Travel - hang) - wheel.Damper * body->getVelocityInLocalPoint(arm).dot(up);
                // When the car rises quickly the damper can outweigh the spring. The wheel must
                // not pull the car down, so it then gives neither lift nor drive.
                if (push <= 0)
                    continue;
                body->applyForce(up * push, arm);
                load += push;
                if (body->getLinearVelocity().dot(forward) < speed)
                    body->applyCentralForce(forward * (drive / wheel.Radius));
            }
            btVector3 right = axes.getColumn(0);
            // The impulse that would stop all sideways sliding within this step, limited by grip:
            // twice the load times the step of 0.02 s. A load of 9810 N allows about 392, which
            // changes the speed of 1000 kg by 0.39 m/s. With no wheel on the ground the limit is
            // 0.
            float side = std::clamp(body->getLinearVelocity().dot(right) * mass, -2 * load * 0.02f, 2 * load * 0.02f);
            body->applyCentralImpulse(right * -side);
            btVector3 turning = body->getAngularVelocity();
            body->setAngularVelocity({turning.x(), turnRate, turning.z()});
        }
        // Zero substeps make Bullet take exactly one step of the given length, which must equal
        // the 0.02 in the grip limit above.
        world.stepSimulation(0.02f, 0);
    }
    CountCars(state);
    // The bodies are declared after the world and so are destroyed before it; it must let go of
    // them first.
    for (const std::unique_ptr<btRigidBody>& body : bodies)
        world.removeRigidBody(body.get());
    world.removeCollisionObject(&ground);
}
BENCHMARK(CarsOnBullet)->Unit(benchmark::kMicrosecond);
}
