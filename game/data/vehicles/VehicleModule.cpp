/*
 * Runs one module of a vehicle: its level, the gains that level adds to the vehicle's settings,
 * its timed upgrade and the figures shown for the next level. SetLevel() keeps the level number
 * and the pointer to the level's data in step. A timed upgrade goes from SetRemainTime() through
 * SetProgress() and CountDown() to EndUpgrade(), which raises the level and tells the hangar.
 * Init() has to supply the owner's ID first, because the hangar is looked up by it.
 */
#include "game/interfaces/data/modules/VehicleModule.h"

#include "game/core/bus/IRoutineManager.h"
#include "game/core/log/ILogger.h"
#include "game/data/catalogue/UIParameter.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
VehicleModule::VehicleModule() : m_name("new_module"), m_type(ModuleType::Armor) {}

VehicleModule::VehicleModule(ModuleType type) : m_name(NameOf(type)), m_type(type) {}

std::string VehicleModule::Name() const { return "UI_ModuleName_" + NameOf(m_type); }

Ref<Sprite> VehicleModule::Sprite() const { return NIMBOTools::LoadSprite("Module_" + NameOf(m_type)); }

Status VehicleModule::Status() const
{
    // The top level wins over a running timer, so a module at its last level reports Installed
    // even while m_inProgress is set.
    if (IsMaxUpgrade())
        return KV::Status::Installed;
    return m_inProgress ? KV::Status::InProgress : KV::Status::Unlocked;
}

// Levels

bool VehicleModule::IsMaxUpgrade() const { return m_currentLevelValue->Whole() >= LevelsAmount() - 1; }

Ref<ModuleLevel> VehicleModule::CurLvl()
{
    // The empty level made here stays in m_currentLevel, so after this call a non-null pointer no
    // longer proves that a real level is set.
    if (!m_currentLevel)
        m_currentLevel = New<ModuleLevel>(New<CurrencyValue>(), New<CurrencyValue>(), New<Clamper>(), Settings());
    return m_currentLevel;
}

Ref<ModuleLevel> VehicleModule::PrevLvl() const
{
    // At level 2 this gives m_levels[1]; at level 0 the index would be -1, and the result is null
    // instead.
    int previous = m_currentLevelValue->Whole() - 1;
    return m_currentLevel && previous >= 0 ? m_levels.at(previous) : nullptr;
}

Ref<ModuleLevel> VehicleModule::NextLevel() const
{
    if (m_levels.empty())
    {
        m_logger->Error(m_name + " levels count is 0!");
        return {};
    }
    // With five levels, current 3 gives index 4 and current -1 gives index 0. At the last level,
    // 4, the result is index 0 again and not null, so callers that care must ask IsMaxUpgrade().
    int current = m_currentLevelValue->Whole();
    return m_levels[current >= 0 && current + 1 < LevelsAmount() ? current + 1 : 0];
}

void VehicleModule::Init(int ownerID)
{
    m_ownerUnitID = ownerID;
    // Setting the same level again caps it to the present list and refreshes m_currentLevel. The
    // vehicle's settings are not touched here.
    if (!m_levels.empty() && m_currentLevelValue->Whole() >= 0)
        SetLevel(m_currentLevelValue->Whole());
}

void VehicleModule::SetLevel(int level)
{
    // Only the upper end is capped: with five levels, 7 becomes 4. An empty list caps at -1, which
    // leaves no current level, and LevelUp() at the top stays where it is.
    level = std::min(level, LevelsAmount() - 1);
    m_currentLevelValue->SetCurrent(level);
    m_currentLevel = level >= 0 ? m_levels[level] : nullptr;
}

void VehicleModule::LevelUp() { SetLevel(m_currentLevelValue->Whole() + 1); }

void VehicleModule::Apply(Settings& target, bool levelUp)
{
    // CurLvl() can leave an empty level in m_currentLevel, so the number is tested as well as the
    // pointer.
    if (m_currentLevelValue->Whole() < 0 || !m_currentLevel)
        return;
    // A level's gains are totals, not steps on top of the level before. With a base of 100 and
    // gains of 10 and then 15, settings at 110 go back to 100 and on to 115. Settings newly built
    // from the unit hold no module gains yet, so they are passed with levelUp false.
    if (levelUp)
        RemovePrevLevelChanges(target);
    const Settings& gains = m_currentLevel->Parameters();
    for (int i = 0; i < gains.Count(); ++i)
        if (Ref<Clamper> value = target.TryGetValue(gains.GetName(i)))
        {
            // A reference into the level's own parameters, so a minimum raised below stays there,
            // and RemovePrevLevelChanges() later subtracts the same values that were added.
            Clamper& gain = *gains.Item(i);
            if (m_type == ModuleType::Cannon)   // a cannon's gain also raises the minimum damage
                gain.SetMin(gain.Max());
            value->Summ(gain);
        }
}

void VehicleModule::RemovePrevLevelChanges(Settings& target)
{
    Ref<ModuleLevel> previous = PrevLvl();
    if (!previous)
        return;
    const Settings& gains = previous->Parameters();
    for (int i = 0; i < gains.Count(); ++i)
        if (Ref<Clamper> value = target.TryGetValue(gains.GetName(i)))
            value->Set(*value - *gains.Item(i));
}

// Timed upgrades

void VehicleModule::SetRemainTime(double readyTime, IUnitHangar& vehicle)
{
    // The time is a moment on the GameData clock, not a duration. It must be stored before
    // SetProgress(), since CountDown() compares against it; a moment already past leaves the
    // module idle.
    m_readyTime = readyTime;
    SetProgress(m_readyTime - GameData::CurrentTimeStamp() > 0);
    vehicle.OnModuleUpgrade(*this, false, true);
}

void VehicleModule::SetProgress(bool inProgress)
{
    m_inProgress = inProgress;
    // Any running countdown is stopped before another starts, so two of them cannot both end the
    // upgrade and raise the level twice.
    StopProgressRoutine();
    Ref<ModuleLevel> next = inProgress ? NextLevel() : nullptr;
    if (!next)
        return;
    // Keeps the full duration, against which ProgressTime() sets the time left.
    m_upgradeTimer.SetMax(next->UpgradeTime()->Current());
    m_timer = m_routineManager->StartStaticRoutine(*this, CountDown());
}

void VehicleModule::StopProgressRoutine()
{
    if (m_timer.IsRunning())
        m_routineManager->StopStaticRoutine(m_timer);
}

Routine VehicleModule::CountDown()
{
    // The clock is read again every half second, so a changed m_readyTime takes effect without a
    // restart, and the end may be noticed about half a second late.
    while (m_readyTime - GameData::CurrentTimeStamp() > 0)
        co_await Seconds(0.5);
    EndUpgrade(false);
}

/// A boosted upgrade does not raise the level here: the new level arrives with the server's profile changes.
void VehicleModule::EndUpgrade(bool boosted)
{
    SetProgress(false);
    Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(m_ownerUnitID);
    if (!IsMaxUpgrade() && !boosted)
    {
        // The level goes up before Apply(), because the gains to remove are looked up one level
        // below the current one.
        LevelUp();
        Apply(vehicle->Settings(), true);
    }
    vehicle->OnModuleUpgrade(*this, boosted, false);
}

Ref<Clamper> VehicleModule::ProgressTime() const
{
    if (m_inProgress)
        return New<Clamper>(0.f, float(m_readyTime - GameData::CurrentTimeStamp()), m_upgradeTimer.Max());
    // With no levels the top is 0 - 1 = -1, so a module at level -1 counts as fully upgraded and
    // the null from NextLevel() is not used.
    return IsMaxUpgrade() ? New<Clamper>() : NextLevel()->UpgradeTime();
}

Ref<CurrencyValue> VehicleModule::CurrentPrice() const
{
    Ref<ModuleLevel> next = NextLevel();
    if (!next || !m_inProgress)
        return next ? next->Price() : nullptr;

    Ref<Clamper> time = ProgressTime();
    // In its first second an upgrade may have more than its whole time left, since the server counts whole seconds.
    const float share = time->Max() > 0 ? Limit01(time->Current() / time->Max()) : 0;
    // The boost price falls with the time left: a base of 50 with 30 of 120 seconds left gives
    // 12.5, rounded up to 13. The floor of 1 keeps a nearly finished upgrade from costing nothing.
    // The result is stored in the next level, whose BoostPrice() is then returned.
    next->SetBoostPrice(std::max(1, Cut(std::ceil(next->BoostPriceBase()->Amount().ToFloat() * share))));
    return next->BoostPrice();
}

// Parameter lines for the windows

Ref<Clamper> VehicleModule::GetDelta(Setting parameter) const
{
    Ref<ModuleLevel> next = NextLevel();
    Ref<Clamper> gain = next ? next->Parameters().TryGetValue(parameter) : nullptr;
    if (!gain)
        return New<Clamper>();

    Ref<Clamper> held = m_currentLevel ? m_currentLevel->Parameters().TryGetValue(parameter) : nullptr;
    Clamper current = held ? *held : Clamper();
    Clamper coming = *gain;
    const Consumables& consumables = m_mainData->GetUnitHangar(m_ownerUnitID)->InstalledConsumables();
    // Each item raises both levels' gains by its share, the second on top of the first. Gains of
    // 10 and 15 with shares of 0.1 and 0.2 become 13.2 and 19.8, so the difference grows from 5 to
    // 6.6.
    for (int slotID : {SlotId::Camouflage, SlotId::Decal})
        if (Ref<IConsumable> item = consumables.GetBySlot(slotID))
        {
            const Clamper share = *item->Settings()[parameter];
            current = current + current * share;
            coming = coming + coming * share;
        }
    return New<Clamper>(coming - current);
}

std::vector<Ref<IUIParameter>> VehicleModule::GetDamage(IUnitHangar& vehicle, bool negativeDelta) const
{
    std::vector<Ref<IConsumableEntity>> shells =
        m_mainData->GetConsumablesByUnit(vehicle.Unit(), ConsumableSlotType::Ammunition);
    if (shells.empty())
        return {};

    Ref<IConsumableEntity> shell = shells.front();
    float delta = 0;
    Ref<ModuleLevel> next = NextLevel();
    if (next && next->Parameters().Contains(Setting::Damage))
    {
        // The shell multiplies damage, so it enlarges the gain too: 20 with a shell share of 0.25
        // shows as 25. At the top level NextLevel() is the first one and the difference can be
        // negative, which the clamp below hides unless the caller wants it.
        delta = GetDelta(Setting::Damage)->Max();
        delta += delta * shell->Settings()[Setting::Damage]->Max();
        if (!negativeDelta)
            delta = std::max(delta, 0.f);
    }
    Clamper value(0, vehicle.GetDamageByShell(shell, true, false)->Max(), vehicle.GetMaxParameter(Setting::Damage));
    return {New<UIParameter>(value, delta, 0, 0, Setting::Damage)};
}

std::vector<Ref<IUIParameter>> VehicleModule::UIParameters() const
{
    Ref<IUnitHangar> vehicle = m_mainData->GetUnitHangar(m_ownerUnitID);
    // The lines are requested without deltas of their own, then those that the next level changes
    // get its gain filled in.
    std::vector<Ref<IUIParameter>> lines = vehicle->UIParameters(false, false);
    Ref<ModuleLevel> next = NextLevel();
    if (!next)
        return lines;
    for (const Ref<IUIParameter>& line : lines)
    {
        Setting name = line->ParameterName();
        if (name == Setting::DefaultDamageAbsorption || !next->Parameters().Contains(name))
            continue;
        // GetDamage is not empty here, because only a vehicle with ammunition has a Damage line.
        line->SetDeltaValue(
            name == Setting::Damage ? GetDamage(*vehicle, false).at(0)->DeltaValue() : GetDelta(name)->Current());
    }
    return lines;
}
}
