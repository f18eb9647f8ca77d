/*
 * Pins the thumb by setting both horizontal anchors to one share limited to 0..1, and leaves its
 * vertical anchors unchanged.
 */
#include "game/ui/hangar/vehicle/parameters/PlaceThumb.h"

#include "engine/widgets/LayoutRect.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
void PlaceThumb(KELView& view, float share)
{
    LayoutRect& thumb = view.GetWidget("Thumb")->Rect();
    thumb.SetAnchors({Limit01(share), thumb.AnchorMin().y}, {Limit01(share), thumb.AnchorMax().y});
}
}
