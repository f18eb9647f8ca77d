/*
 * Answers what the rest of the game asks about one vehicle's catalogue entry, status, prices and
 * modules. Init gives the modules their owner, has the data container apply the server's data to
 * the vehicle, and then subscribes to the scene manager. Status steers the prices: it decides
 * whether CurrentPrice and SalePrice work from the research price or the purchase price. Research
 * and Unlock set the new status first and announce it afterwards.
 */
#include "game/data/vehicles/VehicleHangar.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Currency.h"
#include "game/core/values/GlobalMaxSettings.h"
#include "game/data/catalogue/TankModuleInfos.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/VehicleInfo.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VehicleHangar)

void VehicleHangar::Fields(FieldList& fields)
{
    // The base class adds its own fields first. Members missing from the list below, such as
    // m_currentStatus and the sale values, are runtime state and do not come from the asset.
    ScriptableSenderBase::Fields(fields);
    fields("name", m_name)("description", m_description)("sprite", m_sprite)("icon", m_icon);
    fields("templatePath", m_templatePath)("id", m_id)("level", m_level)("treePos", m_treePos);
    fields("vehicleClass", m_vehicleClass)("defaultStatus", m_defaultStatus)("globalMaxSettings", m_globalMaxSettings);
}

// The parameters are marked stale after the load, so the first read calculates them from the state
// that was just applied.
void VehicleHangar::Init()
{
    m_isDestroyed = false;
    m_modules.Init(*this);
    LoadFromServer();
    RefreshParameters();
    m_sceneManager->AddSubscriber(*this);
}

void VehicleHangar::LoadFromServer() { m_dataContainer->ApplyUnit(*this); }

Ref<Sprite> VehicleHangar::Sprite() const
{
    // A sprite set in the asset wins over the icon. With the default icon the path is
    // UI/Sprites/Tavro/Q2/no_icon. The loaded sprite is not stored in m_sprite, so the next call
    // asks Resources again.
    return m_sprite ? m_sprite : Resources::Load<engine::Sprite>("UI/Sprites/Tavro/Q2/" + m_icon);
}

// Catalogue data

void VehicleHangar::SetUnit(Ref<UnitsDB::Unit> unit)
{
    m_unit = unit;
    // The dictionary is derived from the unit. Without this, AwardsDictionary would go on
    // returning the previous unit's awards.
    m_awardsDictionary.Clear();
    RefreshParameters();
}

TankOwner VehicleHangar::Bloc() const { return m_unit->Bloc(); }

bool VehicleHangar::IsHidden() const { return m_unit->IsHidden(); }

bool VehicleHangar::IsPremium() const { return m_unit->IsPremium(); }

int VehicleHangar::VehicleGroup() const { return m_unit->Group(); }

const std::vector<Ref<UnitsDB::Unit>>& VehicleHangar::UnlockUnits() const { return m_unit->Unlocks(); }

const std::vector<AwardParameter>& VehicleHangar::AwardParameters() const { return m_unit->AwardParameters(); }

const OrderedMap<StatisticParameter, AwardParameter>& VehicleHangar::AwardsDictionary() const
{
    // An empty dictionary means that it has not been built yet. A unit without awards therefore
    // comes through here on every call, at the cost of a loop over nothing.
    if (m_awardsDictionary.IsEmpty())
        for (const AwardParameter& award : AwardParameters())
            m_awardsDictionary.Set(award.ParameterType(), award);
    return m_awardsDictionary;
}

// Status

/// Until the server sets a status, it comes from the preferences, or else from the asset's default.
Status VehicleHangar::Status() const
{
    // The value found is kept, so a later change to the preference goes unnoticed until the status
    // is set to None again. A vehicle named T1 uses the key T1_Status.
    if (m_currentStatus == KV::Status::None)
        m_currentStatus = KV::Status(Prefs::Int(m_name + "_Status", int(m_defaultStatus)));
    return m_currentStatus;
}

/// Marks the vehicle as researched and asks the server to unlock its successors that are still locked.
void VehicleHangar::Research()
{
    // The status changes before the events below, so a listener that asks for the price already
    // gets the purchase price.
    ChangeStatus(KV::Status::Examined);
    std::vector<int> locked;
    // A successor without a hangar vehicle is skipped, as is one that is already past Locked.
    for (const Ref<UnitsDB::Unit>& next : UnlockUnits())
        if (Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(next->Id());
            vehicle && vehicle->Status() == KV::Status::Locked)
            locked.push_back(next->Id());

    // The data handler is subscribed just for the length of this request and is removed again at
    // the end of the method.
    AddSubscriber(m_dataHandler.TheRef());
    // The request goes out even if no successor is locked. The list under unitId is then empty.
    Event(Message::DataRequest,
        {DataType::Server, DataKey::UnlockVehicle, OrderedMap<std::string, Value>{{"unitId", locked}}});
    StaticContainer::Instance().Event(
        Message::StoreCallBack, {StoreActionType::SuccessExamine, StoreItemType::Vehicle, m_id});
    RemoveSubscriber(m_dataHandler.TheRef());
}

void VehicleHangar::Unlock()
{
    // Unlike Research, this sends no request to the server. It records the status and announces
    // it.
    ChangeStatus(KV::Status::Unlocked);
    StaticContainer::Instance().Event(
        Message::StoreCallBack, {StoreActionType::SuccessUnlock, StoreItemType::Vehicle, m_id});
}

// Prices

Ref<CurrencyValue> VehicleHangar::CurrentPrice() const
{
    Ref<CurrencyValue> price = PriceForStatus();
    if (m_discount == 0)
        return price;
    // The discount is a fraction: at 0.25 a price of 1000 becomes 1000 - 250 = 750. The result is
    // not rounded, unlike the one from Reduced.
    return New<CurrencyValue>(price->Type(), price->Amount() - price->Amount() * Decimal(m_discount));
}

Ref<CurrencyValue> VehicleHangar::PriceForStatus() const
{
    constexpr int placeholderPrice = 666;
    switch (Status())
    {
    case KV::Status::Locked:
    case KV::Status::Unlocked:
        return m_unit->ResearchPrice();
    case KV::Status::Examined:
    case KV::Status::Bought:
        return m_unit->BuyPrice();
    default:
        // Any other status, for example Installed, still yields a price object, so CurrentPrice
        // can dereference the result.
        return New<CurrencyValue>(CurrencyType::Gold, placeholderPrice);
    }
}

Ref<CurrencyValue> VehicleHangar::SellPrice() const { return m_unit->SellPrice(); }

int64_t VehicleHangar::SilverPrice() const
{
    // A price has one currency, so SilverPrice and GoldPrice are not both above 0. SalePrice
    // relies on this to find the currency.
    return m_unit->BuyPrice()->IsSilver() ? m_unit->BuyPrice()->AmountWhole() : 0;
}

int64_t VehicleHangar::GoldPrice() const
{
    return m_unit->BuyPrice()->IsGold() ? m_unit->BuyPrice()->AmountWhole() : 0;
}

// Turns the reduction into a whole number before subtracting it, so a whole price stays whole:
// 1000 with a share of 0.25 loses 250 and gives 750. The share is a fraction of 1.
static Ref<CurrencyValue> Reduced(CurrencyType type, const Decimal& price, float share)
{
    return New<CurrencyValue>(type, price - Decimal((price * Decimal(share)).ToLong()));
}

// Works from the purchase price whatever the current status is, and leaves m_discount out. During
// a sale with a share of 0 the amount stays the same.
Ref<CurrencyValue> VehicleHangar::PriceAfterResearch() const
{
    const Ref<CurrencyValue> price = m_unit->BuyPrice();
    // The end time itself no longer belongs to the sale, which matches the check in SalePrice.
    const bool isOnSale = GameData::CorrectedCurrentTimeStamp() < double(SaleEndTime());
    return isOnSale ? Reduced(price->Type(), price->Amount(), m_salePercent) : price;
}

// Null means that no sale applies to the vehicle in its present status, and SaleExists depends on
// that. A Bought vehicle has no sale price.
Ref<CurrencyValue> VehicleHangar::SalePrice() const
{
    double now = GameData::CorrectedCurrentTimeStamp();
    if (now >= double(SaleEndTime()))
        return {};
    m_logger->Log(
        "HS: VehicleHangar.SalePrice: GameData.CorrectedCurrentTimeStamp: {0}; SaleEndTime: {1}", now, SaleEndTime());

    KV::Status status = Status();
    if (status == KV::Status::Examined && m_salePercent > 0)
    {
        // The sale starts from the full purchase price, without m_discount. A unit that costs
        // neither silver nor gold gets null.
        if (SilverPrice() > 0)
            return Reduced(CurrencyType::Silver, SilverPrice(), m_salePercent);
        return GoldPrice() > 0 ? Reduced(CurrencyType::Gold, GoldPrice(), m_salePercent) : nullptr;
    }
    // In these two statuses CurrentPrice is the research price with m_discount already taken off,
    // so both reductions add up. A price of 1000 with a discount of 0.5 and a sale of 0.25 becomes
    // 500 and then 375.
    if ((status == KV::Status::Unlocked || status == KV::Status::Locked) && m_salePercentDiscountExp > 0)
        return Reduced(CurrencyType::Exp, CurrentPrice()->Amount(), m_salePercentDiscountExp);
    return {};
}

Ref<Currency> VehicleHangar::ConsumeblesCost() const
{
    Ref<Currency> cost = New<Currency>();
    for (const auto& [id, item] : m_installedConsumables.Dict())
    {
        if (OutlastsSale(item->SlotType()))
            continue;
        Ref<CurrencyValue> price = item->GetPrice(*this, true, false);
        // Prices in other currencies are left out of the total. An item that costs 50 silver and
        // is held 3 times adds 150 silver.
        if (price->IsGold() || price->IsSilver())
            cost->Item(price->Type()).ChangeAmount(price->Amount() * item->Amount()->Whole());
    }
    return cost;
}

// Modules and experience

Ref<VehicleUpgrades> VehicleHangar::Upgrades() const { return m_dataContainer->GetModulesByUnitID(m_id); }

int VehicleHangar::GetMaxUpgradeLevel(ModuleType type) const
{
    for (const Ref<VehicleModule>& module : m_modules.Modules())
        if (module->Type() == type)
            return module->LevelsAmount();
    // 0 tells the caller that the vehicle has no module of this type.
    return 0;
}

ModuleType VehicleHangar::WaitingModuleType() const
{
    // If several modules are in progress, the first one in the list is reported.
    for (const Ref<VehicleModule>& module : m_modules.Modules())
        if (module->InProgress())
            return module->Type();
    return ModuleType::None;
}

bool VehicleHangar::FullModulesUpgrade() const
{
    // A vehicle with no modules in the UI array counts as fully upgraded, because all_of is true
    // for an empty range.
    return std::ranges::all_of(m_modules.GetUIArray(), [](const auto& module) { return module->IsMaxUpgrade(); });
}

void VehicleHangar::ApplyModule(
    OrderedMap<VehicleParameter, float>& parameters, ModuleType type, int level, bool positive) const
{
    const TankModuleInfos::Module* module = TankModules::modules->Find(type);
    // The level is checked before it becomes an index: level 3 reads element 2, and level 0 would
    // read before the start.
    if (!m_info || !module || level < 1 || level > m_info->GetMaxUpgradeLevel(type))
        return;
    const VehicleInfo::ModuleUpgrade& upgrade = m_info->Upgrades(type)[level - 1];
    // A call with positive set to false takes back what the same call with true added, so a caller
    // can swap one level for another.
    const float sign = positive ? 1 : -1;
    if (module->primaryParameter != VehicleParameter::None)
        parameters[module->primaryParameter] += sign * upgrade.primaryGain;
    if (module->secondaryParameter != VehicleParameter::None)
        parameters[module->secondaryParameter] += sign * upgrade.secondaryGain;
}

// The factor scales losses as well as gains. Under the default rounding mode nearbyint takes
// halves to the even number: with a factor of 1.5, a delta of 3 gives 4.5 and adds 4, while 5
// gives 7.5 and adds 8.
void VehicleHangar::ChangeExpa(int delta) { m_expa += int(std::nearbyint(m_expaFactor * float(delta))); }
}
