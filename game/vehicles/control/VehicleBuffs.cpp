#include "game/vehicles/control/VehicleController.h"

#include "engine/base/Log.h"
#include "engine/rooms/RoomClient.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/buffs/BattleBuff.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IConsumableBattle.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"
#include "game/interfaces/data/consumables/IConsumableHangar.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/tutorial/IBattleTutorial.h"
#include "game/vehicles/weapons/Weapon.h"

using namespace engine;

namespace KV
{
// Consumables

void VehicleController::InitConsumables(const Consumables& hangarConsumables)
{
    m_installedBattleConsumables = hangarConsumables.Clone();
    m_installedBattleConsumables->Init(*this);
    AutoConsumablesApply();
}

void VehicleController::AutoConsumablesApply() { UseConsumablesByType(ConsumableSlotType::Equipment); }

void VehicleController::InstallOwnConsumables()
{
    constexpr int tutorialAmmunition = 100000;
    constexpr int neverInstalledId = 10302;   // the hangar hides it too, see ItemEquipment

    Consumables& installed = UnitBattle()->InstalledConsumables();
    for (const Ref<IConsumableBattle>& item : installed.GetBattleList())
        item->Reset();

    if (m_rooms->IsOffline() && m_battleTutorial)
        for (int id : m_battleTutorial->ConsumableIds())
        {
            Ref<IConsumable> item = m_mainData->GetConsumableByID(id)->GetWorkConsumable();
            if (item->SlotType() == ConsumableSlotType::Ammunition)
                item->ChangeAmount(tutorialAmmunition, true);
            if (id != neverInstalledId)
                installed.AddBySlot(m_mainData->GetSlotByType(item->SlotType(), 0), item);
        }
    InitConsumables(installed);
}

void VehicleController::InstallBotConsumables()
{
    constexpr int botSupply = 999;
    Ref<BotController> bot = m_playerListController->GetPlayerController(OwnerID()).As<BotController>();
    if (!bot)
        return;
    Consumables supplies;
    for (const Ref<IConsumable>& item : bot->Consumables())
    {
        item->ChangeAmount(botSupply, true);
        supplies.AddBySlot(m_mainData->GetSlotByType(item->SlotType(), 0), item);
    }
    InitConsumables(supplies);
}

void VehicleController::ResetConsumables()
{
    for (const Ref<IConsumable>& item : m_installedBattleConsumables->GetList())
        item->Reset();
}

void VehicleController::UseConsumablesByType(ConsumableSlotType slotType)
{
    for (const Ref<IConsumableBattle>& item :
        m_installedBattleConsumables->GetListBySlotType<IConsumableBattle>(slotType))
        try
        {
            item->Use(*m_battleController, *m_buffDispatcher);
        }
        catch (const std::exception&)
        {
            m_logger->Error(this, "Error while try use consumable {0} {1}", slotType, item->Name());
            Log::Exception("the use of a consumable failed", this);
        }
}

void VehicleController::ConsumableUse(int slotID)
{
    Ref<IConsumableBattle> item = m_installedBattleConsumables->GetBySlot(slotID).As<IConsumableBattle>();
    if (!item)
        return m_logger->Warning(this, "UserConsumable in slot {0} not found! ", slotID);

    if (item->Consumable() && item->Consumable()->IsClansOnly())
    {
        Ref<Clan> clan = m_profile->Clan();
        if (!clan)
            return m_logger->Warning(
                this, "UserConsumable in slot {0}: can't use clan consumable without clan!", slotID);
        if (!clan->IsMaintenanceActive())
            return m_logger->Warning(
                this, "UserConsumable in slot {0}: can't use clan consumable without active maintenance! ", slotID);
    }

    if (item->SlotType() == ConsumableSlotType::Ammunition)
        m_mainWeapon->Charge(item, !IsBot());
    else
        item->Use(*m_battleController, *m_buffDispatcher);
}

bool VehicleController::UseConsumable(int consumableId)
{
    Ref<IConsumableBattle> item = m_installedBattleConsumables->GetByID(consumableId).As<IConsumableBattle>();
    if (!item || m_isDestroyed)
        return false;
    item->Use(*m_battleController, *m_buffDispatcher);
    return true;
}

// Buffs

void VehicleController::ActivateBuffFromIndividualProduction()
{
    for (int id : m_profile->BuyingBuffs())
    {
        m_buffDispatcher->AddBuff(*this, -1, id, 0, false, false);
        Dispatcher::Send(EventId::StartBuff, EventInfo_U({OwnerID(), -1, id, 0}), EventTargetType::ToOthers);
    }
}

void VehicleController::ActivateClanBuff()
{
    if (!m_playerData || m_playerData->ClanBuff() < 0)
        return;
    const IUIPlayer& player = *m_playerData;
    m_logger->Log(this, "Apply clan buff {0}, lvl {1}, isPremium {2}", player.ClanBuff(), player.ClanBuffLevel(),
        player.ClanIsVip());
    m_buffDispatcher->AddBuff(*this, -1, player.ClanBuff(), player.ClanBuffLevel(), player.ClanIsVip(), false);
}

Ref<BattleBuff> VehicleController::GetActiveBuff(int buffID) const
{
    auto found = std::ranges::find(m_activeBuffs, buffID, [](const Ref<BattleBuff>& buff) { return buff->ID(); });
    return found == m_activeBuffs.end() ? nullptr : *found;
}

Ref<BattleBuff> VehicleController::GetActiveBuffByType(Setting buffType, bool isNegative) const
{
    for (const Ref<BattleBuff>& buff : m_activeBuffs)
        if (buff->Type() == buffType && buff->IsNegative() == isNegative)
            return buff;
    return {};
}

void VehicleController::RemoveActiveBuff(Ref<BattleBuff> buff)
{
    if (auto found = std::ranges::find(m_activeBuffs, buff); found != m_activeBuffs.end())
        m_activeBuffs.erase(found);
}

bool VehicleController::IsDetected() const { return Settings()[Setting::Detectability]->Current() > 0; }

void VehicleController::SetIsDetected(bool value)
{
    Ref<Clamper> detectability = Settings().TryGetValue(Setting::Detectability);
    if (!detectability)
        detectability = Settings().Add(Setting::Detectability, Clamper());
    if (detectability->Current() <= 1)
        detectability->SetCurrent(value ? 1 : 0);
}

bool VehicleController::IsAboutMe(const EventInfo& objectList) const
{
    return objectList.As<EventInfo_U>().Item(0).As<int>() == OwnerID();
}

void VehicleController::OnBuffStart(EventId, const EventInfo& info)
{
    constexpr int buffThatEndsCruiseControl = 100;
    if (!IsAboutMe(info))
        return;
    const auto& items = info.As<EventInfo_U>();
    const int performer = items.Item(1).As<int>();
    const int id = items.Item(2).As<int>();
    const int level = items.Item(3).As<int>();

    Ref<UnitsDB::IBuff> buff = FindBuff(*m_dataContainer, id);
    if (!buff)
        return m_logger->Error(this, "OnBuffStart: got unknown buff {0}", id);
    if (!m_buffDispatcher->AddBuff(*this, performer, id, level, false, buff->IsLocal()))
        return;
    if (id == buffThatEndsCruiseControl)
        SetCruiseControl(false);
    for (const Ref<IConsumable>& item : m_installedBattleConsumables->GetActive())
        if (std::ranges::count(item->BlockingBuffs(), buff) || std::ranges::count(item->DestroyBuffs(), buff))
            item->ActiveTime()->Reset();
}

void VehicleController::OnBuffStop(EventId, const EventInfo& info)
{
    if (IsAboutMe(info))
        m_buffDispatcher->RemoveBuff(*this, info.As<EventInfo_U>().Item(1).As<int>());
}

void VehicleController::OnBlockBuffs(EventId, const EventInfo& info)
{
    if (!IsAboutMe(info))
        return;
    const auto& items = info.As<EventInfo_U>();
    const bool block = items.Item(2).As<bool>();
    for (int id : items.Item(1).Or(std::vector<int>()))
        if (Ref<UnitsDB::IBuff> buff = FindBuff(*m_dataContainer, id))
        {
            auto listed = std::ranges::find(m_blockedBuffs, buff);
            if (block && listed == m_blockedBuffs.end())
                m_blockedBuffs.push_back(buff);
            else if (!block && listed != m_blockedBuffs.end())
                m_blockedBuffs.erase(listed);   // another buff may block it too
        }
}

void VehicleController::OnPlayerDisconnected(EventId, const EventInfo& info)
{
    if (!info.Is<EventInfo_I>())
        return;
    for (const Ref<BattleBuff>& buff : std::vector(m_activeBuffs))
        if (buff->PerformerID() == info.As<EventInfo_I>().int1)
            m_buffDispatcher->RemoveBuff(*this, buff->ID());
}

/// Fire and repairs act on the performer's client and only show on the others. For bots that was the former master.
void VehicleController::EndLocalBuffsOfBots()
{
    for (const Ref<BattleBuff>& buff : std::vector(m_activeBuffs))
        if (buff->Buff().IsLocal() && IBotDispatcher::IsBotId(buff->PerformerID()))
            m_buffDispatcher->RemoveBuff(*this, buff->ID());
}
}
