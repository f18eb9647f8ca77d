#include "engine/base/text/Json.h"
#include "engine/program/Program.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/Surroundings.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"

#include <iostream>
#include <unistd.h>

using namespace engine;
namespace fs = std::filesystem;

namespace
{
constexpr PixelSize minimapSize{512, 512};
constexpr PixelSize loadingSize{1440, 720};

/// Removes everything that needs a running battle. What is drawn stays, with the ground that plants and tracks lie on.
void KeepScenery(Json& object)
{
    static const std::set<std::string> scenery{"DrawnMesh", "MeshShape", "Scatter", "OldTracks"};
    if (object.Find("TutorialTarget"))   // a lesson's rings come and go
        object.Remove("children");
    std::erase_if(object.Members(), [](const Json::Member& member) {
        return std::isupper(uint8_t(member.first[0])) && !scenery.contains(member.first);
    });
    for (auto& [key, value] : object.Members())
        if (key == "children" || key == "objects")
            for (Json& child : value.Items())
                KeepScenery(child);
}

void OpenScenery(Program& program, const std::string& map)
{
    const std::string file = "bundles/maps/" + map + "/" + map + ".scene.json";
    Json scene = WithExtensions(*Files::ReadJson(file), file);
    for (const char* key : {"installer", "bind", "navigation"})
        scene.Remove(key);
    KeepScenery(scene);

    const fs::path folder = fs::temp_directory_path() / ("map-pictures-" + std::to_string(getpid()));
    fs::create_directories(folder);
    std::ofstream(folder / (map + ".scene.json")) << scene.Write();
    Files::Mount(folder, "scenery");
    for (SceneLoad load = Scenes::LoadFile("scenery/" + map + ".scene.json", map); !load.IsDone();)
        program.Frame();
    Files::Unmount(folder);
    fs::remove_all(folder);
}

void Save(Program& program, Drawer& drawer, const Camera& camera, PixelSize size, const std::string& name)
{
    program.Frame();
    const Ref<Texture> picture = drawer.Capture(camera, size, Background::Sky);
    const std::string file = "content/resources/UI/Textures/" + name + ".png";
    std::ofstream(file, std::ios::binary) << EncodePng(picture->Width(), picture->Height(), picture->Pixels());
    std::cout << file << "\n";
}

/// Straight from above, north up, exactly from one corner object to the other, as the minimap places its markers. Their
/// colours need a pale ground, so it is drawn in bright daylight whatever the map's own light is.
void DrawMinimap(Program& program, Drawer& drawer, Camera& camera, const std::string& name)
{
    constexpr float height = 40;
    const Vec3 bottomLeft = FindObject("MapCornerBL")->Position();
    const Vec3 topRight = FindObject("MapCornerTR")->Position();
    const Vec3 extent = topRight - bottomLeft;
    camera.Here().SetPose((bottomLeft + topRight) / 2 + Vec3::Up * height, Rotation::FromAngles({90, 0, 0}));
    camera.OrthographicSize = extent.z / 2;
    const Surroundings own = std::exchange(Surroundings::Current(), {.Sun = {50, 130}, .Exposure = 1.1f});
    Save(program, drawer, camera, {Rounded(minimapSize.height * extent.x / extent.z), minimapSize.height}, name);
    Surroundings::Current() = own;
}

/// From a little above the ground, across the middle of the map.
void DrawLoadingPicture(Program& program, Drawer& drawer, Camera& camera, const std::string& name)
{
    camera.Here().SetPose({-12, 7, -24}, Rotation::FromAngles({8, 27, 0}));
    camera.OrthographicSize = 0;
    camera.FieldOfView = 40;
    Save(program, drawer, camera, loadingSize, name);
}
}

/// Draws the minimap and the loading picture of every battle map, under the names that its entry in the table of maps
/// gives. Run it in the repository's root, with a display such as that of xvfb-run, after a map has changed.
int main()
{
    Program program({}, std::vector<std::string>{"--headless", "--scene", "scn_clear"});
    const std::unique_ptr<Drawer> drawer = Drawer::Open(nullptr);
    for (const auto& [map, entry] : Files::ReadJson("resources/Entities/Maps.assets.json")->Members())
    {
        const Json& pictures = entry["MapEntity"];
        if (!pictures.Find("minimap"))
            continue;
        OpenScenery(program, map);
        Camera& camera = MakeObject("Camera").Add<Camera>();
        DrawMinimap(program, *drawer, camera, pictures["minimap"].Text());
        if (pictures.Find("loadingScreen"))
            DrawLoadingPicture(program, *drawer, camera, pictures["loadingScreen"].Text());
    }
    return 0;
}
