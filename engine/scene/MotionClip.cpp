/*
 * Turns keyframe data into something that can be applied at a given time. MakeReady resolves a
 * clip's paths against an object's tree and fills Tracks, Setters and Calls. Apply then runs the
 * first two, while ClipPlayer runs Calls by the same index as Events. MakeReady appends to those
 * lists, so it must run once per clip, before the clip plays.
 */
#include "engine/scene/MotionClip.h"

#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
void MotionKey::Fields(FieldList& fields)
{
    fields("at", At)("position", Position)("rotation", Rotation)("scale", Scale)("active", Active);
}

void MotionEvent::Fields(FieldList& fields) { fields("at", At)("call", Call)("value", Value); }

void MotionClip::Fields(FieldList& fields)
{
    fields("name", Name)("length", Length)("loop", Loop)("moves", Moves)("numbers", Numbers)("events", Events);
}

// Tracks

MotionTrack::MotionTrack(SceneObject& child, const std::vector<MotionKey>& keys)
    : m_child(child),
      m_position(WayOf(keys, &MotionKey::Position)),
      m_rotation(WayOf(keys, &MotionKey::Rotation)),
      m_scale(WayOf(keys, &MotionKey::Scale))
{
    for (const MotionKey& key : keys)
        if (key.Active)
            m_active.emplace_back(key.At, *key.Active);
}

MotionTrack::Way MotionTrack::WayOf(const std::vector<MotionKey>& keys, std::optional<Vec3> MotionKey::*part)
{
    std::array<std::vector<Curve::Key>, 3> axes;
    // A key without this part is left out, so one that only rotates doesn't pin the position.
    for (const MotionKey& key : keys)
        if (const std::optional<Vec3>& value = key.*part)
        {
            axes[0].push_back({key.At, value->x});
            axes[1].push_back({key.At, value->y});
            axes[2].push_back({key.At, value->z});
        }
    return {Curve(std::move(axes[0])), Curve(std::move(axes[1])), Curve(std::move(axes[2]))};
}

void MotionTrack::Apply(float time, float share) const
{
    if (!m_child)
        return;
    auto hasKeys = [](const Way& way) { return !way[0].Keys().empty(); };
    auto at = [&](const Way& way) { return Vec3{way[0].At(time), way[1].At(time), way[2].At(time)}; };
    // Each blend starts at the child's current pose, so no starting pose has to be stored. Parts
    // without keys are left to other code.
    if (hasKeys(m_position))
        m_child->SetLocalPosition(Lerp(m_child->LocalPosition(), at(m_position), share));
    if (hasKeys(m_rotation))
        m_child->SetLocalTurn(Lerp(m_child->LocalTurn(), Rotation::FromAngles(at(m_rotation)), share));
    if (hasKeys(m_scale))
        m_child->SetLocalScale(Lerp(m_child->LocalScale(), at(m_scale), share));
    // The last listed key at or before the time wins: with false at 0 and true at 0.5, a time of
    // 0.7 gives true. Before the first key nothing changes.
    auto switched = std::find_if(m_active.rbegin(), m_active.rend(), [&](auto key) { return key.first <= time; });
    if (switched != m_active.rend())
        m_child->SetActive(switched->second);
}

// Preparation

namespace
{
/// Finds "Component.Operation". The result does nothing once the component is gone.
Operation FindOperation(SceneObject& object, const std::string& path)
{
    // "Door.Open" gives 4 and the name "Open". Without a point the whole path is the class name,
    // and the second min keeps substr from throwing.
    size_t point = std::min(path.find('.'), path.size());
    std::string name = path.substr(std::min(point + 1, path.size()));
    Operation found;
    object.ForEachPart([&](Component& part) {
        if (found || Class::Of(typeid(part)).Name() != path.substr(0, point))
            return;
        if (Operation operation = FieldList::FindOperation(part, name))
            found = [owner = Ref<Component>(part), operation](const ValueList& arguments) {
                if (owner)
                    operation(arguments);
            };
    });
    return found;
}
}

void MotionClip::MakeReady(SceneObject& object, const std::string& place)
{
    float end = 0;
    auto find = [&](const std::string& path) -> Operation {
        if (Operation operation = FindOperation(object, path))
            return operation;
        Log::Error(place + ": there is no operation " + path + " that " + Name + " could call");
        // A function that does nothing keeps Calls as long as Events and lets the rest of the clip
        // play.
        return [](const ValueList&) {};
    };

    for (const auto& [path, keys] : Moves)
    {
        if (Ref<SceneObject> child = path == "." ? Ref<SceneObject>(object) : object.Find(path))
            Tracks.emplace_back(*child, keys);
        else
            Log::Error(place + ": there is no " + path + " that " + Name + " could move");
        for (const MotionKey& key : keys)
            end = std::max(end, key.At);
    }

    for (const auto& [path, numbers] : Numbers)
    {
        Setters.push_back([operation = find(path), numbers](float time) { operation({Value(numbers.At(time))}); });
        // Takes the last key for the latest, so the numbers must be in time order.
        if (!numbers.Keys().empty())
            end = std::max(end, numbers.Keys().back().at);
    }

    // Sorted before Calls is built, because both share an index; stable, so that events at the
    // same time keep their order.
    std::ranges::stable_sort(Events, {}, &MotionEvent::At);
    for (const MotionEvent& event : Events)
    {
        Calls.push_back([operation = find(event.Call), value = event.Value] { operation({Value(value)}); });
        end = std::max(end, event.At);
    }
    // Without a length of its own the clip lasts until its latest key or event: keys up to 0.8 and
    // an event at 1.2 give 1.2.
    if (Length <= 0)
        Length = end;
}

void MotionClip::Apply(float time, float share) const
{
    for (const MotionTrack& track : Tracks)
        track.Apply(time, share);
    // Numbers ignore the share, so they take the clip's full values even during a blend.
    for (const auto& set : Setters)
        set(time);
}
}
