/*
 * Turns messages from the UI and the store into marks on the vehicle's model. Reaction maps page,
 * tab and module messages to Select, which takes the old holograms off before it marks the new
 * module. While a mesh is drawn as a hologram, m_replaced holds its own material, and
 * RemoveHolograms puts that back. Store results take another path: they update or recover the
 * materials held by MaterialsContainer.
 */
#include "game/ui/hangar/vehicle/modules/ModulesHighlighter.h"

#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Particles.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/KitId.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/fx/MaterialsContainer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ModulesHighlighter)

void ModulesHighlighter::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("hologramMaterial", m_hologramMaterial)("highlighters", m_highlighters)("hologramParam", m_hologramParam);
}

void ModulesHighlighter::StepStart()
{
    // This runs before the first Select and before subscribing, so no hologram is in place yet
    // when the container takes the materials.
    for (const Ref<DrawnMesh>& renderer : ModulesRenderers())
        Materials().RewriteMaterial(*renderer);
    Select(ModuleType::None);
    m_ui->AddSubscriber(*this);
    m_store->AddSubscriber(*this);
}

void ModulesHighlighter::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_store)
        m_store->RemoveSubscriber(*this);
}

// Opening the Upgrade tab marks the cannon until ModuleTypeSelected names another module. Other
// tabs and the hangar page clear the mark; the remaining pages leave it alone.
void ModulesHighlighter::Reaction(Message message, Params& parameters)
{
    if (message == Message::StoreCallBack)
        OnStoreCallBack(parameters);
    else if (message == Message::Page && PickByValue<VNPage>(parameters) == VNPage::Hangar)
        Select(ModuleType::None);
    else if (message == Message::ModuleTypeSelected)
        Select(PickByValue<ModuleType>(parameters));
    else if (message == Message::ShopTab)
        Select(PickByValue<ConsumableSlotType>(parameters) == ConsumableSlotType::Upgrade ? ModuleType::Cannon
                                                                                          : ModuleType::None);
}

/// A new camouflage becomes the colour to go back to; a new decal goes back to it.
void ModulesHighlighter::OnStoreCallBack(const Params& parameters)
{
    const auto action = PickByValue<StoreActionType>(parameters);
    const auto entries = PickByValue<std::vector<Ref<UniversalParams>>>(parameters);
    // The empty test protects front() below. The slot of the first entry decides for the whole
    // callback.
    if (entries.empty() || (action != StoreActionType::Install && action != StoreActionType::SuccessBuy))
        return;
    const int slot = entries.front()->Get<int>(1);
    for (const Ref<DrawnMesh>& renderer : ModulesRenderers())
        if (slot == SlotId::Camouflage)
            Materials().RewriteMaterial(*renderer);
        else if (slot == SlotId::Decal)
            Materials().Recover(*renderer);
}

void ModulesHighlighter::Select(ModuleType type)
{
    // A choice made while the model is inactive is dropped, not remembered; the marks stay as they
    // were until the next Select.
    if (!Here().IsActiveInTree())
        return;
    // Without this step the parts of the module chosen before would stay holograms.
    RemoveHolograms();
    // Entries that switch models are all visited, so that those of other types are hidden as well.
    // Entries with the switch type None are left alone.
    for (const ModuleHighlighter& entry : m_highlighters)
        if (entry.switchType == ModuleSwitchType::SwitchModels)
            entry.ActivateModels(entry.type == type);
        else if (entry.switchType == ModuleSwitchType::SwitchShader && entry.type == type)
            ShowHologram(entry);
}

void ModulesHighlighter::ShowHologram(const ModuleHighlighter& entry)
{
    if (!m_hologramMaterial)
        return;
    for (const Ref<DrawnMesh>& renderer : entry.ModuleRenderers())
    {
        // Two entries of one type may share a mesh. By the second entry it already wears the
        // hologram, and saving that would lose its own material.
        if (m_replaced.Has(renderer))
            continue;
        const Material& own = renderer->SharedMaterial();
        // A texture is copied just where the part has it set and the hologram has a place for it.
        // This must come before ChangeMats, while the mesh still holds its own material.
        for (const std::string& texture : {std::string("_MainTex"), m_hologramParam})
            if (own.IsSet(texture) && m_hologramMaterial->Has(texture))
                m_hologramMaterial->SetTexture(texture, own.GetTexture(texture));
        m_replaced.Set(renderer, renderer->SharedMaterial());
    }
    entry.ChangeMats(m_hologramMaterial);
}

void ModulesHighlighter::RemoveHolograms()
{
    for (const auto& [renderer, own] : m_replaced)
        renderer->SetSharedMaterial(own);
    m_replaced.Clear();
}

std::vector<Ref<DrawnMesh>> ModulesHighlighter::ModulesRenderers() const
{
    // Inactive parts count too, since Select switches models off and they must have the right
    // material when they appear again.
    std::vector<Ref<DrawnMesh>> renderers = Here().AllBelow<DrawnMesh>(Inactive::Include);
    // The name test is case-sensitive and matches within the name: "HullShadow" drops out,
    // "hullshadow" stays.
    std::erase_if(renderers, [](const Ref<DrawnMesh>& renderer) {
        const SceneObject& part = renderer->Here();
        return part.Name.find("Shadow") != std::string::npos || part.Get<StickerKit>() || part.Get<Particles>();
    });
    return renderers;
}

// The container is added at first use and found again later, so Recover works on the same one that
// RewriteMaterial filled.
MaterialsContainer& ModulesHighlighter::Materials() const { return Here().GetOrAdd<MaterialsContainer>(); }
}
