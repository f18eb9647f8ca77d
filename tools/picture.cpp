#include "engine/meshes/Mesh.h"
#include "engine/program/Program.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"

#include <iostream>

using namespace engine;

namespace
{
/// Puts the meshes side by side before a camera. Throws when one of them doesn't exist.
void ShowMeshes(const std::vector<std::string>& paths)
{
    constexpr float gap = 0.5f;
    float x = 0;
    Bounds all;
    for (const std::string& path : paths)
    {
        Ref<Mesh> mesh = Resources::Load<Mesh>(path);
        if (!mesh)
            throw std::runtime_error("there is no mesh " + path);
        SceneObject& object = MakeObject(path);
        object.SetPosition({x - mesh->Bounds().Min.x, 0, 0});
        object.Add<DrawnMesh>().SetMesh(mesh);
        all = all.With(object.Get<DrawnMesh>()->WorldBounds());
        x = all.Max.x + gap;
    }
    SceneObject& camera = MakeObject("Camera");
    camera.SetPosition(all.Centre() + Vec3{0.5f, 0.5f, 0.8f} * Length(all.Size()) * 1.3f);
    camera.LookAt(all.Centre());
    camera.Add<Camera>().FieldOfView = 35;
}
}

/// Draws meshes, side by side, or a scene into a PNG. It needs a display, such as that of xvfb-run:
/// picture FILE.png Models/World/shed /bundles/units/02/body#wreck
/// picture FILE.png --scene elements [WIDTH HEIGHT]
int main(int argc, char** argv)
{
    const bool isScene = argc > 2 && std::string_view(argv[2]) == "--scene";
    if (argc < (isScene ? 4 : 3))
    {
        std::cerr << "picture FILE.png MESH...\npicture FILE.png --scene NAME [WIDTH HEIGHT]\n";
        return 2;
    }
    const std::string scene = isScene ? argv[3] : "scn_clear";   // the latter is empty
    Program program({}, {"--headless", "--scene", scene});
    if (isScene && argc > 5)
        Screen::SetSize({std::atoi(argv[4]), std::atoi(argv[5])});
    std::unique_ptr<Drawer> drawer = Drawer::Open(nullptr);
    for (int frame = 0; frame < 100; ++frame)   // lets the particles build up
        program.Frame();
    if (Scenes::ActiveName() != scene)
        return 1;   // the log says why
    if (!isScene && !World::Guard("no picture was drawn", nullptr, [&] { ShowMeshes({argv + 2, argv + argc}); }))
        return 1;
    program.Frame();

    std::ofstream(argv[1], std::ios::binary) << drawer->Picture(Screen::Size());
    return 0;
}
