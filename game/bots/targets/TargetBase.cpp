/*
 * Computes where a bot drives to push at a team base: a run-up point on one side of the push point
 * and a destination on the other. A prototype is copied for a bot, and Init then ties the copy to
 * that bot. A copy for defence also listens to the base's progress and raises its destroyed event
 * when the defence is over.
 */
#include "game/interfaces/bots/TargetBase.h"

#include "engine/base/Watched.h"
#include "engine/scene/SceneObject.h"
#include "game/bots/ai/BotAI.h"
#include "game/interfaces/battle/IBaseIndicator.h"

using namespace engine;

namespace Navigation
{
namespace
{
constexpr float SMALL_SHIFT = 0.8f;   // the destination lies this far beyond the push point
constexpr float BIG_SHIFT = 7;   // the run-up
constexpr float ADDITIONAL_SHIFT_STEP = 1.7f;   // between bots that push side by side
constexpr Vec3 brokenPoint{-INFINITY, -INFINITY, -INFINITY};
}

TargetBase::TargetBase(KV::IBaseIndicator& teamBase, Ref<SceneObject> pushPoint, bool wantPositiveProgress)
    : m_teamBase(teamBase),
      m_pushPoint(pushPoint),
      m_wantPositiveProgress(wantPositiveProgress)
{
}

// The bot and the progress subscription are not taken over, so a copy needs its own Init.
TargetBase::TargetBase(const TargetBase& other)
    : TargetBase(*other.m_teamBase, other.m_pushPoint, other.m_wantPositiveProgress)
{
    m_shiftMult = other.m_shiftMult;
}

void TargetBase::Init(KV::BotAI& botAi, bool isDefendable)
{
    SetBot(botAi);
    if (isDefendable)
        m_teamBase->ReactiveProgress().Changes().Add(Bind<&TargetBase::OnProgress>(this));
}

void TargetBase::SetBot(KV::BotAI& botAi) { m_botAi = Weak<KV::BotAI>(botAi); }

/// The defence is over when the base is untouched again.
void TargetBase::OnProgress(float progress)
{
    if (progress == 1)
        m_targetDestroyed();
}

Vec3 TargetBase::ShiftedPoint(float alongPush) const
{
    // The sign turns the push direction but not the side shift. With sign -1, a shift of 0.8 lies
    // 0.8 behind the push point, and a multiplier of 2 still moves it 3.4 to the right.
    float sign = m_teamBase->RotateClockwise() == m_wantPositiveProgress ? 1 : -1;
    return m_pushPoint->Position() + m_pushPoint->Forward() * (sign * alongPush) +
        m_pushPoint->Right() * (ADDITIONAL_SHIFT_STEP * float(m_shiftMult));
}

Vec3 TargetBase::DestinationPoint() const
{
    return m_teamBase && m_pushPoint ? ShiftedPoint(SMALL_SHIFT) : brokenPoint;
}

Vec3 TargetBase::ApproachPoint() const
{
    constexpr float nearBase = 10;
    constexpr float detour = 10;

    if (!m_teamBase || !m_pushPoint || !m_botAi)
        return brokenPoint;
    // The negative shift puts the run-up opposite the destination, so the bot crosses the push
    // point on its way over 7.8 units.
    Vec3 approach = ShiftedPoint(-BIG_SHIFT);
    Vec3 bot = m_botAi.Lock()->Position();
    Vec3 center = m_teamBase->Position();
    bool crossesArm =
        Distance(bot, center) < nearBase && LineSegmentsIntersection(bot, approach, center, m_pushPoint->Position());
    // When the straight way would cut the line from the centre to the push point, the bot first
    // steps aside from where it stands.
    return crossesArm ? bot + m_pushPoint->Right() * detour : approach;
}

bool TargetBase::LineSegmentsIntersection(Vec3 p1, Vec3 p2, Vec3 p3, Vec3 p4)
{
    auto cross = [](Vec3 a, Vec3 b) { return a.x * b.z - a.z * b.x; };
    float determinant = cross(p2 - p1, p4 - p3);
    // Parallel segments count as not crossing, even if they overlap, and this also avoids a
    // division by zero.
    if (determinant == 0)
        return false;
    // Works in x and z only. For (0,0)-(2,0) and (1,-1)-(1,1) the determinant is 4 and both
    // fractions are 2 / 4 = 0.5, so they cross. Touching at an end counts too.
    float alongFirst = cross(p3 - p1, p4 - p3) / determinant;
    float alongSecond = cross(p3 - p1, p2 - p1) / determinant;
    return alongFirst >= 0 && alongFirst <= 1 && alongSecond >= 0 && alongSecond <= 1;
}
}
