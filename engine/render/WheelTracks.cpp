/*
 * Lays a number of tracks over the ground at the start, each a mesh and an object of its own. A
 * track walks forward in fixed steps from a random place, with a slowly changing heading, and
 * leaves a row of four corners at each step. Neighbouring rows are joined into two strips, one for
 * each side's wheels. The seed decides place, length and bends.
 */
#include "engine/render/WheelTracks.h"

#include "engine/base/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/meshes/Noise.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/GroundShape.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(WheelTracks)

namespace
{
constexpr float step = 1.6f;   // metres between two corners of a track
constexpr float axle = 0.8f;   // from the middle of the car to a wheel
constexpr float wheel = 0.15f;   // half a wheel's width
constexpr float above = 0.03f;   // the ground, or both would flicker
constexpr float darkest = 0.26f;
}

void WheelTracks::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("ground", m_ground)("count", m_count)("length", m_length)("farthest", m_farthest)("seed", m_seed);
}

void WheelTracks::StepStart()
{
    Ref<DrawnMesh> found = m_ground ? m_ground : DrawnMesh::Ground();
    if (!Drawer::Current() || !found)
        return;
    const MeshData& shape = found->TheMesh()->Data();
    GroundShape ground(shape);
    // One material serves all the tracks.
    Ref<Material> marks = New<Material>("Dustline/Marks");
    for (int track = 0; track < m_count; ++track)
    {
        MeshData made;
        // Starts keep a tenth of the box away from its edges: from -100 to 100 m they lie between
        // -80 and 80.
        Vec2 start{Lerp(shape.Box.Min.x, shape.Box.Max.x, 0.1f + 0.8f * Chance(m_seed, track, 0)),
            Lerp(shape.Box.Min.z, shape.Box.Max.z, 0.1f + 0.8f * Chance(m_seed, track, 1))};
        AddTrack(made, ground, start, Mix(m_seed, track));
        // A track that ends before its second row is complete has no triangles and needs no
        // object.
        if (made.Indices.empty())
            continue;
        DrawnMesh& drawn = MakeObject(Here().Name, Here()).Add<DrawnMesh>();
        drawn.SetMesh(New<Mesh>(std::move(made)));
        drawn.SetSharedMaterial(marks);
        drawn.SetFarthest(m_farthest);
    }
}

/// Two strips along a way that bends now and then. They end where the ground becomes steep.
void WheelTracks::AddTrack(MeshData& mesh, const GroundShape& ground, Vec2 start, uint32_t seed) const
{
    // Between 40 and 100 percent of the length: 50 m gives 12 to 31 steps.
    int steps = int(m_length * (0.4f + 0.6f * Chance(seed, 2)) / step);
    float heading = Chance(seed, 3) * 2 * pi;
    Vec2 place = start;
    for (int i = 0; i <= steps; ++i)
    {
        // Less a half, the noise bends the way to either side. Steps lie close together in it, so
        // the bend changes gradually.
        heading += (Hills({float(i) * step / 12, 0}, seed) - 0.5f) * 0.3f;
        Vec2 way{std::cos(heading), std::sin(heading)};
        Vec2 side{-way.y, way.x};
        place += way * step;
        // Fades over four steps at both ends: 0 at the first row, 0.5 at the third, 1 from the
        // fifth.
        float fade = Limit01(std::min(float(i), float(steps - i)) / 4);
        // Blue is darkened most and red least, which gives a brown tone. At full fade they become
        // 188 and 205.
        auto shade = [&](float share) { return uint8_t(255 - 255 * darkest * fade * share); };
        // The edges of both strips from one side to the other: -0.95, -0.65, 0.65 and 0.95 m.
        for (float across : {-axle - wheel, -axle + wheel, axle - wheel, axle + wheel})
        {
            std::optional<GroundShape::Spot> spot = ground.At(place + side * across);
            // 0.9 is a slope of about 26 degrees. Ending the track, instead of skipping a corner,
            // keeps four vertices to a row, on which the indices below rely.
            if (!spot || spot->normal.y < 0.9f)
                return;
            Vec3 corner{place.x + side.x * across, spot->height + above, place.y + side.y * across};
            // The first corner starts the box, so that no other point counts into it.
            mesh.Box = mesh.Vertices.empty() ? Bounds{corner, corner} : mesh.Box.With(corner);
            mesh.Vertices.push_back({corner, Vec3::Up, shade(0.75f), shade(0.9f), shade(1)});
        }
        auto last = uint32_t(mesh.Vertices.size());
        if (i > 0)
            for (uint32_t wheelStart : {last - 8, last - 6})
                for (uint32_t corner : {0, 1, 5, 0, 5, 4})
                    mesh.Indices.push_back(wheelStart + corner);
    }
}
}
