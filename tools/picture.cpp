#include "engine/base/Log.h"
#include "engine/meshes/Mesh.h"
#include "engine/program/Program.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Screen.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"

#include <iostream>

using namespace engine;

/// Draws meshes, side by side, or a scene into a PNG. It needs a display, such as that of xvfb-run:
/// picture FILE.png Models/World/shed /bundles/units/02/body#wreck
/// picture FILE.png --scene scnb_flotsa_1 [WIDTH HEIGHT]
int main(int argc, char** argv)
{
    const bool isScene = argc > 2 && std::string_view(argv[2]) == "--scene";
    if (argc < (isScene ? 4 : 3))
    {
        std::cerr << "picture FILE.png MESH...\npicture FILE.png --scene NAME [WIDTH HEIGHT]\n";
        return 2;
    }
    std::vector<std::string> options =
        isScene ? std::vector<std::string>{"--scene", argv[3]} : std::vector<std::string>();
    options.push_back("--headless");
    Program program({}, options);
    if (isScene && argc > 5)
        Screen::SetSize({std::atoi(argv[4]), std::atoi(argv[5])});
    std::unique_ptr<Drawer> drawer = Drawer::Open(nullptr);
    for (int frame = 0; frame < 100; ++frame)   // lets the particles build up
        program.Frame();

    if (!isScene)
    {
        for (const Ref<SceneObject>& object : World::Current().SceneRoot().Children())
            Destroy(object);   // the program's first scene
        float x = 0;
        Bounds all;
        for (int i = 2; i < argc; ++i)
        {
            Ref<Mesh> mesh = Resources::Load<Mesh>(argv[i]);
            if (!mesh)
            {
                std::cerr << "there is no mesh " << argv[i] << "\n";
                return 1;
            }
            SceneObject& object = MakeObject(argv[i]);
            object.SetPosition({x - mesh->Bounds().Min.x, 0, 0});
            object.Add<DrawnMesh>().SetMesh(mesh);
            all = all.With(object.Get<DrawnMesh>()->WorldBounds());
            x = all.Max.x + 0.5f;
        }
        SceneObject& camera = MakeObject("Camera");
        float far = Length(all.Size()) * 1.3f;
        camera.SetPosition(all.Centre() + Vec3{0.5f, 0.5f, 0.8f} * far);
        camera.LookAt(all.Centre());
        camera.Add<Camera>().FieldOfView = 35;
    }
    program.Frame();

    std::ofstream(argv[1], std::ios::binary) << drawer->Picture(Screen::Size());
    return 0;
}
