#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"
#include "game/economy/bank/platform/IPlatformStore.h"
#include "game/economy/bank/platform/StoreProduct.h"

namespace KV
{
class IStoreListener;
class IUI;

/// Takes the place of a platform store: asks in a message box, takes no money, and writes receipts that only the local
/// game server accepts. Pending purchases are kept in a file and handed over again at the next start.
class TestStore final : public NodeSenderBase, public virtual IPlatformStore, public virtual ISubscriber
{
public:
    void Initialize(std::vector<StoreProduct> products, IStoreListener& listener) override;
    const std::vector<StoreProduct>& Products() const override { return m_products; }
    void InitiatePurchase(const std::string& id) override;
    void ConfirmPendingPurchase(const StoreProduct& product) override;

    void Reaction(Message message, engine::Params& parameters) override;

private:
    StoreProduct ProductWith(const std::string& id, const std::string& receipt = "") const;
    void Decide(bool accepted);
    void LoadPending();
    bool SavePending() const;

    std::vector<StoreProduct> m_products;
    engine::OrderedMap<std::string, std::string> m_pending;   // product ids by receipt
    std::optional<std::string> m_asked;   // the product whose box is open
    engine::Ref<IStoreListener> m_listener;
    engine::Injected<IUI> m_ui;
};
}
