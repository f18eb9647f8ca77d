// scatter SCENE [PREVIEW.png]: runs the point clouds and replicators of a scene in content/styles/authoring and writes
// their results into the content. The preview shows all gizmos from above; it needs a display, such as that of
// xvfb-run.
#include "engine/base/Log.h"
#include "engine/program/Program.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "game/fx/authoring/ScatterBaker.h"
#include "game/fx/gizmos/GizmoView.h"

#include <iostream>

using namespace engine;

namespace
{
void WritePreview(const char* file)
{
    MakeObject("Gizmos").Add<KV::GizmoView>().Selection = World::Current().SceneRoot();
    SceneObject& camera = MakeObject("Camera");
    camera.SetPosition({0, 130, -70});
    camera.LookAt({0, 0, -12});
    camera.Add<Camera>();
    std::ofstream(file, std::ios::binary) << Drawer::Open(nullptr)->Picture({1600, 1200});
}
}

int main(int argc, char** argv)
{
    if (argc < 2)
    {
        std::cerr << "usage: scatter SCENE [PREVIEW.png]\n";
        return 2;
    }
    int errors = 0;
    Log::AddHandler([&](const Log::Line& line, const auto& next) {
        errors += line.kind == LogKind::Error;
        next(line);
    });
    Program program({.Name = "scatter"}, {"--headless", "--scene", "none"});
    std::string name = argv[1];
    Scenes::LoadFile("/styles/authoring/" + name + ".scene.json", name);
    program.Frame();

    World::Guard("scattering failed", nullptr, [&] {
        for (const std::string& line : KV::ScatterBaker::BakeScene())
            std::cout << line << "\n";
        if (argc > 2)
            WritePreview(argv[2]);
    });
    return errors > 0;
}
