#pragma once

#include "game/economy/store/SubStore.h"

namespace KV
{
class CurrencyValue;
class IConsumableHangar;
class IUnitHangar;
class UniversalParams;
enum class ConsumableSlotType : int;
enum class DataKey : int;
enum class StoreActionType : int;

/// Buys, sells and installs what a vehicle carries in its slots. An entry holds a consumable's id, a slot's id and an
/// amount: above 0 to buy, below 0 to sell, 0 to install.
class StoreConsumables final : public SubStore
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    int CurrentConsumableID() const;
    void SetCurrentConsumableID(int id);

    void BuySellConsumablesRequest(int vehicleID, const Entries& entries, ConsumableSlotType kind);
    void InstallConsumablesRequest(int vehicleID, const Entries& entries, ConsumableSlotType kind);

private:
    void OnStoreAction(const engine::Params& action);
    ConsumableSlotType Narrow(Entries& entries) const;
    engine::Ref<IConsumableHangar> ItemOf(const UniversalParams& entry) const;
    engine::Ref<CurrencyValue> CostOf(const UniversalParams& entry, const IUnitHangar& vehicle) const;
    engine::Ref<CurrencyValue> LackFor(const UniversalParams& entry, const IUnitHangar& vehicle) const;
    void Request(DataKey key, int vehicleID, const Entries& entries);
    void ReportFailure(engine::Ref<CurrencyValue> missing);

    void BuyConsumablesByResponse(const engine::Params& answer);
    void InstallConsumablesByResponse(const engine::Params& answer);
    void ReportEntries(StoreActionType action, const engine::Params& answer);
    void ReportSingle(const engine::Params& answer);

    std::vector<int> m_consAutoBuyUnitIDs;   // vehicles whose automatic refill awaits its answer
};
}
