/*
 * Turns a part's description into polygons in its local space. SkinOf picks a maker by the body's
 * name; several makers stack rings of corners, let Loft join them with bands of quads and let
 * Close cap the ends. The rings have to share one corner count and one direction of travel, or the
 * faces point inwards. Collapsed corners are left to AddFace, so a ring may shrink to a line or a
 * point. Wheels are lofted in the same way and then coloured sector by sector.
 */
#include "engine/meshes/MeshBodies.h"

#include "engine/meshes/Noise.h"

#include <span>

namespace engine
{
namespace
{
using Faces = std::vector<MeshFace>;
using Ring = std::vector<Vec3>;   // runs from x towards z when the body stands upright

constexpr float bevelShade = 1.16f;
constexpr int mostSides = 100;   // four times as many as the finest body has

float Number(const MeshPart& part, size_t index)
{
    if (index >= part.Size.size())
        throw std::runtime_error("\"" + part.Body + "\" lacks numbers");
    return part.Size[index];
}

Vec3 Point(const std::vector<float>& numbers)
{
    if (numbers.size() != 3)
        throw std::runtime_error("a point has three numbers");
    return {numbers[0], numbers[1], numbers[2]};
}

/// Adds a face without its duplicate corners. Degenerate faces are dropped.
void AddFace(Faces& faces, const Ring& corners, int band = 0, int side = 0)
{
    // Of equal neighbours only the last is kept, the first corner counting as the neighbour of the
    // last. A quad that ends in a cone's tip thus becomes a triangle, and a cap of radius 0
    // disappears.
    Ring distinct;
    for (size_t i = 0; i < corners.size(); ++i)
        if (!SameAs(corners[i], corners[(i + 1) % corners.size()]))
            distinct.push_back(corners[i]);
    if (distinct.size() > 2)
        faces.push_back({.Corners = std::move(distinct), .Band = band, .Side = side});
}

/// Connects neighbouring rings with one band of faces for each pair.
Faces Loft(const std::vector<Ring>& rings)
{
    // The number of sides is taken from the lower ring and used for the upper one as well. Fewer
    // than two rings give no faces.
    Faces faces;
    for (size_t band = 0; band + 1 < rings.size(); ++band)
    {
        const Ring& low = rings[band];
        const Ring& high = rings[band + 1];
        for (size_t side = 0; side < low.size(); ++side)
        {
            size_t next = (side + 1) % low.size();
            AddFace(faces, {low[side], high[side], high[next], low[next]}, int(band), int(side));
        }
    }
    return faces;
}

// The first ring already faces away from the body, while the last has to be reversed for that. An
// open body lacks only the cap of its first ring.
void Close(Faces& faces, const std::vector<Ring>& rings, bool open)
{
    AddFace(faces, {rings.back().rbegin(), rings.back().rend()});
    if (!open)
        AddFace(faces, rings.front());
}

Ring Circle(float radius, float height, int sides)
{
    if (sides > mostSides)
        throw std::runtime_error("a body has too many sides");
    Ring ring;
    for (int side = 0; side < sides; ++side)
    {
        // The half step puts the middle of a side, not a corner, on the x axis: four sides have
        // their corners at 45, 135, 225 and 315 degrees. The radius reaches to the corners.
        float angle = (float(side) + 0.5f) * 2 * pi / float(sides);
        ring.push_back({radius * std::cos(angle), height, radius * std::sin(angle)});
    }
    return ring;
}

// Has the same direction of travel as Circle, so Loft and Close can treat both alike. A length of
// 0 folds the ring into a line.
Ring Oblong(float width, float length, float height, float middle = 0)
{
    float x = width / 2;
    float z = length / 2;
    return {{x, height, middle - z}, {x, height, middle + z}, {-x, height, middle + z}, {-x, height, middle - z}};
}

Faces Box(const MeshPart& part, uint32_t)
{
    float width = Number(part, 0);
    float half = Number(part, 1) / 2;
    float length = Number(part, 2);
    Vec2 top{width * part.Taper.x, length * part.Taper.y};

    std::vector<Ring> rings = {Oblong(width, length, -half)};
    if (part.Bevel > 0)
    {
        // The walls end where the bevel begins, with the taper followed up to there. A height of 2
        // and a bevel of 0.2 give a share of 0.9 and a ring at y = 0.8; from there the top loses
        // 0.2 on each side.
        float share = 1 - part.Bevel / (2 * half);
        rings.push_back(Oblong(Lerp(width, top.x, share), Lerp(length, top.y, share), half - part.Bevel));
        top = top - Vec2{2, 2} * part.Bevel;
    }
    rings.push_back(Oblong(top.x, top.y, half));

    Faces faces = Loft(rings);
    // Band 0 is the walls and band 1 the slope, which exists only with a bevel. The caps are added
    // later and keep a shade of 1.
    if (part.Bevel > 0)
        for (MeshFace& face : faces)
            face.Shade = face.Band == 1 ? bevelShade : 1;
    Close(faces, rings, part.Open);
    return faces;
}

Faces Wedge(const MeshPart& part, uint32_t)
{
    float half = Number(part, 1) / 2;
    float length = Number(part, 2);
    // The upper ring has no length and lies above the edge at -z, so that side is upright and the
    // one at +z slopes. Two sides become triangles and the upper cap vanishes.
    std::vector<Ring> rings = {
        Oblong(Number(part, 0), length, -half), Oblong(Number(part, 0) * part.Taper.x, 0, half, -length / 2)};
    Faces faces = Loft(rings);
    Close(faces, rings, part.Open);
    return faces;
}

Faces Cylinder(const MeshPart& part, uint32_t)
{
    float radius = Number(part, 0);
    // A negative End means the same radius at both ends, and 0 a tip. Unlike a box, this body
    // stands on y = 0 instead of being centred on it.
    float end = part.Body == "cone" ? 0 : part.End < 0 ? radius : part.End;
    int sides = std::max(int(Number(part, 2)), 3);
    std::vector<Ring> rings = {Circle(radius, 0, sides), Circle(end, Number(part, 1), sides)};
    Faces faces = Loft(rings);
    Close(faces, rings, part.Open);
    return faces;
}

// Points are pairs of radius and height, listed upwards for the faces to point outwards. No caps
// are added, so the profile has to begin and end at radius 0 to be closed.
Faces Lathe(const MeshPart& part, uint32_t seed)
{
    int sides = part.Sides ? part.Sides : 8;
    std::vector<Ring> rings;
    for (const auto& point : part.Points)
    {
        Ring& ring = rings.emplace_back(Circle(1, 0, sides));
        for (int side = 0; side < sides; ++side)
        {
            // The chance depends on the side alone, so a dent or ridge runs through all rings in
            // line.
            float radius = point.at(0) * (1 + part.Uneven * (Chance(seed, side) * 2 - 1));
            ring[side] = {ring[side].x * radius, point.at(1), ring[side].z * radius};
        }
    }
    return Loft(rings);
}

/// Each corner of the ring runs straight along a section and is cut off in the middle plane of the bend.
Faces Tube(const MeshPart& part, uint32_t)
{
    Ring points;
    std::ranges::transform(part.Points, std::back_inserter(points), Point);
    if (points.size() < 2)
        throw std::runtime_error("a tube has two points or more");

    int sides = part.Sides ? part.Sides : 6;
    float end = part.End < 0 ? part.Radius : part.End;
    Vec3 way = Normalised(points[1] - points[0]);
    // A steep tube needs another reference direction, since the cross product with a parallel one
    // would be zero.
    Vec3 right = Normalised(Cross(std::abs(way.y) > 0.9f ? Vec3::Forward : Vec3::Up, way));
    Vec3 up = Cross(way, right);
    Ring corners;
    // Up, way and right take the places of x, y and z, which keeps the winding that Loft expects.
    for (Vec3 corner : Circle(1, 0, sides))
        corners.push_back(right * corner.z + up * corner.x);

    std::vector<Ring> rings;
    for (size_t i = 0; i < points.size(); ++i)
    {
        Vec3 next = i + 1 < points.size() ? Normalised(points[i + 1] - points[i]) : way;
        // The cutting plane halves the bend. At the first and last point both directions are the
        // same, so the ends are square.
        Vec3 cut = Normalised(way + next);
        float radius = Lerp(part.Radius, end, float(i) / float(points.size() - 1));
        Ring& ring = rings.emplace_back();
        for (Vec3& corner : corners)
        {
            // Slides the corner along the arriving section into the cutting plane. For a bend from
            // x to z, the corner (0, 0, 1) becomes (-1, 0, 1): the inner side stops one radius
            // early.
            Vec3 mitred = corner - way * (Dot(corner, cut) / Dot(way, cut));
            ring.push_back(points[i] + mitred * radius);
            // Flattens the corner along the next section, where the following round starts.
            // Carrying the corners over instead of making a new circle keeps the tube from
            // twisting.
            corner = mitred - next * Dot(mitred, next);
        }
        way = next;
    }
    Faces faces = Loft(rings);
    if (!part.Open)
        Close(faces, rings, false);
    return faces;
}

// Extrudes a profile of (z, y) pairs along x. An open prism lacks its end at -x.
Faces Prism(const MeshPart& part, uint32_t)
{
    Ring left;
    float area = 0;
    for (size_t i = 0; i < part.Points.size(); ++i)
    {
        const auto& point = part.Points[i];
        const auto& next = part.Points[(i + 1) % part.Points.size()];
        left.push_back({-part.Width / 2, point.at(1), point.at(0)});
        // Adds up twice the signed area. A negative sum means that the profile was listed the
        // other way round, and reversing it lets authors use either order.
        area += point.at(0) * next.at(1) - next.at(0) * point.at(1);
    }
    if (area < 0)
        std::ranges::reverse(left);

    Ring right = left;
    for (Vec3& corner : right)
        corner.x = part.Width / 2;
    std::vector<Ring> rings = {std::move(left), std::move(right)};
    Faces faces = Loft(rings);
    Close(faces, rings, part.Open);
    return faces;
}

Faces Sheet(const MeshPart& part, uint32_t)
{
    constexpr float overlap = 0.01f;   // extends folded walls at corners, to prevent light leaks
    float width = Number(part, 0) + (part.Folds > 0 ? 2 * overlap : 0);
    float half = Number(part, 1) / 2;
    int folds = std::max(part.Folds, 1);
    Faces faces;
    for (int fold = 0; fold < folds; ++fold)
    {
        // Odd columns move along z by the fold depth. A folded sheet of width 2 becomes 2.02 wide,
        // and four folds put its columns at -1.01, -0.505, 0, 0.505 and 1.01.
        auto corner = [&](int column, float y) {
            float x = width * (float(column) / float(folds) - 0.5f);
            return Vec3{y > 0 ? x * part.Taper.x : x, y, column % 2 ? part.FoldDepth : 0};
        };
        Ring front = {corner(fold, -half), corner(fold + 1, -half), corner(fold + 1, half), corner(fold, half)};
        // A sheet has no thickness, so a second face with reversed corners shows it from behind;
        // an open one is visible from +z only.
        if (!part.Open)
            AddFace(faces, {front.rbegin(), front.rend()}, fold);
        AddFace(faces, front, fold);
    }
    return faces;
}

/// A ring of a wheel that faces +x. Radius and place along the axle are shares of the wheel's radius and width.
Ring WheelRing(const MeshPart& part, float radius, float side, int sides)
{
    Ring ring = Circle(Number(part, 0) * radius, Number(part, 1) * side, sides);
    // Exchanging the axes in a cycle is a rotation and not a reflection, so the faces still point
    // outwards.
    for (Vec3& corner : ring)
        corner = {corner.y, corner.z, corner.x};   // the upright body lies down on +x
    return ring;
}

/// One ring of a wheel, and the band from it to the next one, whose look alternates from sector to sector.
struct WheelStep
{
    float radius, side;
    const char* colours[2] = {};   // "": the part's own
    float shades[2] = {1, 1};
};

// Every step but the last has to name both colours, because its band reads them. The number of
// sides should be even, or two equal sectors meet where the ring closes.
Faces TurnWheel(const MeshPart& part, std::span<const WheelStep> steps, int sides)
{
    std::vector<Ring> rings;
    for (const WheelStep& step : steps)
        rings.push_back(WheelRing(part, step.radius, step.side, sides));
    Faces faces = Loft(rings);
    for (MeshFace& face : faces)
    {
        const WheelStep& step = steps[size_t(face.Band)];
        face.Colour = step.colours[face.Side % 2];
        face.Shade = step.shades[face.Side % 2];
        // The band was a step of the wheel and must not go on to choose among the part's colours.
        face.Band = 0;
    }
    return faces;
}

/// A rim that is sunk into the tyre, with every second sector darker.
Faces Wheel(const MeshPart& part, uint32_t)
{
    static constexpr WheelStep steps[] = {{0, -0.42f, {"bark", "bark"}}, {1, -0.42f, {"hide", "bark"}},
        {1, 0.2f, {"bark", "hide"}}, {0.6f, 0.5f, {"", ""}, {0.7f, 1}}, {0, 0.3f}};
    return TurnWheel(part, steps, 10);
}

/// Every second sector of the tread carries a block.
void AddTread(Faces& faces, const MeshPart& part, int sides)
{
    std::vector<Ring> edges;
    // These rings run from +x to -x, against the direction in Loft, so the faces below list their
    // corners in another order. With an even number of sides, the next corner needs no wrapping.
    for (auto [radius, side] :
        {std::pair(0.9f, 0.46f), std::pair(1.f, 0.34f), std::pair(1.f, -0.34f), std::pair(0.95f, -0.42f)})
        edges.push_back(WheelRing(part, radius, side, sides));
    const size_t first = faces.size();
    for (int side = 0; side < sides; side += 2)
    {
        int next = side + 1;
        for (size_t i = 0; i + 1 < edges.size(); ++i)
            AddFace(faces, {edges[i][side], edges[i][next], edges[i + 1][next], edges[i + 1][side]});
        // The two end walls of a block, facing opposite ways.
        AddFace(faces, {edges[0][side], edges[1][side], edges[2][side], edges[3][side]});
        AddFace(faces, {edges[3][next], edges[2][next], edges[1][next], edges[0][next]});
    }
    for (size_t face = first; face < faces.size(); ++face)
        faces[face].Colour = "hide";
}
}

Faces FineWheelSkin(const MeshPart& part)
{
    constexpr int sides = 16;
    // From the inner side over the tread to the rim, which is a lip, a dish of spokes and gaps, and a hub.
    static constexpr WheelStep steps[] = {{0.3f, -0.46f, {"ink", "ink"}}, {0.9f, -0.5f, {"bark", "bark"}},
        {0.97f, -0.38f, {"bark", "hide"}}, {0.97f, 0.38f, {"hide", "bark"}, {1.05f, 1.1f}},
        {0.88f, 0.5f, {"hide", "hide"}, {0.86f, 0.9f}}, {0.62f, 0.46f, {"", ""}, {1.1f, 1.1f}},
        {0.56f, 0.36f, {"", "ink"}}, {0.22f, 0.42f, {"", ""}, {0.8f, 0.8f}}, {0.19f, 0.52f, {"", ""}, {1.12f, 1.12f}},
        {0, 0.52f}};
    // The skin stops at 0.97 of the radius and the blocks reach 1, so they stand out by 15 mm on a
    // wheel of 0.5 m. Between 0.56 and 0.22, 16 sectors make eight spokes and eight gaps.
    Faces faces = TurnWheel(part, steps, sides);
    AddTread(faces, part, sides);
    return faces;
}

Faces SkinOf(const MeshPart& part, uint32_t seed)
{
    using Maker = Faces (*)(const MeshPart&, uint32_t);
    static const std::map<std::string, Maker, std::less<>> makers = {{"box", Box}, {"wedge", Wedge},
        {"cylinder", Cylinder}, {"cone", Cylinder}, {"wheel", Wheel}, {"lathe", Lathe}, {"tube", Tube},
        {"prism", Prism}, {"sheet", Sheet}, {"hull", [](const MeshPart& hull, uint32_t) { return HullSkin(hull); }},
        {"ground", GroundSkin}};

    auto maker = makers.find(part.Body);
    if (maker == makers.end())
        throw std::runtime_error("unknown body \"" + part.Body + "\"");
    // Checked before any maker runs, since these counts decide how many corners it creates; Circle
    // checks the sides.
    if (std::max(int(part.Points.size()), part.Folds) > mostSides)
        throw std::runtime_error("a body has too many points or folds");
    return maker->second(part, seed);
}
}
