#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Pending.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/economy/IModelsDispatcher.h"
#include "game/interfaces/economy/ViewType.h"

namespace KV
{
class ICamouflage;
class IConsumable;
class IDecal;
class IMainData;
class IModelEntity;
class IStore;
class IUnitHangar;
class IUI;
class UniversalParams;
enum class StoreActionType : int;

/// The showroom. It loads the model of each vehicle once, and shows one at a time in what the vehicle wears, or in what
/// the player tries on.
class ModelsDispatcher final : public NodeSenderBase, public virtual IModelsDispatcher
{
public:
    /// Set on the hangar's installer.
    class Settings final : public engine::Object
    {
    public:
        bool debug = false;
        std::string pathToEntities = "Entities/HangarVehicles/Tanks";
        int currentID = -1;   // the vehicle that is on display, or will be once it has loaded
        ViewType currentView = ViewType::Own;

        void Fields(engine::FieldList& fields);
    };

    int SelectedUnit() const override;
    engine::Ref<IModel> SelectedModel() const override { return m_currentModel; }
    int GetSelectedUnit(ViewType view) const override;

    int CurrentModelID();   // the player's selected vehicle
    bool Loaded() const { return !m_entities.empty(); }
    engine::Ref<IModelEntity> GetEntity(int id) const;

    void DisplayModel(int id, ViewType view);   // 0: the last one in that view
    void InstallBodyArt(int unitID, int consID);   // -1: on the model that is on display
    void BodyRefresh(int unitID);
    void ChangeDict(int id, ViewType view) { m_views[view] = id; }   // remembers the vehicle of that view
    /// Shows the vehicle of another view. Returns false when that view is shown already.
    bool OnChangeView(ViewType view);
    void ResetBodyKit();   // ends what is tried on
    static FXLocation GetLocationType(int ndx);   // the landscape of a camouflage tab
    void LoadModelsInfo();
    engine::Pending<engine::Ref<IModel>> GetModelAsync(int id);

    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

private:
    static constexpr int none = -1;   // an id of no vehicle or consumable

    /// The installed kits that a vehicle's model gets when it is displayed.
    struct Kit
    {
        engine::Ref<ICamouflage> camouflage;
        engine::Ref<IDecal> decal;
        engine::Ref<IConsumable> visualModule;
        engine::Ref<IConsumable> wheels;
    };

    Kit KitOf(const IUnitHangar& vehicle) const;
    void Show(int id, engine::Ref<IModel> model);
    void Install(IModel& model, int unitID, int consID);
    void Remove(int consID);
    void OnStoreCallBack(const engine::Params& parameters);
    void OnWindow(const engine::Params& parameters, ViewType view);

    engine::Ref<IModel> m_currentModel;
    std::vector<engine::Ref<IModelEntity>> m_entities;
    int m_currentCamoID = none;   // last tried on
    int m_currentModelID = none;
    engine::OrderedMap<ViewType, int> m_views;   // the vehicle last shown in each
    engine::OrderedMap<int, engine::Ref<IModel>> m_loadedModels;   // by vehicle id, as all below
    engine::OrderedMap<int, engine::Pending<engine::Ref<IModel>>> m_activeLoaders;
    engine::OrderedMap<int, Kit> m_kits;

    engine::Injected<Settings> m_settings;
    engine::Injected<engine::Services> m_container;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IStore> m_store;
    engine::Injected<IUI> m_ui;
};
}
