/*
 * Joins a consumable's asset data with the server's record and computes the texts, parameter
 * changes and prices that windows show. SetBaseConsumable attaches the record and copies its
 * settings, and has to run before anything that reads through the record; of those methods only
 * Sprite and IsHidden test for a missing one. Most settings are fractions of the vehicle's values
 * without consumables, so the parameter methods multiply them by such a base. The display methods
 * also compare the item with the one it would replace, and the price methods pick the price entry
 * that lists the vehicle.
 */
#include "game/data/consumables/ConsumableEntity.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Sprite.h"
#include "game/core/tools/MiscTools.h"
#include "game/core/values/CurrencyValue.h"
#include "game/data/catalogue/UIParameter.h"
#include "game/data/consumables/UserConsumable.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ConsumableEntity)

namespace
{
constexpr int priceStep = 5;   // to which prices that follow the damage are rounded
}

void ConsumableEntity::Fields(FieldList& fields)
{
    // Binds the data kept in the asset. The record, settings, discount, slot and limits are absent
    // because they are set at run time.
    Asset::Fields(fields);
    fields("name", m_name)("id", m_id)("status", m_status)("amount", *m_amount)("amountBase", *m_amountBase);
    fields("icon", m_icon)("previews", m_previews)("repairCritZones", m_repairCritZones);
    fields("useSound", m_useSound)("endingSound", m_endingSound);
}

void ConsumableEntity::Load(int unitID) { m_dataContainer->ApplyConsumable(*this); }

void ConsumableEntity::SetBaseConsumable(Ref<UnitsDB::IConsumable> record)
{
    m_consumable = record;
    Refresh();
}

// Works on a clone, so changes made through Settings() stay with this item, and calling Refresh
// again drops them. The record must already be set.
void ConsumableEntity::Refresh() { m_settings = m_consumable->Settings().Clone(); }

Ref<IConsumableHangar> ConsumableEntity::GetWorkConsumable()
{
    Ref<UserConsumable> item = New<UserConsumable>(m_itemServices);
    item->Init(*this);
    return item;
}

Ref<Sprite> ConsumableEntity::Sprite() const
{
    // The record's icon takes precedence. The asset's own icon is the fallback when there is no
    // record or its icon is empty.
    std::string icon = m_consumable ? m_consumable->Icon() : "";
    return NIMBOTools::LoadSprite(icon.empty() ? m_icon : icon);
}

// Inside this class Sprite() calls the method above, so an item without previews shows its icon
// and not an empty picture.
Ref<Sprite> ConsumableEntity::SpritePreview() const { return m_previews.empty() ? Sprite() : m_previews.front(); }

// From the game server's record

std::string ConsumableEntity::Description() const
{
    std::string description = m_consumable->Description();
    return description.empty() ? "No_Description" : description;
}

ConsumableType ConsumableEntity::Type() const { return m_consumable->Type(); }

ImpactType ConsumableEntity::ImpactType() const { return m_consumable->ImpactType(); }

ConsumableSlotType ConsumableEntity::SlotType() const { return m_consumable->SlotType(); }

std::vector<CritZoneType> ConsumableEntity::CritZoneTypes() const { return m_consumable->CritZonesTypes(); }

const std::vector<Ref<UnitsDB::Unit>>& ConsumableEntity::Units() const { return m_consumable->Units(); }

const std::vector<Ref<UnitsDB::IBuff>>& ConsumableEntity::Buffs() const { return m_consumable->Buffs(); }

const std::vector<Ref<UnitsDB::IBuff>>& ConsumableEntity::DestroyBuffs() const { return m_consumable->DestroyBuffs(); }

const std::vector<Ref<UnitsDB::IBuff>>& ConsumableEntity::BlockingBuffs() const { return m_consumable->BlockBuffs(); }

// An item without a record counts as hidden, so this can be asked before SetBaseConsumable.
bool ConsumableEntity::IsHidden() const { return !m_consumable || m_consumable->IsHidden(); }

bool ConsumableEntity::IsVip() const { return m_consumable->IsVip(); }

// Only the first price decides, and an item without prices is not golden.
bool ConsumableEntity::IsGolden() const { return !Prices().empty() && Prices().front().Price()->IsGold(); }

int ConsumableEntity::LifeTime() const { return m_consumable->Lifetime(); }

// Parameters

std::string ConsumableEntity::Duration() const
{
    auto timeText = [](int seconds) {
        return KELTools::GetTimeString(
            seconds, {.periodsCount = 2, .shortening = true, .showZeros = true, .dots = true});
    };
    // In seconds, about 995 days. Longer durations are shown as infinite, and since the comparison
    // comes before the cast, a huge float is never converted to int.
    constexpr float endless = 86'000'000;
    switch (SlotType())
    {
    case ConsumableSlotType::Equipment:
        return "UI_Infinity";
    case ConsumableSlotType::Provisions:
        return "UI_Duration_Provisions";
    case ConsumableSlotType::Consumables:
        if (Ref<Clamper> duration = m_settings->TryGetValue(Setting::Duration))
            return duration->Max() > endless ? "UI_Infinity" : timeText(int(std::nearbyint(duration->Max())));
        return "";
    default:
        // For the remaining slot types a lifetime of 0 means that the item does not expire.
        return LifeTime() != 0 ? timeText(LifeTime()) : "UI_Infinity";
    }
}

void ConsumableEntity::Apply(IUnitHangar& vehicle) { AddTo(vehicle, vehicle.UnconsumabledSettings()); }

void ConsumableEntity::AddTo(IUnitHangar& vehicle, const KV::Settings& base) const
{
    KV::Settings& target = vehicle.Settings();
    for (int i = 0; i < m_settings->Count(); ++i)
    {
        Setting name = m_settings->GetName(i);
        Ref<Clamper> value = target.TryGetValue(name);
        // The fraction is taken of `base`, not of the present value, so several items add up
        // without compounding. With a base of 100, a present value of 110 and a fraction of 0.05
        // the result is 115, not 115.5. A parameter that the vehicle lacks gets the item's own
        // number, in a new Clamper so that the two do not share one object.
        if (value && !value->IsZero())
            value->Set(*value + *base[name] * *m_settings->Item(i));
        else
            target.Add(name, New<Clamper>(*m_settings->Item(i)));
    }
}

Ref<Settings> ConsumableEntity::GetDeltas(const IUnitHangar& vehicle) const
{
    // The clone is changed in place below and returned, which leaves the item's own fractions as
    // they are.
    Ref<KV::Settings> deltas = m_settings->Clone();
    for (int i = 0; i < deltas->Count(); ++i)
    {
        Setting name = deltas->GetName(i);
        Clamper& delta = *deltas->Item(i);
        Ref<Clamper> held = vehicle.Settings().TryGetValue(name);
        // Turns a fraction into an amount: 0.1 of a base of 250 becomes 25. Duration is already in
        // seconds and is left alone, as are parameters that the vehicle lacks or holds at zero,
        // where there is nothing to take a fraction of.
        if (name != Setting::Duration && !delta.IsZero() && held && !held->IsZero())
            delta.Multiply(*vehicle.UnconsumabledSettings()[name]);
    }
    return deltas;
}

Ref<Clamper> ConsumableEntity::GetDelta(Setting parameter, const Clamper& original) const
{
    Ref<Clamper> own = m_settings->TryGetValue(parameter);
    // A parameter that this item does not affect gives a default Clamper, not null, so callers
    // dereference the result without a check.
    return own ? New<Clamper>(*own * original) : New<Clamper>();
}

float ConsumableEntity::GetUnDelta(Setting parameter, const Clamper& current, bool originalValue) const
{
    // Undoes this item's share of a value that already includes it. With a fraction of 0.25 and a
    // current value of 500, the value without the item is 500 / 1.25 = 400, and the change from
    // removing it is -100. A fraction of -1 makes the factor 0, which cannot be divided by, so the
    // current value is then returned as it is and the change is 0.
    float factor = 1 + (*m_settings)[parameter]->Max();
    float without = factor == 0 ? current.Max() : current.Max() / factor;
    return originalValue ? without : without - current.Max();
}

Ref<IUIParameter> ConsumableEntity::GetParameter(Setting parameter) const
{
    Ref<Clamper> own = m_settings->TryGetValue(parameter);
    return own ? New<UIParameter>(*own, 0, 0, 0, parameter) : New<UIParameter>();
}

Ref<IConsumable> ConsumableEntity::ReplacedIn(const IUnitHangar& vehicle) const
{
    // Only these types map to one fixed slot, so only for them can the item to be replaced be
    // named. The others give null, and callers then treat the item as a pure addition.
    static const std::map<ConsumableSlotType, int> slots = {{ConsumableSlotType::Camouflages, SlotId::Camouflage},
        {ConsumableSlotType::BodyKits, SlotId::Decal}, {ConsumableSlotType::Wheels, SlotId::Wheels},
        {ConsumableSlotType::VisualModules, SlotId::VisualModule}};
    auto slot = slots.find(SlotType());
    return slot == slots.end() ? nullptr : vehicle.InstalledConsumables().GetBySlot(slot->second);
}

std::vector<Ref<IUIParameter>> ConsumableEntity::UIParameters() const
{
    const IUnitHangar& vehicle = *m_mainData->SelectedHangarUnit();
    const std::vector<Setting>& displayed = m_mainData->DisplayingParameters();
    std::vector<Ref<IUIParameter>> lines;
    // The lines follow the order of the vehicle's settings, not that of the displayed list, which
    // serves only as a filter.
    for (Setting name : vehicle.Settings().Names())
    {
        if (name == Setting::DefaultDamageAbsorption || std::ranges::find(displayed, name) == displayed.end())
            continue;
        // Damage depends on the shell, so GetDamage works it out and may return no line at all.
        // Shells leave out parameters that they do not change, while other items show them as
        // well.
        if (name == Setting::Damage)
            std::ranges::copy(GetDamage(vehicle), std::back_inserter(lines));
        else if (SlotType() != ConsumableSlotType::Ammunition || !(*m_settings)[name]->IsZero())
            lines.push_back(ParameterLine(name, vehicle));
    }
    return lines;
}

Ref<IUIParameter> ConsumableEntity::ParameterLine(Setting name, const IUnitHangar& vehicle) const
{
    const Clamper base = *vehicle.UnconsumabledSettings()[name];
    float own = (*m_settings)[name]->Max();
    float change = GetDelta(name, base)->Max();
    if (Ref<IConsumable> replaced = ReplacedIn(vehicle))
    {
        // `base` excludes consumables, so the replaced item's share is added first for GetUnDelta
        // to take it out again. With a base of 100, a replaced fraction of 0.1 and an own fraction
        // of 0.2, `present` is 110 and the change is 0.2 * 100 + (100 - 110) = 10. If this very
        // item is installed, the change is 0.
        Clamper present = base + *replaced->GetDelta(name, base);
        change = replaced->ID() == ID()
            ? 0
            : own * replaced->GetUnDelta(name, present, true) + replaced->GetUnDelta(name, present, false);
    }
    Clamper value(0, vehicle.Settings()[name]->Max(), vehicle.GetMaxParameter(name));
    Ref<Clamper> delta = GetDelta(name, base);
    const bool isDecal = SlotType() == ConsumableSlotType::BodyKits;
    return New<UIParameter>(value, change, own, isDecal ? delta->Max() : delta->Current(), name);
}

std::vector<Ref<IUIParameter>> ConsumableEntity::GetDamage(const IUnitHangar& vehicle) const
{
    std::vector<Ref<IConsumableEntity>> shells =
        m_mainData->GetConsumablesByUnit(vehicle.Unit(), ConsumableSlotType::Ammunition);
    // A shell is measured by its own damage, any other item by the vehicle's first shell. A
    // vehicle without shells, or one whose list lacks this shell, gets no line.
    auto shell = shells.begin();
    if (SlotType() == ConsumableSlotType::Ammunition)
        shell = std::ranges::find_if(shells, [&](const auto& one) { return one->ID() == ID(); });
    if (shell == shells.end())
        return {};

    const Clamper base = *vehicle.GetDamageByShell(*shell, true, false);
    float original = GetDelta(Setting::Damage, base)->Max();
    float change = original;
    if (Ref<IConsumable> replaced = ReplacedIn(vehicle))
    {
        bool isThis = replaced->ID() == ID();
        // Unlike in ParameterLine, `base` is treated here as already containing the installed
        // item. With a base of 220 and a replaced fraction of 0.1, the damage without it is 200.
        // An own fraction of 0.2 then gives an `original` of 40 and a change of 40 - 20 = 20. If
        // this item is the installed one, `original` is the 20 that it already contributes and the
        // change is 0.
        float without = replaced->GetUnDelta(Setting::Damage, base, true);
        original =
            isThis ? -GetUnDelta(Setting::Damage, base, false) : GetDelta(Setting::Damage, Clamper(without))->Max();
        change = isThis ? 0 : original + replaced->GetUnDelta(Setting::Damage, base, false);
    }
    float most = vehicle.GetMaxParameter(Setting::Damage);
    return {New<UIParameter>(
        Clamper(0, base.Max(), most), change, (*m_settings)[Setting::Damage]->Max(), original, Setting::Damage)};
}

Ref<Clamper> ConsumableEntity::GetRealDamage(const IUnitHangar& vehicle) const
{
    return vehicle.GetDamageByShell(const_cast<ConsumableEntity&>(*this), true, false);
}

// Prices

const std::vector<UnitsDB::ConsumablePriceInfo>& ConsumableEntity::Prices() const { return m_consumable->Prices(); }

Ref<CurrencyValue> ConsumableEntity::CurrentPrice() const
{
    return GetPrice(*m_mainData->SelectedHangarUnit(), false, false);
}

Ref<CurrencyValue> ConsumableEntity::SellPrice() const
{
    return GetPrice(*m_mainData->SelectedHangarUnit(), true, false);
}

Ref<CurrencyValue> ConsumableEntity::BasePrice() const
{
    return GetPrice(*m_mainData->SelectedHangarUnit(), false, true);
}

Ref<CurrencyValue> ConsumableEntity::GetPrice(const IUnitHangar& vehicle, bool sell, bool baseValue) const
{
    // Selling is decided first, so `baseValue` and the discount have no effect on it.
    if (sell)
        return GetSellPriceDynamic(vehicle);
    Ref<CurrencyValue> price = GetBuyPriceDynamic(vehicle);
    if (baseValue || m_discount <= 0)
        return price;
    // The discount is a fraction, and the amount taken off is made whole before the subtraction:
    // 0.25 of 1000 takes off 250 and leaves 750.
    Decimal off((price->Amount() * Decimal(m_discount)).ToLong());
    return New<CurrencyValue>(price->Type(), price->Amount() - off);
}

const UnitsDB::ConsumablePriceInfo* ConsumableEntity::GetPriceInfo(const IUnitHangar& vehicle) const
{
    const std::vector<UnitsDB::ConsumablePriceInfo>& prices = Prices();
    // Runs from the back, so if several entries list the vehicle, the last one wins. The test
    // comes before the decrement takes effect, which keeps the unsigned index from wrapping at 0
    // and skips an empty list.
    for (size_t i = prices.size(); i-- > 0;)
        if (std::ranges::find(prices[i].Units(), vehicle.ID()) != prices[i].Units().end())
            return &prices[i];
    Log::Error(
        Format("Consumable '{0}' does not contain price for unit '[{1}] - {2}'! ", m_id, vehicle.ID(), vehicle.Name()));
    return nullptr;
}

Ref<CurrencyValue> ConsumableEntity::GetBuyPriceDynamic(const IUnitHangar& vehicle) const
{
    const UnitsDB::ConsumablePriceInfo* info = GetPriceInfo(vehicle);
    // GetPriceInfo has already logged the missing price. An empty CurrencyValue lets windows go on
    // without a null check.
    if (!info)
        return New<CurrencyValue>();
    if (!info->UseDamageCalculatedPrice())
        return info->Price();

    float damage = vehicle.UnconsumabledSettings()[Setting::Damage]->Min();
    float low = vehicle.Unit()->GetMinLevelDamage();
    float high = vehicle.Unit()->GetMaxLevelDamage();
    // Shows where the vehicle's damage lies between its lowest and highest level. When both are
    // equal the division is avoided and the minimum multiplier applies.
    float progress = high == low ? 0 : (damage - low) / (high - low);
    float factor = info->MinDamageMultiplier() + progress * (info->MaxDamageMultiplier() - info->MinDamageMultiplier());
    // Has to follow the factor, which depends on the vehicle's damage alone. For damage 200
    // between 100 and 300, progress is 0.5; multipliers 2 and 4 give a factor of 3; a shell with a
    // fraction of 0.1 raises the damage to 220, and the price is 660.
    damage *= 1 + (*m_settings)[Setting::Damage]->Current();
    return New<CurrencyValue>(info->Price()->Type(), MiscTools::Round(Decimal(factor * damage), priceStep));
}

Ref<CurrencyValue> ConsumableEntity::GetSellPriceDynamic(const IUnitHangar& vehicle) const
{
    const UnitsDB::ConsumablePriceInfo* info = GetPriceInfo(vehicle);
    if (!info)
        return New<CurrencyValue>();
    if (!info->UseDamageCalculatedPrice())
        return info->SellPrice();
    // Starts from the buying price before any discount, so a sale does not lower what the player
    // gets back. The currency comes from the selling price and may differ from the buying one.
    Decimal price = GetBuyPriceDynamic(vehicle)->Amount() * Decimal(info->SellMultiplier());
    return New<CurrencyValue>(info->SellPrice()->Type(), MiscTools::Round(price, priceStep));
}
}
