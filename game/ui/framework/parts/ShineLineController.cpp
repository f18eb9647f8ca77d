#include "game/ui/framework/parts/ShineLineController.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Painter.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShineLineController)

void ShineLineController::Fields(FieldList& fields)
{
    Graphic::Fields(fields);
    fields("shineMask", m_shineMask)("shinePosition", m_shinePosition);
    fields.Operation("SetShinePosition", this, &ShineLineController::SetShinePosition);
}

void ShineLineController::Paint(Painter& painter) const
{
    if (!m_shineMask)
        return;
    Rectangle seen = Rect().Rect();
    Rectangle line = seen;
    line.x += (m_shinePosition * 2 - 1) * seen.width;
    painter.Fill(m_shineMask->For(seen.Size() * painter.Detail()), line, Shown(), &seen);
}
}
