/*
 * Swaps the material that a model's body shares for a copy with an iridescent shader, and puts the
 * original back later. EnableCamo builds the copy and DisableCamo restores the meshes in
 * m_renderers, so both rely on m_mainMaterial and m_camoMaterial. SetIndex picks the gradient and
 * also hands it to a copy that already exists.
 */
#include "game/fx/materials/MegaCamouflage.h"

#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/fx/CamouflagesSO.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MegaCamouflage)

void MegaCamouflage::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("cubemap", m_cubemap)("camouflages", m_camouflages)("_index", m_index);
}

Ref<DrawnMesh> MegaCamouflage::MainRenderer()
{
    // The first active mesh with "body" in its name, in upper or lower case, is kept; until one is
    // found, each call searches again.
    if (!m_mainRenderer)
        for (const Ref<DrawnMesh>& renderer : Here().AllBelow<DrawnMesh>(Inactive::Skip))
            if (Lower(renderer->Here().Name).find("body") != std::string::npos)
            {
                m_mainRenderer = renderer;
                break;
            }
    return m_mainRenderer;
}

void MegaCamouflage::SetIndex(int index)
{
    if (m_camouflages)
    {
        const std::vector<IridescenceGradients>& gradients = m_camouflages->iridescences;
        // With 5 gradients, 9 becomes 4 and -2 becomes 0; an empty list gives index 0 and no
        // texture.
        m_index = Limit(index, 0, std::max(int(gradients.size()) - 1, 0));
        m_gradientTexture = gradients.empty() ? nullptr : gradients[size_t(m_index)].Texture();
    }
    if (m_camoMaterial)
        m_camoMaterial->SetTexture("_Gradient", m_gradientTexture);
}

void MegaCamouflage::EnableCamo()
{
    Ref<DrawnMesh> body = MainRenderer();
    // Activation and start both come here. A body that already wears the copy must be left alone,
    // or the copy would be saved as the main material.
    if (!body || (m_camoMaterial && m_camoMaterial == Ref(body->SharedMaterial())))
        return;
    m_mainMaterial = body->SharedMaterial();
    if (!m_camouflages)
        return;
    if (!m_gradientTexture)
        SetIndex(m_index);   // as the template has it

    m_camoMaterial = m_mainMaterial->Copy();
    m_camoMaterial->AssetName += " (MegaCamo)";
    m_camoMaterial->SetShader(m_camouflages->megaCamoShader);
    m_camoMaterial->SetTexture("_Gradient", m_gradientTexture);
    m_camoMaterial->SetTexture("_Cubemap", m_cubemap ? m_cubemap : m_camouflages->defaultCubemap);

    m_renderers = Here().AllBelow<DrawnMesh>(Inactive::Skip);
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        if (m_mainMaterial == Ref(renderer->SharedMaterial()))
            renderer->SetSharedMaterial(m_camoMaterial);
}

void MegaCamouflage::OnValidate()
{
    if (!IsLive())
        return;
    // Restoring first lets EnableCamo get past its check and build a new copy.
    DisableCamo();
    EnableCamo();
}

void MegaCamouflage::DisableCamo()
{
    // A mesh that has been given another material since then keeps it.
    for (const Ref<DrawnMesh>& renderer : m_renderers)
        if (renderer && m_camoMaterial == Ref(renderer->SharedMaterial()))
            renderer->SetSharedMaterial(m_mainMaterial);
}
}
