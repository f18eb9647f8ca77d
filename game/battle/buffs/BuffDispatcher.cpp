/*
 * Runs the life of buffs on units. AddBuff creates a buff and then refuses it, merges it into an
 * active one or begins it; StartBuff picks the routine that drives it over time; RemoveBuff ends
 * it and informs subscribers and, where this client is responsible, the other clients. The timed
 * routines finish in Expire, which leads back to RemoveBuff. A unit's own active list decides what
 * is running, while m_fakeBuffs and m_buffsOnMe are indexes for queries and for clearing the buffs
 * of a player who disconnects.
 */
#include "game/battle/buffs/BuffDispatcher.h"

#include "engine/base/objects/Creatable.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/World.h"
#include "game/battle/buffs/BattleBuffFactory.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/buffs/IBuffController.h"
#include "game/interfaces/battle/buffs/ImpactType.h"
#include "game/interfaces/battle/buffs/UserBuff.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/multiplayer/PlayerController.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BuffDispatcher)

namespace
{
constexpr float endlessDuration = -1;

// These are the kinds for which StartBuff runs a routine, so the two lists must change together.
bool IsTimed(const BattleBuff& buff)
{
    ImpactType type = buff.Buff().ImpactType();
    return type == ImpactType::Timer || type == ImpactType::Periodic || type == ImpactType::Delayer;
}

/// A buff ends with its performer, unless it had none when it started.
bool HasFallen(const Ref<IUnitBehaviour>& performer)
{
    // WasSet tells a performer that has since been destroyed from one that never existed; a null
    // reference alone can't.
    return performer.WasSet() && (!performer || performer->IsDestroyed());
}

// Shortens a negative buff by the unit's cutter, then fills the duration to its maximum. With a
// maximum of 10 and a cutter at 0.3 the new maximum is 10 - 3 = 7, and a cutter of 1 or more gives
// 0. A Delayer keeps its full time, because its Duration is the wait before it acts.
void SetFullDuration(BattleBuff& buff, const IBuffController& unit)
{
    Ref<Clamper> duration = buff.Settings()[Setting::Duration];
    Ref<Clamper> cutter = unit.Settings()[Setting::DebuffTimeCutter];
    if (buff.IsNegative() && buff.Buff().ImpactType() != ImpactType::Delayer && !cutter->IsZero())
        duration->Set(Clamper(std::max(duration->Max() - duration->Max() * cutter->Current(), 0.f)));
    duration->Refresh();
}

// Matches by unit, type and sign and not by id, the same key under which m_fakeBuffs holds its
// entries.
auto IsOfKind(IBuffController& unit, Setting type, bool isNegative)
{
    return [unit = Ref(unit), type, isNegative](const Ref<BattleBuff>& buff) {
        return buff->CurrentController() == unit && buff->Type() == type && buff->IsNegative() == isNegative;
    };
}
}

void BuffDispatcher::StepStart()
{
    // The links go both ways: the UI and the battle data receive the events raised here, while
    // messages from the UI and the game controller come in through Reaction.
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_battleData.TheRef());
    m_ui->AddSubscriber(*this);
    m_gameController->AddSubscriber(*this);
}

void BuffDispatcher::StepDestroy()
{
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void BuffDispatcher::Reaction(Message message, Params& parameters)
{
    if (message == Message::PrepareToEndBattle)
        StopAllBuffs();
    else if (message == Message::Disconnected)
        RemoveBuffsOfPlayer(PickByName<Message::Disconnected, int>(parameters, "playerId"));
}

Ref<BattleBuff> BuffDispatcher::CreateBattleBuff(int id, int level, bool isClanPremium)
{
    Ref<UnitsDB::IBuff> entry = FindBuff(*m_dataContainer, id);
    return entry ? CreateBattleBuff(*entry, level, isClanPremium) : nullptr;
}

Ref<BattleBuff> BuffDispatcher::CreateBattleBuff(UnitsDB::IBuff& buff, int level, bool isClanPremium)
{
    return m_buffFactory->Create(buff, level, isClanPremium);
}

Ref<BattleBuff> BuffDispatcher::CreateBattleBuff(const UserBuff& buff)
{
    return CreateBattleBuff(buff.Buff(), buff.Level(), buff.IsPremium());
}

// Adding and removing

bool BuffDispatcher::AddBuff(
    Ref<IBuffController> unit, int performerID, int buffID, int level, bool isPremium, bool fake)
{
    if (!unit)
    {
        m_logger->Error("AddBuff: target vehicle == NULL, buff id: {0}", buffID);
        return false;
    }
    Ref<BattleBuff> added = CreateBattleBuff(buffID, level, isPremium);
    if (!added)
        return false;
    // Blocks hold back negative buffs only; a positive one starts even if its entry is listed. A
    // blocked buff doesn't refresh an active one either.
    if (added->IsNegative() && std::ranges::count(unit->BlockedBuffs(), Ref(added->Buff())) > 0)
    {
        m_logger->Log("AddBuff: buff {0} was blocked", added->Description());
        return false;
    }
    added->SetPerformer(performerID);
    // The duration is settled before the active buff is looked up, because a refresh passes these
    // settings on and must carry the shortened time too.
    SetFullDuration(*added, *unit);

    Ref<BattleBuff> active = unit->GetActiveBuff(buffID);
    // Buffs of one id don't stack: the active one is refreshed with the new settings, and the
    // object created above is dropped.
    if (active)
        active->Refresh(added->Settings());
    else
    {
        // Only a buff that begins is recorded, so a refresh by another player leaves it under the
        // performer who started it.
        if (unit->IsMine())
            m_buffsOnMe[performerID].push_back(buffID);
        added->Begin(*unit, fake);
        unit->AddActiveBuff(added);
    }

    Ref<BattleBuff> buff = active ? active : added;
    // HasFakeBuff asks only whether one of the kind exists, so a second isn't listed. A fake call
    // that refreshes an active buff lists that buff, even if it began as a real one.
    if (fake && !HasFakeBuff(*unit, buff->Type(), buff->IsNegative()))
        m_fakeBuffs.push_back(buff);
    // The first flag means started, the second that an active buff was refreshed. Receivers that
    // pick a bool by type get the first, so the order matters.
    Event(Message::DeBuff, {buff, true, bool(active)});
    return true;
}

void BuffDispatcher::RemoveBuff(IBuffController& unit, int buffId)
{
    // An id that isn't active is ignored, which lets nested and repeated removals end here.
    Ref<BattleBuff> buff = unit.GetActiveBuff(buffId);
    if (!buff)
        return;
    // Unlisted first: ending a buff can kill the vehicle, which removes all its buffs.
    unit.RemoveActiveBuff(buff);
    // Fake buffs of one kind share a single entry, which may be another object, so it is erased by
    // kind. A real buff is in the list only if a fake call refreshed it, and is erased by
    // identity.
    if (buff->IsFake())
        std::erase_if(m_fakeBuffs, IsOfKind(unit, buff->Type(), buff->IsNegative()));
    else
        std::erase(m_fakeBuffs, buff);
    buff->End();
    if (!buff->IsFake() && !IsTimed(*buff))
        return;

    // Expire gets here from the buff's own routine once its time is up; an early removal gets here
    // while that routine is still waiting.
    StopRoutine(buff->ActionRoutine());
    if (buff->Notification() && IsUnitResponsibleFor(*buff))
        Dispatcher::Send(
            EventId::StopBuff, EventInfo_U({unit.OwnerID(), buffId}), EventTargetType::ToOthers, unit.OwnerID());
    Event(Message::DeBuff, {buff, false});
}

/// Returns whether this client tells the others that the buff has stopped. A local one runs on a single client, and the
/// others show it until that client tells them, whoever performed it. Any other ends everywhere by itself; the client
/// of its performer, or the master for a bot, tells of an early end.
bool BuffDispatcher::IsUnitResponsibleFor(const BattleBuff& buff) const
{
    if (buff.Buff().IsLocal())
        return !buff.IsFake();
    if (buff.PerformerID() == m_rooms->Me().actor)
        return true;
    Ref<PlayerController> performer = m_playerListController->GetPlayerController(buff.PerformerID());
    return performer && performer->PlayerInfo() && performer->PlayerInfo()->IsBot() && m_rooms->IsMaster();
}

void BuffDispatcher::StopBuffsByVehicle(Ref<IBuffController> unit)
{
    if (!unit)
        return m_logger->Error("StopBuffsByVehicle: Can't stop buffs, unit is null!");
    // The loop needs a copy, because RemoveBuff changes the unit's own list. If ending one buff
    // removes others, their ids are no longer found and their turns do nothing.
    std::vector<Ref<BattleBuff>> buffs = unit->ActiveBuffs();
    for (auto buff = buffs.rbegin(); buff != buffs.rend(); ++buff)
        RemoveBuff(*unit, (*buff)->ID());
}

void BuffDispatcher::StopAllBuffs()
{
    for (const Ref<IUnitBehaviour>& unit : m_battleController->Units().Values())
        if (unit)
            StopBuffsByVehicle(unit->BuffController());
}

void BuffDispatcher::RemoveBuffsOfPlayer(int playerId)
{
    // The two passes below clear what another player has left behind: the buffs recorded on my
    // unit, then the listed fake ones on any unit. My own id is skipped.
    if (playerId == m_playerListController->MyPlayerID())
        return;
    if (Ref<IUnitBehaviour> mine = m_battleController->CurrentUnit())
        for (int buffId : m_buffsOnMe.Get(playerId))
            RemoveBuff(*mine->BuffController(), buffId);
    // This is a copy because RemoveBuff erases from m_fakeBuffs during the loop. An earlier
    // removal may also have ended a later buff in the copy, hence the check of its controller.
    for (const Ref<BattleBuff>& buff : std::vector(m_fakeBuffs))
        if (buff->PerformerID() == playerId && buff->CurrentController())
            RemoveBuff(*buff->CurrentController(), buff->ID());
}

// Queries

bool BuffDispatcher::HasFakeBuff(IBuffController& unit, Setting buffType, bool isNegative) const
{
    return std::ranges::any_of(m_fakeBuffs, IsOfKind(unit, buffType, isNegative));
}

std::vector<Ref<BattleBuff>> BuffDispatcher::GetActiveBattleBuffsByVehile(int unitID) const
{
    if (Ref<IUnitBehaviour> unit = m_battleController->GetUnitByPlayerID(unitID))
        return unit->ActiveBuffs();
    m_logger->Error("GetActiveBuffsByVehile: Не найдена техника с ID {0} в BattleControllerе!", unitID);
    return {};
}

std::vector<Ref<UnitsDB::IBuff>> BuffDispatcher::GetActiveBuffsByVehile(int unitID) const
{
    Ref<IUnitBehaviour> unit = m_battleController->GetUnitByPlayerID(unitID);
    if (!unit)
    {
        m_logger->Warning("GetActiveBuffsTypesByVehile: Vehicle is NULL! id: {0}", unitID);
        return {};
    }
    std::vector<Ref<UnitsDB::IBuff>> entries;
    for (const Ref<BattleBuff>& buff : unit->ActiveBuffs())
        entries.push_back(buff->Buff());
    return entries;
}

// How buffs act over time

Run BuffDispatcher::StartBuff(BattleBuff& buff)
{
    // A permanent buff applies at once and needs no routine, so its Run is empty. A kind that
    // isn't listed here neither applies nor runs.
    switch (buff.Buff().ImpactType())
    {
    case ImpactType::Permanent:
        buff.Apply(false);
        return {};
    case ImpactType::Timer:
        return RunRoutine(TimerRoutine(buff));
    case ImpactType::Periodic:
        return RunRoutine(PeriodicRoutine(buff));
    case ImpactType::Delayer:
        return RunRoutine(DelayRoutine(buff));
    default:
        return {};
    }
}

/// Counts down the buff's own Duration, so a refresh restarts the timer. A late frame doesn't put the next second off.
Routine BuffDispatcher::TimerRoutine(Ref<BattleBuff> buff)
{
    Ref<IUnitBehaviour> performer = buff->PerformerUnit();
    Ref<Clamper> countdown = buff->Settings()[Setting::Duration];
    countdown->Refresh();
    buff->Apply(false);
    // The due times are fixed at the start. A Duration of 3 begun at time 10 waits until 11, 12
    // and 13; if a frame comes late at 11.2, the next wait is 0.8. The countdown drops before each
    // wait, and the condition is read after it, so a refresh during the last second still prolongs
    // the buff.
    for (double due = engine::Time().Time() + 1; !HasFallen(performer) && !countdown->Minimum(); ++due)
    {
        *countdown -= 1;
        co_await Seconds(due - engine::Time().Time());
    }
    co_await Expire(buff);
}

/// Applies the buff in each second that begins within its Duration, however few frames there are. A refresh doesn't
/// extend it.
Routine BuffDispatcher::PeriodicRoutine(Ref<BattleBuff> buff)
{
    Ref<IUnitBehaviour> performer = buff->PerformerUnit();
    // The number is copied, not the Clamper, so later changes to Duration don't reach this
    // routine.
    const float duration = buff->Settings()[Setting::Duration]->Current();
    const double start = engine::Time().Time();
    buff->Apply(false);
    if (duration == endlessDuration)
        co_return;   // it stays until it is removed

    // The application above is portion 0. With a Duration of 3, two more follow once over 1 and
    // over 2 seconds have passed, and the fourth never comes, because 3 is not below min(elapsed,
    // 3). If a single late frame arrives at 2.5, both are applied in it.
    int portions = 1;
    // Asked before each application as well, so that catching up stops as soon as the buff has
    // lost its unit or the performer has fallen.
    const auto goesOn = [&] { return buff->CurrentController() && !HasFallen(performer); };
    for (double elapsed = 0; elapsed < duration && goesOn();)
    {
        co_await Seconds(PERIODIC_TIMER_CHECK_INTERVAL);
        elapsed = engine::Time().Time() - start;
        for (; portions < std::min<double>(elapsed, duration) && goesOn(); ++portions)
            buff->Apply(false);
    }
    co_await Expire(buff);
}

// Waits out the Duration frame by frame, applies the buff once and lets it expire. Unlike the
// other two routines, it doesn't watch the performer, so the buff still acts after the performer
// has fallen.
Routine BuffDispatcher::DelayRoutine(Ref<BattleBuff> buff)
{
    Ref<Clamper> countdown = buff->Settings()[Setting::Duration];
    countdown->Refresh();
    while (!countdown->Minimum())
    {
        *countdown -= engine::Time().FrameTime();
        co_await NextFrame();
    }
    // The buff may have lost its unit during the wait, and then there is nothing to apply it to.
    if (buff->CurrentController())
        buff->Apply(false);
    co_await Expire(buff);
}

/// A buff can run out inside AddBuff, before the vehicle lists it. It is then removed a frame later.
Routine BuffDispatcher::Expire(Ref<BattleBuff> buff)
{
    Ref<IBuffController> unit = buff->CurrentController();
    if (unit && !unit->GetActiveBuff(buff->ID()))
        co_await NextFrame();
    // After the extra frame the unit may be gone, or another buff with the same id may be listed.
    // Comparing the objects keeps this routine from removing that newer buff.
    if (unit && unit->GetActiveBuff(buff->ID()) == buff)
        RemoveBuff(*unit, buff->ID());
}
}
