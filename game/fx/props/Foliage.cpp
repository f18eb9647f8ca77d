/*
 * Swaps an object's mesh for a shared copy with bend factors while the component is active, and
 * puts the source back afterwards. The static map finds copies by the source's serial number but
 * holds them weakly, so the meshes on display keep them alive.
 */
#include "game/fx/props/Foliage.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/meshes/MeshData.h"
#include "engine/render/DrawnMesh.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Foliage)

void Foliage::StepActivate()
{
    Ref<DrawnMesh> holder = Here().Get<DrawnMesh>();
    m_source = holder ? holder->TheMesh() : nullptr;
    if (!m_source)
        return;
    // A new or expired entry is empty, and then a fresh copy is made.
    Weak<Mesh>& stored = (*m_storedMeshes)[m_source->Serial()];
    holder->SetMesh(stored ? stored.Lock() : ModifiedMesh(*m_source));
    stored = holder->TheMesh();
}

void Foliage::StepDeactivate()
{
    if (Ref<DrawnMesh> holder = Here().Get<DrawnMesh>(); holder && m_source)
        holder->SetMesh(m_source);
}

/// Mesh files hold no bend factors, so the copy of one without them gets them here.
Ref<Mesh> Foliage::ModifiedMesh(const Mesh& mesh)
{
    Ref<Mesh> copy = New<Mesh>(mesh.Data());
    copy->AssetName = mesh.AssetName + "_Modified";
    // Only the first set of texture coordinates is kept.
    copy->Edit().Uv = {mesh.Data().Uv[0]};
    // Colours that the mesh brings along are taken as its bend factors and left alone.
    if (copy->Data().Colours.empty())
        CalculateBendFactor(*copy);
    return copy;
}

void Foliage::AdjustMesh()
{
    if (Ref<DrawnMesh> holder = Here().Get<DrawnMesh>(); holder && holder->TheMesh())
        CalculateBendFactor(*holder->TheMesh());
}

void Foliage::CalculateBendFactor(Mesh& mesh)
{
    const MeshData& data = mesh.Data();
    std::vector<Colour> colours;
    for (size_t i = 0; i < data.Vertices.size(); ++i)
    {
        Vec3 place = data.Vertices[i].Position;
        // Red and green are kept. A vertex at (0, 2, 0) gets 2 * 0.2 = 0.4 in blue and 2 in alpha;
        // below the origin blue is zero.
        colours.push_back(
            {data.ColourAt(i).r, data.ColourAt(i).g, place.y * std::max(0.1f * place.y, 0.f), Length(place)});
    }
    mesh.Edit().Colours = std::move(colours);
}
}
