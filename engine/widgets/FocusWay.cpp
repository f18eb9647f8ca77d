#include "engine/widgets/FocusWay.h"

#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/controls/ScrollView.h"

namespace engine
{
namespace
{
/// The places of groups on the canvas. A group is any object with controls below it, or one control.
using Places = std::map<const SceneObject*, Bounds>;

/// A panel takes up all its place, also where it has no controls. A list is as large as its view, whatever it holds.
void AddGroupsOf(const Selectable& control, Places& places)
{
    const float screen = control.Rect().TheCanvas()->Rect().Width();
    Bounds seen = control.Rect().OnCanvas();
    for (Ref<SceneObject> group = control.Here(); group; group = group->Parent())
    {
        if (const Ref<ScrollView> list = group->Get<ScrollView>())
        {
            const Bounds view = list->View().OnCanvas();
            seen = {view.ClosestPoint(seen.Min), view.ClosestPoint(seen.Max)};
        }
        if (const Ref<LayoutRect> panel = group->Get<LayoutRect>(); panel && panel->Width() < screen)
            seen = seen.With(panel->OnCanvas());
        Bounds& place = places.try_emplace(&*group, seen).first->second;
        place = place.With(seen);
    }
}

/// Returns the largest group that holds the control and not the other one. It is smaller than a window, since windows
/// lie over one another.
SceneObject& GroupWithout(const Selectable& other, const Selectable& control)
{
    const auto isWindow = [](const SceneObject& object) { return object.Parent() && object.Parent()->Get<Canvas>(); };
    Ref<SceneObject> group = control.Here();
    while (group->Parent() && !other.Here().IsBelow(*group->Parent()) && !isWindow(*group->Parent()))
        group = group->Parent();
    return *group;
}

/// Whether the focus would come nearer to the middle of the screen, and not go to a panel at its edge.
bool LeadsInwards(const Selectable& from, const Selectable& to)
{
    const float middle = from.Rect().TheCanvas()->Rect().OnCanvas().Centre().y;
    const auto distance = [=](const Selectable& control) {
        return std::abs(control.Rect().OnCanvas().Centre().y - middle);
    };
    return distance(to) < distance(from);
}

/// How two places lie to each other for whoever goes in a direction.
struct Gap
{
    float ahead;   // negative if they overlap
    float aside;
    float offCentre;
    bool isAhead;

    Gap(const Bounds& from, const Bounds& to, Vec2 direction)
    {
        const Vec3 way{direction.x, direction.y, 0}, sideways{direction.y, direction.x, 0};
        const Vec3 between = to.Centre() - from.Centre(), reach = (to.Size() + from.Size()) / 2;
        offCentre = std::abs(Dot(between, sideways));
        ahead = Dot(between, way) - std::abs(Dot(reach, way));
        aside = offCentre - std::abs(Dot(reach, sideways));
        isAhead = Dot(between, way) > 0;
    }

    float Length() const
    {
        constexpr float asideCost = 2;   // a step aside seems longer than one ahead
        constexpr float offCentreCost = 0.001f;   // of equally near ones the straightest
        return std::max(ahead, 0.f) + asideCost * std::max(aside, 0.f) + offCentreCost * offCentre;
    }
};

using Controls = std::vector<Ref<Selectable>>;

Ref<Selectable> Nearest(const Selectable& from, Vec2 direction, const Controls& controls)
{
    constexpr float withinEntryCost = 0.1f;
    constexpr float margin = 40;   // by which panels may overlap
    Places places;
    AddGroupsOf(from, places);
    for (const Ref<Selectable>& control : controls)
        AddGroupsOf(*control, places);

    Ref<Selectable> nearest;
    std::pair shortest(true, std::numeric_limits<float>::infinity());   // whether it leaves the row, and the length
    for (const Ref<Selectable>& control : controls)
    {
        const SceneObject& fromGroup = GroupWithout(*control, from);
        const SceneObject& group = GroupWithout(from, *control);
        const Gap betweenControls(from.Rect().OnCanvas(), control->Rect().OnCanvas(), direction);
        const Gap betweenGroups(places.at(&fromGroup), places.at(&group), direction);
        const bool isAskew = betweenControls.aside > 0;
        if (!betweenControls.isAhead || (isAskew && (!betweenGroups.isAhead || betweenGroups.ahead < -margin)))
            continue;
        const bool isInOtherWindow = group.Parent() != fromGroup.Parent();
        if (isAskew && direction.x != 0 && isInOtherWindow && !LeadsInwards(from, *control))
            continue;
        const bool isInList = group.Parent() && group.Parent()->GetAbove<ScrollView>();
        const Gap& gap = isInList ? betweenGroups : betweenControls;
        const std::pair way(
            direction.x != 0 && gap.aside > 0, gap.Length() + withinEntryCost * betweenControls.Length());
        if (way < shortest)
        {
            shortest = way;
            nearest = control;
        }
    }
    return nearest;
}

template<class Question> bool Says(const Selectable& control, Question question)
{
    return std::ranges::any_of(control.Here().GetAll<ISelectTarget>(), question);
}

Controls Neighbours(const Selectable& control, const Controls& controls)
{
    Controls row = controls;
    std::erase_if(row, [&](const Ref<Selectable>& other) { return other->Here().Parent() != control.Here().Parent(); });
    return row;
}

Ref<Selectable> ChosenOf(const Controls& row)
{
    const auto chosen =
        std::ranges::find_if(row, [](const auto& control) { return Says(*control, &ISelectTarget::IsChosen); });
    return chosen == row.end() ? nullptr : *chosen;
}
}

Ref<Selectable> FocusWay(const Selectable& from, Vec2 direction, const Controls& controls)
{
    const Controls row = Neighbours(from, controls);
    Ref<Selectable> next = Nearest(from, direction, controls);
    if (direction.x != 0 || !next || std::ranges::count(row, next) || !ChosenOf(row))
        return next;
    if (direction.y < 0 && Says(*next, &ISelectTarget::Pays))
    {
        Controls harmless = controls;
        std::erase_if(harmless, [](const auto& control) { return Says(*control, &ISelectTarget::Pays); });
        if (const Ref<Selectable> other = Nearest(from, direction, harmless))
            next = other;
    }
    const Ref<Selectable> chosen = ChosenOf(Neighbours(*next, controls));
    return chosen ? chosen : next;
}
}
