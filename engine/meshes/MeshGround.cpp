#include "engine/meshes/MeshBodies.h"
#include "engine/meshes/Noise.h"

namespace engine
{
namespace
{
constexpr float saltWave = 13;   // metres from one pale area to the next
constexpr float patchWave = 24;
constexpr float rippleWave = 17;
constexpr float bankWave = 14;
constexpr float bankBend = 2.5f;   // metres by which a bank recedes at most
constexpr float flatBorder = 5;   // width in metres of the blend from a flat area into the relief
constexpr int mostCells = 100'000;   // several times as many as a map's outskirts have
constexpr size_t mostShapes = 100;   // flat places, and waves of the relief

class Ground
{
public:
    Ground(const MeshPart& part, uint32_t seed) : m_part(part), m_seed(seed), m_size{part.Size.at(0), part.Size.at(1)}
    {
    }

    std::vector<MeshFace> Skin() const
    {
        const int columns = std::max(CellsIn(m_size.x), 1);
        const int rows = std::max(CellsIn(m_size.y), 1);
        const int around = CellsIn(m_part.Around);
        const int line = columns + 2 * around + 1;
        if (int64_t(line) * (rows + 2 * around + 1) > mostCells ||
            std::max(m_part.Flat.size(), m_part.Relief.size()) > mostShapes)
            throw std::runtime_error("a ground has too many cells, flat places or waves");
        std::vector<Vec3> corners;
        for (int row = -around; row <= rows + around; ++row)
            for (int column = -around; column <= columns + around; ++column)
                corners.push_back(Corner(column, columns, row, rows));

        std::vector<MeshFace> faces;
        for (int row = -around; row < rows + around; ++row)
            for (int column = -around; column < columns + around; ++column)
            {
                if (around > 0 && row >= 0 && row < rows && column >= 0 && column < columns)
                    continue;
                size_t first = size_t((row + around) * line + column + around);
                Vec3 a = corners[first];
                Vec3 b = corners[first + size_t(line)];
                Vec3 c = corners[first + size_t(line) + 1];
                Vec3 d = corners[first + 1];
                // The diagonal that splits the cell. On a bank the shorter one avoids slivers.
                bool rising = m_part.Bank > 0 ? Distance(a, c) < Distance(b, d) : Chance(m_seed, column, row, 9) < 0.5f;
                AddTriangle(faces, rising ? a : b, rising ? b : c, rising ? c : d);
                AddTriangle(faces, rising ? a : b, rising ? c : d, rising ? d : a);
            }
        return faces;
    }

private:
    int CellsIn(float length) const { return int(std::lround(Limit(length / m_part.Cell, 0.f, float(mostCells)))); }

    /// Returns a grid vertex, jittered to hide the grid. Vertices on the border and on a bank have their fixed places.
    Vec3 Corner(int column, int columns, int row, int rows) const
    {
        auto along = [&](int i, int count, float length, float shift) {
            return length * ((float(i) + (i == 0 || i == count ? 0 : shift)) / float(count) - 0.5f);
        };
        auto place = [&](float x, float z) {
            return Vec2{along(column, columns, m_size.x, x), along(row, rows, m_size.y, z)};
        };
        auto jitter = [&](uint32_t axis) { return (Chance(m_seed, column, row, axis) - 0.5f) * 0.5f; };
        const Vec2 at = OnBank(place(0, 0)).value_or(place(jitter(1), jitter(2)));
        return {at.x, Height(at), at.y};
    }

    /// Returns the place on the nearest ring of a bank. On the square grid the bank would be jagged.
    std::optional<Vec2> OnBank(Vec2 place) const
    {
        if (m_part.Bank <= 0)
            return std::nullopt;
        const float rings = std::max(std::round(m_part.Bank / m_part.Cell), 1.f);
        for (auto flat = m_part.Flat.rbegin(); flat != m_part.Flat.rend(); ++flat)   // the last one lies on top
        {
            const float beyond = BeyondFlat(place, *flat);
            const float ring = std::round(beyond / m_part.Bank * rings);
            if (ring < 0)
                return std::nullopt;
            if (ring <= rings)
                return place + Normalised(place - Middle(*flat, place).place) * (ring / rings * m_part.Bank - beyond);
        }
        return std::nullopt;
    }

    struct HighPlace
    {
        Vec2 place;
        float height;
    };

    /// Returns the nearest point of a flat place's middle line: its one middle, unless the place is a road.
    static HighPlace Middle(const MeshPart::Numbers& flat, Vec2 place)
    {
        const HighPlace from{{flat.at(0), flat.at(1)}, flat.at(3)};
        if (flat.size() < 7)
            return from;
        const Vec2 way = Vec2{flat[4], flat[5]} - from.place;
        const float share = Limit01(Dot(place - from.place, way) / Dot(way, way));
        return {from.place + way * share, Lerp(from.height, flat[6], share)};
    }

    /// Metres to the edge of a flat place, negative on it. Where a bank begins the edge winds a little.
    float BeyondFlat(Vec2 place, const MeshPart::Numbers& flat) const
    {
        const Vec2 middle = Middle(flat, place).place;
        const Vec2 way = place - middle;
        const float radius = flat.at(2);
        const Vec2 edge = middle + Normalised(way) * radius;
        const float bend = m_part.Bank > 0 ? bankBend * Hills(edge / bankWave, Mix(m_seed, 74)) : 0;
        return Length(way) - radius - bend;
    }

    float Height(Vec2 place) const
    {
        float height = 0;
        for (size_t i = 0; i < m_part.Relief.size(); ++i)
            height += (Hills(place / m_part.Relief[i].at(0), Mix(m_seed, i)) - 0.5f) * m_part.Relief[i].at(1);
        const float border = m_part.Bank > 0 ? m_part.Bank : flatBorder;
        for (const auto& flat : m_part.Flat)
            height = Lerp(Middle(flat, place).height, height, Smooth(Share(0, border, BeyondFlat(place, flat))));
        if (float rim = Rim(place); rim > 0)
            height = Lerp(height, m_part.RimHeight * (0.8f + 0.4f * Hills(place / 14, Mix(m_seed, 77))), rim);
        return height;
    }

    /// 1 at the edge, 0 beyond the rim's width on either side of it.
    float Rim(Vec2 place) const
    {
        float toEdge = std::min(m_size.x / 2 - std::abs(place.x), m_size.y / 2 - std::abs(place.y));
        return m_part.RimWidth > 0 ? 1 - Share(0, m_part.RimWidth, std::abs(toEdge)) : 0;
    }

    void AddTriangle(std::vector<MeshFace>& faces, Vec3 a, Vec3 b, Vec3 c) const
    {
        const float leastTilt = m_part.Bank > 0 ? 0.1f : 0.25f;   // of a slope that has a colour of its own
        float slope = Share(leastTilt, 0.55f, 1 - Normalised(Cross(b - a, c - a)).y);
        MeshFace& face = faces.emplace_back();
        face.Corners = {a, b, c};
        face.Shade = 0.97f + 0.06f * Chance(int(a.x * 8), int(a.z * 8), int(c.x * 8), m_seed);
        for (Vec3 corner : face.Corners)
        {
            Vec4 colours = ColoursAt({corner.x, corner.z}, slope);
            float ripples = Smooth(Share(0.42f, 0.7f, Hills(Vec2{corner.x, corner.z} / rippleWave, Mix(m_seed, 73))));
            face.Blend.push_back(colours);
            face.Lines.push_back(colours.z - (1 - colours.z * 3) * (colours.x + colours.y) * ripples);
        }
    }

    /// Shares of flat ground, patches, salt and slopes.
    Vec4 ColoursAt(Vec2 place, float slope) const
    {
        float edge = Hills(place / 4, Mix(m_seed, 72)) * 0.25f;
        float salt = Smooth(Share(0.66f, 0.82f, Hills(place / saltWave, Mix(m_seed, 70)) * 0.85f + edge)) * 0.9f;
        float patch = Smooth(Share(0.5f, 0.95f, Hills(place / patchWave, Mix(m_seed, 71)) * 0.85f + edge)) * 0.6f;
        float flat = 1 - std::max(slope, Rim(place) > 0.2f ? 0.5f : 0);
        return {flat * (1 - salt) * (1 - patch), flat * (1 - salt) * patch, flat * salt, 1 - flat};
    }

    static float Smooth(float t) { return t * t * (3 - 2 * t); }

    const MeshPart& m_part;
    uint32_t m_seed;
    Vec2 m_size;
};
}

std::vector<MeshFace> GroundSkin(const MeshPart& part, uint32_t seed)
{
    if (part.Size.size() != 2 || part.Cell <= 0)
        throw std::runtime_error("ground has a width, a length and cells");
    return Ground(part, seed).Skin();
}
}
