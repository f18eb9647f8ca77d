#include "engine/program/Program.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/Surroundings.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/scene/World.h"
#include "tools/MapScenery.h"

#include <iostream>

using namespace engine;
using namespace KV::Trials;

namespace
{
constexpr PixelSize minimapSize{512, 512};
constexpr PixelSize loadingSize{1440, 720};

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
