/*
 * Offers the items that a test has put in and counts how often a full screen sale was asked for.
 * It never has sale items or donation types, whatever the list holds.
 */
#pragma once

#include "game/interfaces/economy/IBank.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// A bank with what the test offers.
class FakeBank final : public FakeService<IBank>
{
public:
    std::vector<engine::Ref<IUIBankItem>> items;
    bool isInitialized = true;
    int fullScreenSales = 0;   // asked for

    std::vector<engine::Ref<IUIBankItem>> Items() const override { return items; }
    std::vector<engine::Ref<IUIBankItem>> SaleItems() const override { return {}; }
    bool IsInitialized() const override { return isInitialized; }
    // Always the opposite of IsInitialized, so a bank that is not ready counts as being on its
    // way.
    bool IsInitializedProgress() const override { return !isInitialized; }
    bool Empty() const override { return items.empty(); }
    bool TypeExists(DonationType type) const override { return false; }
    bool AvailabilityCheckDonationType(CurrencyType currency) const override { return false; }
    // A bool adds 1 or 0, so only calls with true are counted.
    void SendEventuiFullScreenSaleBankOffers(bool needed) override { fullScreenSales += needed; }
};
}
