#pragma once

#include "engine/base/OrderedMap.h"
#include "game/economy/store/SubStore.h"

namespace KV
{
class VehicleModule;
enum class DataKey : int;
enum class StoreActionType : int;

/// Upgrades a vehicle's modules, one at a time, and finishes a running upgrade at once for gold.
class StoreModules final : public SubStore
{
public:
    void Reaction(Message message, engine::Params& parameters) override;

    void UpgradeModuleByRequest(int vehicleID, const VehicleModule& module);
    void BoostModuleByRequest(int vehicleID, const VehicleModule& module);

    /// Whether the vehicle's last upgrade event came without a boost.
    bool GetAllreadyBoostedModule(int unitID) const { return m_modulesAllreadyBoosted.Get(unitID); }
    void SetAllreadyBoostedModule(int unitID, bool value) { m_modulesAllreadyBoosted.Set(unitID, value); }

private:
    void OnStoreAction(const engine::Params& action);
    void OfferBoost(const VehicleModule& waiting);
    void Request(DataKey key, int vehicleID, const VehicleModule& module);
    bool IsBoostTooLate(const IUnitHangar& vehicle);
    void UpgradeModuleByResponse(const engine::Params& answer);
    void BoostModuleByResponse(const engine::Params& answer);
    bool ReportSuccess(StoreActionType action, const engine::Params& answer);

    engine::OrderedMap<int, bool> m_modulesAllreadyBoosted;
};
}
