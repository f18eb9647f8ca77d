/*
 * Paints a copy of a material with a shared shader, the gradient at the stored index and a cube
 * map. Nothing is loaded on the way, so the colours are complete on return; the landscape plays no
 * part.
 */
#include "game/economy/kits/RainbowCamouflageEntity.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/fx/CamouflagesSO.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(RainbowCamouflageEntity)

void RainbowCamouflageEntity::Fields(FieldList& fields)
{
    CamouflageEntity::Fields(fields);
    fields("index", m_index)("cam", m_cam)("spherMap", m_spherMap);
}

Ref<Material> RainbowCamouflageEntity::CreateCamouflage(Ref<Material> material, FXLocation)
{
    const IridescenceGradients& gradient = m_cam->iridescences.at(size_t(m_index));
    // Painting a copy leaves the caller's material as it was, so others that share it keep their
    // look.
    Ref<Material> painted = material->Copy();
    painted->SetShader(m_cam->megaCamoShader);
    painted->SetTexture("_Gradient", gradient.Texture());
    painted->SetTexture("_Cubemap", m_spherMap ? m_spherMap : m_cam->defaultCubemap);
    painted->SetColour("_CamColor", gradient.colors.At(0.5f));   // for shaders without the gradient
    SetSetColorComplete(true);
    return painted;
}
}
