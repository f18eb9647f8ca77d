#include "game/economy/store/StoreRecovery.h"

#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/economy/IStore.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StoreRecovery)

void StoreRecovery::Reaction(Message message, Params& parameters)
{
    static const std::set recovered{DataKey::ResearchUnit, DataKey::UnlockVehicle, DataKey::BuyUnit, DataKey::SellUnit,
        DataKey::BuyConsumable, DataKey::BuyCamouflage, DataKey::BuyDecal, DataKey::InstallConsumable,
        DataKey::InstallCamouflage, DataKey::InstallDecal, DataKey::UpgradeModule, DataKey::BoostModule,
        DataKey::BuyHangarSlot, DataKey::TaskUpdate, DataKey::BuyVip, DataKey::BuyingConsumGet,
        DataKey::BuyingConsumApply, DataKey::BuffGet, DataKey::CurrencyMine, DataKey::AdsGetReward, DataKey::GetDaily,
        DataKey::GetLevelUpAward, DataKey::ChangeNickName, DataKey::BuySmileKit, DataKey::ClanActionContribute,
        DataKey::ClanActionProlongMaintenace, DataKey::ClanActionIncrease, DataKey::ClanActionBuffLevelUp,
        DataKey::ClanActionConsumableLevelUp, DataKey::Login};
    if (message != Message::DataResponse || !recovered.contains(PickByValue<DataKey>(parameters)))
        return;
    if (PickByValue<bool>(parameters) || PickByValue<JsonPrefs>(parameters))
        return;   // granted or refused
    if (Ref<IUnitHangar> vehicle = AnsweredUnit(parameters))
        m_vehicleIDs.insert(vehicle->ID());
    if (!std::exchange(m_isFetching, true))
        FetchProfile();
}

/// The answer to a save holds the whole profile when the server has changed it.
void StoreRecovery::FetchProfile()
{
    constexpr double retryPause = 5;   // s
    m_profile->SaveToServer([this](Http::Response&, bool success) {
        if (!success)
            return CallAfter(retryPause, [this] { FetchProfile(); });
        m_isFetching = false;
        AnnounceVehicles();
        m_commonStore->Event(Message::ClanRefresh);
    });
}

void StoreRecovery::AnnounceVehicles()
{
    for (int id : std::exchange(m_vehicleIDs, {}))
    {
        Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(id);
        m_commonStore->Event(Message::UnitBought, {vehicle});
        if (vehicle == m_commonStore->CurrentUnit())
            vehicle->Event(Message::ConsumableBought, {vehicle.As<IUIUnit>()->Consumables(), true});
    }
}
}
