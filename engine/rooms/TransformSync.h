#pragma once

#include "engine/rooms/IStateSource.h"
#include "engine/scene/Component.h"

#include <deque>

namespace engine
{
/// For poses from other clients: finite numbers can still overflow in the physics, and a rotation may have no length.
bool IsPlausiblePose(Vec3 position, Rotation turn);

class SharedView;

/// Shows an object on the other clients where its owner has it: a little late, so that there are two states to move
/// between.
class TransformSync final : public Component, public virtual IStateSource
{
public:
    /// Forgets the states that wait, for example after a change of the owner.
    void Clear() { m_poses.clear(); }

    void WriteState(ValueList& out) override;
    void ReadState(const ValueList& in) override;
    void StepFrame() override;

private:
    struct Pose
    {
        double time;
        Vec3 position;
        Rotation turn;
    };
    Pose At(double time) const;

    std::deque<Pose> m_poses;   // by time
};
}
