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
#include "game/interfaces/data/link/ChangesProfile.h"
#include "game/interfaces/data/link/Error.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(StoreRecovery)

void StoreRecovery::Reaction(Message message, Params& parameters)
{
    if (message != Message::DataResponse)
        return;
    const bool isGranted = PickByValue<bool>(parameters);
    if (isGranted || !ChangesProfile(PickByValue<DataKey>(parameters)))
        return;
    // The client asks only for what its profile allows. So a request that the server can't make sense of, or that costs
    // more than the player has, comes from an old profile.
    const Ref<JsonPrefs> refusal = PickByValue<JsonPrefs>(parameters);
    const auto reason = Http::Error(refusal ? refusal->ValueInt("error", 0) : 0);
    const bool isSenseless = reason == Http::Error::INTERNAL_INVALID_PARAMETERS;
    if (refusal && !isSenseless && reason != Http::Error::SHOP_NOT_ENOUGH_MONEY)
        return;
    if (isSenseless)
        m_explanation =
            refusal->ValueBool("needsNewStart", false) ? "UI_MB_PricesChanged_Text" : "UI_MB_GarageChanged_Text";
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
        if (const std::string text = std::exchange(m_explanation, {}); !text.empty())
            m_commonStore->Event(
                Message::MessageBox, {MessageBoxType::Notification, "UI_MB_GarageChanged_Title", text, "UI_Ok"});
    });
}

void StoreRecovery::AnnounceVehicles()
{
    constexpr bool atOnce = true;
    for (int id : std::exchange(m_vehicleIDs, {}))
    {
        Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(id);
        m_commonStore->Event(Message::UnitBought, {vehicle});
        if (vehicle != m_commonStore->CurrentUnit())
            continue;
        if (vehicle->Status() == Status::Bought)
            vehicle->Event(Message::ConsumableBought, {vehicle.As<IUIUnit>()->Consumables(), true});
        else   // it was sold on another device, and the hangar selects one that is left
            m_commonStore->Event(Message::LayoutRequest, {VNPage::Hangar, atOnce});
    }
}
}
