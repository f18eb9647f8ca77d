/*
 * Plays a store whose purchases are decided in a message box. InitiatePurchase keeps the id in
 * m_asked and opens the box, Reaction turns its result or its closing into a delayed Decide, and
 * Decide reports a failure or files a receipt in m_pending and hands the purchase to the listener.
 * A purchase handed over stays in m_pending until ConfirmPendingPurchase. Initialize must come
 * first, as it sets the listener and the subscriptions.
 */
#include "game/economy/bank/platform/TestStore.h"

#include "engine/base/App.h"
#include "engine/base/StoredJson.h"
#include "engine/base/Value.h"
#include "game/core/bus/Message.h"
#include "game/economy/bank/platform/IStoreListener.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"

#include <random>

using namespace engine;

namespace KV
{
namespace
{
std::filesystem::path PendingFile() { return App::DataFolder() / "TestStore.json"; }

// The receipt is the key in m_pending, so the random number keeps two purchases of the same
// product apart.
std::string NewReceipt()
{
    std::random_device source;
    const std::string number =
        std::to_string(source()) + "-" + std::to_string(source()) + "-" + std::to_string(source());
    return Json::Object({{"Store", "Test"}, {"TransactionID", number}}).Write();
}
}

void TestStore::Initialize(std::vector<StoreProduct> products, IStoreListener& listener)
{
    m_listener = listener;
    m_products = std::move(products);
    for (StoreProduct& product : m_products)
    {
        product.storeSpecificId = product.localizedTitle = product.id;
        // Products with a price of 0 are listed but can't be purchased, going by this flag.
        product.availableToPurchase = product.localizedPrice > 0;
        product.isoCurrencyCode = "chits";   // no real currency
        product.localizedPriceString = product.localizedPrice.ToText() + " " + product.isoCurrencyCode;
    }
    m_ui->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    LoadPending();
    // Delayed so that the listener isn't called from inside Initialize. OnInitialized goes first,
    // then the purchases left over from earlier runs.
    CallAfter(0, [this] {
        m_listener->OnInitialized();
        for (const std::string& receipt : m_pending.Keys())
            m_listener->ProcessPurchase(ProductWith(m_pending.At(receipt), receipt));
    });
}

/// A pending purchase may be of a product that is no longer listed.
StoreProduct TestStore::ProductWith(const std::string& id, const std::string& receipt) const
{
    auto listed = std::ranges::find(m_products, id, &StoreProduct::id);
    // An unlisted id yields a default product with just the ids and the receipt filled in.
    StoreProduct product = listed == m_products.end() ? StoreProduct() : *listed;
    product.id = product.storeSpecificId = id;
    product.receipt = receipt;
    return product;
}

void TestStore::InitiatePurchase(const std::string& id)
{
    // Set before the box is asked for, as Reaction ignores messages while m_asked is empty.
    m_asked = id;
    const std::string text = KELGUI::Localize("UI_TestStore_Text", ProductWith(id).localizedPrice.ToText());
    Event(Message::MessageBox,
        {MessageBoxType::TestStore, "UI_TestStore_Title", text, "UI_TestStore_Confirm", "UI_Cancel"});
}

/// A box that is closed without an answer cancels the purchase.
void TestStore::Reaction(Message message, Params& parameters)
{
    // An answered box may also report its closing. The answer is decided without this delay and
    // empties m_asked, so the cancel that follows 0.1 s later finds nothing to do.
    constexpr double afterAnswer = 0.1;   // s
    if (!m_asked)
        return;
    if (message == Message::MessageBoxResult && PickByValue<MessageBoxType>(parameters) == MessageBoxType::TestStore)
        CallAfter(0, [this, accepted = PickByValue<bool>(parameters)] { Decide(accepted); });
    else if (message == Message::WindowClosed && PickByValue<KELWindow>(parameters) == KELWindow::MessageBox)
        CallAfter(afterAnswer, [this] { Decide(false); });
}

void TestStore::Decide(bool accepted)
{
    const std::optional<std::string> id = std::exchange(m_asked, std::nullopt);
    if (!id)
        return;
    if (!accepted)
        return m_listener->OnPurchaseFailed(ProductWith(*id), "UserCancelled");
    const std::string receipt = NewReceipt();
    m_pending.Set(receipt, *id);
    // The receipt is saved before the listener hears of it, so that the purchase can be handed
    // over again after a restart. If saving fails, the entry is taken back and the purchase fails.
    if (SavePending())
        return m_listener->ProcessPurchase(ProductWith(*id, receipt));
    m_pending.Remove(receipt);
    m_listener->OnPurchaseFailed(ProductWith(*id), "PurchasingUnavailable");
}

void TestStore::ConfirmPendingPurchase(const StoreProduct& product)
{
    m_pending.Remove(product.receipt);
    SavePending();
}

void TestStore::LoadPending()
{
    const Json stored = StoredJson::Read(PendingFile(), Json::Kind::List).value_or(Json());
    for (const Json& purchase : stored.Items())
        m_pending.Set(purchase["receipt"].Text(), purchase["product"].Text());
}

/// Returns whether that worked.
bool TestStore::SavePending() const
{
    Json stored = Json::List();
    for (const auto& [receipt, id] : m_pending)
        stored.Add(Json::Object({{"product", id}, {"receipt", receipt}}));
    return StoredJson::Write(PendingFile(), stored);
}
}
