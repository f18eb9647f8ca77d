#pragma once

#include "engine/base/maths/Math.h"
#include "engine/meshes/MeshData.h"

namespace KV
{
/// A place on a tyre track.
struct MarkSection
{
    static constexpr int None = -1;

    engine::Vec3 position;
    engine::Vec3 normal;
    engine::Vec3 positionLeft, positionRight;   // the track's edges
    float intensity = 0;
    int lastIndex = None;   // the section before it in its strip
};

/// A ring buffer of track sections: the newest overwrite the oldest. Sections are numbered from the first one ever
/// made.
class TrackRing
{
public:
    explicit TrackRing(int capacity = 1, float width = 0) : m_sections(size_t(capacity)), m_width(width) {}

    /// Both return the section's number. A strip begins with MarkSection::None as its last index.
    int Add(engine::Vec3 position, engine::Vec3 normal, float intensity, int lastIndex);
    int Move(int index, engine::Vec3 position, engine::Vec3 normal, float intensity);

    int Count() const { return m_count; }
    bool Holds(int index) const { return index >= 0 && index > m_count - int(m_sections.size()); }
    const MarkSection& Slot(int slot) const { return m_sections.at(size_t(slot)); }

    /// One quad from each section to the one before. The texture's v runs from 0 to 1 over textureLength metres.
    void BuildMesh(engine::MeshData& mesh, float textureLength) const;

private:
    size_t SlotOf(int index) const { return size_t(index) % m_sections.size(); }

    std::vector<MarkSection> m_sections;
    float m_width;
    int m_count = 0;
};
}
