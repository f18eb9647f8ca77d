/*
 * Turns a view's animation set into running tweens. Play has CreateSequences drop the old
 * sequences, chain the start and result values in CalculateValues, and append tweens item by item
 * to one sequence per target name and type. The longest sequence carries the callback that tells
 * the view of the end. Values of all types travel as four-component vectors, so one kind of getter
 * and setter serves them all. Set makes two animation sets share one list of items, while the
 * sequences stay with the set that made them.
 */
#include "game/ui/framework/views/KELAnimation.h"

#include "engine/base/Format.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELTweenable.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
namespace
{
using Item = KELAnimation::Item;
using Type = KELAnimation::Type;

/// A property value that tweens can interpolate. The animation type decides which components are used.
struct Mix
{
    Vec4 v;
    Mix operator*(float f) const { return {{v.x * f, v.y * f, v.z * f, v.w * f}}; }
    Mix operator+(Mix o) const { return {{v.x + o.v.x, v.y + o.v.y, v.z + o.v.z, v.w + o.v.w}}; }
};

/// The getter and setter of an animated property.
struct Property
{
    // Both functions are empty when the target lacks the property. Callers test get before they
    // use either.
    std::function<Mix()> get;
    std::function<void(Mix)> set;
};

Property AlphaOf(IKELTweenable& target)
{
    // Asked of the object rather than of target.Group(), which isn't filled in for a target built
    // from a widget. A group takes precedence over the graphic's tint.
    Ref<OpacityGroup> group = target.Rect()->Here().Get<OpacityGroup>();
    Ref<Graphic> graphic = target.Graphic();
    if (group)
        return {[=] { return Mix{{group->Alpha()}}; }, [=](Mix m) { group->SetAlpha(m.v.x); }};
    // The tint is read anew at each write, so that changes of its red, green and blue by a
    // parallel Color track aren't lost.
    if (graphic)
        return {[=] { return Mix{{graphic->Tint().a}}; },
            [=](Mix m) { graphic->SetTint(KELTools::SetAlpha(graphic->Tint(), m.v.x)); }};
    return {};
}

/// Returns an empty property when the target lacks it: Color and Size exist only for widgets.
Property PropertyOf(IKELTweenable& target, Type type)
{
    // The lambdas below copy these Refs, because they go on running after this call and after the
    // short-lived target object.
    Ref<LayoutRect> rect = target.Rect();
    Ref<SceneObject> object = rect->Here();
    Ref<Graphic> graphic = target.Graphic();
    switch (type)
    {
    case Type::Alpha:
        return AlphaOf(target);
    // The setter writes z as well, which is why Goal has to fix the z of a scale.
    case Type::Scale:
        return {[=] { return Mix{Item::ParseV4(object->LocalScale())}; },
            [=](Mix m) { object->SetLocalScale(Item::ParseVector(m.v)); }};
    case Type::Move:
        return {[=] { return Mix{Item::ParseV4(rect->AnchoredPosition3())}; },
            [=](Mix m) { rect->SetAnchoredPosition3(Item::ParseVector(m.v)); }};
    case Type::Spin:
        return {[=] { return Mix{Item::ParseV4(object->LocalAngles())}; },
            [=](Mix m) { object->SetLocalAngles(Item::ParseVector(m.v)); }};
    case Type::Color:
        if (graphic)
            return {[=] { return Mix{Item::ParseV4(graphic->Tint())}; },
                [=](Mix m) { graphic->SetTint(Item::ParseColor(m.v)); }};
        return {};
    case Type::Size:
        if (graphic)
            return {[=] {
                        return Mix{{rect->SizeDelta().x, rect->SizeDelta().y}};
                    },
                [=](Mix m) { rect->SetSizeDelta(Item::ParseSize(m.v)); }};
        return {};
    }
    // Reached only with a value outside the enum.
    return {};
}

/// Returns the tween's target value. Components that the animation type doesn't change keep their value.
Vec4 Goal(const Item& item, Vec4 value, bool relative, Vec4 present)
{
    // An absolute scale ends with z at 1 whatever newValue says, and a relative one adds 0. A move
    // without useDepth holds its depth: with a present z of 5, an absolute goal gets z 5 and a
    // relative one 0.
    if (item.type == Type::Scale)
        value.z = relative ? 0 : 1;
    else if (item.type == Type::Move && !item.useDepth)
        value.z = relative ? 0 : present.z;
    return value;
}

/// Returns a random value between the start value and newValue. With rNegative its sign is random too; the components
/// of a relative scale, move or spin then have signs of their own.
Vec4 RandomValue(const Item& item)
{
    const bool isInSpace = item.type == Type::Scale || item.type == Type::Move || item.type == Type::Spin;
    const bool bothSigns = item.relative && item.rNegative && isInSpace;
    // From start 2 to goal 10, an absolute item gets 2 plus a random part of 8. A relative item's
    // value is an offset, so it draws from 0 and gets a random part of 10.
    auto draw = [&](float start, float goal) {
        float from = item.relative ? 0 : start;
        return from + KELTools::GetRandomF(goal - from, bothSigns);
    };
    // Indexed by the number of the type, so the order must match the enum. Size has 0 and uses
    // newValue undrawn, and a Move takes its z from newValue undrawn even with useDepth.
    const int counts[] = {1, 2, 2, 3, item.useDepth ? 4 : 3, 0};   // the number of random components, by type
    const int count = counts[int(item.type)];
    const Vec4& start = item.startValue;
    Vec4 value = item.newValue;
    if (count > 0)
        value.x = draw(start.x, value.x);
    if (count > 1)
        value.y = draw(start.y, value.y);
    if (count > 2)
        value.z = draw(start.z, value.z);
    // A colour whose alpha isn't random keeps the start alpha: an absolute value repeats it, a
    // relative one adds 0.
    if (item.type == Type::Color)
        value.w = count > 3 ? draw(start.w, value.w) : item.relative ? 0 : start.w;
    // One flip covers all components together, in absolute values too: a drawn (3, 7) can become
    // (-3, -7).
    if (item.rNegative && KELTools::_50x50())
        value = (Mix{value} * -1).v;
    return value;
}

/// A value in a file: up to four numbers, or a colour.
struct WrittenValue
{
    Vec4 value;
};

void ReadField(const FieldSource& from, WrittenValue& to)
{
    // Text is read as a colour, whose red, green, blue and alpha land in x, y, z and w. Anything
    // else is read as a vector.
    if (!from.json.IsText())
        return engine::ReadField(from, to.value);
    Colour colour;
    engine::ReadField(from, colour);
    to.value = Item::ParseV4(colour);
}

// A value that was read as colour text is written back as a vector, not as text.
Json WriteField(const WrittenValue& value) { return engine::WriteField(value.value); }
}

void KELAnimation::Item::Fields(FieldList& fields)
{
    fields("type", type)("target", target);
    // Passes through WrittenValue so that a file may give a colour as text. startValue, resValue
    // and IBDIndex aren't stored, because each play sets them.
    fields(
        "newValue", [this] { return WrittenValue{newValue}; }, [this](const WrittenValue& v) { newValue = v.value; });
    fields("ease", ease)("time", time)("delay", delay)("indexBasedDelay", indexBasedDelay)("loops", loops);
    fields("relative", relative)("random", random)("rNegative", rNegative)("randomTime", randomTime);
    fields("addTime", addTime)("useDepth", useDepth);
    fields("enabled", enabled)("bIndexBasedDelay", bIndexBasedDelay)("useAlpha", useAlpha);
}

Item KELAnimation::Item::Clone(const std::string& newTarget) const
{
    // The computed startValue and resValue come along too, until the next play overwrites them.
    Item clone = *this;
    if (!newTarget.empty())
        clone.target = newTarget;
    clone.useDepth = clone.useAlpha = false;
    clone.enabled = true;
    return clone;
}

bool KELAnimation::Item::CheckErrors(const KELView& view)
{
    // CalcTarget knows the whole view by one name only, so the other spellings are replaced in the
    // item itself.
    if (target.empty() || target == view.Here().Name)
        target = KELGUI::WholeViewAnimationTarget;
    return true;
}

std::string KELAnimation::Item::ToString() const
{
    return Format("TYPE={0} TARGET={1} V={2} T={3} D={4} L={5}", type, target, newValue, time, delay, loops);
}

KELAnimation::KELAnimation(KELView& view, KELAnimationEvent event) : m_evnt(event), m_view(view) {}

std::string KELAnimation::Owner() const { return m_view ? m_view->Here().Name : "null"; }

void KELAnimation::Fields(FieldList& fields)
{
    fields("evnt", m_evnt)("items", *m_items)("enabled", m_enabled)("cyclic", m_cyclic)("delay", m_delay)(
        "disableOnComplete", m_disableOnComplete)("killOnComplete", m_killOnComplete);
    fields("childrenAnimationInterval", m_childrenAnimationInterval);
}

// Playing

void KELAnimation::Play(float timeScale, int index)
{
    if (m_enabled)
        CreateSequences(index);
    else
        KELDebug::Warning(KELDebug::Source::Animation, *m_view, "{0} set is disabled", m_evnt);
    // With nothing to play, the view hears of the end before Play returns. This happens to a
    // disabled set and to one where no item finds its target.
    if (!m_enabled || m_sequences.empty())
        return CallBack();

    m_isPlaying = true;
    const Track* longest = &m_sequences[0];
    for (const Track& track : m_sequences)
    {
        // The sequence takes a speed, hence the reciprocal: a timeScale of 2 gives speed 0.5 and
        // doubles the times. It must not be 0.
        track.sequence.TimeScale(1 / timeScale);
        if (track.sequence.Duration() >= longest->sequence.Duration())
            longest = &track;
    }
    m_maxDuration = float(longest->sequence.Duration());
    // One sequence alone gets the callback, so the view hears of the end once. The lambda holds a
    // bare `this`, so the set must not be moved or destroyed while the sequence can still finish.
    longest->sequence.OnDone([this] { CallBack(); });
}

void KELAnimation::CallBack()
{
    // Cleared before the call, because the view may replay the set from within it, and Play then
    // sets the flag again.
    m_isPlaying = false;
    m_view->AnimationSetCallBack(*this);
}

void KELAnimation::CreateSequences(int index)
{
    // Must come first: TrackOf would otherwise find the old sequences and append the new tweens to
    // them.
    ClearSequences();
    // AddLegs needs the start values for the way back and for random values, so they are computed
    // before any tween is built.
    CalculateValues(index);
    const float factor = KELGUI::GlobalAnimationTime();
    for (const Item& item : *m_items)
    {
        Ref<IKELTweenable> target = CalcTarget(item);
        if (!target)
            continue;
        Sequence track = TrackOf(target->Name(), item.type);
        // A delay of 0.2, an indexBasedDelay of 0.1 and index 3 give 0.5 s before the global
        // factor. A negative sum counts as 0. On a shared track this pause follows the earlier
        // items' tweens.
        track.Pause(std::max(item.delay + item.indexBasedDelay * item.IBDIndex, 0.f) * factor);
        AddLegs(item, *target, track, factor);
    }
}

/// Appends one tween for each loop, alternately to the item's value and back to its start value.
void KELAnimation::AddLegs(const Item& item, IKELTweenable& target, const Sequence& track, float factor) const
{
    const int loops = std::max(item.loops, 1);
    const float time = item.randomTime ? item.addTime + KELTools::GetRandomF(item.time) : item.time;
    // The legs share the time: 1 s over 4 loops gives 0.25 s each, before the global factor. A
    // time of exactly 0 becomes 0.001 s, so that the tween has a length.
    const float duration = (time == 0 ? 0.001f : time) / loops * factor;
    const Property property = PropertyOf(target, item.type);
    if (!property.get)
    {
        // Color and Size on a target without a graphic are skipped silently; a missing Alpha is
        // reported. The item's delay is already on the track and stays there.
        if (item.type == Type::Alpha)
            KELDebug::Error(KELDebug::Source::Animation, "Error creating animation of type {0} at {1} {2}", item.type,
                m_view->FullName(), target.DebugName());
        return;
    }

    // Read while the tweens are built, before the track's earlier items have played. Goal uses it
    // for the depth of a move.
    const Vec4 present = property.get().v;
    const Vec4 value = item.random ? RandomValue(item) : item.newValue;
    const Mix there{Goal(item, value, item.relative, present)};
    // The way back is absolute even for a relative item, so it aims at startValue itself.
    const Mix back{Goal(item, item.startValue, false, present)};
    // With 3 loops, start 0 and value 10, the legs go to 10, 0 and 10. An odd count ends at the
    // value, an even one at the start.
    for (int leg = 0; leg < loops; ++leg)
    {
        const bool isBack = leg % 2 == 1;
        Tween tween = item.relative && !isBack ? Tween::By(property.get, property.set, there, duration)
                                               : Tween::To(property.get, property.set, isBack ? back : there, duration);
        track.Append(tween.Ease(item.ease));
    }
}

/// Computes each item's start and result values. An item starts from the result of the previous item for the same
/// property.
void KELAnimation::CalculateValues(int index)
{
    std::map<std::pair<std::string, Type>, Vec4> reached;
    for (Item& item : *m_items)
    {
        item.IBDIndex = index;
        // Must precede CalcTarget, which would look for a widget with an empty name or the view's
        // own.
        item.CheckErrors(*m_view);
        Ref<IKELTweenable> target = CalcTarget(item);
        if (!target)
            continue;
        Property property = PropertyOf(*target, item.type);
        if (!property.get)
            continue;
        // The first item for a key starts from the live value, later ones from the result before.
        // Two relative moves by 10 from x = 5 run from 5 to 15 and from 15 to 25.
        auto [place, isFirst] = reached.try_emplace({target->Name(), item.type});
        item.startValue = isFirst ? property.get().v : place->second;
        const Mix goal{Goal(item, item.newValue, item.relative, item.startValue)};
        place->second = item.resValue = item.relative ? (Mix{item.startValue} + goal).v : goal.v;
    }
}

Ref<IKELTweenable> KELAnimation::CalcTarget(const Item& item) const
{
    // This target has no graphic, so Color and Size items find no property on the whole view.
    if (item.target == KELGUI::WholeViewAnimationTarget)
        return New<KELTweenable>(m_view->Rect());
    if (Ref<KELWidget> widget = m_view->GetWidget(item.target))
        return New<KELTweenable>(widget->Widget());
    // The number is the item's distance from the first element, so the argument must be an element
    // of m_items, not a copy.
    KELDebug::Error(KELDebug::Source::Animation, "Animation item error at {0}; {1}; Line №{2}", m_view->FullName(),
        m_evnt, int(&item - m_items->data()));
    return {};
}

Sequence KELAnimation::TrackOf(const std::string& target, Type type)
{
    for (const Track& track : m_sequences)
        if (track.target == target && track.type == type)
            return track.sequence;
    // This suffix tells all views to ignore clicks while the animation plays.
    Sequence made(m_view->ID() + (m_view->AnimationBlocksInputGlobal() ? "_B" : ""));
    // The set's delay is added only where a track is created, so each track waits for it once and
    // later items add just their own delays.
    made.Bound(*m_view).Pause(m_delay * KELGUI::GlobalAnimationTime());
    m_sequences.push_back({target, type, made});
    return made;
}

void KELAnimation::Pause()
{
    for (const Track& track : std::vector(m_sequences))   // copied, because completing may replay the set
        track.sequence.Complete();
}

void KELAnimation::ClearSequences()
{
    for (const Track& track : m_sequences)
        track.sequence.Kill();
    m_sequences.clear();
}

void KELAnimation::Clear()
{
    KELDebug::Log(KELDebug::Source::Animation, *m_view, "clear {0} set: {1} fields", m_evnt, int(m_items->size()));
    ClearSequences();
    // Empties the list instead of replacing it, so a set that shares it through Set loses its
    // items as well.
    m_items->clear();
    m_enabled = true;
}

// Items

KELAnimation& KELAnimation::Add(const Item& item)
{
    // Growing the list can move its elements, so references to items taken earlier must not be
    // used afterwards.
    m_items->push_back(item);
    return *this;
}

std::vector<Item>& KELAnimation::Remove(const Item& item)
{
    // Compares addresses, not values: a copy of an item matches nothing and the list stays as it
    // was. After the erase the caller's reference no longer means the removed item.
    auto place = std::ranges::find_if(*m_items, [&](const Item& own) { return &own == &item; });
    if (place != m_items->end())
        m_items->erase(place);
    return *m_items;
}

float KELAnimation::TotalTime() const
{
    std::map<std::pair<std::string, Type>, float> times;
    float longest = 0;
    for (const Item& item : *m_items)
    {
        // Items with the same key add up, and different keys run in parallel. Two Alpha items of 1
        // s, one with a delay of 0.5 s, make 2.5 s, and a Move of 2 s beside them changes nothing.
        // The set's own delay, index delays and addTime aren't counted.
        float& time = times[{item.target, item.type}];
        time += std::abs(item.delay) + std::abs(item.time);
        longest = std::max(longest, time);
    }
    return longest;
}

KELAnimation KELAnimation::Clone(KELView& view, const KELAnimation* oldSet) const
{
    const KELAnimation& settings = oldSet ? *oldSet : *this;
    KELAnimation clone(view, m_evnt);
    // Besides the event, only these two settings are carried over; the others keep their defaults.
    clone.m_cyclic = settings.m_cyclic;
    clone.m_delay = settings.m_delay;
    // The clone gets a list of its own, unlike Set. An empty name tells Item::Clone to keep the
    // target, so an item keeps it where the view has an object of that name.
    for (const Item& item : *m_items)
        clone.Add(
            item.Clone(KELTools::FindDeepChild(view.Here(), item.target) ? "" : KELGUI::WholeViewAnimationTarget));
    return clone;
}

void KELAnimation::Set(const KELAnimation& from)
{
    m_cyclic = from.m_cyclic;
    m_childrenAnimationInterval = from.m_childrenAnimationInterval;
    // Later plays act on the other set's view and report their end to it.
    m_view = from.m_view;
    // Both sets now hold the same list, so adding or removing items in one changes the other.
    m_items = from.m_items;
    m_enabled = from.m_enabled;
    m_delay = from.m_delay;
}
}
