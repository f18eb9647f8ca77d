/*
 * Compares the parent's size with the last one in each frame and refits the group only when it has
 * changed.
 */
#include "game/ui/battle/common/FitToCanvas.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FitToCanvas)

void FitToCanvas::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("designSize", m_designSize);
}

void FitToCanvas::StepFrame()
{
    LayoutRect& rect = LayoutRect::Of(Here());
    const Vec2 room = rect.Above() ? rect.Above()->Size() : Vec2();
    if (room.x <= 0 || room.y <= 0 || std::exchange(m_fittedTo, room) == room)
        return;
    // A room of 1920 by 1200 gives min(0.667, 0.741) = 0.667 and a size of 2880 by 1800, which
    // fills the room once scaled.
    const float scale = std::min(room.x / m_designSize.x, room.y / m_designSize.y);
    Here().SetLocalScale({scale, scale, 1});
    rect.SetSize(room / scale);
}
}
