/*
 * Paints a model with a camouflage's colour and gradient, and can bring the first colour back. The
 * renderers and that colour are gathered on demand, and SetCamouflage() waits for the camouflage
 * before Paint() writes to them. Apart from this, a map keeps a copy of each renderer's material.
 * GetInitedMat() fills it, and RewriteMaterial() and Recover(renderer) carry the colour to and
 * from it, so they do nothing before that.
 */
#include "game/interfaces/fx/MaterialsContainer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IRainbowCamouflage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MaterialsContainer)

void MaterialsContainer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("ignoreTag", m_ignoreTag)("shaderColorName", m_shaderColorName);
}

// Done at creation so that the colour is read before the first painting, if the main renderer is
// already active.
void MaterialsContainer::StepCreate() { Preparing(false); }

// What can be painted

Ref<DrawnMesh> MaterialsContainer::MainRenderer()
{
    // Only a success is remembered, so a model without an active "carbody" is searched again at
    // the next call.
    if (!m_mainRenderer)
        for (const Ref<DrawnMesh>& renderer : Here().AllBelow<DrawnMesh>(Inactive::Skip))
            if (Lower(renderer->Here().Name).find("carbody") != std::string::npos)
            {
                m_mainRenderer = renderer;
                break;
            }
    return m_mainRenderer;
}

const std::vector<Ref<DrawnMesh>>& MaterialsContainer::Renderers()
{
    Preparing(false);
    return m_renderers;
}

void MaterialsContainer::Preparing(bool force)
{
    if (!m_renderers.empty())
        return;
    InitRenderers(force);
    AddRecoverMats();
}

void MaterialsContainer::InitRenderers(bool force)
{
    if (!force && !m_renderers.empty())
        return;
    m_renderers.clear();
    // Hidden renderers are included, so they already have the right paint when they show.
    for (const Ref<DrawnMesh>& renderer : Here().AllBelow<DrawnMesh>(Inactive::Include))
        if (IsPaintable(*renderer))
            m_renderers.push_back(renderer);
}

bool MaterialsContainer::IsPaintable(DrawnMesh& renderer) const
{
    const SceneObject& object = renderer.Here();
    // "paint" and "car shader" match in any case, "Shadow" only as written. "Body_Paint" passes by
    // name, "PaintShadow" does not.
    return Lower(object.Name).find("paint") != std::string::npos &&
        Lower(renderer.SharedMaterial().ShaderName()).find("car shader") != std::string::npos &&
        object.Name.find("Shadow") == std::string::npos && object.Tag != m_ignoreTag && !object.Get<Particles>();
}

void MaterialsContainer::AddRecoverMats()
{
    // Read once only. After a painting the material holds the camouflage's colour, which must not
    // replace the first one.
    if (!m_prevColor && MainRenderer())
        m_prevColor = m_mainRenderer->OwnMaterial().GetColour(m_shaderColorName);
}

// Painting

void MaterialsContainer::DrawCamouflage(Ref<ICamouflage> camouflage, FXLocation location)
{
    if (!IsLive())
        return;
    if (camouflage)
        RunRoutine(SetCamouflage(camouflage, location));
    else
        Recover();
}

Routine MaterialsContainer::SetCamouflage(Ref<ICamouflage> camouflage, FXLocation location)
{
    AddRecoverMats();   // a model that was hidden at first has no main renderer until it shows
    // Kept from the first time on, so later camouflages are given the same material.
    if (!m_main && MainRenderer())
        m_main = m_mainRenderer->OwnMaterial();
    if (!m_main)
        co_return;
    m_camMat = camouflage->CreateCamouflage(m_main, location);
    // The routine holds its own reference to the camouflage, which the lambda uses across the
    // wait. The colour is read only once it is complete.
    co_await Until([&] { return camouflage->SetColorComplete(); });

    bool shimmers = bool(camouflage.As<IRainbowCamouflage>());
    // A plain camouflage passes no gradient, which clears the one that a shimmering camouflage
    // left behind.
    Paint(m_camMat->GetColour(m_shaderColorName), shimmers ? m_camMat->GetTexture("_Gradient") : nullptr);
}

void MaterialsContainer::Paint(Colour colour, Ref<Texture> gradient)
{
    for (const Ref<DrawnMesh>& renderer : Renderers())
    {
        renderer->OwnMaterial().SetColour(m_shaderColorName, colour);
        renderer->OwnMaterial().SetTexture("_Gradient", gradient);
    }
}

void MaterialsContainer::Recover()
{
    StopRoutines();   // a camouflage that is still loading would paint over it
    if (m_prevColor)
        Paint(*m_prevColor, {});
}

// Stored materials

Ref<Material> MaterialsContainer::GetMat(DrawnMesh& renderer) const
{
    // Looked up with find() because operator[] would insert an empty entry, and GetInitedMat()
    // would then take the map for filled.
    auto kept = m_rendToInitedMat.find(renderer);
    return kept == m_rendToInitedMat.end() ? nullptr : kept->second;
}

Ref<Material> MaterialsContainer::GetInitedMat(DrawnMesh& renderer)
{
    // The map is filled once, so a renderer added later has no entry and gets null.
    if (m_rendToInitedMat.empty())
        KeepMaterials();
    return GetMat(renderer);
}

void MaterialsContainer::KeepMaterials()
{
    // A copy is stored, so painting the renderer later leaves the kept colour alone.
    for (const Ref<DrawnMesh>& renderer : Here().AllBelow<DrawnMesh>(Inactive::Include))
        m_rendToInitedMat[renderer] = m_allMaterials.emplace_back(renderer->OwnMaterial().Copy());
}

void MaterialsContainer::RewriteMaterial(DrawnMesh& renderer)
{
    // Only the colour is carried over, and a material without that property is left as it is.
    if (Ref<Material> kept = GetMat(renderer); kept && kept->Has(m_shaderColorName))
        kept->SetColour(m_shaderColorName, renderer.OwnMaterial().GetColour(m_shaderColorName));
}

void MaterialsContainer::Recover(DrawnMesh& renderer)
{
    if (Ref<Material> kept = GetMat(renderer); kept && kept->Has(m_shaderColorName))
        renderer.OwnMaterial().SetColour(m_shaderColorName, kept->GetColour(m_shaderColorName));
}
}
