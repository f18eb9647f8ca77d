/*
 * Keeps the bank's catalogue up to date and answers questions about it. Messages from the
 * interface, data handler, scenes, profile and offers arrive in Reaction. Several of them lead to
 * UpdateProducstData, which builds a whole new catalogue, puts the store's prices on it once
 * purchasing is initialized and starts timers for the offers' ends. BankItemsChanged is sent after
 * a rebuild that follows a profile update, a new special offer or a closed offer.
 */
#include "game/economy/bank/BankController.h"

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/economy/bank/items/PurchasableItem.h"
#include "game/economy/bank/payments/IapBillValidator.h"
#include "game/economy/bank/platform/IPlatformStore.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/ads/IOffersController.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/economy/SpecialOffer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BankController)

std::vector<Ref<ISender>> BankController::Senders() const
{
    // StepStart and StepDestroy share this list, so that what the one subscribes to, the other
    // gives up.
    return {m_ui.TheRef(), m_dataHandler.TheRef(), m_sceneManager.TheRef(), m_profile.TheRef(),
        m_offersController.TheRef()};
}

void BankController::StepStart()
{
    // Messages run both ways: this object listens to the five senders, and three of them also
    // listen to what it sends.
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
    AddSubscriber(m_dataHandler.TheRef());
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_offersController.TheRef());

    // Each verdict has a handler of its own, so a purchase left undecided isn't treated as
    // declined.
    m_validator = Here().Get<IapBillValidator>();
    m_validator->onPurchaseValidatedEvent.Add(Bind<&BankController::OnPurchased>(this));
    m_validator->onPurchaseDeclinedEvent.Add(Bind<&BankController::OnDeclined>(this));
    m_validator->onPurchaseUndecidedEvent.Add(Bind<&BankController::OnUndecided>(this));
}

void BankController::StepDestroy()
{
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

// The catalogue

std::vector<Ref<IUIBankItem>> BankController::Items() const
{
    return {m_catalogue.Items().begin(), m_catalogue.Items().end()};
}

std::vector<Ref<IUIBankItem>> BankController::SaleItems() const
{
    std::vector<Ref<IUIBankItem>> items;
    for (const BankCatalogue::Item& item : m_catalogue.Items())
    {
        // The cards of AddPromotion have no time that could run out, so they are listed without
        // asking SaleTime.
        const bool isPromotion = item->type == DonationType::Actions && item->stock && item->endTime == 0;
        const bool isTimed =
            item->HasDiscount() || item->type == DonationType::Units || item->type == DonationType::Kit;
        // A timed sale stays until its time falls below zero. Whether the item is active isn't
        // asked here, so TypeExists does that.
        if (isPromotion || (isTimed && item->SaleTime() >= 0))
            items.push_back(item);
    }
    return items;
}

bool BankController::Empty() const
{
    return std::ranges::none_of(m_catalogue.Items(), [](const auto& item) { return item->isActive; });
}

bool BankController::HasActive(DonationType type) const
{
    return std::ranges::any_of(
        m_catalogue.Items(), [=](const auto& item) { return item->isActive && item->type == type; });
}

bool BankController::TypeExists(DonationType type) const
{
    // Actions stands for whatever SaleItems gives, vehicles and discounted packs included, so a
    // search by type alone would miss some.
    if (type == DonationType::Actions)
        return std::ranges::any_of(SaleItems(), [](const auto& item) { return item->IsActive(); });
    return HasActive(type);
}

bool BankController::AvailabilityCheckDonationType(CurrencyType currency) const
{
    return HasActive(currency == CurrencyType::Gold ? DonationType::Gold
            : currency == CurrencyType::Silver      ? DonationType::Silver
                                                    : DonationType::Actions);
}

/// An empty list is only sent to take back the sales of the account that was signed in before.
void BankController::SendEventuiFullScreenSaleBankOffers(bool needed)
{
    // The wish is kept: a call with true before purchasing is initialized sends nothing, but a
    // later one with false can then send.
    m_areFullScreenSalesWanted |= needed;
    const bool isNews = !m_catalogue.FullScreenSales().empty() || !m_ui->FullScreenSale().empty();
    if (m_areFullScreenSalesWanted && IsInitialized() && isNews)
        Event(Message::FullScreenSale, {m_catalogue.FullScreenSales()});
}

void BankController::UpdateProducstData(bool update)
{
    // With update false the catalogue is built only while purchasing isn't initialized; after that
    // the call changes nothing.
    if (!update && IsInitialized())
        return;
    // The new items carry the prices of the options, so the store's must be put on again. Refs
    // taken from the old catalogue no longer follow this one.
    m_catalogue = BankCatalogue(*GameData::options, *m_profile, *m_mainData);
    if (IsInitialized())
        m_catalogue.FillInItemPricesFromIAP(m_platformStore->Products());
    for (int endTime : m_catalogue.EndTimes())
        m_offersController->StartOrUpdateTimer(endTime);
}

// Messages

void BankController::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::ProfileUpdated:
        return OnProfileUpdated();
    case Message::LoadMapComplete:
        return OnMapLoaded(*PickByValue<IMapEntity>(parameters));
    case Message::DataRequest:
        return OpenPage(parameters);
    case Message::DataResponse:
        return OnAnswer(parameters);
    case Message::BankBuyProductId:
        return Buy(PickByValue<std::string>(parameters));
    case Message::UnitBought:
        if (Ref<IUnitHangar> unit = PickByValue<IUnitHangar>(parameters))
            m_catalogue.UpdateUnitOfferInBank(*unit);
        return;
    case Message::MessageBoxResult:
        // Only a yes to this very box, with purchasing still not initialized, leads to a new
        // attempt.
        if (PickByValue<MessageBoxType>(parameters) != MessageBoxType::BankHostIAPReconnect ||
            !PickByValue<bool>(parameters) || IsInitialized())
            return;
        m_connection = Connection::Idle;
        return InitializePurchasing();
    case Message::ServerDataReceived:
        // An empty catalogue is left to ProfileUpdated. Otherwise the number of special offers
        // decides: 2 in the profile against 1 in the catalogue leads to a rebuild, equal numbers
        // to none.
        if (PickByValue<ServerDataType>(parameters) != ServerDataType::ProfileData || m_catalogue.Items().empty() ||
            m_profile->SpecialOffers().size() == m_catalogue.SpecialOfferCount())
            return;
        UpdateProducstData();
        return Event(Message::BankItemsChanged);
    case Message::OfferClosed:
        m_logger->Log("HS: Message.OfferClosed");
        // The rebuild leaves out an offer from the options that has ended, because ReadOffers
        // skips it.
        UpdateProducstData();
        return Event(Message::BankItemsChanged);
    default:
        return;
    }
}

void BankController::OnProfileUpdated()
{
    // Comes before the event, so that subscribers who ask for Items get the new ones. Purchasing
    // waits until the hangar's tutorial is completed.
    UpdateProducstData();
    Event(Message::BankItemsChanged);
    if (m_profile->HangarTutorialCompleted())
        InitializePurchasing();
}

/// The event leads back to the hangar's page, unless the interface knows by then that this map is a battle.
void BankController::OnMapLoaded(const IMapEntity& map)
{
    // The order counts: on a Loader map the test stops before std::exchange, so m_vipBought lasts
    // until the next map. There it is cleared, and later maps neither unlock nor send again.
    if (map.MapType() == MapType::Loader || !std::exchange(m_vipBought, false))
        return;
    Lock(false);
    CallAfter(0, [this] { Event(Message::VIPStateChanged); });
}

/// With the flag, the request asks for one tab, and is dropped when that tab has nothing.
void BankController::OpenPage(const Params& request)
{
    // DataRequest serves other data too, so the type and the key must both match.
    if (PickByValue<DataType>(request) != DataType::UI || PickByValue<DataKey>(request) != DataKey::GetBankItems)
        return;
    const DonationType tab = PickByValue<DonationType>(request);
    if (!PickByValue<bool>(request))
        NIMBOManager::Layout(VNPage::Donation);
    else if (TypeExists(tab))
        NIMBOManager::Layout(VNPage::Donation, KELParams::New({tab}));
}

void BankController::OnAnswer(const Params& answer)
{
    m_logger->Log("HS: DataResponse: {0}, {1}", PickByValue<DataKey>(answer), PickByValue<bool>(answer));
    switch (PickByValue<DataKey>(answer))
    {
    case DataKey::ResearchUnit:
    case DataKey::BuyUnit:
    case DataKey::SellUnit:
        return OnVehicleAnswer(answer);
    case DataKey::UnlockVehicle:
        return RebuildAfterAnswer();   // research that is on sale can begin now
    case DataKey::BuyVip:
        return OnVipAnswer(answer);
    case DataKey::BuyProductForCashSteamFinalize:
    case DataKey::BuyProductForCashGCFinalize:
        // The finalizing answers also save the profile before they unlock. The success flag isn't
        // asked, so a failed or cancelled purchase gives the interface back too.
        m_profile->SaveToServer();
        [[fallthrough]];
    case DataKey::BuyProductForCashSteam:
    case DataKey::BuyProductForCashSteamCancel:
    case DataKey::BuyProductForCashGC:
    case DataKey::BuyProductForCashGCCancel:
        return Lock(false);
    default:
        return;
    }
}

void BankController::OnVehicleAnswer(const Params& answer)
{
    const int answeredID = PickByValue<OrderedMap<std::string, int>>(answer).Get("unitId");
    // Kept in a local list, because the reference to the vehicle below points into it.
    const std::vector<Ref<IUnitHangar>> units = m_mainData->HangarUnits();
    const auto found = std::ranges::find(units, answeredID, [](const auto& one) { return one->ID(); });
    if (found == units.end())   // a withdrawn vehicle leaves the game when it is sold
        return;
    const Ref<IUnitHangar>& unit = *found;
    // With neither percentage above zero the vehicle isn't on sale, and the rebuild is spared.
    if (unit->SalePercent() <= 0 && unit->SalePercentDiscountExp() <= 0)
        return;
    const std::string id = std::to_string(unit->ID());
    // The answer's profile changes have come first, so the catalogue has dropped the vehicle's card already.
    if (m_attribution && PickByValue<DataKey>(answer) == DataKey::BuyUnit && PickByValue<bool>(answer))
    {
        // A price that is neither gold nor silver is not reported. The rebuild below doesn't
        // depend on this and follows failed answers too.
        const CurrencyValue price = *unit->CurrentPrice();
        if (price.IsGold())
            m_attribution->TrackGoldTankPurchase(id, price.Amount().ToText());
        else if (price.IsSilver())
            m_attribution->TrackSilverTankPurchase(id, price.Amount().ToText());
    }
    RebuildAfterAnswer();
}

/// Waits until the vehicle store has applied the answer too.
void BankController::RebuildAfterAnswer()
{
    // The profile, the vehicles and the options are read when the call runs, not when it is
    // queued.
    CallAfter(0, [this] { UpdateProducstData(); });
}
}
