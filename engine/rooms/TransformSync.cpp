#include "engine/rooms/TransformSync.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace engine
{
ENGINE_CLASS(TransformSync)

namespace
{
constexpr double delay = 0.16;   // interpolation delay, in seconds
constexpr double longestGuess = 0.5;   // longest extrapolation, in seconds
constexpr float farthestGuess = 4;
constexpr double shortestStep = 0.01;   // between two poses, in seconds: a speed is computed from them
constexpr size_t mostPoses = 20;
}

bool IsPlausiblePose(Vec3 position, Rotation turn)
{
    constexpr float worldRadius = 100'000;
    return Length(position) < worldRadius && std::abs(Dot(turn, turn) - 1) < 0.1f;
}

void TransformSync::WriteState(ValueList& out) { out = {Here().Position(), Here().Turn()}; }

void TransformSync::ReadState(const ValueList& in)
{
    double time = Here().Get<SharedView>()->StateTime();
    if (!Holds<Vec3>(in) || !Holds<Rotation>(in))
        return;
    if (!IsPlausiblePose(PickByValue<Vec3>(in), PickByValue<Rotation>(in)))
        return Log::Warning("dropped: an impossible pose", this);
    // Poses arrive in the order in which they were written, so the newest one counts whatever time the others claim.
    while (!m_poses.empty() && m_poses.back().time >= time - shortestStep)
        m_poses.pop_back();
    m_poses.push_back({time, PickByValue<Vec3>(in), PickByValue<Rotation>(in)});
    if (m_poses.size() > mostPoses)
        m_poses.pop_front();
}

/// Physics takes the speed of a copy from its move in one step. So a copy moves in each step, and not once in a frame
/// that may have many.
void TransformSync::StepPhysics()
{
    if (!IsCopy())
        return;
    const double now = ShownTime();
    m_stepTime = std::clamp(m_stepTime + Clock::FixedStep(), now - Time().RealFrameTime(), now);
    ShowAt(m_stepTime);
}

void TransformSync::StepFrame()
{
    if (IsCopy())
        ShowAt(ShownTime());
}

bool TransformSync::IsCopy() const
{
    Ref<SharedView> view = Here().Get<SharedView>();
    return !m_poses.empty() && view && !view->IsMine();
}

double TransformSync::ShownTime() const { return Here().Get<SharedView>()->RoomTime() - delay; }

void TransformSync::ShowAt(double time)
{
    Pose pose = At(time);
    Here().SetPose(pose.position, pose.turn);
}

TransformSync::Pose TransformSync::At(double time) const
{
    auto next = std::ranges::upper_bound(m_poses, time, {}, &Pose::time);
    if (next == m_poses.begin())
        return *next;
    const Pose& last = *std::prev(next);
    if (next != m_poses.end())
    {
        float share = float((time - last.time) / (next->time - last.time));
        return {time, Lerp(last.position, next->position, share), Lerp(last.turn, next->turn, share)};
    }
    if (m_poses.size() < 2)
        return last;
    const Pose& before = m_poses[m_poses.size() - 2];
    Vec3 speed = (last.position - before.position) / float(last.time - before.time);
    Vec3 way = Limited(speed * float(std::min(time - last.time, longestGuess)), farthestGuess);
    return {time, last.position + way, last.turn};
}
}
