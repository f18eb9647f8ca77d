/*
 * Connects the widgets to the program: Begin sets the default font and makes PaintAll the
 * overlay's painter, and Frame handles the pointers before the selection.
 */
#include "engine/widgets/Widgets.h"

#include "engine/base/text/Json.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Font.h"
#include "engine/widgets/Pointers.h"
#include "engine/widgets/Selectable.h"
#include "engine/widgets/drawing/Painter.h"

namespace engine
{
namespace
{
void PaintAll(Overlay& overlay)
{
    Painter painter(overlay);
    for (const Canvas* canvas : Canvas::All())
        painter.Paint(*canvas);
    // Runs once, after the last canvas.
    Atlas::Current().Finish();
}
}

void Widgets::Begin(const Json& project)
{
    Font::SetDefault(project["font"].Text());
    Overlay::Painter = PaintAll;
}

void Widgets::Frame()
{
    Pointers::Frame();
    Selection::Frame();
}
}
