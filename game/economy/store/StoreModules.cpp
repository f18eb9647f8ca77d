#include "game/economy/store/StoreModules.h"

#include "engine/base/Creatable.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "game/core/bus/Message.h"
#include "game/economy/store/Store.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/ModuleType.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/VehicleModule.h"
#include "game/interfaces/data/VehicleModules.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StoreModules)

void StoreModules::Reaction(Message message, Params& parameters)
{
    if (message == Message::StoreAction && PickByValue<StoreItemType>(parameters) == StoreItemType::Module)
        OnStoreAction(parameters);
    else if (message == Message::ModuleBought)
        SetAllreadyBoostedModule(PickByValue<int>(parameters), !PickByValue<bool>(parameters));
    else if (const DataKey key = PickByValue<DataKey>(parameters);
             message == Message::DataResponse && (key == DataKey::UpgradeModule || key == DataKey::BoostModule))
        OnAnswer(key, parameters);
}

void StoreModules::OnStoreAction(const Params& action)
{
    Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(PickByValue<int>(action));
    for (const Ref<UniversalParams>& entry : PickByValue<Entries>(action))
    {
        const VehicleModule& module = vehicle->Modules().Item(entry->Get<ModuleType>());
        const ModuleType waiting = vehicle->WaitingModuleType();
        if (waiting != ModuleType::None && waiting != module.Type())
            return OfferBoost(vehicle->Modules().Item(waiting));
        if (!RequireMoney(*module.CurrentPrice()))
            return;
        if (PickByValue<StoreActionType>(action) == StoreActionType::Boost)
            BoostModuleByRequest(vehicle->ID(), module);
        else if (PickByValue<StoreActionType>(action) == StoreActionType::Buy)
            UpgradeModuleByRequest(vehicle->ID(), module);
    }
}

void StoreModules::OfferBoost(const VehicleModule& waiting)
{
    const std::string text = KELGUI::Localize("UI_MB_ModuleBoost_Text") + " \n" + KELGUI::Localize(waiting.Name());
    m_commonStore->Event(Message::MessageBox,
        {MessageBoxType::ModuleBoost, "UI_MB_ModuleBoost_Title", text, "UI_MB_ModuleBoost", "UI_Cancel",
            waiting.CurrentPrice()});
}

void StoreModules::UpgradeModuleByRequest(int vehicleID, const VehicleModule& module)
{
    Request(DataKey::UpgradeModule, vehicleID, module);
}

void StoreModules::BoostModuleByRequest(int vehicleID, const VehicleModule& module)
{
    Request(DataKey::BoostModule, vehicleID, module);
    Log::Info(Format("Sent message to server (BoostModule), veh: {0}, module: {1}", vehicleID, module.Type()));
}

void StoreModules::Request(DataKey key, int vehicleID, const VehicleModule& module)
{
    m_commonStore->SetCurrentUnitID(vehicleID);
    m_commonStore->Event(Message::DataRequest,
        {DataType::Server, key, Numbers{{"unitId", vehicleID}}, Texts{{"module", NameOf(module.Type())}}});
}

void StoreModules::OnAnswer(DataKey key, const Params& answer)
{
    m_commonStore->SetCurrentUnitID(Store::noUnit);
    Ref<IUnitHangar> vehicle = AnsweredUnit(answer);
    const std::optional<ModuleType> type = Parse<ModuleType>(PickByValue<Texts>(answer).Get("module"));
    if (!PickByValue<bool>(answer) || !vehicle || !type)
        return;
    const bool isBoost = key == DataKey::BoostModule;
    m_profile->ChangeBalance(*vehicle->Modules().Item(*type).CurrentPrice());
    ReportTo(*vehicle,
        {isBoost ? StoreActionType::SuccessBoost : StoreActionType::SuccessBuy, StoreItemType::Module, *type});
    if (!isBoost)
        SetAllreadyBoostedModule(vehicle->ID(), false);
}
}
