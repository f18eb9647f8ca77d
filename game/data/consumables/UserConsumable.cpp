/*
 * Carries an owned item through a battle. Init ties it to its definition and the clan's bonuses,
 * so it has to run before the rest. Use checks whether the item may act, picks an effect and lets
 * Begin start the active time; TimersUpdate then counts that time down and moves on to the
 * cool-down. The flags for active and cooling down are shared by these steps: while either is set,
 * Use does nothing.
 */
#include "game/data/consumables/UserConsumable.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/data/catalogue/UIParameter.h"
#include "game/data/consumables/ItemServices.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/BuffDestroyer.h"
#include "game/interfaces/battle/buffs/ConsumablesParameterChanger.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/battle/buffs/PermanentUnitParameterChanger.h"
#include "game/interfaces/battle/buffs/TemporaryUnitParameterChanger.h"
#include "game/interfaces/battle/buffs/UserBuff.h"
#include "game/interfaces/clans/IUIClan.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
// The clan level has to be known before the buffs are made, since each takes it. The cached
// settings are dropped so that the next Settings call builds them for the new level.
void UserConsumable::Init(Ref<IConsumableEntity> definition)
{
    m_entity = definition;
    m_status = definition->Status();
    m_used = false;

    m_clanLevel = 0;
    m_isClanPremium = false;
    // Level and premium count only while the clan's maintenance is active. An item that the clan
    // has not researched gets level 0.
    if (Ref<IUIClan> clan = m_services.profile->Clan().As<IUIClan>(); clan && clan->IsMaintenanceActive())
    {
        m_isClanPremium = clan->MaintenancePremium();
        const std::vector<Ref<IUIClanItem>>& researched = clan->Consumables();
        auto item = std::ranges::find_if(researched, [&](const auto& one) { return one->ID() == ID(); });
        m_clanLevel = item == researched.end() ? 0 : (*item)->Level();
    }
    m_buffs.clear();
    for (const Ref<UnitsDB::IBuff>& buff : definition->Buffs())
        m_buffs.push_back(New<UserBuff>(buff, m_clanLevel, m_isClanPremium));
    m_settings = nullptr;
}

// Builds the settings on the first call and keeps them, so a change through the returned
// reference, such as the duration that MakeEffect sets, is still there on the next call.
KV::Settings& UserConsumable::Settings() const
{
    if (!m_settings)
        m_settings = Consumable()->GetSpecificSettings(m_clanLevel, m_isClanPremium);
    return *m_settings;
}

void UserConsumable::Load(int unitID) { throw std::logic_error("UserConsumable::Load is not implemented"); }

void UserConsumable::SetAmountLimit(int unitID, int limit)
{
    Log::Error("Try set limit in UserConsumable! " + std::to_string(ID()) + ", usin: " + std::to_string(unitID));
}

// Raises a negative stock to 0 in the shared Clamper itself, not in a copy.
Ref<Clamper> UserConsumable::Amount() const
{
    if (m_amount->Current() < 0)
        m_amount->SetCurrent(0);
    return m_amount;
}

// Reads the stock through Amount, so a negative one counts as 0: from -1, a delta of 2 gives 2 and
// not 1.
void UserConsumable::ChangeAmount(int delta, bool replace)
{
    float held = Amount()->Current();
    m_amount->SetCurrent(replace ? delta : held + delta);
}

// With a vehicle this is the time left until its death time for this item: 1060 at time 1000 gives
// 60. An item that isn't listed, or whose death time is below 1, gives 0.
int UserConsumable::LifeTime() const
{
    if (!m_unit)
        return m_entity->LifeTime();
    for (const auto& [item, time] : m_unit->ConsumablesDeathTimes())
        if (item->ID() == ID())
            return time < 1 ? 0 : Cut(time - GameData::CorrectedCurrentTimeStamp());
    return 0;
}

/// Returns the parameter changes of removing the item when it is installed, or else of installing it.
std::vector<Ref<IUIParameter>> UserConsumable::GetAppliedDeltas(const IUnitHangar& vehicle) const
{
    // Paints count as applied once installed, other items as soon as they are bought.
    KV::Status applied = IsPaint(SlotType()) ? KV::Status::Installed : KV::Status::Bought;
    bool isApplied = vehicle.GetConsumableStatus(ID()) == applied;
    std::vector<Ref<IUIParameter>> lines;
    for (Setting name : Settings().Names())
    {
        if (Settings()[name]->IsZero())
            continue;
        if (name == Setting::Damage)
            std::ranges::copy(m_entity->GetDamage(vehicle), std::back_inserter(lines));
        // The two calls need different bases: GetUnDelta works back from the current value,
        // GetDelta forward from the original one.
        float change = isApplied ? GetUnDelta(name, *vehicle.Settings()[name], false)
                                 : GetDelta(name, *vehicle.UnconsumabledSettings()[name])->Current();
        lines.push_back(New<UIParameter>(Clamper(), change, 0, 0, name));
    }
    return lines;
}

// Use

bool UserConsumable::HasBuff(const UnitsDB::IBuff& buff) const
{
    // Compares addresses, so an equal copy of a buff doesn't count.
    return std::ranges::any_of(m_buffs, [&](const Ref<UserBuff>& own) { return &own->Buff() == &buff; });
}

bool UserConsumable::CanUse(IBuffDispatcher& buffDispatcher) const
{
    if (!m_owner)
    {
        Log::Error(Name() + " UserConsumable Owner == null");
        return false;
    }
    // Equipment passes here, before buffs are looked at.
    if (SlotType() == ConsumableSlotType::Equipment)
        return true;

    std::vector<Ref<UnitsDB::IBuff>> active = buffDispatcher.GetActiveBuffsByVehile(m_owner->OwnerID());
    auto isActive = [&](const Ref<UnitsDB::IBuff>& buff) { return std::ranges::find(active, buff) != active.end(); };
    if (std::ranges::any_of(BlockingBuffs(), isActive))
        return false;
    // An item that removes buffs needs one of them to be active. A BuffDestroyer with an empty
    // list is refused, as any_of finds nothing in it.
    bool needsTarget = ImpactType() == KV::ImpactType::BuffDestroyer || !DestroyBuffs().empty();
    return !needsTarget || std::ranges::any_of(DestroyBuffs(), isActive);
}

void UserConsumable::Use(IBattleController& battleController, IBuffDispatcher& buffDispatcher)
{
    if (m_services.logger->IsLogEnabled())
        m_services.logger->Log("Use consumable: {0}, buffs: {1}, duration: {2}, isActive: {3}, isCoolDown: {4}", Name(),
            int(m_buffs.size()), Settings()[Setting::Duration]->ToString(), m_isActive, m_isCoolDown);
    if (m_isActive || m_isCoolDown)
        return;

    // Shell changers have their own conditions and one effect per kind of shell, so they branch
    // off before CanUse and MakeEffect.
    if (Type() == ConsumableType::ShellChanger)
        return ChangeShells(battleController);

    Ref<IUseConsumable> effect = CanUse(buffDispatcher) ? MakeEffect(buffDispatcher) : nullptr;
    if (!effect)
        return;
    // Begin has to come first: it stores the effect that m_action->Use runs, and sets the active
    // time that SendUsed reports.
    Begin(effect, battleController);
    PlaySound(m_entity->UseSound());
    m_action->Use();
    SendUsed();
}

/// Changes the parameters of all shells that the vehicle carries, each by an effect of its own.
void UserConsumable::ChangeShells(IBattleController& battleController)
{
    if (!CanChangeShells())
        return;
    Consumables& installed = m_owner->InstalledBattleConsumables();
    for (const Ref<IConsumableBattle>& shells :
        installed.GetListBySlotType<IConsumableBattle>(ConsumableSlotType::Ammunition))
    {
        // Begin replaces m_action on each pass, so its Use has to follow before the next shells
        // take their turn.
        Begin(New<ConsumablesParameterChanger>(*this, shells, Settings(), m_buffs, *m_services.routineManager),
            battleController);
        m_action->Use();
    }
    PlaySound(m_entity->UseSound());
    SendUsed();
    KELGUI::Event(KELEvent::DeBuffAccept, {m_slotID});
}

// The order matters, as each check makes the next one possible: the owner before its UnitBattle,
// and that before its ammo. Bots pass without ammo.
bool UserConsumable::CanChangeShells() const
{
    if (!m_owner)
        Log::Error(Name() + " Owner == NULL");
    else if (!m_owner->UnitBattle())
        Log::Error(Name() + ", owner: " + m_owner->Description() + ", UnitBattle == NULL");
    else if (!m_owner->UnitBattle()->HasAmmo() && !m_owner->IsBot())
        Log::Error(Name() + ", has no ammo: " + m_owner->Description());
    else
        return true;
    return false;
}

// Returns null for an unsupported type, which makes Use stop before anything has started.
Ref<IUseConsumable> UserConsumable::MakeEffect(IBuffDispatcher& buffDispatcher)
{
    switch (ImpactType())
    {
    case KV::ImpactType::Timer:
    case KV::ImpactType::Periodic:
        return New<TemporaryUnitParameterChanger>(m_owner, m_owner, m_buffs, buffDispatcher);
    case KV::ImpactType::BuffDestroyer:
        return New<BuffDestroyer>(m_owner, DestroyBuffs(), Settings(), *m_services.routineManager, buffDispatcher);
    case KV::ImpactType::Permanent:
        // Begin then finds a maximum of -1, which isn't above 0, and skips the active time. This
        // has to be set before Begin reads the duration.
        Settings()[Setting::Duration]->Set(-1, -1, -1);
        return New<PermanentUnitParameterChanger>();
    default:
        Log::Error(Name() + " has an impact type that consumables don't support");
        return {};
    }
}

/// Stores the effect and starts the active time. Without an active time the cool-down starts at once.
void UserConsumable::Begin(Ref<IUseConsumable> effect, IBattleController& battleController)
{
    m_action = effect;
    m_activeTime->Set(*Settings()[Setting::Duration]);
    m_used = true;
    // Other slots get an action and the used mark, but no timers and no place among the active
    // abilities.
    if (SlotType() != ConsumableSlotType::Consumables)
        return;
    if (m_activeTime->Max() > 0)
    {
        m_activeTime->Refresh();
        m_isActive = true;
    }
    else
        StartCoolDown();
    battleController.AddActiveAbility(*this);
}

// Timers

Ref<Clamper> UserConsumable::CoolDown() const
{
    // Fetched once and then kept until SetCoolDown gives another.
    if (!m_coolDown)
        m_coolDown = Settings()[Setting::Cooldown];
    return m_coolDown;
}

// With a maximum of 0 or less the item is ready again without a message. The CoolDown call also
// fills m_coolDown, which the lines below use directly.
void UserConsumable::StartCoolDown()
{
    if (CoolDown()->Max() <= 0)
        return;
    m_coolDown->Refresh();
    m_isCoolDown = true;
    SendCoolDown();
}

// Sent at both ends of the cool-down; m_isCoolDown tells which, so the flag has to change before
// the call.
void UserConsumable::SendCoolDown() const
{
    m_services.senderCoolDown->Event(
        Message::ConsumableCoolDownStatusChanged, {ID(), m_owner->Data().PlayerID(), m_isCoolDown});
}

// Returns true once neither timer runs. Because the cool-down is handled second, the frame that
// ends the active time already counts towards it: with a frame of 0.1 s, a cool-down of 30 s
// stands at 29.9 after that same call.
bool UserConsumable::TimersUpdate()
{
    if (m_isActive)
    {
        *m_activeTime -= Time().FrameTime();
        if (m_activeTime->Minimum())
        {
            m_activeTime->Reset();
            StartCoolDown();
            PlaySound(m_entity->EndingSound());
            m_isActive = false;
        }
    }
    if (m_isCoolDown)
    {
        m_coolDown->SetCurrent(m_coolDown->Current() - Time().FrameTime());
        if (m_coolDown->Minimum())
        {
            m_coolDown->Reset();
            m_isCoolDown = false;
            SendCoolDown();
        }
    }
    return !m_isActive && !m_isCoolDown;
}

// Stops both timers without a message or sound. The used mark and the last action stay.
void UserConsumable::Reset()
{
    m_isActive = false;
    m_isCoolDown = false;
    if (m_coolDown)
        m_coolDown->Reset();
    m_activeTime->Refresh();
}

// Sounds and messages

void UserConsumable::PlaySound(int sound) const
{
    // A sound of -1 means none, and bots make none either.
    if (sound != -1 && !m_owner->IsBot())
        KELGUI::Event(KELEvent::SoundRequestUI, {sound});
}

void UserConsumable::SendUsed()
{
    // Both times are full lengths, not what is left of them.
    m_owner->UnitBattle()->Event(Message::ConsumableUsed,
        {ID(), Amount(), m_activeTime->Max(), CoolDown()->Max(), SlotType(), m_owner->IsBot()});
}
}
