#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Curve.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace engine
{
class FieldList;
class SceneObject;

/// A keyframe of a child. Properties that it leaves out are not changed.
struct MotionKey
{
    float At = 0;   // seconds
    std::optional<Vec3> Position, Rotation, Scale;   // as in templates
    std::optional<bool> Active;

    void Fields(FieldList& fields);
};

/// What a clip calls while it plays.
struct MotionEvent
{
    float At = 0;
    std::string Call;   // "Component.Operation" of the player's object
    int Value = 0;

    void Fields(FieldList& fields);
};

/// The keyframes of one child.
class MotionTrack
{
public:
    MotionTrack(SceneObject& child, const std::vector<MotionKey>& keys);

    /// Moves the child to its pose at this time, or by `share` of the way there.
    void Apply(float time, float share) const;

private:
    using Way = std::array<Curve, 3>;   // one for each axis

    static Way WayOf(const std::vector<MotionKey>& keys, std::optional<Vec3> MotionKey::*part);

    Ref<SceneObject> m_child;
    Way m_position, m_rotation, m_scale;
    std::vector<std::pair<float, bool>> m_active;
};

/// A keyframe animation clip.
struct MotionClip
{
    static constexpr const char* KeyField = "name";

    std::string Name;
    float Length = 0;   // seconds; 0: until its last key or event
    bool Loop = false;
    OrderedMap<std::string, std::vector<MotionKey>> Moves;   // by the child's path; "." is the player's object itself
    OrderedMap<std::string, Curve> Numbers;   // values over time, by the operation that sets them, named as in events
    std::vector<MotionEvent> Events;   // in their order once it is ready

    void Fields(FieldList& fields);

    /// Resolves the clip's targets and operations. `place` names it in error messages.
    void MakeReady(SceneObject& object, const std::string& place);
    /// Moves the children by `share` of the way to their poses at this time, and sets the numbers.
    void Apply(float time, float share) const;

    std::vector<MotionTrack> Tracks;
    std::vector<std::function<void(float time)>> Setters;   // of the numbers
    std::vector<std::function<void()>> Calls;   // of the events
};
}
