#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
class Clamper;
class CurrencyValue;
class IUIClanItem;
class IUIClanMember;
class IUIMoneyTransfer;
enum class ClanLeagueType : int;
enum class CurrencyType : int;

class IUIClan : public virtual IUIItem
{
public:
    virtual bool HasMember(int playerID) const = 0;
    virtual engine::Ref<IUIClanMember> GetMember(int id) const = 0;
    virtual engine::Ref<IUIClanMember> Me(int id) const = 0;
    virtual ClanLeagueType LeagueType() const = 0;
    virtual std::string LeagueName() const = 0;
    virtual engine::Ref<Clamper> Level() const = 0;
    virtual engine::Ref<Clamper> FreeSlots() const = 0;   // current: members, max: places
    virtual int Score() const = 0;
    virtual engine::Ref<CurrencyValue> Prize() const = 0;   // for its place in the league; none when nothing is paid
    virtual int CommonFee() const = 0;   // %
    virtual int CommonFeeBegins() const = 0;   // s left until it counts; 0 or less when it does
    virtual std::string Slogan() const = 0;
    virtual const std::vector<engine::Ref<IUIClanMember>>& Members() const = 0;
    virtual const std::vector<int>& SizeValues() const = 0;   // member slots that each level adds
    virtual const std::vector<engine::Ref<CurrencyValue>>& UpgradePrices() const = 0;   // by level
    virtual const std::vector<engine::Ref<CurrencyValue>>& CoffersAccount() const = 0;

    virtual engine::Ref<CurrencyValue> MaintenancePricePerSlot() const = 0;
    virtual engine::Ref<CurrencyValue> MaintenancePricePerSlotGold() const = 0;
    virtual engine::Ref<CurrencyValue> MaintenancePriceTotal() const = 0;
    virtual engine::Ref<CurrencyValue> MaintenancePriceTotalPremium() const = 0;
    virtual CurrencyType PrizeCurrencyType() const = 0;
    virtual bool IsMaintenanceActive() const = 0;
    virtual int MaintenanceEnds() const = 0;   // s left, negative once it is over
    virtual int NextPaymentExpiration() const = 0;   // Unix seconds: how far one more payment reaches
    virtual bool MaintenancePremium() const = 0;
    virtual int PremiumEnds() const = 0;   // s left; standard days may follow
    virtual bool AllPaymentAvailable() const = 0;
    virtual bool VIPTransferAvailable() const = 0;

    virtual const std::vector<engine::Ref<IUIMoneyTransfer>>& Contributions() const = 0;
    virtual const std::vector<engine::Ref<IUIMoneyTransfer>>& ContributionsLast() const = 0;
    virtual const std::vector<engine::Ref<IUIMoneyTransfer>>& ReceivedAwards() const = 0;
    virtual const std::vector<engine::Ref<IUIClanMember>>& Fees() const = 0;   // the highest fee first
    virtual engine::Ref<IUIClanItem> CurrentBonus() const = 0;
    virtual const std::vector<engine::Ref<IUIClanItem>>& Bonuses() const = 0;
    virtual const std::vector<engine::Ref<IUIClanItem>>& Consumables() const = 0;
    virtual bool ReplaceBonusAvailable() const = 0;
};
}
