/*
 * Chooses colours, preview and mask of a camouflage by landscape. CreateCamouflage returns a copy
 * of the material at once and colours it when the mask request ends, well or badly. Callers that
 * need the final look have to watch the colour-complete flag, not the return. TextureMask keeps
 * the loaded sprite, so later calls need no bundle.
 */
#include "game/economy/kits/StandardCamouflageEntity.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/render/Material.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StandardCamouflageEntity)

void StandardCamouflageEntity::Fields(FieldList& fields)
{
    CamouflageEntity::Fields(fields);
    fields("maskPropertyKey", m_maskPropertyKey)("maskTextureName", m_maskTextureName)("isNational", m_isNational)(
        "colorSets", m_colorSets)("tiling", m_tiling);
}

const CamouflageColorSet& StandardCamouflageEntity::DefaultSet() const
{
    // Static, because callers get references into the set: a local one would be gone on return.
    static const CamouflageColorSet none;
    return m_colorSets.empty() ? none : m_colorSets.front();
}

const CamouflageColorSet::Colors& StandardCamouflageEntity::GetColorSet(FXLocation location) const
{
    // The first set with this location wins; without one the default set supplies the colours.
    auto set = std::ranges::find(m_colorSets, location, &CamouflageColorSet::Location);
    return set == m_colorSets.end() ? PropertyKeysToColors() : set->ColorsDict();
}

Ref<Sprite> StandardCamouflageEntity::GetSpritePreview(int camoType) const
{
    if (camoType >= int(m_colorSets.size()))
        return SpritePreview();
    if (Previews().empty())
        return {};
    // With two colour sets, camoType 1 reads preview 2 and so needs at least three previews; with
    // fewer, the general preview is returned and an error logged.
    size_t place = size_t(camoType) + 1;   // the first one shows no landscape
    if (place < Previews().size())
        return Previews()[place];
    Log::Error(Format("Camo '{0}' has not got preview '{1}'", Name(), camoType + 1));
    return SpritePreview();
}

Pending<Ref<Sprite>> StandardCamouflageEntity::TextureMask()
{
    if (m_textureMask)
        return Pending<Ref<engine::Sprite>>::Of(m_textureMask);
    std::string name = m_maskTextureName.empty() ? AssetName : m_maskTextureName;
    return AssetBundleManager::LoadAssetAsync<engine::Sprite>("units/common/camouflages", name)
        .Map([this](Ref<engine::Sprite> mask) { return m_textureMask = mask; });
}

Ref<Material> StandardCamouflageEntity::CreateCamouflage(Ref<Material> material, FXLocation camoType)
{
    // Cleared before the request starts, since a mask that is already cached may finish it
    // straight away.
    SetSetColorComplete(false);
    Ref<Material> painted = material->Copy();
    // Holds its own reference to the copy, which therefore lives until it is coloured. The colours
    // are looked up when this runs, not when it is created.
    auto paint = [=, this] {
        for (const auto& [key, color] : GetColorSet(camoType))
            painted->SetColour(key, color);
        SetSetColorComplete(true);
    };
    TextureMask().Then(
        this, [=](const Ref<engine::Sprite>&) { paint(); },
        [=, this](const std::string&) {
            Log::Error(
                Format("Camouflage #{0} wasn't defined or doesn't added to bundle 'units/common/camouflages'!", ID()));
            // The colours do not depend on the mask, so a failed load still paints and still sets
            // the flag.
            paint();
        });
    return painted;
}
}
