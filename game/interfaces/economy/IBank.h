#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IUIBankItem;
enum class CurrencyType : int;
enum class DonationType : int;

/// Sells for real money, and for gold what costs no server time. Hears UnitBought for each vehicle that was researched
/// or bought.
class IBank : public virtual ISender, public virtual ISubscriber
{
public:
    virtual std::vector<engine::Ref<IUIBankItem>> Items() const = 0;
    virtual std::vector<engine::Ref<IUIBankItem>> SaleItems() const = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsInitializedProgress() const = 0;
    virtual bool Empty() const = 0;   // nothing is on offer

    virtual bool TypeExists(DonationType type) const = 0;
    virtual bool AvailabilityCheckDonationType(CurrencyType currency) const = 0;
    /// Announces the full-screen sales once somebody has needed them and the bank is initialized.
    virtual void SendEventuiFullScreenSaleBankOffers(bool needed) = 0;
};
}
