#pragma once

#include "engine/rooms/IStateSource.h"
#include "engine/scene/Component.h"

#include <deque>

namespace engine
{
/// Returns whether physics can work with a pose that another client has sent. Huge numbers would overflow there, and a
/// rotation may have no length.
bool IsPlausiblePose(Vec3 position, Rotation turn);

class SharedView;

/// Replicates an object's pose. Other clients show it a little late, so that they can interpolate between two states.
class TransformSync final : public Component, public virtual IStateSource
{
public:
    /// Discards the buffered states, for example after a change of owner.
    void Clear() { m_poses.clear(); }

    void WriteState(ValueList& out) override;
    void ReadState(const ValueList& in) override;
    void StepPhysics() override;
    void StepFrame() override;

private:
    struct Pose
    {
        double time;
        Vec3 position;
        Rotation turn;
    };
    bool IsCopy() const;
    double ShownTime() const;
    void ShowAt(double time);
    Pose At(double time) const;

    std::deque<Pose> m_poses;   // by time
    double m_stepTime = 0;   // of the pose in the last physics step
};
}
