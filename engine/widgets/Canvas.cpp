/*
 * Keeps the live canvases sorted by their order and sizes each one's root rectangle in units that
 * depend on the screen. A change of the screen, the reference or the match leads to Fit, while
 * UpdateNow lays out what is marked.
 */
#include "engine/widgets/Canvas.h"

#include "engine/base/Global.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Overlay.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(Canvas)

namespace
{
constexpr int mostRounds = 4;   // passes for a layout that invalidates itself

Global<std::vector<Canvas*>> canvases;
}

const std::vector<Canvas*>& Canvas::All() { return *canvases; }

void Canvas::Fields(FieldList& fields)
{
    RectPart::Fields(fields);
    fields("referenceResolution", m_reference)("match", m_match)("order", m_order);
    fields("coversScene", m_coversScene);
}

void Canvas::Inject(Services& services)
{
    RectPart::Inject(services);
    Screen::SizeChanged->Add(Bind<&Canvas::Fit>(this));
    Fit();
}

void Canvas::StepActivate()
{
    // Inserts behind those of equal order: a new 1 among 0, 1, 2 lands before the 2.
    auto isBehind = [](int order, const Canvas* other) { return order < other->m_order; };
    canvases->insert(std::upper_bound(canvases->begin(), canvases->end(), m_order, isBehind), this);
    *Overlay::Covering += m_coversScene;
}

void Canvas::StepDeactivate()
{
    std::erase(*canvases, this);
    *Overlay::Covering -= m_coversScene;
}

void Canvas::SetReferenceResolution(Vec2 size)
{
    m_reference = size;
    Fit();
}

void Canvas::SetMatch(float match)
{
    m_match = match;
    Fit();
}

float Canvas::UnitsPerPixel() const
{
    // For a reference of 1920 x 1080 on a screen of 960 x 1080, match 0 gives 2, match 1 gives 1
    // and 0.5 gives 1.5.
    PixelSize screen = Screen::Size();
    return Lerp(m_reference.x / float(screen.width), m_reference.y / float(screen.height), m_match);
}

Vec2 Canvas::Size() const
{
    PixelSize screen = Screen::Size();
    return Vec2{float(screen.width), float(screen.height)} * UnitsPerPixel();
}

void Canvas::Fit() { Rect().SetRoot(Size()); }

void Canvas::UpdateNow()
{
    if (std::exchange(m_isUpdating, true))
        return;   // called again from inside a running layout
    for (int round = 0; Rect().m_hasMarked && round < mostRounds; ++round)
        for (int axis : {0, 1})
            Rect().LayOut(axis);
    m_isUpdating = false;
}

void Canvas::UpdateAll()
{
    // Loops over a copy, since a canvas that is activated or deactivated during a layout changes
    // the list.
    for (Canvas* canvas : std::vector(*canvases))
        canvas->UpdateNow();
}
}
