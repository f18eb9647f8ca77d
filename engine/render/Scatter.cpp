/*
 * Fills the ground's box with tiles once at the start, and merges the things of a tile into one
 * mesh. A thing gets its place from hashed numbers, is tested against what already stands there
 * and against the clumps, and is then fitted to the slope. The bounds of standing things must be
 * gathered before the first place is tested.
 */
#include "engine/render/Scatter.h"

#include "engine/base/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/meshes/Noise.h"
#include "engine/render/Drawer.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/GroundShape.h"
#include "engine/render/Live.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
ENGINE_CLASS(Scatter)

void Scatter::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("ground", m_ground)("meshes", m_meshes)("density", m_density)("patches", m_patches)("share", m_share);
    fields("scale", m_scale)("steepest", m_steepest)("tile", m_tile)("farthest", m_farthest);
    fields("lightsFlat", m_lightsFlat)("shadows", m_castsShadows)("seed", m_seed);
}

void Scatter::StepStart()
{
    Ref<DrawnMesh> found = m_ground ? m_ground : DrawnMesh::Ground();
    if (!Drawer::Current() || !found || m_meshes.empty())
        return;
    const MeshData& shape = found->TheMesh()->Data();
    GroundShape ground(shape);
    FindTaken();
    // Whole tiles are stretched to fill the box: a side of 100 m at 30 m a tile gives 3 columns of
    // 33.3 m.
    int columns = std::max(int(shape.Box.Size().x / m_tile), 1);
    int rows = std::max(int(shape.Box.Size().z / m_tile), 1);
    Vec2 tile{shape.Box.Size().x / float(columns), shape.Box.Size().z / float(rows)};
    // The fraction is dropped: 33.3 by 33.3 m at a density of 1 gives 11 things.
    int things = int(tile.x * tile.y * m_density / 100);

    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
        {
            MeshData made;
            for (int thing = 0; thing < things; ++thing)
            {
                // Made from the seed, the tile and the index instead of a running sequence, so a
                // thing that is left out doesn't shift those after it.
                uint32_t number = Mix(m_seed, column, row, thing);
                Vec2 place{shape.Box.Min.x + (float(column) + Chance(number, 0)) * tile.x,
                    shape.Box.Min.z + (float(row) + Chance(number, 1)) * tile.y};
                if (IsFree(place))
                    AddThing(made, ground, place, number);
            }
            if (made.Indices.empty())
                continue;
            // The parent matters: FindTaken() recognises strewn tiles by the Scatter on the object
            // above them, and so they don't block another Scatter.
            DrawnMesh& drawn = MakeObject(Here().Name, Here()).Add<DrawnMesh>();
            drawn.SetMesh(New<Mesh>(std::move(made)));
            drawn.SetFarthest(m_farthest);
            drawn.SetCastsShadows(m_castsShadows);
        }
}

void Scatter::FindTaken()
{
    for (const DrawnMesh* drawn : Live<DrawnMesh>())
    {
        Ref<SceneObject> above = drawn->Here().Parent();
        if (drawn->TheMesh() && !drawn->TheMesh()->Data().IsGround && !(above && above->Get<Scatter>()))
            m_taken.push_back(drawn->WorldBounds());
    }
}

bool Scatter::IsFree(Vec2 place) const
{
    // Compared from above, without the height; place.y is the world's z.
    for (const Bounds& box : m_taken)
        if (place.x > box.Min.x && place.x < box.Max.x && place.y > box.Min.z && place.y < box.Max.z)
            return false;
    // A larger share lowers the threshold and widens the clumps: 0.4 lets things grow where the
    // noise exceeds 0.6.
    return m_patches <= 0 || Hills(place / m_patches, Mix(m_seed, 50)) > 1 - m_share;
}

void Scatter::AddThing(MeshData& tile, const GroundShape& ground, Vec2 place, uint32_t number) const
{
    std::optional<GroundShape::Spot> spot = ground.At(place);
    const Ref<Mesh>& mesh = m_meshes[Mix(number, 2) % m_meshes.size()];
    if (!mesh || !spot || Angle(spot->normal, Vec3::Up) > m_steepest)
        return;
    // The random turn about the vertical applies first, then the tilt onto the slope. The other
    // way round, things would lean in random directions.
    Rotation turn = Rotation::Between(Vec3::Up, spot->normal) * Rotation::FromAngles({0, Chance(number, 3) * 360, 0});
    float scale = Lerp(m_scale.x, m_scale.y, Chance(number, 4));
    Append(tile, mesh->Data(), 0, {{place.x, spot->height, place.y}, turn, Vec3::One * scale});
    if (m_lightsFlat)
        for (size_t i = tile.Vertices.size() - mesh->Data().Vertices.size(); i < tile.Vertices.size(); ++i)
            tile.Vertices[i].Normal = spot->normal;
}
}
