/*
 * Poses as a bank with nothing on sale: both item lists are empty, no donation type exists, and it
 * never reports itself initialised.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/economy/IBank.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInBank final : public StandIn<IBank>
{
public:
    std::vector<engine::Ref<IUIBankItem>> Items() const override { return {}; }
    std::vector<engine::Ref<IUIBankItem>> SaleItems() const override { return {}; }
    bool IsInitialized() const override { return {}; }
    bool IsInitializedProgress() const override { return {}; }
    // Written out as true because {} would give false, which would contradict the empty lists.
    bool Empty() const override { return true; }
    bool TypeExists(DonationType type) const override { return {}; }
    bool AvailabilityCheckDonationType(CurrencyType currency) const override { return {}; }
    void SendEventuiFullScreenSaleBankOffers(bool needed) override {}
};

ENGINE_CLASS(StandInBank)
}
