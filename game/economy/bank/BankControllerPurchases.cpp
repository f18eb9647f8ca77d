/*
 * Starts purchases and settles their outcomes, choosing the route in Buy from the product's
 * catalogue card. Cash goods go to the platform store through BuyProductId; gold goods become a
 * server request whose answer OnVipAnswer handles; vehicles are handed on as a message. After a
 * store purchase, ProcessPurchase passes the product to the validator, and OnPurchased, OnDeclined
 * and OnUndecided deal with the verdict. BuyProductId sets m_isPlayerWaiting together with the
 * interface lock, and UnlockAndTell clears both, so the two must change together on this route.
 * The store has to report OnInitialized before BuyProductId will start a purchase.
 */
#include "game/economy/bank/BankController.h"

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/CurrencyValue.h"
#include "game/economy/bank/items/PurchasableItem.h"
#include "game/economy/bank/payments/IapBillValidator.h"
#include "game/economy/bank/payments/IapPayment.h"
#include "game/economy/bank/platform/IPlatformStore.h"
#include "game/economy/bank/platform/StoreProduct.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/ads/IUniversalAnaliticModule.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
// The bank's three ways to pay: through the platform store, with gold, and through the vehicle store

void BankController::Lock(bool locked) { Event(Message::LockUI, {locked}); }

/// Purchases left over from an earlier run are settled silently.
void BankController::UnlockAndTell(const char* text)
{
    // Reads and clears the flag in one step, so a second outcome for the same purchase neither
    // unlocks again nor shows another box.
    if (!std::exchange(m_isPlayerWaiting, false))
        return;
    Lock(false);
    // A null text unlocks without a box, as after a success or the player's own cancellation.
    if (text)
        Event(Message::MessageBox, {MessageBoxType::Notification, "UI_MB_Bank_Title", text, "UI_Ok"});
}

void BankController::Buy(const std::string& id)
{
    m_logger->Log("HS: Buy, sale: " + id);
    const BankCatalogue::Item item = GetPurchasableItemByStringID(id);
    // An unknown id ends here, before anything is locked.
    if (!item)
        return m_logger->Warning("HS: Message.BankBuyProductId, productID: NULL");
    // Cash goods leave before the money check and the lock below, because BuyProductId does its
    // own locking.
    if (item->forCash)
        return BuyProductId(id);
    // Asked before locking, so a refusal leaves the interface usable.
    if (!m_store->RequireMoney(*item->price))
        return;
    // This lock is not paired with m_isPlayerWaiting, so UnlockAndTell does not lift it; for gold
    // goods OnVipAnswer does.
    Lock(true);
    if (item->type == DonationType::Units)
        Event(Message::BuyUnit, {item->unitID, true});   // the vehicle store unlocks and opens the tree there
    else
        BuyVip(id, *item->price);
}

// With gold

void BankController::BuyVip(const std::string& productID, const CurrencyValue& price)
{
    m_logger->Log("HS: Buy Vip: " + productID);
    // OnVipAnswer looks for these same two keys in the answer, so they must be renamed in both
    // places.
    const OrderedMap<std::string, std::string> form{{"productCode", productID}, {"price", price.Amount().ToText()}};
    Event(Message::DataRequest, {DataType::Server, DataKey::BuyVip, form});
}

void BankController::OnVipAnswer(const Params& answer)
{
    // Comes before the check of the answer, so that a refusal frees the interface too.
    Lock(false);
    if (!PickByValue<bool>(answer))
        return m_logger->Warning("HS: Сервак не позволил купить!");
    const auto form = PickByValue<OrderedMap<std::string, std::string>>(answer);
    // The analytics module is optional, and both keys are checked before At reads them.
    if (m_analytics && form.Has("productCode") && form.Has("price"))
        m_analytics->TrackVipPurchase(form.At("productCode"), form.At("price"));
    m_logger->Log("HS: BuyVipByResponse: {0}", true);
    m_vipBought = true;
}

// Through the platform store

void BankController::InitializePurchasing()
{
    // A direct call and the delayed one may both happen; the later one stops here, so the store is
    // not initialised twice.
    if (m_connection != Connection::Idle)
        return;
    // Set before Initialize is called: if the store answered during that call, setting it
    // afterwards would overwrite Ready.
    m_connection = Connection::Started;
    m_logger->Log("HS: InitializePurchasing()");
    std::vector<StoreProduct> products;
    for (const BankCatalogue::Item& item : m_catalogue.Items())
    {
        StoreProduct& product = products.emplace_back();
        product.id = item->stringID;
        product.type = item->iapType;
        // A price in gold must not reach the store as real money, so goods not sold for cash pass
        // a default Decimal.
        product.localizedPrice = item->forCash ? item->price->Amount() : Decimal();
    }
    m_platformStore->Initialize(std::move(products), *this);
}

// Waits 15 seconds without blocking, then goes through the same Idle check as a direct call.
Routine BankController::InitializePurchasingDelayedLaunch()
{
    constexpr double delay = 15;   // s
    co_await Seconds(delay);
    InitializePurchasing();
}

void BankController::OnInitialized()
{
    // Ready and the store's prices are in place before the event goes out, so its receivers find
    // the bank initialised and the cards priced.
    m_connection = Connection::Ready;
    m_catalogue.FillInItemPricesFromIAP(m_platformStore->Products());
    m_catalogue.ActualizeUiFullScreenSaleBankOffers();
    Event(Message::OnBankIAPInitialized);
    SendEventuiFullScreenSaleBankOffers(false);
}

void BankController::OnInitializeFailed(const std::string& reason)
{
    // The state is left as it was, so IsInitialized stays false and BuyProductId answers with the
    // reconnect box.
    m_logger->Error("HS: BankController.OnInitializeFailed InitializationFailureReason:" + reason);
}

void BankController::BuyProductId(const std::string& productId)
{
    m_logger->Log("HS: BuyProductID, productId: " + productId);
    if (!IsInitialized())
    {
        m_logger->Log("HS: BuyProductID FAIL. Not initialized.");
        return Event(Message::MessageBox,
            {MessageBoxType::BankHostIAPReconnect, "UI_HOST_IAP_PLATFORM_DONT_LOGIN", "UI_REPEAT_HOST_IAP_INITIAIZE",
                "UI_Ok", "UI_Cancel"});
    }
    // A repeated request during a running purchase is dropped. Setting the flag here also lets
    // UnlockAndTell undo the lock if the product turns out to be unavailable.
    if (std::exchange(m_isPlayerWaiting, true))
        return;
    Lock(true);
    const std::vector<StoreProduct>& products = m_platformStore->Products();
    const auto product = std::ranges::find(products, productId, &StoreProduct::id);
    // The test for the end comes first, since the iterator may not be dereferenced there.
    if (product == products.end() || !product->availableToPurchase)
    {
        m_logger->Log(
            "HS: BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
        return UnlockAndTell("UI_MB_Bank_Unavailable");
    }
    m_logger->Log("HS: Purchasing product asychronously: '{0}'", productId);
    // The outcome comes later, through ProcessPurchase or OnPurchaseFailed; until then the lock
    // stays.
    m_platformStore->InitiatePurchase(productId);
}

void BankController::ProcessPurchase(const StoreProduct& product)
{
    m_logger->Log("HS: ProcessPurchase: Product: '{0}'", product.storeSpecificId);
    // Nothing is confirmed to the store here. Before the server data has arrived the validator is
    // not called at all.
    if (GameData::ServerDataReceived())
        m_validator->onPurchasedCallback(product);
}

void BankController::OnPurchaseFailed(const StoreProduct& product, const std::string& reason)
{
    // The player knows about their own cancellation, so it gets no failure box.
    const bool isPlayersWish = reason == "UserCancelled";
    UnlockAndTell(isPlayersWish ? nullptr : "UI_MB_Bank_Failed");
    m_logger->Log(
        "HS: OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}", product.storeSpecificId, reason);
    if (m_attribution)
        m_attribution->TrackPurchaseFailed(product.id, reason, product.isoCurrencyCode, product.localizedPrice);
}

void BankController::OnPurchased(const IapPayment& payment)
{
    const StoreProduct& product = payment.product;
    UnlockAndTell(nullptr);
    // Both final verdicts, this one and the one in OnDeclined, confirm the purchase to the store.
    m_platformStore->ConfirmPendingPurchase(product);
    m_logger->Log("HS: Purchase OK: " + product.id);
    m_logger->Log("{0} has been purchased.", product.localizedTitle);
    m_profile->SaveToServer();
    OnPurchasedEvent(payment);
    if (m_analytics)
        m_analytics->TrackPurchase(product.id, product.isoCurrencyCode, product.localizedPrice);
}

void BankController::OnDeclined(const IapPayment& payment)
{
    const StoreProduct& product = payment.product;
    UnlockAndTell("UI_MB_Bank_Declined");
    m_platformStore->ConfirmPendingPurchase(product);
    m_logger->Log("HS: Purchase failed: " + product.id);
    if (m_attribution)
        m_attribution->TrackPurchaseNotValidated(product.id, product.isoCurrencyCode, product.localizedPrice);
}

// Does not confirm, so the purchase stays pending with the store while the player gets the
// interface back.
void BankController::OnUndecided(const IapPayment&) { UnlockAndTell("UI_MB_Bank_Undecided"); }
}
