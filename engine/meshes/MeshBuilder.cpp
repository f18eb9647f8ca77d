/*
 * Builds the vertices and indices of a mesh from its description. The builder walks through the
 * parts, which may be groups, other meshes or bodies, and passes a coordinate frame, a paint and a
 * seed down to each. A body's faces are placed, coloured, split into triangles and appended to one
 * shared result. Limits on depth, copies and corners stop descriptions that would grow without
 * end. Random values come from seeds alone, so the same description and variant give the same
 * mesh.
 */
#include "engine/meshes/MeshBuilder.h"

#include "engine/meshes/MeshBodies.h"
#include "engine/meshes/Noise.h"

namespace engine
{
namespace
{
constexpr int deepestUse = 8;
constexpr size_t mostCorners = 300'000;   // far more than a map has
constexpr int mostCopies = 10'000;   // of parts, groups included
constexpr float farthest = 100'000;   // metres from the middle to a corner
constexpr float bend = 0.09f;   // amplitude of a wreck's deformation in metres; the wavelength is about a metre
constexpr float burnt = 0.8f;

/// A part's coordinate frame within its mesh. The axes may be mirrored.
struct Frame
{
    Vec3 X = Vec3::Right, Y = Vec3::Up, Z = Vec3::Forward, Origin;

    Vec3 Direction(Vec3 v) const { return X * v.x + Y * v.y + Z * v.z; }
    Vec3 operator*(Vec3 v) const { return Origin + Direction(v); }
    // The right frame is applied first, so a child's frame stands to the right of its parent's.
    Frame operator*(const Frame& f) const { return {Direction(f.X), Direction(f.Y), Direction(f.Z), *this * f.Origin}; }
    bool IsMirrored() const { return Dot(Cross(X, Y), Z) < 0; }

    static Frame Of(Vec3 place, Vec3 angles)
    {
        Rotation turn = Rotation::FromAngles(angles);
        return {turn * Vec3::Right, turn * Vec3::Up, turn * Vec3::Forward, place};
    }
    static Frame Mirror() { return {.X = -Vec3::Right}; }
};

/// A colour, and how much of it the material's paint takes.
struct Coat
{
    Colour Base;
    float Paint = 0;
    float Gloss = 0;
};

/// What "paint" means for the parts of one file.
struct Paint
{
    Colour Value = Colour::White;
    float Share = 0;   // 1 where the material may change it
};

/// Snaps a length to about 0.1 mm, so that machines with slightly different sine functions build the same mesh.
float OnGrid(float length) { return std::round(length * 8192) / 8192; }
Vec3 OnGrid(Vec3 place) { return {OnGrid(place.x), OnGrid(place.y), OnGrid(place.z)}; }

uint8_t ToByte(float share) { return uint8_t(std::lround(Limit01(share) * 255)); }

/// Triangulates a planar polygon, which may be concave, by ear clipping.
std::vector<std::array<int, 3>> Triangulated(const std::vector<Vec3>& corners)
{
    if (corners.size() < 3)
        return {};
    // The sum of the fan gives the polygon's orientation even where it is concave, so convex
    // corners can be told from concave ones.
    Vec3 normal;
    for (size_t i = 1; i + 1 < corners.size(); ++i)
        normal += Cross(corners[i] - corners[0], corners[i + 1] - corners[0]);

    std::vector<int> left(corners.size());
    std::iota(left.begin(), left.end(), 0);
    std::vector<std::array<int, 3>> triangles;
    auto turnsRight = [&](int a, int b, int c) {
        return Dot(Cross(corners[b] - corners[a], corners[c] - corners[a]), normal) > 0;
    };
    // An ear is a convex corner whose triangle has none of the remaining corners strictly inside
    // it; corners on its border do not count.
    auto isEar = [&](int a, int b, int c) {
        return turnsRight(a, b, c) && std::ranges::none_of(left, [&](int other) {
            return other != a && other != b && other != c && turnsRight(a, b, other) && turnsRight(b, c, other) &&
                turnsRight(c, a, other);
        });
    };
    // Each round cuts off one corner, so n corners give n - 2 triangles: six give four.
    while (left.size() > 3)
    {
        size_t count = left.size();
        size_t ear = 1;
        while (ear < count && !isEar(left[ear - 1], left[ear], left[(ear + 1) % count]))
            ++ear;
        ear %= count;   // no ear found: the polygon is degenerate, so clip any corner
        triangles.push_back({left[(ear + count - 1) % count], left[ear], left[(ear + 1) % count]});
        left.erase(left.begin() + ptrdiff_t(ear));
    }
    triangles.push_back({left[0], left[1], left[2]});
    return triangles;
}

class Builder
{
public:
    Builder(const MeshSources& sources, MeshVariant variant) : m_sources(sources), m_variant(variant) {}

    MeshData Build(const MeshDescription& mesh)
    {
        // Dust is set by the outermost mesh only; the settings of meshes that it uses are not
        // read.
        m_dustHeight = mesh.DustHeight;
        m_dustShare = mesh.DustShare;
        Paint paint;
        if (!mesh.Paint.empty())
            paint = {m_sources.FindColour(mesh.Paint), 1};
        m_data.Paint = paint.Value;
        // Soot replaces a wreck's paint, so a material has nothing left to change.
        m_data.IsPainted = paint.Share > 0 && !m_variant.Wrecked;
        Add(mesh, m_variant.Mirrored ? Frame::Mirror() : Frame(), paint);
        m_data.RecalculateBounds();
        // Moves the result out, so a builder serves for one mesh.
        return std::move(m_data);
    }

private:
    void Add(const MeshDescription& mesh, const Frame& frame, const Paint& paint)
    {
        uint32_t number = 0;
        // The number also advances for parts that the variant leaves out, so the others keep their
        // random look in each variant.
        for (const MeshPart& part : mesh.Parts)
            Add(part, frame, paint, Mix(mesh.Seed, ++number));
    }

    void Add(const MeshPart& part, const Frame& frame, const Paint& paint, uint32_t seed)
    {
        if ((part.Loose && m_variant.Wrecked) || (part.Fine && !m_variant.Fine))
            return;
        for (int copy = 0; copy < part.Copies; ++copy)
        {
            // The copy's turn and step act on the part after its own placement: copies turn about
            // the parent's y axis, not their own. A step of (1, 0, 0) moves the fourth copy by 3.
            Frame placed = Frame::Of(part.CopyStep * float(copy), {0, part.CopyTurn * float(copy), 0}) *
                Frame::Of(part.At, part.Turn);
            AddCopy(part, frame * placed, paint, seed, copy);
            // Mirrors across the parent's plane x = 0, so a part at x = 1 gets a twin at -1. Both
            // have the same seed and copy number, and so the same variations.
            if (part.Mirrored)
                AddCopy(part, frame * Frame::Mirror() * placed, paint, seed, copy);
        }
    }

    void AddCopy(const MeshPart& part, const Frame& frame, const Paint& paint, uint32_t seed, int copy)
    {
        if (++m_copies > mostCopies)
            throw std::runtime_error("it has too many parts");
        if (part.Body == "parts")
        {
            uint32_t number = 0;
            // The children's seeds leave out the copy number, so copies of a group look alike,
            // while copies of a single body differ.
            for (const MeshPart& child : part.Parts)
                Add(child, frame, part.Paint.empty() ? paint : Resolve(part.Paint, paint), Mix(seed, ++number));
        }
        else if (part.Body == "use")
            AddOther(part, frame, paint);
        else
            AddBody(part, frame, paint, Mix(seed, copy), copy);
    }

    void AddOther(const MeshPart& part, const Frame& frame, const Paint& paint)
    {
        // Counts nested uses and not their total; a chain of eight is allowed and the ninth
        // throws.
        if (++m_depth > deepestUse)
            throw std::runtime_error("meshes use each other in a circle: " + part.File);
        MeshDescription other = m_sources.FindMesh(part.File);
        // The part's paint goes before the other mesh's own. A named colour gets a share of 0, so
        // only "paint", handed down from the outermost mesh, stays open to the material.
        const std::string& name = part.Paint.empty() ? other.Paint : part.Paint;
        // The other mesh brings its own seed, so it looks the same wherever it is used.
        Add(other, frame, name.empty() ? Paint() : Resolve(name, paint));
        --m_depth;
    }

    Paint Resolve(const std::string& name, const Paint& paint) const
    {
        return name == "paint" ? paint : Paint{m_sources.FindColour(name), 0};
    }

    void AddBody(const MeshPart& part, const Frame& frame, const Paint& paint, uint32_t seed, int copy)
    {
        // Checked once before each body, so the last one may still go past the limit.
        if (m_data.Vertices.size() > mostCorners)
            throw std::runtime_error("it has too many corners");
        m_data.IsGround |= part.Body == "ground";
        std::vector<MeshFace> faces = m_variant.Fine && part.Body == "wheel" ? FineWheelSkin(part) : SkinOf(part, seed);
        // Bevels are cut in local space before the corners are placed, so roughness and bending
        // also move the new corners.
        if (m_variant.Fine &&
            (part.Body == "box" || part.Body == "hull" || part.Body == "prism" || part.Body == "wedge"))
            BevelEdges(faces);
        for (MeshFace& face : faces)
        {
            for (Vec3& corner : face.Corners)
                corner = Place(part, frame, corner, seed);
            // A mirrored frame turns the winding inside out. Blend and Lines hold one value for
            // each corner and have to be reversed together with the corners.
            if (frame.IsMirrored())
            {
                std::ranges::reverse(face.Corners);
                std::ranges::reverse(face.Blend);
                std::ranges::reverse(face.Lines);
            }
            // A lathe varies from face to face, other bodies as a whole. With Vary at 0.1, a
            // chance of 0.75 brightens by 0.05.
            bool perFace = part.Body == "lathe";
            float vary = part.Vary * (Chance(seed, perFace ? face.Band : 0, perFace ? face.Side : 0, 5) * 2 - 1);
            AddFace(part, face, ColoursOf(part, face, paint, copy), face.Shade * (1 + vary));
        }
    }

    Vec3 Place(const MeshPart& part, const Frame& frame, Vec3 corner, uint32_t seed) const
    {
        if (part.Rough > 0)   // coincident corners get the same displacement
        {
            // Rounding to whole millimetres lets corners that differ by tiny errors usually share
            // a displacement, so that faces do not tear apart.
            Vec3 knot = corner * 1000;
            uint32_t here = Mix(seed, std::lround(knot.x), std::lround(knot.y), std::lround(knot.z));
            corner += Vec3{Chance(here, 0) * 2 - 1, Chance(here, 1) * 2 - 1, Chance(here, 2) * 2 - 1} * part.Rough;
        }
        Vec3 place = frame * corner;
        // The drift depends on the place in the whole mesh and not on the part, so parts that
        // touch bend together.
        if (m_variant.Wrecked)
            place += Drift(place * 0.9f, 17) * bend;
        if (!(Length(place) < farthest))   // also when it is no number
            throw std::runtime_error("a corner lies too far away");
        return OnGrid(place);
    }

    /// The colours of a face: one, or those that its corners blend.
    std::vector<Coat> ColoursOf(const MeshPart& part, const MeshFace& face, const Paint& paint, int copy) const
    {
        auto coat = [&](const std::string& name) {
            bool shines = name == "paint" || name == "glass" || name == "steel";
            if (name == "paint")
                return Coat{paint.Value, paint.Share, 1};
            return Coat{
                m_sources.FindColour(m_variant.Wrecked && name == "glass" ? "ink" : name), 0, shines ? 1.f : 0.f};
        };
        // The body's own colour goes first, then "dust" for a part without colours, then blending.
        // Each list in Colours needs at least one name.
        if (*face.Colour)
            return {coat(face.Colour)};
        if (part.Colours.empty())
            return {coat("dust")};
        if (!face.Blend.empty())
        {
            std::vector<Coat> coats;
            for (const auto& names : part.Colours)
                coats.push_back(coat(names[0]));
            // AddFace reads four coats for a blend. Two colours A and B become A, B, B, B, and a
            // fifth is dropped.
            coats.resize(4, coats.back());
            return coats;
        }
        bool byBand = part.Body == "lathe" || part.Folds > 0;
        // The band or the copy chooses a list, and the side a name in it, both wrapping round.
        // With two lists, copy 3 takes the second; side 5 of three names takes the third.
        const auto& around = part.Colours[size_t(byBand ? face.Band : copy) % part.Colours.size()];
        return {coat(around[size_t(face.Side) % around.size()])};
    }

    void AddFace(const MeshPart& part, const MeshFace& face, std::vector<Coat> coats, float shade)
    {
        if (m_variant.Wrecked)
            Burn(face, coats);
        for (const auto& triangle : Triangulated(face.Corners))
        {
            Vec3 a = face.Corners[triangle[0]];
            Vec3 normal = Normalised(Cross(face.Corners[triangle[1]] - a, face.Corners[triangle[2]] - a));
            // A triangle without area has no normal to light it by.
            if (normal == Vec3())
                continue;
            for (int corner : triangle)
            {
                // Only the base colour is blended; paint and gloss come from the first coat.
                Coat coat = coats[0];
                if (!face.Blend.empty())
                {
                    Vec4 s = face.Blend[corner];
                    coat.Base = coats[0].Base * s.x + coats[1].Base * s.y + coats[2].Base * s.z + coats[3].Base * s.w;
                }
                MeshVertex vertex = VertexAt(face.Corners[corner], normal, coat, shade, part.Glow);
                // Maps -1, 0 and 1 to 1, 128 and 255, so that 128 means no lines.
                if (!face.Lines.empty())
                    vertex.Lines = uint8_t(128 + std::lround(Limit(face.Lines[corner], -1.f, 1.f) * 127));
                m_data.Indices.push_back(IndexOf(vertex));
            }
        }
    }

    /// Soot nearly everywhere, and rust on the faces of some patches.
    void Burn(const MeshFace& face, std::vector<Coat>& coats) const
    {
        Vec3 middle;
        for (Vec3 corner : face.Corners)
            middle += corner / float(face.Corners.size());
        // Height shifts the sampled place, so the patches also change up a vertical wall. The
        // face's middle decides for the whole face.
        bool isRusty = Hills({middle.x + middle.y * 1.3f, middle.z - middle.y * 0.7f}, 23) > 0.62f;
        for (Coat& coat : coats)
            coat = {Lerp(coat.Base, m_sources.FindColour(isRusty ? "rust" : "charcoal"), burnt)};
    }

    MeshVertex VertexAt(Vec3 place, Vec3 normal, Coat coat, float shade, float glow) const
    {
        // Shading blends white or black over the colour, so that it also applies to paint that a material sets later.
        Colour cover = shade > 1 ? Colour::White : Colour::Black;
        // A shade of 1.16 keeps 84 % of the colour and adds 16 % white; 0.7 keeps 70 % and adds 30
        // % black. The paint share shrinks equally, from 1 to 0.84 or 0.7.
        float kept = 1 - std::abs(shade - 1);
        Colour colour = coat.Base * kept + cover * (1 - kept);
        MeshVertex vertex{place, normal, ToByte(colour.r), ToByte(colour.g), ToByte(colour.b)};
        vertex.Paint = ToByte(coat.Paint * kept);
        vertex.Glow = ToByte(m_variant.Wrecked ? 0 : glow);
        vertex.Gloss = ToByte(coat.Gloss);
        if (m_dustHeight > 0)
            vertex.Dust = ToByte(m_dustShare * (1 - Share(0, m_dustHeight, place.y)) * (1 - glow));
        return vertex;
    }

    uint32_t IndexOf(const MeshVertex& vertex)
    {
        // Reuses the vertices of the current face, which are among the last few.
        auto& vertices = m_data.Vertices;
        // The short search keeps the cost for each corner constant; a match that it misses only
        // costs a duplicate. All values have to be equal, so faces with different normals keep
        // their hard edges.
        size_t oldest = vertices.size() > 32 ? vertices.size() - 32 : 0;
        for (size_t i = vertices.size(); i-- > oldest;)
            if (vertices[i] == vertex)
                return uint32_t(i);
        vertices.push_back(vertex);
        return uint32_t(vertices.size() - 1);
    }

    const MeshSources& m_sources;
    MeshVariant m_variant;
    MeshData m_data;
    float m_dustHeight = 0, m_dustShare = 0;
    int m_depth = 0;
    int m_copies = 0;
};
}

MeshData BuildMesh(const MeshDescription& mesh, const MeshSources& sources, MeshVariant variant)
{
    // Each call needs a fresh builder, since its counters and its data are not reset.
    return Builder(sources, variant).Build(mesh);
}
}
