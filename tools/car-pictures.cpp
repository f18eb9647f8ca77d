// car-pictures: makes the pictures of all cars from the models that the hangar shows, with an alpha channel. No display
// is needed. Run it in the repository's root after a car's model has changed.
#include "engine/base/Format.h"
#include "engine/base/text/Text.h"
#include "engine/meshes/Mesh.h"
#include "engine/program/Program.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "game/wiring/ProjectInstaller.h"

#include <fstream>
#include <iostream>

using namespace engine;

namespace
{
// The main colour of each camouflage, by its consumable's id.
constexpr std::pair<int, Colour> paints[] = {{20, {0.82f, 0.68f, 0.47f, 1}}, {21, {0.43f, 0.48f, 0.26f, 1}},
    {22, {0.31f, 0.45f, 0.55f, 1}}, {23, {0.48f, 0.36f, 0.66f, 1}}};

struct Shot
{
    int width, height;   // pixels
    // Direction from the car to the eye. Project normalises it, so its length doesn't matter.
    Vec3 from;   // the car's front is +z
    Rectangle place;   // of the car in the picture, as shares, from the upper left corner
    std::optional<Colour> paint = {};   // in place of the car's own
};
constexpr Shot card{640, 364, {0.78f, 0.44f, 0.92f}, {0.28f, 0.08f, 0.66f, 0.74f}};
constexpr Shot product{400, 320, card.from, {0.02f, 0.02f, 0.96f, 0.96f}};
constexpr Shot poster{1280, 720, {0.8f, 0.25f, 0.9f}, {0.2f, 0.08f, 0.6f, 0.63f}};
constexpr Shot side{600, 320, {1, 0.06f, 0}, {0.02f, 0.02f, 0.96f, 0.96f}};

// One corner of a triangle. Project fills in view coordinates in the model's units, and Save
// changes them to pixels of the enlarged canvas.
struct Corner
{
    Vec3 place;   // x and y in the picture, z away from the eye
    Colour colour;
};

/// A software rasteriser with a depth buffer.
class Canvas
{
public:
    // Depths begin farther away than any car, so the first triangle on a pixel always wins.
    // Colours begin fully transparent, which is how Reduced tells background from car.
    Canvas(int width, int height)
        : m_width(width),
          m_height(height),
          m_depths(size_t(width) * size_t(height), 1e30f),
          m_colours(m_depths.size(), Colour{0, 0, 0, 0})
    {
    }

    void Draw(const Corner (&corners)[3])
    {
        const auto [a, b, c] = std::tuple(corners[0].place, corners[1].place, corners[2].place);
        // Twice the area, with a sign that depends on the winding. Dividing by it below cancels
        // the sign, so triangles are drawn whichever way they face and the depth test alone hides
        // the far side.
        const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
        // A triangle seen edge-on covers nothing and would lead to a division by almost zero.
        if (std::abs(area) < 1e-6f)
            return;
        const auto [left, right] = std::minmax({a.x, b.x, c.x});
        const auto [top, bottom] = std::minmax({a.y, b.y, c.y});
        // The triangle's bounding box, cut to the canvas, so corners outside the picture do no
        // harm.
        for (int y = std::max(int(top), 0); y <= std::min(int(bottom), m_height - 1); ++y)
            for (int x = std::max(int(left), 0); x <= std::min(int(right), m_width - 1); ++x)
            {
                // Tested at the pixel's centre.
                const Vec2 p{float(x) + 0.5f, float(y) + 0.5f};
                // u is the weight of corner b and v that of c, leaving 1 - u - v for a. The point
                // is inside if none of the three is negative.
                const float u = ((p.x - a.x) * (c.y - a.y) - (c.x - a.x) * (p.y - a.y)) / area;
                const float v = ((b.x - a.x) * (p.y - a.y) - (p.x - a.x) * (b.y - a.y)) / area;
                if (u < 0 || v < 0 || u + v > 1)
                    continue;
                const size_t pixel = size_t(y) * size_t(m_width) + size_t(x);
                // Plain interpolation is exact here, since the projection has no perspective.
                const float depth = a.z + (b.z - a.z) * u + (c.z - a.z) * v;
                if (depth >= m_depths[pixel])
                    continue;
                m_depths[pixel] = depth;
                // The whole triangle takes its first corner's colour; the other two colours are
                // not blended in.
                m_colours[pixel] = corners[0].colour;
            }
    }

    /// Downsamples with a box filter.
    std::vector<uint8_t> Reduced(int factor) const
    {
        // Four bytes a pixel, red, green, blue and alpha, row by row from the top.
        std::vector<uint8_t> pixels;
        for (int y = 0; y < m_height / factor; ++y)
            for (int x = 0; x < m_width / factor; ++x)
            {
                Colour sum{0, 0, 0, 0};
                for (int i = 0; i < factor * factor; ++i)
                    sum = sum +
                        m_colours[size_t(y * factor + i / factor) * size_t(m_width) + size_t(x * factor + i % factor)];
                // Colour is averaged over the covered samples only, so edges don't darken towards
                // the background. With 4 of 16 samples covered by a red of 0.8, the sum of 3.2
                // over 4 gives 0.8 again, and alpha is 4 / 16, stored as 64. The minimum avoids 0
                // / 0 where nothing was drawn.
                const float seen = std::max(sum.a, 1e-6f);
                for (float channel : {sum.r / seen, sum.g / seen, sum.b / seen, sum.a / float(factor * factor)})
                    pixels.push_back(uint8_t(Limit01(channel) * 255 + 0.5f));
            }
        return pixels;
    }

private:
    int m_width, m_height;
    std::vector<float> m_depths;
    std::vector<Colour> m_colours;
};

/// Low sun from the front right, as in the hangar.
Colour Shade(const MeshVertex& vertex, Vec3 normal, const std::optional<Colour>& paint)
{
    const Vec3 toSun = Normalised(Vec3{0.35f, 0.8f, 0.62f});
    // Glowing parts ignore the sun. For others a face straight down gets 0.38 and one towards the
    // sun about 1.09, which is why lit caps its result at 1.
    const float light = vertex.Glow > 0 ? 1 : 0.5f + 0.12f * normal.y + 0.5f * std::max(Dot(normal, toSun), 0.f);
    Colour colour{float(vertex.Red) / 255, float(vertex.Green) / 255, float(vertex.Blue) / 255, 1};
    // Paint says how far the camouflage covers this vertex: 255 replaces the car's colour, 0
    // leaves it.
    if (const float share = float(vertex.Paint) / 255; paint)
        colour = colour * (1 - share) + *paint * share;
    auto lit = [=](float channel) { return std::min(channel * light, 1.f); };
    // Alpha must be 1, because Reduced counts covered samples by summing it.
    return {lit(colour.r), lit(colour.g), lit(colour.b), 1};
}

// Returns three corners for each triangle, in the order of the mesh's indices, and Save relies on
// these groups of three. Turning by the inverse of the eye's rotation lets x and y serve directly
// as picture coordinates.
std::vector<Corner> Project(SceneObject& car, const Shot& shot)
{
    const Rotation view = Rotation::Facing(-Normalised(shot.from)).Inverse();
    std::vector<Corner> corners;
    for (const Ref<DrawnMesh>& part : car.AllBelow<DrawnMesh>(Inactive::Skip))
    {
        if (!part->TheMesh())
            continue;
        const MeshData& data = part->TheMesh()->Data();
        for (uint32_t index : data.Indices)
        {
            const MeshVertex& vertex = data.Vertices[index];
            const Vec3 normal = Normalised(part->Here().DirectionToWorld(vertex.Normal));
            corners.push_back({view * part->Here().ToWorld(vertex.Position), Shade(vertex, normal, shot.paint)});
        }
    }
    return corners;
}

void Save(SceneObject& car, const Shot& shot, const std::string& name)
{
    const std::string file = "content/resources/UI/" + name + ".png";
    // Drawn four times as large each way, so each final pixel averages 16 samples: the card is
    // drawn at 2560 x 1456.
    constexpr int finer = 4;
    std::vector<Corner> corners = Project(car, shot);
    // at() throws for a model that has nothing to draw, before a picture is written.
    Bounds seen{corners.at(0).place, corners[0].place};
    for (const Corner& corner : corners)
        seen = seen.With(corner.place);

    // In pixels of the enlarged canvas, for the card about 1690 x 1077.
    const Vec2 room = Vec2{shot.place.width * float(shot.width), shot.place.height * float(shot.height)} * float(finer);
    // The smaller ratio fits the car in both directions without distorting it.
    const float scale = std::min(room.x / seen.Size().x, room.y / seen.Size().y);
    const Vec2 middle =
        Vec2{shot.place.Centre().x * float(shot.width), shot.place.Centre().y * float(shot.height)} * float(finer);
    for (Corner& corner : corners)
    {
        const Vec3 way = (corner.place - seen.Centre()) * scale;
        // y is turned over, as it points up in the view but down in the picture. z keeps its
        // direction, which the depth test needs.
        corner.place = {middle.x + way.x, middle.y - way.y, way.z};
    }

    Canvas canvas(shot.width * finer, shot.height * finer);
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
        canvas.Draw({corners[i], corners[i + 1], corners[i + 2]});
    std::ofstream(file, std::ios::binary) << EncodePng(shot.width, shot.height, canvas.Reduced(finer));
    std::cout << file << "\n";
}

/// Its name begins with the car's id, as "02" or "01_bmp-1".
std::string BundleFolder(int id)
{
    // The id is padded to two digits, so car 1 looks for "01" and can't match a folder such as
    // "10".
    for (const std::string& folder : Files::List("/bundles/units"))
        if (folder.starts_with(Format("{0:D2}", id)))
            return "/bundles/units/" + folder;
    throw std::runtime_error(Format("No folder in content/bundles/units for the car {0}", id));
}

/// `car` is its entry in the server's options.
void SaveAll(SceneObject& model, const Json& car)
{
    const int id = car["id"].Int();
    const bool isPremium = car["premium"].Bool();
    const std::string name = car["tankName"].Text();
    Save(model, card, "Sprites/Tavro/Q2/car_" + Lower(name));
    // The card's view at half its size, 320 x 182, once for each paint.
    for (const auto& [camouflage, colour] : paints)
        Save(model, {card.width / 2, card.height / 2, card.from, card.place, colour},
            Format("Sprites/Previews/{0}_{1}", name, camouflage));
    Save(model, product, Format("Textures/{0}_tank_{1}", isPremium ? "prem" : "new", id));
    if (isPremium)
        Save(model, poster, Format("Textures/FullSS_{0}", id));
    if (name == "Brushfox")
        Save(model, product, "Textures/Kit_Tank_BRUSHFOX");   // of the special offer
    if (name == "Tinhorn")
        Save(model, side, "Textures/start_car");
}
}

int main()
{
    Program program({.Name = "car-pictures", .Install = KV::InstallProject},
        std::vector<std::string>{"--headless", "--scene", "scn_clear"});
    program.Frame();
    const std::shared_ptr<const Json> options = Files::ReadJson("/server/options.json");
    for (const Json& car : (*options)["TavroData"]["tavro"].Items())
    {
        Ref<SceneObject> model = Services::Active().Create(BundleFolder(car["id"].Int()) + "Hangar");
        // Project skips inactive objects, so the model has to be active to be drawn.
        model->SetActive(true);
        SaveAll(*model, car);
        // Removed before the next car, so models don't pile up in the scene.
        Destroy(model);
    }
    return 0;
}
