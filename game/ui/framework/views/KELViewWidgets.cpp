/*
 * Finds a view's widgets by name and passes values, visibility, fonts and translation on to them,
 * and measures the view. All but the position lookup work on the list that CollectWidgets last
 * stored, so a widget added later isn't found until it runs again.
 */
#include "engine/widgets/Text.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
void KELView::CollectWidgets() { m_widgets = KELTools::GetFreeWidgets(Here()); }

/// Of several widgets with this name, the last one is returned.
Ref<KELWidget> KELView::GetWidget(const std::string& name) const
{
    auto found = std::find_if(
        m_widgets.rbegin(), m_widgets.rend(), [&](const Ref<KELWidget>& widget) { return widget->Name() == name; });
    return found == m_widgets.rend() ? nullptr : *found;
}

Ref<KELWidget> KELView::WantedWidget(const std::string& name) const
{
    Ref<KELWidget> widget = GetWidget(name);
    if (!widget)
        KELDebug::Warning(KELDebug::Source::Widget, *this, "Can't find widget with name {0}", name);
    return widget;
}

void KELView::SetWidget(const std::string& name, const Value& value, bool setNativeSize)
{
    if (Ref<KELWidget> widget = WantedWidget(name))
        widget->Set(value, setNativeSize);
}

void KELView::SetPlainWidget(const std::string& name, const std::string& text)
{
    if (Ref<KELWidget> widget = WantedWidget(name))
        widget->SetPlain(text);
}

void KELView::EnableWidget(const std::string& name, bool enable)
{
    if (Ref<KELWidget> widget = WantedWidget(name))
        widget->Widget().Here().SetActive(enable);
}

// Unlike GetWidget, this takes the first of several widgets with the same name. An empty list or
// an unknown name gives null without a warning, and the callers then do nothing.
Ref<KELWidget> KELView::FirstWidget(const std::string& name) const
{
    for (const Ref<KELWidget>& widget : m_widgets)
        if (name.empty() || widget->Name() == name)
            return widget;
    return {};
}

void KELView::ShowWidget(const std::string& name, bool enableChildren)
{
    if (Ref<KELWidget> widget = FirstWidget(name))
    {
        widget->Show();
        if (enableChildren)
            widget->SetActiveChildren(true);
    }
}

void KELView::HideWidget(const std::string& name, bool disableChildren)
{
    if (Ref<KELWidget> widget = FirstWidget(name))
    {
        widget->Hide();
        if (disableChildren)
            widget->SetActiveChildren(false);
    }
}

void KELView::SetActiveChildren(const std::string& name, bool active)
{
    if (Ref<KELWidget> widget = FirstWidget(name))
        widget->SetActiveChildren(active);
}

void KELView::Localize()
{
    for (const Ref<KELWidget>& widget : m_widgets)
        widget->Localize();
}

void KELView::SetFont(const Ref<Font>& font, float size)
{
    for (const Ref<KELWidget>& widget : m_widgets)
        if (Ref<Text> text = widget->Text())
        {
            text->SetFont(font);
            // The factor applies to the current size, so repeated calls add up: 20 times 1.12 is
            // 22.4, stored as 22, and the next call starts from 22.
            text->SetSize(float(Rounded(text->Size() * size)));
        }
    for (const Ref<KELView>& child : m_children)
        child->SetFont(font, size);
}

Vec2 KELView::GetSize() const
{
    // Without widgets the infinite starting bounds would remain and give a size of minus infinity.
    if (m_widgets.empty())
        return {};
    constexpr float far = std::numeric_limits<float>::infinity();
    Vec2 least{far, far};
    Vec2 most{-far, -far};
    for (const Ref<KELWidget>& widget : m_widgets)
    {
        const LayoutRect& rect = widget->Rect();
        // The pivot is the fraction of the size that lies before the position. Position (10, 0),
        // size (100, 40) and pivot (0.5, 0.5) give corners (-40, -20) and (60, 20).
        Vec2 corner = rect.AnchoredPosition() - rect.SizeDelta() * rect.Pivot();
        Vec2 opposite = corner + rect.SizeDelta();
        least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
        most = {std::max(most.x, opposite.x), std::max(most.y, opposite.y)};
    }
    return most - least;
}

Vec3 KELView::GetScreenPosition() const
{
    Vec3 position;
    // Adds up local positions from this object upwards and stops before the root, whose own
    // position doesn't count. Rotation and scale of the parents aren't applied.
    for (Ref<SceneObject> object = Here(); object && !IsRoot(*object); object = object->Parent())
        position += object->LocalPosition();
    return position;
}

bool KELView::IsRoot(const SceneObject& object)
{
    // An object without a view isn't a root, so the walk passes through plain objects between
    // views.
    Ref<KELView> view = object.Get<KELView>();
    return view && view->m_type == KELViewType::Root;
}
}
