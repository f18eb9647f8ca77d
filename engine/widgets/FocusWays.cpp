#include "engine/widgets/FocusWays.h"

#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/controls/ScrollView.h"

namespace engine
{
Bounds PlaceOf(const LayoutRect& rect)
{
    const Rectangle local = rect.Rect();
    return {rect.Here().ToWorld({local.x, local.y, 0}),
        rect.Here().ToWorld({local.x + local.width, local.y + local.height, 0})};
}

namespace
{
/// The places of groups on the canvas. A group is any object with controls below it, or one control.
using Places = std::map<const SceneObject*, Bounds>;

/// A list is as large as its view, whatever it holds.
void AddGroupsOf(const Selectable& control, Places& places)
{
    Bounds seen = PlaceOf(control.Rect());
    for (Ref<SceneObject> group = control.Here(); group; group = group->Parent())
    {
        if (const Ref<ScrollView> list = group->Get<ScrollView>())
        {
            const Bounds view = PlaceOf(list->View());
            seen = {view.ClosestPoint(seen.Min), view.ClosestPoint(seen.Max)};
        }
        Bounds& place = places.try_emplace(&*group, seen).first->second;
        place = place.With(seen);
    }
}

/// Returns the largest group that holds the control and not the other one.
SceneObject& GroupWithout(const Selectable& other, const Selectable& control)
{
    Ref<SceneObject> group = control.Here();
    while (group->Parent() && !other.Here().IsBelow(*group->Parent()))
        group = group->Parent();
    return *group;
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
}

std::vector<Ref<Selectable>> FocusWays(
    const Selectable& from, Vec2 direction, const std::vector<Ref<Selectable>>& controls)
{
    constexpr float withinEntryCost = 0.1f;
    Places places;
    AddGroupsOf(from, places);
    for (const Ref<Selectable>& control : controls)
        AddGroupsOf(*control, places);

    std::multimap<std::pair<bool, float>, Ref<Selectable>> ways;   // whether it leaves the row, and the length
    for (const Ref<Selectable>& control : controls)
    {
        if (&*control == &from)
            continue;
        const SceneObject& fromGroup = GroupWithout(*control, from);
        const SceneObject& group = GroupWithout(from, *control);
        const Gap betweenControls(PlaceOf(from.Rect()), PlaceOf(control->Rect()), direction);
        const Gap betweenGroups(places.at(&fromGroup), places.at(&group), direction);
        const bool isAskew = betweenControls.aside > 0;
        if (!betweenControls.isAhead || (isAskew && (!betweenGroups.isAhead || betweenGroups.ahead < 0)))
            continue;
        const bool isInList = group.Parent() && group.Parent()->GetAbove<ScrollView>();
        const Gap& gap = isInList ? betweenGroups : betweenControls;
        ways.emplace(
            std::pair(direction.x != 0 && gap.aside > 0, gap.Length() + withinEntryCost * betweenControls.Length()),
            control);
    }
    std::vector<Ref<Selectable>> found;
    for (const auto& [way, control] : ways)
        found.push_back(control);
    return found;
}
}
