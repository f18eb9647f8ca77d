/*
 * Collects the parts of an animation target from a view's rectangle or from a widget, and names it
 * for tracks and messages.
 */
#include "game/ui/framework/views/KELTweenable.h"

#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Text.h"

using namespace engine;

namespace KV
{
KELTweenable::KELTweenable(LayoutRect& view) : m_rect(view), m_group(view.parts.opacity) {}

// A cast to a kind that the widget isn't leaves that Ref empty, which IsText relies on.
KELTweenable::KELTweenable(engine::Graphic& widget)
    : m_image(Cast<engine::Image>(&widget)),
      m_text(Cast<engine::Text>(&widget)),
      m_rect(widget.Rect()),
      m_graphic(widget)
{
}

std::string KELTweenable::Name() const { return m_rect->Here().Name; }

std::string KELTweenable::DebugName() const
{
    Ref<SceneObject> parent = m_rect->Here().Parent();
    Ref<SceneObject> grandparent = parent ? parent->Parent() : nullptr;
    // Gives the parent, then the grandparent, as in "Button/Panel", with Null for a missing level.
    std::string above = !parent ? "Null" : parent->Name + "/" + (grandparent ? grandparent->Name : "Null");
    return "KELTweenable: " + Name() + "/" + above;
}
}
