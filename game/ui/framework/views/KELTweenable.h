/*
 * Gives animations one interface to a view's rectangle and to a single widget. The constructor
 * decides which parts exist: built from a rectangle, it has no image, text or graphic; built from
 * a widget, it has no opacity group. Callers must test these parts before use, while both
 * constructors supply the rectangle.
 */
#pragma once

#include "game/interfaces/ui/IKELTweenable.h"

namespace KV
{
class KELTweenable final : public engine::Object, public virtual IKELTweenable
{
public:
    explicit KELTweenable(engine::LayoutRect& view);
    explicit KELTweenable(engine::Graphic& widget);

    engine::Ref<engine::Image> Image() const override { return m_image; }
    engine::Ref<engine::Text> Text() const override { return m_text; }
    engine::Ref<engine::Graphic> Graphic() const override { return m_graphic; }
    engine::Ref<engine::LayoutRect> Rect() const override { return m_rect; }
    engine::Ref<engine::OpacityGroup> Group() const override { return m_group; }
    bool IsText() const override { return bool(m_text); }
    bool IsGraphic() const override { return bool(m_graphic); }
    std::string Name() const override;
    std::string DebugName() const override;

private:
    engine::Ref<engine::Image> m_image;
    engine::Ref<engine::Text> m_text;
    engine::Ref<engine::LayoutRect> m_rect;
    engine::Ref<engine::Graphic> m_graphic;
    engine::Ref<engine::OpacityGroup> m_group;
};
}
