/*
 * Keeps each vehicle's entry in m_kits in step with what its model wears. KitOf reads the
 * installed slots, BodyRefresh applies that whole kit, and Install and Remove change a single
 * part. Setters come first and Refresh last, once per change.
 */
#include "game/economy/showroom/ModelsDispatcher.h"

#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/vehicles/IModel.h"

using namespace engine;

namespace KV
{
namespace
{
template<class Item> bool IsKit(const Ref<Item>& item, int id) { return item && item->ID() == id; }
}

ModelsDispatcher::Kit ModelsDispatcher::KitOf(const IUnitHangar& vehicle) const
{
    // An empty slot becomes none, so the four lookups below need no check of their own.
    auto idIn = [&](int slot) {
        Ref<IConsumable> installed = vehicle.InstalledConsumables().GetBySlot(slot);
        return installed ? installed->ID() : none;
    };
    // The order must match the fields of Kit, since they are initialised by position.
    return {m_mainData->GetCamouflageByID(idIn(SlotId::Camouflage)), m_mainData->GetDecalByID(idIn(SlotId::Decal)),
        m_mainData->GetVisualModuleByID(idIn(SlotId::VisualModule)), m_mainData->GetWheelsByID(idIn(SlotId::Wheels))};
}

void ModelsDispatcher::ResetBodyKit()
{
    if (m_currentModel)
        m_currentModel->Refresh();
}

/// Takes off what the vehicle no longer has, such as the paint of the player who was signed in before.
void ModelsDispatcher::BodyRefresh(int unitID)
{
    Ref<IUnitHangar> vehicle = unitID == none ? nullptr : m_mainData->GetUnitHangar(unitID);
    Ref<IModel> model = m_loadedModels.Get(unitID);
    if (!vehicle || !model)
        return;
    // Replaces the whole entry. Empty parts are passed to the setters as null, which is how
    // something no longer installed comes off the model.
    const Kit& kit = m_kits[unitID] = KitOf(*vehicle);
    model->SetCurrentCamouflage(kit.camouflage);
    model->SetCurrentDecal(kit.decal);
    model->SetCurrentVisualModule(kit.visualModule);
    model->SetCurrentWheels(kit.wheels);
    model->Refresh();
}

void ModelsDispatcher::InstallBodyArt(int unitID, int consID)
{
    if (unitID != none)
        GetModelAsync(unitID).Then(this, [=, this](const Ref<IModel>& model) { Install(*model, unitID, consID); });
    else if (m_currentModel)
        Install(*m_currentModel, m_settings->currentID, consID);
}

void ModelsDispatcher::Install(IModel& model, int unitID, int consID)
{
    // The id does not tell its kind, so the lookups are tried in turn and the first match decides.
    // Each assignment stores the part in the kit and hands the same one to the model.
    Kit& kit = m_kits[unitID];
    if (Ref<IConsumable> wheels = m_mainData->GetWheelsByID(consID))
        model.SetCurrentWheels(kit.wheels = wheels);
    else if (Ref<IConsumable> module = m_mainData->GetVisualModuleByID(consID))
        model.SetCurrentVisualModule(kit.visualModule = module);
    else if (Ref<ICamouflage> camouflage = m_mainData->GetCamouflageByID(consID))
        model.SetCurrentCamouflage(kit.camouflage = camouflage);
    else if (Ref<IDecal> decal = m_mainData->GetDecalByID(consID))
        model.SetCurrentDecal(kit.decal = decal);
    else
        return;
    model.Refresh();
}

void ModelsDispatcher::Remove(int consID)
{
    if (!m_currentModel)
        return;
    IModel& model = *m_currentModel;
    Kit& kit = m_kits[m_settings->currentID];
    // Compares with what the model wears now, so an id it does not wear changes nothing. The kit
    // is cleared as well, or Show would put the part back into the empty slot.
    if (IsKit(model.CurrentCamouflage(), consID))
        model.SetCurrentCamouflage(kit.camouflage = {});
    else if (IsKit(model.CurrentDecal(), consID))
        model.SetCurrentDecal(kit.decal = {});
    else if (IsKit(model.CurrentVisualModule(), consID))
        model.SetCurrentVisualModule(kit.visualModule = {});
    else if (IsKit(model.CurrentWheels(), consID))
        model.SetCurrentWheels(kit.wheels = {});
    else
        return;
    model.Refresh();
}

FXLocation ModelsDispatcher::GetLocationType(int ndx)
{
    constexpr FXLocation types[] = {FXLocation::Grass, FXLocation::Desert, FXLocation::Winter, FXLocation::City};
    // 0 gives Grass and 3 gives City; -1 or 4 falls outside the table and gives Common.
    return ndx >= 0 && ndx < int(std::size(types)) ? types[ndx] : FXLocation::Common;
}
}
