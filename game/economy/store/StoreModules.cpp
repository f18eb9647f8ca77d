/*
 * Sends module upgrades and boosts to the server and passes on what it grants. An action goes
 * through OnStoreAction, which stops at a late boost, at another module still being upgraded or at
 * missing money; what is left becomes a request that notes the vehicle as current. The answer
 * reaches ReportSuccess, which clears that note, books the price and tells the vehicle. The module
 * travels as a name, so NameOf and Parse must agree.
 */
#include "game/economy/store/StoreModules.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/economy/store/Store.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/data/modules/VehicleModule.h"
#include "game/interfaces/data/modules/VehicleModules.h"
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
    else if (message == Message::DataResponse && PickByValue<DataKey>(parameters) == DataKey::UpgradeModule)
        UpgradeModuleByResponse(parameters);
    else if (message == Message::DataResponse && PickByValue<DataKey>(parameters) == DataKey::BoostModule)
        BoostModuleByResponse(parameters);
}

void StoreModules::OnStoreAction(const Params& action)
{
    Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(PickByValue<int>(action));
    // Tested once before the loop, so a late boost sends no request for any entry.
    if (PickByValue<StoreActionType>(action) == StoreActionType::Boost && IsBoostTooLate(*vehicle))
        return;
    for (const Ref<UniversalParams>& entry : PickByValue<Entries>(action))
    {
        const VehicleModule& module = vehicle->Modules().Item(entry->Get<ModuleType>());
        // While one module is waiting, asking for another ends the whole action with an offer to
        // boost the waiting one, and later entries are not looked at. The waiting module itself
        // passes, which is what lets a boost through.
        const ModuleType waiting = vehicle->WaitingModuleType();
        if (waiting != ModuleType::None && waiting != module.Type())
            return OfferBoost(vehicle->Modules().Item(waiting));
        if (!m_commonStore->RequireMoney(*module.CurrentPrice()))
            return;
        if (PickByValue<StoreActionType>(action) == StoreActionType::Boost)
            BoostModuleByRequest(vehicle->ID(), module);
        else if (PickByValue<StoreActionType>(action) == StoreActionType::Buy)
            UpgradeModuleByRequest(vehicle->ID(), module);
    }
}

/// Returns whether there is no upgrade left to boost, and then tells the player, who would else press again and buy the
/// next level.
bool StoreModules::IsBoostTooLate(const IUnitHangar& vehicle)
{
    // With 5 s left the boost goes out; with exactly 2 s, or with 1.5 s, it counts as too late.
    constexpr float nearlyOver = 2;   // s; the server may have finished the upgrade already
    const ModuleType waiting = vehicle.WaitingModuleType();
    // None has to be ruled out first, as it names no module whose time could be read.
    if (waiting != ModuleType::None && vehicle.Modules().Item(waiting).ProgressTime()->Current() > nearlyOver)
        return false;
    m_commonStore->Event(Message::MessageBox,
        {MessageBoxType::Notification, "UI_MB_ModuleAllreadyBoosted_Title", "UI_MB_ModuleAllreadyBoosted_Text",
            "UI_Ok"});
    SetAllreadyBoostedModule(vehicle.ID(), false);
    return true;
}

void StoreModules::OfferBoost(const VehicleModule& waiting)
{
    // Name and price are those of the waiting module, not of the one that the player asked for.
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
    // Noted before the event, so that an answer handled inside it would still leave the note
    // cleared.
    SetCurrentUnitID(vehicleID);
    m_commonStore->Event(Message::DataRequest,
        {DataType::Server, key, Numbers{{"unitId", vehicleID}}, Texts{{"module", NameOf(module.Type())}}});
}

void StoreModules::UpgradeModuleByResponse(const Params& answer)
{
    // A true result also means that the answer named a known vehicle, so the vehicle can be used
    // here without a test.
    if (ReportSuccess(StoreActionType::SuccessBuy, answer))
        SetAllreadyBoostedModule(AnsweredUnit(answer)->ID(), false);
}

void StoreModules::BoostModuleByResponse(const Params& answer) { ReportSuccess(StoreActionType::SuccessBoost, answer); }

/// Frees the store for the next request. Returns whether the server has granted this one.
bool StoreModules::ReportSuccess(StoreActionType action, const Params& answer)
{
    // Cleared ahead of the checks, since a refused or unreadable answer ends the request as well.
    SetCurrentUnitID(Store::noUnit);
    Ref<IUnitHangar> vehicle = AnsweredUnit(answer);
    const std::optional<ModuleType> type = Parse<ModuleType>(PickByValue<Texts>(answer).Get("module"));
    if (!PickByValue<bool>(answer) || !vehicle || !type)
        return false;
    // The price is read before the report goes out, so nothing that a listener does to the module
    // can alter the amount booked.
    m_profile->ChangeBalance(*vehicle->Modules().Item(*type).CurrentPrice());
    ReportTo(*vehicle, {action, StoreItemType::Module, *type});
    return true;
}
}
