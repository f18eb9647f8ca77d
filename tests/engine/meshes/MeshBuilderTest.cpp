/*
 * Builds meshes from short JSON descriptions and checks their geometry, colours and limits. The
 * text is parsed into a description, which goes to BuildMesh together with lookups for colours and
 * for other meshes that it uses. Most checks rest on properties that can be worked out by hand,
 * such as volume, closed edges, bounds and triangle counts, so that a different but equally good
 * triangulation may still pass. One test pins the exact result with a checksum instead, and the
 * last ones give input that has to be survived or refused.
 */
#include "engine/meshes/MeshBuilder.h"

#include "engine/meshes/Noise.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace
{
// Text that doesn't parse fails the test and gives an empty description. Errors in the fields
// surface through the reading itself, which CloseReading completes once the mesh has taken what it
// knows.
MeshDescription Describe(const std::string& text)
{
    std::string error;
    std::optional<Json> json = Json::Parse(text, &error);
    EXPECT_TRUE(json) << error << " in " << text;
    MeshDescription mesh;
    if (json)
    {
        FieldContext context("test");
        FieldSource source(*json, context, "");
        FieldList fields(source);
        mesh.Fields(fields);
        fields.CloseReading();
    }
    return mesh;
}

const std::map<std::string, Colour> palette = {{"red", Colour::Red}, {"green", Colour::Green}, {"blue", Colour::Blue},
    {"dust", Colour::White}, {"bark", Colour::Black}, {"hide", Colour::Black}, {"rust", Colour::Red},
    {"charcoal", Colour::Black}, {"glass", Colour::Blue}, {"ink", Colour::Black}};

// The text in other stands for whatever mesh a "use" names, as the lookup ignores the name. A
// colour missing from the palette makes at() throw, which the refusal test relies on.
MeshData Build(const std::string& text, MeshVariant variant = {}, const std::string& other = "")
{
    MeshSources sources{
        [](const std::string& name) { return palette.at(name); }, [&](const std::string&) { return Describe(other); }};
    return BuildMesh(Describe(text), sources, variant);
}

MeshData BuildPart(const std::string& part, MeshVariant variant = {})
{
    return Build("{ \"parts\": [" + part + "] }", variant);
}

/// What the triangles enclose; negative when they are inside out.
double Volume(const MeshData& mesh)
{
    double volume = 0;
    for (size_t i = 0; i < mesh.Indices.size(); i += 3)
    {
        auto corner = [&](size_t c) { return mesh.Vertices[mesh.Indices[i + c]].Position; };
        // Each triangle spans a tetrahedron with the origin, and its volume has a sign. For a
        // closed body the parts outside cancel out, so the place of the body doesn't matter.
        volume += Dot(corner(0), Cross(corner(1), corner(2))) / 6;
    }
    return volume;
}

/// Edges that have no neighbour running the other way.
int OpenEdges(const MeshData& mesh)
{
    // An edge adds one to its own direction and takes one from the reverse, so neighbours in a
    // closed body bring each other to 0. The keys are exact positions, not indices: vertices split
    // for their normals still match, but corners that differ by a rounding error don't.
    std::map<std::array<float, 6>, int> edges;
    for (size_t i = 0; i < mesh.Indices.size(); ++i)
    {
        Vec3 a = mesh.Vertices[mesh.Indices[i]].Position;
        // The third corner of a triangle leads back to its first.
        Vec3 b = mesh.Vertices[mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]].Position;
        ++edges[{a.x, a.y, a.z, b.x, b.y, b.z}];
        --edges[{b.x, b.y, b.z, a.x, a.y, a.z}];
    }
    // A lone edge leaves +1 one way and -1 the other, and only the first is counted.
    return int(std::ranges::count_if(edges, [](const auto& edge) { return edge.second > 0; }));
}

bool HasColour(const MeshVertex& vertex, Colour colour)
{
    return vertex.Red == std::lround(colour.r * 255) && vertex.Green == std::lround(colour.g * 255) &&
        vertex.Blue == std::lround(colour.b * 255);
}
}

TEST(MeshBuilder, BodiesAreClosedAndFaceOutwards)
{
    struct Case
    {
        const char* part;
        double volume;
    };
    const double octagon = 4 * std::sin(pi / 4);   // area of a circle with 8 sides and radius 1
    // Taper halves the top along x: 24 * (1 + 0.5) / 2 = 18. The bevel cuts only the top: 1.5 * 16
    // = 24 below, and 0.5 / 3 * (16 + 12 + 9) = 37 / 6 above. An end of 0.5 gives 3 / 3 * (1 + 0.5
    // + 0.25) = 1.75 octagons. The L of the prism has an area of 5 and is given in both directions
    // of turning. The hull's last two points lie inside it and on an edge and add nothing. A sheet
    // has two sides that cancel out.
    const Case cases[] = {
        {R"({ "box": [2, 3, 4] })", 24},
        {R"({ "box": [2, 3, 4], "taper": [0.5, 1] })", 18},
        {R"({ "box": [4, 2, 4], "bevel": 0.5 })", 24 + 37.0 / 6},
        {R"({ "wedge": [2, 3, 4] })", 12},
        {R"({ "cylinder": [1, 2, 8] })", octagon * 2},
        {R"({ "cylinder": [1, 3, 8], "end": 0.5 })", octagon * 1.75},
        {R"({ "cone": [1, 3, 8], "rotation": [90, 30, 0], "at": [5, 5, 5] })", octagon},
        {R"({ "lathe": [[0, 0], [1, 0], [1, 2], [0, 2]], "sides": 8 })", octagon * 2},
        {R"({ "tube": [[0, 0, 0], [0, 0, 3]], "radius": 1, "sides": 8 })", octagon * 3},
        {R"({ "tube": [[0, 0, 0], [0, 0, 3], [3, 0, 3]], "radius": 1, "sides": 8 })", octagon * 6},
        {R"({ "prism": [[0, 0], [3, 0], [3, 1], [1, 1], [1, 3], [0, 3]], "width": 2 })", 10},
        {R"({ "prism": [[0, 3], [1, 3], [1, 1], [3, 1], [3, 0], [0, 0]], "width": 2 })", 10},
        {R"({ "hull": [[0, 0, 0], [2, 0, 0], [0, 2, 0], [0, 0, 2], [0.1, 0.1, 0.1], [1, 0, 0]] })", 8.0 / 6},
        {R"({ "hull": [[1, 0, 0], [1, 1, 0], [1, 1, 3], [1, 0, 3]], "mirror": "join" })", 6},
        {R"({ "box": [1, 1, 1], "at": [3, 0, 0], "rotation": [0, 40, 0], "mirror": true, "repeat": [3, 0, 2, 0, 20] })",
            6},
        {R"({ "sheet": [2, 3], "folds": [4, 0.2] })", 0},
    };
    for (const Case& c : cases)
    {
        MeshData mesh = BuildPart(c.part);
        // The tolerance grows with the volume but leaves 0.002 for the sheet, whose volume is 0.
        EXPECT_NEAR(Volume(mesh), c.volume, 0.002 * (1 + c.volume)) << c.part;
        EXPECT_EQ(OpenEdges(mesh), 0) << c.part;
        // Mirroring turns triangles inside out unless their order is reversed too; then this
        // volume would be negative.
        EXPECT_NEAR(Volume(BuildPart(c.part, {.Mirrored = true})), c.volume, 0.002 * (1 + c.volume))
            << "mirrored " << c.part;
    }
    // The wheel has no simple formula, so a lower bound has to do; it also shows that the faces
    // look outwards.
    EXPECT_GT(Volume(BuildPart(R"({ "wheel": [0.5, 0.3], "color": "red" })")), 0.15);
    EXPECT_EQ(OpenEdges(BuildPart(R"({ "wheel": [0.5, 0.3], "color": "red" })")), 0);
}

TEST(MeshBuilder, FineBodiesLoseTheirEdgesAndStayClosed)
{
    struct Case
    {
        const char* part;
        size_t triangles;   // 0: any
    };
    // Each edge becomes a strip of two triangles and each corner one triangle. The box has 6 * 2 +
    // 12 * 2 + 8 = 44, the wedge 8 + 9 * 2 + 6 = 32.
    const Case cases[] = {
        {R"({ "box": [2, 3, 4] })", 44},
        {R"({ "wedge": [2, 3, 4] })", 32},
        {R"({ "hull": [[1, 0, 0], [1, 1, 0], [0.8, 1.2, 2], [1, 0, 3]], "mirror": "join" })", 0},
        {R"({ "prism": [[0, 0], [3, 0], [3, 1], [1, 1], [1, 3], [0, 3]], "width": 2 })", 0},
        // a van, whose sides are bent by less than a degree
        {R"({ "hull": [[0.74, 0.44, 1.9], [0.72, 0.92, 2.1], [0.78, 1.18, 1.9], [0.64, 1.88, 1.16],
            [0.655, 1.96, -1.92], [0.82, 1.18, -2], [0.78, 0.44, -1.98]], "mirror": "join" })",
            0},
    };
    for (const Case& c : cases)
    {
        MeshData plain = BuildPart(c.part);
        EXPECT_EQ(OpenEdges(plain), 0) << c.part;
        MeshData fine = BuildPart(c.part, {.Fine = true});
        EXPECT_EQ(OpenEdges(fine), 0) << c.part;
        // Trimming the edges takes something away, but less than a hundredth of the body.
        EXPECT_LT(Volume(fine), Volume(plain)) << c.part;
        EXPECT_GT(Volume(fine), Volume(plain) * 0.99) << c.part;
        EXPECT_TRUE(!c.triangles || fine.Triangles() == c.triangles) << c.part << fine.Triangles();
    }
    // The box is centred on the origin, so it still has to reach down to half its height on the
    // side that is left open.
    MeshData open = BuildPart(R"({ "box": [1, 1, 1], "open": true })", {.Fine = true});
    EXPECT_NEAR(open.Box.Min.y, -0.5f, 0.001f);
}

TEST(MeshBuilder, OpenBodiesLackTheSideThatNobodySees)
{
    struct Case
    {
        const char* part;
        std::vector<Vec3> missing;
    };
    const Case cases[] = {
        {R"({ "box": [1, 1, 1], "open": true })", {{0, -1, 0}}},
        {R"({ "cylinder": [1, 1, 4], "open": true })", {{0, -1, 0}}},
        {R"({ "prism": [[0, 0], [1, 0], [0, 1]], "open": true })", {{-1, 0, 0}}},
        {R"({ "tube": [[0, 0, 0], [0, 0, 1]], "open": true })", {{0, 0, 1}, {0, 0, -1}}},
        {R"({ "sheet": [1, 1], "open": true })", {{0, 0, -1}}},
    };
    for (const Case& c : cases)
    {
        MeshData mesh = BuildPart(c.part);
        // An empty mesh would pass the check below without showing anything.
        EXPECT_FALSE(mesh.Vertices.empty());
        for (Vec3 missing : c.missing)
            EXPECT_TRUE(std::ranges::none_of(mesh.Vertices, [&](const MeshVertex& v) {
                // More than 0.99 means within about 8 degrees of the missing direction.
                return Dot(v.Normal, missing) > 0.99f;
            })) << c.part;
    }
}

TEST(MeshBuilder, PartsAreTurnedPlacedAndRepeated)
{
    struct Case
    {
        const char* part;
        Bounds box;
    };
    // Turning a box by 90 degrees about x swaps its height and depth: 4 and 6 become 6 and 4
    // around the same centre. In "repeat" the count comes first, then the step: two steps of (2,
    // 0, 1) take the far corner from (1, 1, 1) to (5, 1, 3). The fifth number turns the copies
    // about the origin, not about themselves, so the box at z = 5 gets its copy at x = 5. The
    // group's "at" is applied after the mirroring of its part.
    const Case cases[] = {
        {R"({ "box": [2, 4, 6], "at": [1, 2, 3], "rotation": [90, 0, 0] })", {{0, -1, 1}, {2, 5, 5}}},
        {R"({ "cylinder": [1, 5, 4], "rotation": [90, 0, 0] })", {{-0.7071f, -0.7071f, 0}, {0.7071f, 0.7071f, 5}}},
        {R"({ "cylinder": [1, 5, 4], "rotation": [0, 0, -90] })", {{0, -0.7071f, -0.7071f}, {5, 0.7071f, 0.7071f}}},
        {R"({ "box": [1, 1, 1], "at": [0.5, 0.5, 0.5], "repeat": [3, 2, 0, 1] })", {{0, 0, 0}, {5, 1, 3}}},
        {R"({ "box": [1, 1, 1], "at": [0, 0, 5], "repeat": [2, 0, 0, 0, 90] })",
            {{-0.5f, -0.5f, -0.5f}, {5.5f, 0.5f, 5.5f}}},
        {R"({ "at": [0, 10, 0], "parts": [{ "box": [1, 1, 1], "at": [2, 0, 0], "mirror": true }] })",
            {{-2.5f, 9.5f, -0.5f}, {2.5f, 10.5f, 0.5f}}},
    };
    for (const Case& c : cases)
    {
        Bounds box = BuildPart(c.part).Box;
        EXPECT_LT(Distance(box.Min, c.box.Min) + Distance(box.Max, c.box.Max), 0.002f) << c.part << box.Min << box.Max;
    }
}

TEST(MeshBuilder, ColoursGoByBandFoldCopyAndSide)
{
    auto coloursOf = [](const char* part) {
        MeshData mesh = BuildPart(part);
        std::string colours;   // of each triangle
        // The first corner speaks for the whole triangle, and whatever isn't red is written as g.
        for (size_t i = 0; i < mesh.Indices.size(); i += 3)
            colours += HasColour(mesh.Vertices[mesh.Indices[i]], Colour::Red) ? 'r' : 'g';
        return colours;
    };
    // The lower band has 4 sides of two triangles, all green. The upper one closes at the axis
    // with 4 single triangles, which alternate by side.
    EXPECT_EQ(coloursOf(R"({ "lathe": [[1, 0], [1, 1], [0, 1]], "sides": 4, "color": ["green", ["red", "green"]] })"),
        "ggggggggrgrg");
    EXPECT_EQ(coloursOf(R"({ "sheet": [2, 1], "folds": [2, 0], "open": true, "color": ["red", "green"] })"), "rrgg");
    // The list of colours starts over when it runs out, so the third copy is red again.
    EXPECT_EQ(
        coloursOf(R"({ "sheet": [1, 1], "repeat": [3, 5, 0, 0], "open": true, "color": ["red", "green"] })"), "rrggrr");
}

TEST(MeshBuilder, OnlyTheMeshOwnPaintCanBeChanged)
{
    const char* flag = R"({ "paint": "red", "parts": [{ "sheet": [1, 1], "color": "paint" }] })";
    MeshData own = Build(flag);
    EXPECT_TRUE(HasColour(own.Vertices[0], Colour::Red));
    // 255 marks a vertex that takes the paint of the mesh being built; the finished mesh also
    // carries that paint itself.
    EXPECT_EQ(own.Vertices[0].Paint, 255);
    EXPECT_EQ(own.Paint, Colour::Red);

    // The flag keeps its own red here. Its Paint is 0, since a new paint for the outer mesh
    // mustn't change it.
    MeshData used = Build(R"({ "paint": "green", "parts": [{ "use": "./flag" }] })", {}, flag);
    EXPECT_TRUE(HasColour(used.Vertices[0], Colour::Red));
    EXPECT_EQ(used.Vertices[0].Paint, 0);
    MeshData repainted = Build(R"({ "parts": [{ "use": "./flag", "paint": "blue" }] })", {}, flag);
    EXPECT_TRUE(HasColour(repainted.Vertices[0], Colour::Blue));
    // Here "paint" is the outer mesh's own, handed on to the flag, so the vertices can be
    // repainted again.
    MeshData passedOn = Build(R"({ "paint": "green", "parts": [{ "use": "./flag", "paint": "paint" }] })", {}, flag);
    EXPECT_TRUE(HasColour(passedOn.Vertices[0], Colour::Green));
    EXPECT_EQ(passedOn.Vertices[0].Paint, 255);
}

TEST(MeshBuilder, SandLiesThickestAtTheGround)
{
    MeshData mesh = Build(
        R"({ "dust": [2, 0.4], "parts": [{ "box": [1, 2, 1], "at": [0, 1, 0] }, { "box": [1, 1, 1], "at": [0, 4, 0] }] })");
    // Dust is 0.4 at the ground, 0.4 * 255 = 102, and has faded to nothing at a height of 2. The
    // first box has corners at just these two heights, and the second floats above them.
    for (const MeshVertex& vertex : mesh.Vertices)
        EXPECT_EQ(vertex.Dust, vertex.Position.y < 0.1f ? 102 : 0);
}

TEST(MeshBuilder, WrecksAreBentAndDark)
{
    const char* car = R"({ "paint": "green", "parts": [{ "box": [2, 1, 4], "color": "paint", "glow": 1 },
        { "box": [1, 9, 1], "color": "paint", "loose": true }] })";
    MeshData wreck = Build(car, {.Wrecked = true});
    MeshData box = Build(R"({ "parts": [{ "box": [2, 1, 4] }] })");
    // The loose part is gone from the wreck, so a plain box of the same size has as many indices.
    // This lets the loop compare corner with corner.
    ASSERT_EQ(wreck.Indices.size(), box.Indices.size());
    float bent = 0;
    for (size_t i = 0; i < wreck.Indices.size(); ++i)
    {
        const MeshVertex& vertex = wreck.Vertices[wreck.Indices[i]];
        bent = std::max(bent, Distance(vertex.Position, box.Vertices[box.Indices[i]].Position));
        // Neither value can be negative, so a sum of 0 means that the wreck neither glows nor can
        // be repainted.
        EXPECT_EQ(vertex.Glow + vertex.Paint, 0);
        EXPECT_LT(vertex.Green, 60);
    }
    EXPECT_GT(bent, 0.01f);
    // Moved by 0.09 along all three axes, a corner goes 0.09 * 1.732 = 0.156 at most.
    EXPECT_LT(bent, 0.16f);   // 9 cm along each axis
}

TEST(MeshBuilder, GroundHasItsFlatPlacesAndRim)
{
    MeshData ground =
        BuildPart(R"({ "ground": [100, 80], "cell": 2, "relief": [[20, 3]], "rim": [8, 10], "flat": [[10, -5, 12, 1.5]],
        "color": ["red", "green", "blue", "dust"] })");
    // 100 / 2 cells by 80 / 2 cells, of two triangles each.
    EXPECT_EQ(ground.Triangles(), 50u * 40 * 2);
    EXPECT_FLOAT_EQ(ground.Box.Min.x, -50);
    EXPECT_FLOAT_EQ(ground.Box.Max.z, 40);
    for (const MeshVertex& vertex : ground.Vertices)
    {
        Vec3 p = vertex.Position;
        bool isFlat = Distance(Vec2{p.x, p.z}, {10, -5}) < 12;
        bool isEdge = std::abs(p.x) > 49.9f || std::abs(p.z) > 39.9f;
        // The rim is 8 wide and begins at 42 and 32, so these bounds keep one metre away from it.
        // Inside them only the relief and the flat place at 1.5 shape the ground.
        bool isInside = std::abs(p.x) < 41 && std::abs(p.z) < 31;
        EXPECT_GT(vertex.Normal.y, 0);
        EXPECT_TRUE(!isFlat || std::abs(p.y - 1.5f) < 0.001f) << p;
        EXPECT_TRUE(!isEdge || p.y > 7) << p;
        EXPECT_TRUE(!isInside || std::abs(p.y) < 1.6f) << p;
    }
}

TEST(MeshBuilder, ABankFacesTheFlatPlaceThatItSurrounds)
{
    MeshData ground =
        BuildPart(R"({ "ground": [100, 100], "cell": 2.5, "relief": [[20, 1]], "flat": [[0, 0, 30, -5]], "bank": 5,
        "color": ["red", "green", "blue", "dust"] })");
    int slopes = 0;
    for (const MeshVertex& vertex : ground.Vertices)
    {
        const Vec2 place{vertex.Position.x, vertex.Position.z}, side{vertex.Normal.x, vertex.Normal.z};
        if (Length(place) < 30)
            EXPECT_NEAR(vertex.Position.y, -5, 0.001) << vertex.Position;
        // A horizontal part below 0.5 means a slope of less than 30 degrees: level ground and
        // gentle relief, whose direction says nothing about the bank.
        if (Length(side) < 0.5f)
            continue;
        ++slopes;
        // The flat place lies 5 below the land, so its banks look inwards, to the middle at the
        // origin.
        EXPECT_LT(Angle(side, -place), 30) << vertex.Position;
    }
    // Without this count the test would also pass on ground that has no bank at all.
    EXPECT_GT(slopes, 300);
}

TEST(MeshBuilder, ARoadClimbsFromOneLevelOfTheGroundToTheNext)
{
    // The first flat place covers everything at height 0 and the later ones are laid over it. The
    // long entry is a road from (-20, 0) at height 0 to (20, 0) at height 6, reaching 5 to each
    // side.
    MeshData ground = BuildPart(
        R"({ "ground": [100, 60], "cell": 2.5, "bank": 3, "flat": [[0, 0, 100, 0], [30, 0, 15, 6], [-20, 0, 5, 0, 20, 0, 6]],
        "color": ["red", "green", "blue", "dust"] })");
    for (const MeshVertex& vertex : ground.Vertices)
    {
        const Vec3 p = vertex.Position;
        const bool isOnRoad = std::abs(p.z) <= 5 && p.x > -20 && p.x < 20;
        // The road rises 6 over a length of 40, which is 0.15 per metre; at x = 0 it is 3 high.
        EXPECT_TRUE(!isOnRoad || std::abs(p.y - (p.x + 20) * 0.15f) < 0.001f) << p;
        EXPECT_TRUE(Distance(Vec2{p.x, p.z}, {30, 0}) > 10 || std::abs(p.y - 6) < 0.001f) << p;
        EXPECT_TRUE(p.x > -26 || p.y == 0) << p;
    }
}

TEST(MeshBuilder, TheLandAroundAGroundMeetsItsEdge)
{
    MeshData ground = BuildPart(R"({ "ground": [40, 30], "cell": 2, "relief": [[20, 3]], "rim": [8, 10],
        "color": ["red", "green", "blue", "dust"] })");
    MeshData around = BuildPart(R"({ "ground": [40, 30], "cell": 2, "around": 6, "rim": [6, 10],
        "color": ["red", "green", "blue", "dust"] })");
    // A border of 6 adds 3 cells on each side of the 20 by 15, which makes 26 by 21. The ground
    // itself is left out as a hole.
    EXPECT_EQ(around.Triangles(), (26u * 21 - 20 * 15) * 2);

    auto edge = [](const MeshData& mesh) {
        // Rounding to millimetres and the set merge vertices that share a place, so only the shape
        // of the edge is compared, not how each mesh splits it.
        std::set<std::array<long, 3>> places;   // in millimetres
        for (const MeshVertex& vertex : mesh.Vertices)
            if (Vec3 p = vertex.Position; std::abs(p.x) < 20.001f && std::abs(p.z) < 15.001f &&
                (std::abs(p.x) > 19.999f || std::abs(p.z) > 14.999f))
                places.insert({std::lround(p.x * 1000), std::lround(p.y * 1000), std::lround(p.z * 1000)});
        return places;
    };
    // 2 * (20 + 15) points lie around the edge; the count also keeps two empty sets from passing
    // as equal.
    EXPECT_EQ(edge(ground).size(), 70u);
    EXPECT_EQ(edge(ground), edge(around));
}

TEST(MeshBuilder, RandomVariationIsTheSameOnEveryMachine)
{
    MeshData mesh = Build(R"({ "seed": 7, "parts": [
        { "lathe": [[2, 0], [1, 1], [0, 2]], "sides": 7, "uneven": 0.3, "rough": 0.2, "vary": 0.3, "color": "red", "repeat": [3, 5, 0, 0, 10] },
        { "ground": [30, 30], "relief": [[9, 2]], "color": ["red", "green", "blue", "dust"] }] })");
    uint32_t sum = 0;
    // Positions are rounded to 1/8192 before they are mixed in, so the sum doesn't hang on the
    // last bits of a float. It does change with the random numbers and the way bodies are built,
    // so an intended change there needs a new number below.
    for (const MeshVertex& v : mesh.Vertices)
        sum = Mix(sum, std::lround(v.Position.x * 8192), std::lround(v.Position.y * 8192),
            std::lround(v.Position.z * 8192), v.Red, v.Green);
    EXPECT_EQ(sum, 539504344u);
}

TEST(MeshBuilder, AHullThatRoundingTearsHasFewerFaces)
{
    // Nothing is compared: the test passes if no exception comes out. The points are thousands
    // apart but off the axes by only a few units, which strains the rounding.
    BuildPart(
        R"({ "hull": [[0, 0, 0], [3001, 0, 1], [0, 3003, 0], [7, 0, 3005], [3000, 3001, 3000], [-3000, 3, 3000]] })");
}

TEST(MeshBuilder, RefusesWhatItCannotBuild)
{
    EXPECT_ANY_THROW(BuildPart(R"({ "box": [1, 2] })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "tube": [[0, 0, 0]] })"));
    // Three points span a plane but no body.
    EXPECT_ANY_THROW(BuildPart(R"({ "hull": [[0, 0, 0], [1, 0, 0], [0, 0, 1]] })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "box": [1, 1, 1], "color": "nobody's" })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "box": [1, 1, 1], "color": [[]] })"));
    // The huge numbers here and below have to be refused by a limit, before anything of that size
    // is built.
    EXPECT_ANY_THROW(BuildPart(R"({ "box": [1, 1, 1], "repeat": [1e6, 1] })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "box": [1, 1, 1], "at": [1e6, 0, 0] })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "cylinder": [1, 1, 1e6] })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "sheet": [1, 1], "folds": [1e6, 1] })"));
    EXPECT_ANY_THROW(BuildPart(R"({ "ground": [100, 100], "cell": 1e-30 })"));
    // The inner group has no parts, so this makes no triangles. A limit on the size of the mesh
    // alone wouldn't notice the 1e6 * 1e6 rounds.
    EXPECT_ANY_THROW(BuildPart(R"({ "repeat": [1e6], "parts": [{ "repeat": [1e6], "parts": [] }] })"));
    std::string points, waves;
    // The first entry goes without a comma, which keeps the JSON valid; the refusal must come from
    // the number of waves.
    for (int i = 0; i < 1000; ++i)
        waves += i ? ", [1, 1]" : "[1, 1]";
    EXPECT_ANY_THROW(BuildPart(R"({ "ground": [100, 100], "cell": 10, "relief": [)" + waves + "] }"));
    // The digits of i give the points of a 10 by 10 by 10 grid, all different, so it is their
    // number that is too high.
    for (int i = 0; i < 1000; ++i)
        points += (i ? ", [" : "[") + std::to_string(i % 10) + ", " + std::to_string(i / 10 % 10) + ", " +
            std::to_string(i / 100) + "]";
    EXPECT_ANY_THROW(BuildPart(R"({ "hull": [)" + points + "] }"));
    // The lookup returns this same text for "./self", so the mesh would contain itself without
    // end.
    const char* circle = R"({ "parts": [{ "use": "./self" }] })";
    EXPECT_ANY_THROW(Build(circle, {}, circle));
}
