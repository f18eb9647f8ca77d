/*
 * Makes a mesh of wheel tracks once, at the start. StepStart() sizes a TrackRing for the longest
 * possible tracks, AddTrack() lays the two strips of each track into it by casting rays onto the
 * terrain, and the ring then builds the mesh for this object's DrawnMesh. Each track takes its
 * shape from a seed mixed from m_seed and its number.
 */
#include "game/fx/ground/OldTracks.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/meshes/Noise.h"
#include "engine/physics/Physics.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Layers.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/ground/TrackRing.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(OldTracks)

namespace
{
constexpr float sectionLength = 2;
constexpr float halfAxle = 0.8f;
constexpr float oldTyreWidth = 0.34f;
constexpr float oldTextureLength = 2;
constexpr float oldIntensity = 0.7f;
}

void OldTracks::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("count", m_count)("length", m_length)("reach", m_reach)("seed", m_seed);
}

void OldTracks::StepStart()
{
    if (!Drawer::Current())
        return;
    // The 1 is there because AddTrack() counts from 0 to its last section inclusive. The defaults
    // give 30 * 2 * (25 + 1) = 1560.
    int mostSections = m_count * 2 * (int(m_length / sectionLength) + 1);
    // A negative count still gives the ring a size of 1, and the loop below then adds nothing.
    TrackRing ring(std::max(mostSections, 0) + 1, oldTyreWidth);
    for (int track = 0; track < m_count; ++track)
        AddTrack(ring, Mix(m_seed, track));
    Ref<Mesh> mesh = New<Mesh>();
    ring.BuildMesh(mesh->Edit(), oldTextureLength);
    Here().GetOrAdd<DrawnMesh>().SetMesh(mesh);
}

/// Two strips along a way that bends now and then. They end where the ground becomes steep.
void OldTracks::AddTrack(TrackRing& ring, uint32_t seed) const
{
    constexpr float aboveAll = 50;
    constexpr float flatEnough = 0.9f;
    constexpr float fadingSections = 4;
    // Between 40% and 100% of the length: 10 to 25 at the default of 50.
    int sections = int(m_length * (0.4f + 0.6f * Chance(seed, 2)) / sectionLength);
    Vec3 place{(Chance(seed, 0) * 2 - 1) * m_reach, aboveAll, (Chance(seed, 1) * 2 - 1) * m_reach};
    float heading = Chance(seed, 3) * 360;
    // Each strip continues from the section it added last; None begins a new one.
    int last[] = {MarkSection::None, MarkSection::None};
    for (int i = 0; i <= sections; ++i)
    {
        // A noise value of 0.5 keeps the course, and 0.75 turns it by 5 degrees.
        heading += (Hills({float(i) / 6, 0}, seed) - 0.5f) * 20;
        Rotation turn = Rotation::About(Vec3::Up, heading);
        place += turn * Vec3::Forward * sectionLength;
        // Fades in and out over four sections. With 10 sections, i = 3 gives min(2, 7) / 4 = 0.5
        // and so an intensity of 0.35, while both ends get 0.
        float intensity = oldIntensity * Limit01(float(std::min(i - 1, sections - i)) / fadingSections);
        for (int side : {0, 1})
        {
            Hit ground;
            Vec3 wheel = place + turn * Vec3::Right * (side ? halfAxle : -halfAxle);
            // The ray covers heights from 50 down to -50. A miss, or a slope of more than about 26
            // degrees, under either wheel ends both strips.
            if (!Physics::Ray(wheel, -Vec3::Up, aboveAll * 2, Layers::Mask({"Terrain"}), ground) ||
                ground.Normal.y < flatEnough)
                return;
            last[side] = ring.Add(ground.Point, ground.Normal, intensity, last[side]);
        }
    }
}
}
