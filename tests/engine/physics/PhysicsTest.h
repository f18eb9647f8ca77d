#pragma once

#include "engine/physics/BoxShape.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/SphereShape.h"
#include "tests/EngineTest.h"

/// A scene with four layers. "Ghost" touches nothing, "Car" touches "Default" and itself.
class PhysicsTest : public EngineTest
{
protected:
    void SetUp() override
    {
        Write("project.json", R"({ "layers": ["Default", "Car", "Ghost", "Ignore Raycast"],
            "touching": { "Default": ["Default", "Car"], "Car": ["Car"] } })");
        Start();
    }

    engine::SceneObject& Box(
        const char* name, engine::Vec3 place, engine::Vec3 size, engine::Ref<engine::SceneObject> parent = {})
    {
        engine::SceneObject& object = engine::MakeObject(name, parent);
        object.SetLocalPosition(place);
        object.Add<engine::BoxShape>().SetSize(size);
        return object;
    }
    engine::SceneObject& Floor() { return Box("Floor", {0, -0.5f, 0}, {100, 1, 100}); }   // its top is at height 0

    static constexpr float near = 0.03f;   // how exact resting places are
};
