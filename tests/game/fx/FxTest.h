#pragma once

#include "engine/render/Camera.h"
#include "engine/render/CameraView.h"
#include "engine/scene/templates/Template.h"
#include "tests/GameTest.h"

/// Makes an object from the text of a template, which may extend shipped ones.
inline engine::SceneObject& Build(const std::string& text)
{
    const std::string file = "/resources/Test.object.json";
    auto json = std::make_shared<engine::Json>(engine::WithExtensions(engine::Json::Parse(text).value(), file));
    return *engine::Services::Project().Create(engine::New<engine::Template>(json, file));
}

/// The shipped content, in an empty scene.
class FxTest : public GameTest
{
protected:
    FxTest()
    {
        content = "content";
        scene = "scn_clear";
    }
    void SetUp() override
    {
        GameTest::SetUp();
        Frame();
        camera = engine::MakeObject("Camera").Add<engine::Camera>();
    }

    /// What would be drawn for a camera there.
    std::vector<engine::DrawCall> LookFrom(engine::Vec3 eye, engine::Vec3 target = {})
    {
        camera->Here().SetPosition(eye);
        camera->Here().LookAt(target);
        return engine::CameraView(*camera, 1).Calls;
    }

    engine::Ref<engine::Camera> camera;
};
