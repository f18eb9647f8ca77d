/*
 * Keeps track sections in a fixed number of slots and builds quads between neighbours of a strip.
 * Add() links a section to the one before it and leaves its placing to Move(), which can run again
 * while the wheel rolls on. Links are section numbers, not slots, so Holds() can tell when the
 * section behind a link has been overwritten.
 */
#include "game/fx/ground/TrackRing.h"

using namespace engine;

namespace KV
{
int TrackRing::Add(Vec3 position, Vec3 normal, float intensity, int lastIndex)
{
    // The link must be stored first, since Move() reads it to find the track's direction.
    m_sections[SlotOf(m_count)].lastIndex = lastIndex;
    return Move(m_count++, position, normal, intensity);
}

int TrackRing::Move(int index, Vec3 position, Vec3 normal, float intensity)
{
    constexpr float aboveGround = 0.05f;
    MarkSection& section = m_sections[SlotOf(index)];
    section.position = position + normal * aboveGround;
    section.normal = normal;
    section.intensity = Limit01(intensity);
    // With 4 slots and 6 sections made, Holds() accepts 3 to 5. A section whose predecessor is
    // gone becomes the start of a strip.
    if (!Holds(section.lastIndex))
    {
        section.lastIndex = MarkSection::None;
        return index;
    }

    MarkSection& previous = m_sections[SlotOf(section.lastIndex)];
    // Driving along +z on flat ground gives a side of -x. A width of 0.225 puts the edges 0.1125
    // to either side.
    Vec3 side = Normalised(Cross(section.position - previous.position, normal)) * (m_width / 2);
    section.positionLeft = section.position + side;
    section.positionRight = section.position - side;
    if (previous.lastIndex == MarkSection::None)   // the first of a strip has no direction of its own
    {
        previous.positionLeft = section.positionLeft;
        previous.positionRight = section.positionRight;
    }
    return index;
}

void TrackRing::BuildMesh(MeshData& mesh, float textureLength) const
{
    mesh.Vertices.clear();
    mesh.Indices.clear();
    mesh.Colours.clear();
    mesh.Uv[0].clear();
    auto addEdge = [&](const MarkSection& section, float v) {
        mesh.Vertices.insert(
            mesh.Vertices.end(), {{section.positionLeft, Vec3::Up}, {section.positionRight, Vec3::Up}});
        mesh.Colours.insert(mesh.Colours.end(), 2, {1, 1, 1, section.intensity});
        mesh.Uv[0].insert(mesh.Uv[0].end(), {{0, v}, {1, v}});
    };
    for (const MarkSection& section : m_sections)
    {
        // This also passes over slots not yet used, whose link is None by default.
        if (!Holds(section.lastIndex))
            continue;
        const MarkSection& previous = m_sections[SlotOf(section.lastIndex)];
        // The indices go in before the vertices, so the current size is the quad's base: 0, 2, 1,
        // 1, 2, 3 for the first and 4, 6, 5, 5, 6, 7 for the second.
        for (uint32_t corner : {0, 2, 1, 1, 2, 3})
            mesh.Indices.push_back(uint32_t(mesh.Vertices.size()) + corner);
        addEdge(previous, 0);
        // A section 2.5 m long with a texture length of 10 ends at v = 0.25. The next quad starts
        // at 0 again, so neighbours cannot share vertices.
        addEdge(section, Distance(section.positionLeft, previous.positionLeft) / textureLength);
    }
    mesh.RecalculateBounds();
}
}
