/*
 * Turns messages from the interface and the store into the vehicle model on display. DisplayModel
 * records the wanted vehicle, GetModelAsync loads its bundle or reuses a model, and Show makes it
 * visible and dresses it from its kit. The wanted id and view live in m_settings and change before
 * loading ends, so they can be ahead of m_currentModel. Try-on messages go straight to the
 * displayed model, while store callbacks also change the kits in m_kits.
 */
#include "game/economy/showroom/ModelsDispatcher.h"

#include "engine/base/Format.h"
#include "engine/bundles/AssetBundleManager.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IModelEntity.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IModel.h"

using namespace engine;

namespace KV
{
void ModelsDispatcher::Settings::Fields(FieldList& fields)
{
    fields("debug", debug)("pathToEntities", pathToEntities)("currentID", currentID)("currentView", currentView);
}

void ModelsDispatcher::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_store->AddSubscriber(*this);
    if (m_settings->debug)
        Log::Error(Format("{0} start!", Here().Name));
}

void ModelsDispatcher::StepDestroy()
{
    m_ui->RemoveSubscriber(*this);
    m_store->RemoveSubscriber(*this);
}

// Falls back to currentID while the current view has no vehicle remembered.
int ModelsDispatcher::SelectedUnit() const { return m_views.Get(m_settings->currentView, m_settings->currentID); }

int ModelsDispatcher::GetSelectedUnit(ViewType view) const { return m_views.Get(view, none); }

int ModelsDispatcher::CurrentModelID()
{
    // Main data is asked only until an id is known; after that, UnitHangarSelected changes it.
    // With no vehicle selected the result stays none, which DisplayModel refuses with a warning.
    if (m_currentModelID == none)
        if (Ref<IUnitHangar> vehicle = m_mainData->SelectedHangarUnit())
            m_currentModelID = vehicle->ID();
    return m_currentModelID;
}

Ref<IModelEntity> ModelsDispatcher::GetEntity(int id) const
{
    // The list is empty until LoadModelsInfo has run, so an earlier call logs an error and gives
    // null.
    auto found = std::ranges::find(m_entities, id, [](const Ref<IModelEntity>& entity) { return entity->ID(); });
    if (found != m_entities.end())
        return *found;
    Log::Error(Format("Не найдена модель, id: {0}, mode: {1}", id, m_settings->currentView));
    return {};
}

// Display

void ModelsDispatcher::DisplayModel(int id, ViewType view)
{
    if (m_settings->debug)
        Log::Info(Format("{0} try to display model: '{1}'; view: {2}", Here().Name, id, view));
    if (id == none)
        return Log::Warning(Format("O__o DisplayModel: {0}, {1}", id, view));
    // Loads on first use. This also fills m_kits, which Show needs in order to dress the model.
    if (m_entities.empty())
        LoadModelsInfo();
    // When nothing is remembered for the view either, the id stays 0 and the display is left as it
    // is.
    if (id == 0)
        id = m_views.Get(view, 0);
    if (id == 0)
        return;
    // Must come before OnChangeView, which reads the id back from m_views. With Own shown,
    // DisplayModel(7, Store) stores 7 under Store; OnChangeView then switches the view and calls
    // DisplayModel(7, Store) again. That inner call finds the view unchanged and requests the
    // model, and the outer one ends by refreshing the current model.
    ChangeDict(id, view);
    if (OnChangeView(view))
        return ResetBodyKit();

    // Set before the request so that Show can recognise a late arrival. If 3 is chosen and then 5
    // while 3 is still loading, model 3 finds currentID at 5 and is switched off.
    m_settings->currentID = id;
    GetModelAsync(id).Then(this, [=, this](const Ref<IModel>& model) { Show(id, model); });
}

bool ModelsDispatcher::OnChangeView(ViewType view)
{
    if (view == m_settings->currentView)
        return false;
    // Must change before the call below, which comes back into this method and would otherwise
    // recurse without end.
    m_settings->currentView = view;
    DisplayModel(m_views[view], view);
    return true;
}

void ModelsDispatcher::Show(int id, Ref<IModel> model)
{
    if (id != m_settings->currentID)   // meanwhile the player has chosen another
        return model->SetActive(false);
    if (m_currentModel && m_currentModel != model)
        m_currentModel->SetActive(false);
    m_currentModel = model;
    model->SetActive(true);

    // The kit fills only the slots that are empty on the model; whatever it already wears stays.
    Kit kit = m_kits.Get(id);
    if (!model->CurrentCamouflage() && kit.camouflage)
    {
        model->SetCurrentCamouflage(kit.camouflage);
        kit.camouflage->SetCurrentType(FXLocation::Grass);
    }
    if (!model->CurrentDecal())
        model->SetCurrentDecal(kit.decal);
    if (!model->CurrentVisualModule())
        model->SetCurrentVisualModule(kit.visualModule);
    if (!model->CurrentWheels())
        model->SetCurrentWheels(kit.wheels);
    model->Refresh();
    // This is the player's selected vehicle, which may differ from the one just shown, as in a
    // store preview. BodyRefresh does nothing unless that vehicle is in the hangar and its model
    // is loaded.
    BodyRefresh(m_currentModelID);
}

Pending<Ref<IModel>> ModelsDispatcher::GetModelAsync(int id)
{
    if (Ref<IModel> model = m_loadedModels.Get(id))
        return Pending<Ref<IModel>>::Of(model);
    // A second request during loading shares the first one's result, so the bundle is not loaded
    // and instantiated twice.
    if (const Pending<Ref<IModel>>* loader = m_activeLoaders.Find(id))
        return *loader;

    // Id 7 gives "units/07" and 12 gives "units/12".
    std::string bundle = Format("units/{0:D2}", id);
    Pending<Ref<IModel>> load([=, this](Answer<Ref<IModel>> answer) {
        auto take = [=, this](const Ref<Template>& made) mutable {
            // Removed on success and failure alike, before the answer is given, so a later call
            // can try again after a failed load.
            m_activeLoaders.Remove(id);
            Ref<IModel> model = m_container->Create(made)->Get<IModel>();
            if (!model)
                return answer.Fail("The vehicle of " + bundle + " has no model for the hangar");
            m_loadedModels[id] = model;
            answer.Give(model);
        };
        auto fail = [=, this](const std::string& why) mutable {
            m_activeLoaders.Remove(id);
            answer.Fail(why);
        };
        AssetBundleManager::LoadAssetAsync<Template>(bundle, "Hangar").Then(this, take, fail);
    });
    return m_activeLoaders[id] = load.Shared();
}

void ModelsDispatcher::LoadModelsInfo()
{
    m_entities = Resources::LoadAll<IModelEntity>(m_settings->pathToEntities);
    // Covers the vehicles in the player's hangar, whether or not their models are loaded yet.
    for (const Ref<IUnitHangar>& vehicle : m_mainData->HangarUnits())
        m_kits[vehicle->ID()] = KitOf(*vehicle);
}

// Messages

void ModelsDispatcher::Reaction(Message message, Params& parameters)
{
    // A lambda, so that an int is picked only for messages that carry one.
    auto id = [&] { return PickByValue<int>(parameters); };
    switch (message)
    {
    case Message::StoreCallBack:
        return OnStoreCallBack(parameters);
    case Message::ConsumableDeath:
        // If the displayed vehicle still has this consumable installed, its model keeps it.
        if (Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(m_settings->currentID);
            vehicle && vehicle->InstalledConsumables().GetByID(id()))
            return;   // it was another vehicle's
        return Remove(id());
    case Message::UnitHangarSelected:
        // Stored before the fallthrough, so that CurrentModelID below returns the new selection.
        m_currentModelID = id();
        [[fallthrough]];
    case Message::DataInited:
        return DisplayModel(CurrentModelID(), KELGUI::WindowExists(KELWindow::Shop) ? ViewType::Store : ViewType::Own);
    case Message::WindowOpened:
        return OnWindow(parameters, ViewType::Store);
    case Message::WindowClosed:
        return OnWindow(parameters, ViewType::Own);
    case Message::TankTreePreview:
        return DisplayModel(id(), PickByValue<bool>(parameters) ? ViewType::Store : ViewType::Own);
    default:
        break;
    }
    // The messages below only try things on, so they are dropped while no model is displayed.
    if (!m_currentModel)
        return;
    switch (message)
    {
    case Message::CamouflageSelected:
        m_currentCamoID = id();
        return m_currentModel->TryOnCamouflage(id(), FXLocation::Grass);
    case Message::CamouflageType:
        // The message carries only a tab index, so the camouflage comes from the last
        // CamouflageSelected. Tab 2 shows it as Winter.
        return m_currentModel->TryOnCamouflage(m_currentCamoID, GetLocationType(id()));
    case Message::DecalSelected:
        return m_currentModel->TryOnDecal(id());
    case Message::VisualModuleSelected:
        return m_currentModel->TryOnVisualModule(id());
    case Message::WheelsSelected:
        return m_currentModel->TryOnWheels(id());
    default:
        return;
    }
}

void ModelsDispatcher::OnWindow(const Params& parameters, ViewType view)
{
    const KELWindow window = PickByValue<KELWindow>(parameters);
    if (window == KELWindow::Shop)
        DisplayModel(CurrentModelID(), view);
    else if (window == KELWindow::Donation)
        BodyRefresh(CurrentModelID());   // a kit may have painted it
}

void ModelsDispatcher::OnStoreCallBack(const Params& parameters)
{
    StoreActionType action = PickByValue<StoreActionType>(parameters);
    StoreItemType item = PickByValue<StoreItemType>(parameters);
    if (item == StoreItemType::Vehicle && action == StoreActionType::SuccessSell)
    {
        int id = PickByValue<int>(parameters);
        // The kit is forgotten but the model stays in m_loadedModels, so buying the vehicle again
        // reuses it; BodyRefresh then dresses it afresh.
        m_kits.Remove(id);
        if (Ref<IModel> model = m_loadedModels.Get(id))
            model->Reset();
    }
    else if (item == StoreItemType::Vehicle && action == StoreActionType::SuccessBuy)
        BodyRefresh(PickByValue<int>(parameters));   // it wears what the last one of its kind has left
    if (item != StoreItemType::Consumable)
        return;
    // Without an int in the message, none makes InstallBodyArt use the displayed model.
    const int unitID = Holds<int>(parameters) ? PickByValue<int>(parameters) : none;   // its model may still be loading
    for (const Ref<UniversalParams>& line : PickByValue<std::vector<Ref<UniversalParams>>>(parameters))
    {
        int id = line->Get<int>();
        if (action == StoreActionType::SuccessBuy || action == StoreActionType::Install)
            InstallBodyArt(unitID, id);
        else if (action == StoreActionType::SuccessSell)
            Remove(id);
    }
}
}
