/*
 * Moves a bot during an attack: straight to the approach point, stopping to shoot, or circling the
 * target. The two vehicle tactics share one flow, in which NewTarget stores the pair and calls
 * Begin, and Update calls Step while both still exist. Bot() dereferences its weak link without a
 * test, so Begin, Step and their helpers rely on those two callers.
 */
#include "game/bots/tactics/AttackTactics.h"

#include "engine/base/Clock.h"
#include "engine/base/maths/Random.h"
#include "engine/scene/World.h"
#include "game/bots/ai/BotAI.h"
#include "game/bots/obstacles/VectorHelp2D3D.h"
#include "game/interfaces/bots/IBotSettings.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/bots/navigation/IBotMovable.h"
#include "game/interfaces/bots/navigation/ICheckerNavMesh.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
void ForeheadAttack::SetBot(BotAI& bot) { m_bot = Weak<BotAI>(bot); }

uint8_t ForeheadAttack::Chance() const { return m_settings->ChanceForeheadAttack(); }

void ForeheadAttack::NewTarget(Ref<ITarget> target)
{
    // The exchange stores the new target and compares the old one, so a repeated target gives no
    // second move order. A null target stops at the first test and leaves the stored one in place.
    // SetBot must have been called before.
    if (target && std::exchange(m_target, target) != target)
        m_bot.Lock()->MoveTo(target->ApproachPoint(), false);
}

void VehicleAttack::NewTarget(Ref<ITarget> target)
{
    throw std::logic_error("not implemented: this tactic needs a bot and a vehicle");
}

void VehicleAttack::NewTarget(BotAI& bot, IUnitBehaviour& target)
{
    // Without this test a caller that repeats the pair would restart the tactic through Begin each
    // time.
    if (m_bot.Lock() == Ref<BotAI>(bot) && m_target == Ref<IUnitBehaviour>(target))
        return;
    m_bot = Weak<BotAI>(bot);
    m_target = target;
    Begin();
}

void VehicleAttack::Update()
{
    if (m_bot && m_target)
        Step();
}

// Both halves are needed, since the gun may be aimed at something other than this target.
bool VehicleAttack::IsTargetAimed() const { return Bot().TargetAimed() && Bot().AimPoint().Target() == m_target; }

void VehicleAttack::Chase() { Bot().MoveTo(m_target.As<Navigation::IMovable>(), false); }

uint8_t AttackFromTheSpot::Chance() const { return m_settings->ChanceAttackFromTheSpot(); }

void AttackFromTheSpot::Begin()
{
    m_wasTargetVisible = IsTargetAimed();
    if (m_wasTargetVisible)
        Bot().StopMove();
    else
        Chase();
}

void AttackFromTheSpot::Step()
{
    // Begin runs again when the gun is on the target, when it was at the last Begin, or when the
    // chase has ended. If the gun loses the target, one Begin starts the chase and clears the
    // flag, and the following steps leave that move alone.
    if (IsTargetAimed() || m_wasTargetVisible || Bot().EndedMove())
        Begin();
}

uint8_t NearbyAttack::Chance() const { return m_settings->ChanceNearbyAttack(); }

void NearbyAttack::Begin()
{
    m_counterAttackAhead = 0;
    m_isNearbyAttack = true;
    NewAttack();
}

void NearbyAttack::Step()
{
    if (m_isNearbyAttack)
    {
        bool isVisible = IsTargetAimed();
        // Only a change from aimed to not aimed ends the circling; a bot that has not aimed yet
        // goes on. The new mode takes effect at the next NewAttack.
        m_isNearbyAttack = isVisible || !m_wasTargetVisible;
        m_wasTargetVisible = isVisible;
    }
    m_timeUpdateWait -= Time().FrameTime();
    if (m_timeUpdateWait < 0 || Bot().EndedMove())
        NewAttack();
}

void NearbyAttack::NewAttack()
{
    constexpr int numberAttackNearby = 4;   // this plan circles the target again
    // The counter runs only while chasing: it reaches 1, 2 and 3 for three chases, and at 4 it is
    // reset and the same call circles again.
    if (!m_isNearbyAttack && ++m_counterAttackAhead == numberAttackNearby)
    {
        m_counterAttackAhead = 0;
        m_isNearbyAttack = true;
    }
    if (m_isNearbyAttack)
        Bot().MoveTo(PointNearTarget(), false);
    else
        Chase();
    m_timeUpdateWait = ReplanInterval();
}

Vec3 NearbyAttack::PointNearTarget() const
{
    constexpr float radius = 50;
    constexpr int attempts = 10;
    for (int i = 0; i < attempts; ++i)
    {
        Vec3 point = m_target->Position() + Navigation::VectorHelp2D3D::From2DTo3D(Random::Global().InDisc()) * radius;
        // The point must be on the navmesh for this bot's area mask. After ten misses the target's
        // own position is used.
        if (m_checkerNavMesh->Check(point, Bot().UnitAsBot()->AreaMask()))
            return point;
    }
    return m_target->Position();
}

float NearbyAttack::ReplanInterval() const
{
    constexpr float sqrRadiusFrequentUpdate = 21 * 21;
    constexpr float timeFrequentUpdate = 3;
    constexpr float timeInfrequentUpdate = 15;
    bool isNear = SqrLength(m_target->Position() - Bot().Position()) < sqrRadiusFrequentUpdate;
    // Plans are short only for a close chase: at distance 20, 400 < 441 gives 3, while at 21 or
    // when circling it is 15.
    return isNear && !m_isNearbyAttack ? timeFrequentUpdate : timeInfrequentUpdate;
}
}
