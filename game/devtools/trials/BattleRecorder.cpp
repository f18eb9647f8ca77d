/*
 * Fills the figures of a battle from three sources: dispatcher events, messages to subscribers,
 * and a poll in StepLate. AddToScene makes the recorder and installs the measured bots, which
 * write into the same figures. The battle start event opens the measurement and attaches the
 * thinking meter; from then on StepLate closes one meter frame at a time and regularly has
 * SampleCars pass the surroundings of each living car to its CarWatch. Finish adds the outcome
 * when the battle is about to end.
 */
#include "game/devtools/trials/BattleRecorder.h"

#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IBonusPointsContainer.h"
#include "game/interfaces/battle/IBonusSpawnPoint.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/MapBonusType.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/ShellType.h"
#include "game/vehicles/shells/ShellHitDispatcher.h"

using namespace engine;

namespace KV::Trials
{
BattleRecorder& BattleRecorder::AddToScene(MeasuredBots::KindsByTeam kinds)
{
    BattleRecorder& recorder = MakeObject("BattleRecorder").Add<BattleRecorder>();
    // The bots' object keeps a reference to m_figures, not a copy, so their path queries are
    // counted straight into the recorder's figures.
    recorder.m_bots = New<MeasuredBots>(recorder.m_figures, kinds);
    recorder.m_bots->Install(Services::Active());
    return recorder;
}

void BattleRecorder::StepCreate()
{
    // OnUnitKilled depends on being called before the victim is marked as destroyed, because it
    // ignores a victim that already is.
    constexpr int beforeTheGame = 0;
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&BattleRecorder::OnBattleStart>(this), beforeTheGame);
    Dispatcher::Subscribe(EventId::ShellHit, Bind<&BattleRecorder::OnShellHit>(this), beforeTheGame);
    Dispatcher::Subscribe(EventId::UnitKilled, Bind<&BattleRecorder::OnUnitKilled>(this), beforeTheGame);
    Dispatcher::Subscribe(EventId::CollectBonus, Bind<&BattleRecorder::OnCollectBonus>(this), beforeTheGame);
    ShellHitDispatcher::HitDealt->Add(Bind<&BattleRecorder::OnHitDealt>(this));
    m_gameController->AddSubscriber(*this);
    m_coolDowns->AddSubscriber(*this);
    // This injection is optional, so the pointer may be null.
    if (m_baseDispatcher)
        m_baseDispatcher->AddSubscriber(*this);
    m_bases = FindAll<IBaseIndicator>(Inactive::Skip);
}

// The scopes reach the meter through a static member, which would otherwise keep it in use after
// the recorder is gone.
void BattleRecorder::StepDestroy() { ThinkingScope::Meter->reset(); }

void BattleRecorder::OnBattleStart(EventId id, const EventInfo& info)
{
    m_isRunning = true;
    ThinkingScope::Meter = m_meter;
    // The baseline for battleCpu, so that loading and waiting before the start don't count.
    m_cpuAtStart = ThreadCpuTime();
}

void BattleRecorder::StepLate()
{
    // Once the battle has ended this stays false until another start event, so nothing is added to
    // the figures here after the end.
    m_isRunning &= !m_mainData->BattleEnded();
    if (!m_isRunning)
        return;
    // One entry per measured frame. AddRun compares runs by this index, so no frame may be skipped
    // or entered twice.
    m_figures.thinking.push_back(m_meter->EndFrame());
    m_figures.thinkingCpu += m_figures.thinking.back().cpu;
    m_figures.duration += Time().FrameTime();
    // m_nextSample holds the time of the latest sample, and the next is due one interval later.
    // The millisecond of tolerance absorbs rounding in the summed frame times: a sum of 0.1999 s
    // still counts as 0.2 s instead of waiting for another frame.
    if (m_figures.duration >= m_nextSample + CarWatch::sampleInterval - 0.001f)
    {
        m_nextSample = m_figures.duration;
        m_figures.battleCpu = ThreadCpuTime() - m_cpuAtStart;
        SampleCars();
    }
}

void BattleRecorder::SampleCars()
{
    constexpr float reachOfArm = 10, fightDistance = 30, touchDistance = 5.5f;

    for (const auto& [playerId, car] : m_battleController->Units())
    {
        if (!car || car->IsDestroyed())
            continue;
        Ref<CarWatch>& watch = m_cars[playerId];
        // A player who gets a new car gets a new watch, so that age, stuck case and orbit start
        // afresh. The constructor notes the starting position, hence the first sample follows one
        // interval later.
        if (!watch || !watch->Watches(car))
        {
            watch = New<CarWatch>(*car, car->IsBot() ? m_figures : m_playerFigures);
            continue;
        }
        Vec3 position = car->Position();
        // Makes a predicate that works for bases and cars alike, since both have a Position.
        auto isWithin = [&](float distance) {
            return [=](const auto& other) { return Distance(other->Position(), position) < distance; };
        };
        auto countCars = [&](int team, float distance) {
            int count = 0;
            for (const auto& [otherId, other] : m_battleController->Units())
                count += other && !other->IsDestroyed() && other->Team() == team && isWithin(distance)(other);
            return count;
        };
        // Teams are 0 and 1, so 1 minus the own team is the enemy. The two counts for touching
        // include the car itself at distance zero, so it takes a total of 2 to mean that another
        // car is there.
        watch->Sample({.isAtBase = std::ranges::any_of(m_bases, isWithin(reachOfArm)),
            .isNearEnemy = countCars(1 - car->Team(), fightDistance) > 0,
            .touchesCar = countCars(0, touchDistance) + countCars(1, touchDistance) > 1});
    }
}

void BattleRecorder::OnShellHit(EventId id, const EventInfo& info)
{
    const auto& hit = info.As<EventInfo_IIIIV>();
    int damage = hit.int2, attackerId = hit.int3;
    Ref<IUnitBehaviour> attacker = m_battleController->Units().Get(attackerId);
    // Damage that a car does to itself is left out, as are hits without damage.
    if (!m_isRunning || !attacker || attackerId == hit.int1 || damage <= 0)
        return;
    // Keeps the time of the first hit; later ones find the value already set.
    m_figures.firstHit = m_figures.firstHit.value_or(m_figures.duration);
    (attacker->IsBot() ? m_figures.botDamage : m_figures.playerDamage) += damage;
}

void BattleRecorder::OnHitDealt(int attackerId, ShellType type)
{
    if (!m_isRunning || type == ShellType::Buff)   // ramming
        return;
    // Hits are split between the two sets of figures, whereas damage goes to two members of
    // m_figures. The set counts a bot once, however often it hits.
    bool isBot = IBotDispatcher::IsBotId(attackerId);
    ++(isBot ? m_figures : m_playerFigures).hits;
    if (isBot)
        m_botsWithHits.insert(attackerId);
}

void BattleRecorder::OnUnitKilled(EventId id, const EventInfo& info)
{
    const auto& kill = info.As<EventInfo_II>();
    Ref<IUnitBehaviour> victim = m_battleController->Units().Get(kill.int1);
    // A kill with the same id on both sides has no attacker, so it is never credited to the
    // player.
    Ref<IUnitBehaviour> attacker = kill.int2 == kill.int1 ? nullptr : m_battleController->Units().Get(kill.int2);
    if (!m_isRunning || !victim || victim->IsDestroyed())
        return;
    Ref<Clamper> health = victim->Settings()[Setting::HP];
    ++m_figures.kills;
    m_figures.victimsHealth += int(health->Max());
    m_figures.playerKills += attacker && !attacker->IsBot();
    // A car that is its own killer and still has health left was not shot down, which is how a
    // death at the edge is told apart.
    m_figures.edgeDeaths += kill.int1 == kill.int2 && health->Current() > 0;
    if (Ref<CarWatch> watch = m_cars.Get(kill.int1); watch && victim->IsBot())
        m_figures.lives.push_back(watch->Age());
}

void BattleRecorder::OnCollectBonus(EventId id, const EventInfo& info)
{
    const auto& pickUp = info.As<EventInfo_II>();
    // The event names only the point and the player, so the kind of bonus is read from the point
    // itself.
    for (const Ref<Dustline::IBonusSpawnPoint>& point : m_bonusPoints->GetAllPointsForBots())
        if (point->SpawnPointIdOnMap() == pickUp.int1 && IBotDispatcher::IsBotId(pickUp.int2))
            ++m_figures.bonusesTaken[NameOf(point->CurrentMapBonusType())];
}

void BattleRecorder::Reaction(Message message, Params& parameters)
{
    // A capture value of 1 doesn't count as a beginning, and the flag stays set once it is. For
    // consumables, the player id is picked by name and the consumable's id by its type.
    if (message == Message::CaptureBase)
        m_figures.captureBegun |= PickByValue<float>(parameters) < 1;
    else if (message == Message::CapturedBase)
        m_figures.captureFinished = true;
    else if (message == Message::ConsumableCoolDownStatusChanged && PickByValue<bool>(parameters) &&
        IBotDispatcher::IsBotId(PickByName<Message::ConsumableCoolDownStatusChanged, int>(parameters, "playerId")))
        ++m_figures.consumablesUsed[PickByValue<int>(parameters)];
    else if (message == Message::PrepareToEndBattle)
        Finish(PickByValue<BattleResult>(parameters));
}

void BattleRecorder::Finish(BattleResult result)
{
    int ownTeam = m_mainData->PlayerListInfo().MyTeam();
    // If the own team is 1, a defeat makes team 0 the winner. Any result other than victory or
    // defeat gives -1.
    m_figures.winner = result == BattleResult::Victory ? ownTeam : result == BattleResult::Defeat ? 1 - ownTeam : -1;
    // The cars are keyed by player, so a bot that had several cars counts once.
    m_figures.bots = int(std::ranges::count_if(m_cars.Keys(), IBotDispatcher::IsBotId));
    m_figures.botsWithHits = int(m_botsWithHits.size());
    m_figures.playerTime = m_playerFigures.livingTime;
    m_figures.ranOutOfTime = m_battleController->TimeRemaining() == 0;
    m_figures.hasEnded = true;
}
}
