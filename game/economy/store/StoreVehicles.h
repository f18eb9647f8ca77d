#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/economy/store/SubStore.h"

namespace KV
{
class IBank;
class IStore;
class IUI;
class IUnitHangar;
enum class DataKey : int;
enum class StoreActionType : int;

/// Researches, buys and sells vehicles, one request at a time.
class StoreVehicles final : public SubStore
{
public:
    void Init(IStore& store) override;
    void Reaction(Message message, engine::Params& parameters) override;

    void BuyUnit(int id);
    void ResearchUnit(int id);
    /// Asks the player first.
    void SellUnit(int id);

    // Its own subscribers get the request to open the research tree: the UI bridge and each vehicle that was selected.
    const WeakList<ISubscriber>& Subscribers() const { return m_subscribers.Subscribers(); }
    void AddSubscriber(const engine::Ref<ISubscriber>& subscriber) { m_subscribers.Add(subscriber); }
    void RemoveSubscriber(const engine::Ref<ISubscriber>& subscriber) { m_subscribers.Remove(subscriber); }
    void Event(Message message, engine::Params parameters) { m_subscribers.Deliver(message, parameters); }

private:
    void OnStoreAction(StoreActionType action, int id);
    void ActByStatus(int id, bool opensTree);
    void OpenTree(const IUnitHangar& unit);
    void OnSaleDecided(bool accepted);
    bool IsBusy(const char* operation) const;
    void Request(DataKey key, const Numbers& fields);

    void OnAnswer(const engine::Params& answer);
    void Researched(IUnitHangar& unit);
    void Bought(IUnitHangar& unit);
    void Sold(IUnitHangar& unit);
    bool ApplyUnlock(const engine::Params& answer);
    void Announce(IUnitHangar& unit);

    engine::Ref<IUnitHangar> m_unitForSale;   // while the confirmation box is open
    MessageLine m_subscribers;
    engine::Injected<IBank> m_bank;
    engine::Injected<IUI> m_ui;
};
}
