/*
 * Applies the battle's events to the units and the player records. A health change credits the
 * attacker and goes on to the victim's hit point system; a kill updates the counters, then
 * destroys the unit and, if it was the player's own, starts the countdown to the next choice.
 * Fields of the larger events are read by position, so the enums in the handlers have to match the
 * order in which the senders fill them.
 */
#include "game/battle/flow/BattleController.h"

#include "engine/rooms/SharedView.h"
#include "game/battle/flow/EndBattle.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr float respawnCountdown = 3;   // seconds from the own death to the choice of the next vehicle
}

void BattleController::OnBattleStart(EventId, const EventInfo&)
{
    m_logger->Verbose("OnBattleStart");
    Event(Message::LayoutRequest, {VNPage::Battle});
    m_battleStarted = true;
}

void BattleController::OnMainTankAppeared(EventId, const EventInfo&) { m_playerInBattle = true; }

void BattleController::OnUnitTakesDamage(EventId, const EventInfo& info)
{
    enum
    {
        Victim,
        Damage,
        Attacker,
        // Index 4 is passed over. The flag is optional: an event with five items or fewer counts
        // as no critical hit, since the length is tested before the item is read.
        Crit = 5
    };
    const auto& hit = info.As<EventInfo_U>();
    Ref<IUnitBehaviour> victim = GetUnitByPlayerID(hit.Item(Victim).As<int>());
    if (victim && victim->IsBot() && !victim->SharedView()->IsMine())
        victim->HPSystem()->ChangeHitPoints(
            hit.Item(Damage).As<int>(), hit.Item(Attacker).As<int>(), hit.Length() > Crit && hit.Item(Crit).As<bool>());
}

void BattleController::OnUnitHealthChange(EventId, const EventInfo& info)
{
    enum
    {
        Victim,
        Attacker,
        Delta,
        HitPoints,
        IsHit
    };
    const auto& change = info.As<EventInfo_U>();
    int victimId = change.Item(Victim).As<int>();
    int attackerId = change.Item(Attacker).As<int>();
    int delta = change.Item(Delta).As<int>();
    // Only a positive delta is damage, and damage to oneself earns nothing. A hit of 150 adds 150
    // to Damage and another 150 to Experience.
    if (delta > 0 && attackerId != victimId)
    {
        CountForPlayer(attackerId, StatisticParameter::Damage, delta);
        CountForPlayer(attackerId, StatisticParameter::Experience, delta);
    }
    // The attacker has been credited by now, even if the victim's unit is no longer known here. Of
    // the hit point vector only y is used.
    if (Ref<IUnitBehaviour> victim = GetUnitByPlayerID(victimId))
        victim->HPSystem()->SetArmor(
            Cut(change.Item(HitPoints).As<Vec3>().y), attackerId, delta, change.Item(IsHit).As<bool>());
}

void BattleController::OnUnitKilled(EventId, const EventInfo& info)
{
    int victimId = info.As<EventInfo_II>().int1;
    int attackerId = info.As<EventInfo_II>().int2;
    m_logger->Log("OnUnitKilled, victim: {0}, attacker: {1}", victimId, attackerId);
    Ref<IUIPlayer> victim = m_mainData->PlayerListInfo().GetPlayer(victimId);
    Ref<IUIPlayer> attacker = m_mainData->PlayerListInfo().GetPlayer(attackerId);
    Ref<IUnitBehaviour> unit = victim ? victim->CurrentUnit() : nullptr;
    // An unknown victim leaves unit null and stops here too, so victim can be used freely below. A
    // repeated event for a destroyed unit also ends here, before it could count the death twice.
    if (!unit || unit->IsDestroyed())
        return m_logger->Error("OnVehicleKilled() {0}", victimId);

    CountForPlayer(victimId, StatisticParameter::Deaths, 1);
    // Runs before Death, while the victim's current unit is known to exist, because CreditKill
    // reads its data without a test. A suicide or an unknown attacker adds a death but no kill.
    if (attacker && attacker != victim)
        CreditKill(*attacker, *victim);
    unit->HPSystem()->Death(attackerId);
    if (victim->IsMe())
    {
        // Stops this client's clock during the choice, unless the player is a spectator or has no
        // vehicle left.
        m_playerInBattle = false;
        RunRoutine(RespawnCountdown());
    }
}

void BattleController::CreditKill(const IUIPlayer& attacker, const IUIPlayer& victim)
{
    CountForPlayer(attacker.ID(), StatisticParameter::Kills, 1);
    // The kill is counted for whichever player made it, but the message about it goes out only for
    // this client's own kills.
    if (!attacker.IsMe())
        return;
    m_logger->Log("BattleController.OnMySideAttacker: victim '{0}', attacker: '{1}'", victim.Name(), attacker.Name());
    Event(Message::StatisticUpdate, {StatisticParameter::Kills, victim.CurrentUnit()->Data().unitId, 0, 1.f});
}

void BattleController::CountForPlayer(int playerId, StatisticParameter parameter, int amount)
{
    // A player without a record, for example after ForgetPlayerData, is passed over and the amount
    // is lost.
    if (Ref<PlayerStat> stat = m_gameStat.Get(playerId))
        stat->ChangeStatParameter(parameter, amount);
}

Routine BattleController::RespawnCountdown()
{
    co_await Seconds(respawnCountdown);
    // The vehicle may have been cleared during the wait; the selection is then not requested.
    if (!m_myVehicle)
        co_return;
    // The wreck goes before the selection opens. Until then it is still the current unit, marked
    // as destroyed.
    Destroy(m_myVehicle->Transform());
    m_gameController->RequestUnitSelection(WindowShowCause::UnitSelection);
}

/// A player who leaves after the room has closed stays in the results.
void BattleController::OnTankLeftTheGame(EventId, const EventInfo& info)
{
    int playerId = info.As<EventInfo_I>().int1;
    // After this client's own disconnect the records stay as well. Without a master the time to
    // close is positive, so the player is forgotten.
    if (m_rooms->IsConnected() && m_units.Has(playerId) && TimeToCloseRoom() > 0)
        ForgetPlayerData(playerId);
}

void BattleController::OnTroubleDisconnect(EventId, const EventInfo&)
{
    // Only informs the player: the battle is not ended here and the scene does not change.
    Event(Message::MessageBox,
        {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", "UI_MB_PhotonDisconnect", "UI_Quit"});
    m_logger->Verbose("OnFailureQuit");
    m_isEnoughPlayers = true;
}
}
