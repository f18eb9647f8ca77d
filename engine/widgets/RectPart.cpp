/*
 * Ties a component to its object's LayoutRect during injection.
 */
#include "engine/widgets/RectPart.h"

namespace engine
{
void RectPart::Inject(Services& services)
{
    Component::Inject(services);
    m_rect = LayoutRect::Of(Here());
    Join(m_rect->parts);
    m_rect->ContentChanged();
}
}
